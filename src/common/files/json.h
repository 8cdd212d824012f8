#pragma once

#include <cstddef>
#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Zedoza {

// Members keep their order, and 7 (an integer) differs from 7.0 (a float): both carry meaning in the game's
// texts. Include <nlohmann/json.hpp> where values are made or read.
using Json = nlohmann::ordered_json;

// Copying, comparing and writing a value take stack for each of its levels, so no text may bring more.
inline constexpr int MaxJsonDepth = 64;
inline constexpr std::size_t MaxJsonBytes = 4 << 20;

// Tells where the text is at fault and never quotes it: it may hold secrets.
struct JsonError : std::runtime_error {
    using runtime_error::runtime_error;
};

// The one reader for replies, requests and files. Throws a JsonError for a text that is malformed, too deep
// or too long.
Json ParseJson(std::string_view text);
// Answers such a text with a value of no kind: it is_discarded().
[[nodiscard]] Json TryParseJson(std::string_view text);

namespace JsonHelper {

// Puts each member and item on an indented line of its own, and leaves the values as they are written.
std::string FormatJson(std::string_view text);  // waits for developers' tools

}

}
