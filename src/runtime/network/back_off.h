#pragma once

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <string>

#include "runtime/device/device.h"
#include "runtime/device/real_time.h"

namespace Zedoza::Game {

// For every request that the game repeats by itself: after each failure it waits twice as long as before, and
// each device a little longer than the next one. So all players together never keep a struggling service
// down, nor come back to it in the same second.
class BackOff {
public:
    void Note(bool hasSucceeded) {
        failures_ = hasSucceeded ? 0 : std::min(failures_ + 1, MostDoublings);
        if (!hasSucceeded) lastAttempt_ = RealTime();  // a service that never answers may have taken minutes
    }
    bool HasFailed() const { return failures_ > 0; }

    // The pause between two attempts, in seconds, where the usual one is so long.
    double Stretch(double usualSeconds) const {
        if (failures_ == 0) return usualSeconds;
        return std::max(usualSeconds, std::min(std::ldexp(usualSeconds, failures_), LongestPause)) *
               (1 + DeviceShare() / 2);
    }
    // Whether the pause since the last attempt is over. Then this is the next one.
    bool Begin(double usualSeconds) {
        if (RealTime() - lastAttempt_ <= Stretch(usualSeconds)) return false;
        lastAttempt_ = RealTime();
        return true;
    }
    // The same for what needs no pause unless it has failed.
    bool BeginAfterFailure(double usualSeconds) { return !HasFailed() || Begin(usualSeconds); }

private:
    static constexpr double LongestPause = 300;
    static constexpr int MostDoublings = 16;

    static double DeviceShare() {  // below 1
        return static_cast<double>(std::hash<std::string>()(Device::Current().id) % 1000) / 1000;
    }

    int failures_ = 0;                                            // in a row
    double lastAttempt_ = std::numeric_limits<double>::lowest();  // seconds since start
};

}
