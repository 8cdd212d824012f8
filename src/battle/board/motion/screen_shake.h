#pragma once

#include <cstdint>

#include "common/numbers/vector2.h"

namespace Zedoza::Game {

// Jerks of the whole board, each group weaker and weaker. Distances are board units, times seconds.
struct Shake {
    std::int32_t count = 0;  // in a group
    float minDist = 0;
    float maxDist = 0;
    float delay = 0;  // from one jerk to the next
    float toMiddleTime = 0;
    std::int32_t groups = 1;
    float groupDelay = 0;
    float startDelay = 0;
};

class ScreenShake {
public:
    void Start(const Shake& shake);  // ends the one before
    // How far the board is from its place now.
    Vector2 Advance(float seconds);

private:
    float StartOf(std::int32_t jerk) const;

    Shake shake_;
    float time_ = 0;             // seconds since the first jerk
    std::int32_t nextJerk_ = 0;  // of all groups
    Vector2 jerk_;
};

}
