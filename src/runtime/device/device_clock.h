#pragma once

#include "common/date_time.h"

namespace Zedoza {

// The device's own clocks. Game rules take their time from GameTime instead.
class DeviceClock {
public:
    virtual ~DeviceClock() = default;

    virtual DateTime UtcNow() const;
    virtual double SecondsSinceStart() const;  // "real time": runs on while the game is suspended

    static const DeviceClock& Current();
    // Tests put a clock of their own in place; null brings the device's back. The clock must outlive its use.
    static void Use(const DeviceClock* clock);
};

}
