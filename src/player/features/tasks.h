#pragma once

#include <cstdint>
#include <map>
#include <string_view>
#include <vector>

namespace Zedoza::Game {

class Player;

// The tasks by which a player builds the decoration worlds.
namespace Tasks {

bool IsComplete(const Player& player, std::int32_t taskEtid);
// Not complete, while all that it requires are. Level and price play no part.
bool IsActive(const Player& player, std::int32_t taskEtid);

// Amounts by resource; items that are no resources cost nothing.
std::map<std::int32_t, std::int64_t> GetPrice(const Player& player, std::int32_t taskEtid);
bool HasRequiredLevel(const Player& player, std::int32_t taskEtid);

std::vector<std::int32_t> GetAllInGroup(const Player& player, std::string_view groupId);

// The decoration world that is being built: the first that isn't completed, else the last.
std::int32_t GetCurrentWorld(const Player& player);

}

}
