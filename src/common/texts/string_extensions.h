#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Zedoza::StringExtensions {

bool IsValidEmail(std::string_view text);

std::string Base64Encode(std::string_view bytes);
std::optional<std::string> Base64Decode(std::string_view text);

// Typographic quotes become plain ones, as JSON and chat want them.
std::string ReplaceSmartQuotes(std::string_view text);

// What a reader sees as one character each, accents and emoji whole.
std::vector<std::string> GraphemeClusters(std::string_view text);
std::string Reverse(std::string_view text);

std::string FirstCharToUpper(std::string_view text);  // in the player's language; unused

}
