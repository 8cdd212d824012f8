#pragma once

#include <string>

namespace Zedoza {

// From now on every connection also accepts servers certified by the authority in this file (PEM).
void TrustAuthority(const std::string& certificateFile);

}
