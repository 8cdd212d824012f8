#pragma once

#include <string>

namespace Zedoza::Sandbox {

// A random text that nobody guesses: a session token, or the key in a signed address.
std::string NewSecret();

// What is stored in place of a password.
std::string DigestPassword(const std::string& password, const std::string& salt);

}
