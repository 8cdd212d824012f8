#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

namespace Zedoza {

// How values read in log lines, analytics and configuration: independent of the device's language.
void AppendText(std::string& to, double value);  // up to 15 significant digits: 0.1, 1E+20
void AppendText(std::string& to, float value);   // up to 7 significant digits
inline void AppendText(std::string& to, std::string_view value) { to += value; }
inline void AppendText(std::string& to, const char* value) { to += value; }
inline void AppendText(std::string& to, const std::string& value) { to += value; }
inline void AppendText(std::string& to, char value) { to += value; }
void AppendText(std::string& to, std::integral auto value) {
    if constexpr (std::same_as<decltype(value), bool>) to += value ? "True" : "False";
    else to += std::to_string(value);
}

// The parts one after the other: Text("Granting ", id, " x", amount).
// A type of yours joins in with its own AppendText beside it.
template <class... Parts>
std::string Text(const Parts&... parts) {
    std::string text;
    (AppendText(text, parts), ...);
    return text;
}

}
