#pragma once

#include <string>

// What players write: names and messages.
namespace Zedoza::Sandbox::Words {

int Length(const std::string& text);  // in UTF-16 units, as clients count
std::string Trimmed(const std::string& text);
std::string Folded(const std::string& text);  // for comparing without regard to case

std::string Censored(const std::string& text);
inline bool IsProfane(const std::string& text) { return Censored(text) != text; }

}
