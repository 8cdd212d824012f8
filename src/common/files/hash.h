#pragma once

#include <string>
#include <string_view>

namespace Zedoza {

// Digests as hexadecimal text. MD5 is written in upper case, the others in lower case.
namespace HashUtils {

// Every UTF-16 unit beyond ASCII counts as "?", an emoji therefore as two.
std::string CreateMD5(std::string_view text);
std::string CreateMD5OfBytes(std::string_view bytes);
std::string SHA1(std::string_view text);
std::string SHA256(std::string_view text);

}

}
