#pragma once

#include "runtime/device/device_clock.h"

namespace Zedoza {

// Seconds since the program began, for intervals. They run on while the game is paused or suspended.
inline double RealTime() { return DeviceClock::Current().SecondsSinceStart(); }

}
