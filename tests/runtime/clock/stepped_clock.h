#pragma once

#include "runtime/device/device_clock.h"

namespace Zedoza {

// A device clock that a test moves by hand. It is in place while it lives.
class SteppedClock : public DeviceClock {
public:
    SteppedClock() { Use(this); }
    ~SteppedClock() override { Use(nullptr); }

    DateTime UtcNow() const override { return start_ + FromSeconds(seconds_); }
    double SecondsSinceStart() const override { return seconds_; }

    void Advance(double seconds) { seconds_ += seconds; }
    void SetDate(DateTime date) { start_ = date - FromSeconds(seconds_); }  // as a player does by hand

private:
    DateTime start_ = DateTime::FromUnixSeconds(1'767'225'600);  // 1 January 2026
    double seconds_ = 0;
};

}
