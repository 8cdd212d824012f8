/*
 * Carries the plain data of one ad bag, with its place, remaining seconds and amount, and has
 * nothing to reset when a frame ends.
 */
#pragma once

#include <cstdint>

#include "common/numbers/big_double.h"
#include "common/numbers/vector2.h"
#include "simulation/elements/game_element_info.h"

namespace Zedoza::Game {

enum class AdBagType;  // commands/battle/ad_bag_command.h

struct AdBagInfo : GameElementInfo {
    std::int32_t id = 0;
    AdBagType type{};
    Vector2 position;
    float timeLeft = 0;  // seconds
    BigDouble amount;

    void OnFrameEnd() {}
};

}
