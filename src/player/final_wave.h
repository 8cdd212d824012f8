#pragma once

#include <cstdint>

namespace Zedoza::Game {

class Player;

// The last wave of the last stage has no next one: it is played again and again, and each round won counts as
// an extra wave.
bool IsOnFinalWave(const Player& player);
// They count only there: anywhere else they would make the first wave as hard as the last.
std::int32_t ExtraWaveIndex(const Player& player, std::int32_t waveIndex);
std::int32_t CurExtraWaveIndex(const Player& player);
// The furthest wave since the player last began anew, which neither a lost round nor a journey takes back: a
// prestige pays for it.
std::int32_t FurthestWaveNumber(const Player& player);

}
