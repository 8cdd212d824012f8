/*
 * Gives game rules the time of the time service, or the device's time while there is no such
 * service, and derives local days from it.
 */
#include "runtime/clock/game_time.h"

#include "common/texts/date_text.h"
#include "runtime/clock/time_manager.h"
#include "runtime/device/device_clock.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game::GameTime {

DateTime Now() {
    const auto& time = ServiceLocator::Time;
    return time ? time->GameTime() : DeviceClock::Current().UtcNow();
}

DateTime NowLocal() {
    const auto& time = ServiceLocator::Time;
    return time ? time->LocalTime() : ToLocalTime(DeviceClock::Current().UtcNow());
}

DateTime NowToday() { return {std::chrono::floor<std::chrono::days>(NowLocal().sinceYearOne)}; }

DateTime Midnight(std::int32_t daysAhead, TimeSpan timeOfDay) {
    // Day and time of day are added in local time; only the sum becomes universal time.
    return ToUniversalTime(NowToday() + std::chrono::days(daysAhead) + timeOfDay);
}

}
