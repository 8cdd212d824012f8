#pragma once

#include <map>
#include <string>
#include <variant>
#include <vector>

#include "runtime/logging/stats.h"

namespace Zedoza::Game {

// What is said of a player may be more than one value.
using StatsList = std::vector<StatsValue>;
using StatsMap = std::map<std::string, StatsValue>;
using PlayerPropertyValue = std::variant<StatsValue, StatsList, StatsMap>;

std::string PropertyText(const PlayerPropertyValue& value);  // "7", "[7,8]", "{gold:7}"

}
