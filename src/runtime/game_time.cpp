/*
 * Tells the current time, taken from the time service once there is one and from the device's UTC
 * clock until then.
 */
#include "runtime/game_time.h"

#include "runtime/device_clock.h"
#include "runtime/service_locator.h"
#include "runtime/time_manager.h"

namespace Zedoza::Game::GameTime {

DateTime Now() {
    const auto& time = ServiceLocator::Time;
    return time ? time->GameTime() : DeviceClock::Current().UtcNow();
}

DateTime NowLocal() {
    const auto& time = ServiceLocator::Time;
    return time ? time->LocalTime() : DeviceClock::Current().UtcNow();
}

// Rounds down to midnight: 15:30 becomes 00:00 of the same local day.
DateTime NowToday() { return {std::chrono::floor<std::chrono::days>(NowLocal().sinceYearOne)}; }

}
