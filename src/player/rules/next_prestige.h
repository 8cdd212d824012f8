#pragma once

#include <cstdint>

namespace Zedoza::Game {

class Player;

// How many waves past a new beginning that is made now the next one opens, by the gate's own requirements.
std::int32_t WavesToNextPrestige(const Player& player);

}
