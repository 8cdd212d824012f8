#pragma once

#include <cstdint>
#include <string>

// What players write: names and messages.
namespace Zedoza::Sandbox::Words {

int Length(const std::string& text);  // in UTF-16 units, as clients count
std::string Trimmed(const std::string& text);
std::string AsName(const std::string& text);  // on one line, and without letters that nobody can see
std::string Folded(const std::string& text);  // for comparing without regard to case

// Clients cut a name at its last "#", so one that holds its own needs another to be shown whole.
std::string Suffixed(const std::string& name, std::int64_t id);

std::string Censored(const std::string& text);
inline bool IsProfane(const std::string& text) { return Censored(text) != text; }

}
