#pragma once

#include <cstdint>
#include <functional>

#include "common/subscription.h"

namespace Zedoza::Game {

class Player;

// For whatever scores by waves. A boss that is brought back is a WaveUpdateModelEvent too, but no won wave.
struct WonWave {
    std::int32_t number = 0;
    bool isNew = false;  // not won since the last prestige

    static Subscription Subscribe(Player& player, std::function<void(const WonWave&)> handler);

    // The subjects of its events.
    static constexpr char NewWave[] = "NewWave", OldWave[] = "OldWave";
};

}
