#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "common/date_time.h"
#include "common/files/json.h"

namespace Zedoza::Game {

class Player;

// What other players' games learn of a player when matches are made.
inline constexpr std::string_view DefaultMatchMakingScore = "DefaultMatchmaking";
std::map<std::string, std::int32_t> GetDefaultMatchmakingScores();
Json GenerateMetadata(const Player& player, DateTime time);

}
