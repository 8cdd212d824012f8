#pragma once

#include <cstdint>
#include <vector>

namespace Zedoza::Game {

class Player;

// All stages in the order in which they are played. A chain that comes back to a stage ends there.
std::vector<std::int32_t> StageChain(const Player& player);

}
