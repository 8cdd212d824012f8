#pragma once

namespace Zedoza::Game {

// Fast at first, then slower and slower. From 0 to 1, and complete where there was no time for it.
inline float EaseOut(float part) {
    if (part <= 0) return 0;
    const float left = part < 1 ? 1 - part : 0;
    return 1 - left * left * left;
}

}
