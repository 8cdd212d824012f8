#pragma once

#include <string>

namespace Zedoza::Sandbox {

// A random text that nobody guesses: a session token, or the key in a signed address.
std::string NewSecret();

}
