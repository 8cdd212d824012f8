#pragma once

#include <charconv>
#include <concepts>
#include <optional>
#include <string_view>

namespace Zedoza {

// The text without the blanks at both ends.
constexpr std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\n\v\f\r";
    const auto first = text.find_first_not_of(blanks);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

// These read a whole text, blanks around it aside, and answer nothing when it is no such value.

template <std::integral Integer>
[[nodiscard]] std::optional<Integer> ParseInteger(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Integer value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc{} || end != text.data() + text.size()) return {};
    return value;
}

[[nodiscard]] std::optional<bool> ParseBool(std::string_view text);  // "true" or "false" in any case

}
