#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

#include "runtime/device/real_time.h"

namespace Zedoza::Game {

// For every request that the game repeats by itself: after each failure it waits twice as long as before, so
// that all players together never keep a struggling service down.
class BackOff {
public:
    void Note(bool hasSucceeded) { failures_ = hasSucceeded ? 0 : std::min(failures_ + 1, MostDoublings); }
    bool HasFailed() const { return failures_ > 0; }

    // The pause between two attempts, in seconds, where the usual one is so long.
    double Stretch(double usualSeconds) const {
        return std::max(usualSeconds, std::min(std::ldexp(usualSeconds, failures_), LongestPause));
    }
    // Whether the pause since the last attempt is over. Then this is the next one.
    bool Begin(double usualSeconds) {
        if (RealTime() - lastAttempt_ <= Stretch(usualSeconds)) return false;
        lastAttempt_ = RealTime();
        return true;
    }

private:
    static constexpr double LongestPause = 300;
    static constexpr int MostDoublings = 16;

    int failures_ = 0;                                            // in a row
    double lastAttempt_ = std::numeric_limits<double>::lowest();  // seconds since start
};

}
