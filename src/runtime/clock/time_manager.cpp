/*
 * Keeps the game's clock. Synchronize stores the server's time beside the real-time reading of
 * that moment, and Update adds the seconds passed since, so the time advances only when Update
 * runs. Until then it follows the device's clock. The developers' offset is kept apart and added
 * on reading.
 */
#include "runtime/clock/time_manager.h"

#include <stdexcept>

#include "common/texts/date_text.h"
#include "common/texts/parse.h"
#include "runtime/device/device_clock.h"
#include "runtime/device/device_preferences.h"
#include "runtime/device/real_time.h"
#include "runtime/tasks/view_event_bus.h"

namespace Zedoza::Game {

constexpr std::string_view TimeOffsetSecondsKey = "TimeOffsetSeconds";

TimeManager::TimeManager() : gameTime_(DeviceClock::Current().UtcNow()) {}

void TimeManager::Synchronize(std::string_view timeInNanoSeconds) {
    const auto nanoseconds = ParseInteger<std::int64_t>(timeInNanoSeconds);
    // Throws before any field changes, so the former clock stays.
    if (!nanoseconds) throw std::invalid_argument("The server's time is not a number");
    syncTime_ = DateTime::FromUnixNanoseconds(*nanoseconds);
    synchronizedTime_ = RealTime();
    hasBeenSynchronized_ = true;
    Update();
    LoadTimeOffset();
}

void TimeManager::Update() {
    // Synchronised at reading 100, a reading of 160 gives the server's time plus 60 seconds.
    gameTime_ = hasBeenSynchronized_ ? syncTime_ + FromSeconds(RealTime() - synchronizedTime_)
                                     : DeviceClock::Current().UtcNow();
}

DateTime TimeManager::LocalTime() const { return ToLocalTime(GameTime()); }

void TimeManager::LoadTimeOffset() {
    timeOffset_ = std::chrono::seconds(DevicePreferences::Get(TimeOffsetSecondsKey, 0));
}

TimeSpan TimeManager::GetTimeOffset() {
    LoadTimeOffset();
    return timeOffset_;
}

void TimeManager::SetTimeOffset(TimeSpan offset) {
    // Cuts fractions toward zero: 1.9 s is stored as 1.
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(offset);
    DevicePreferences::Set(TimeOffsetSecondsKey, static_cast<std::int32_t>(seconds.count()));
    LoadTimeOffset();

    schema::ViewEvent event;
    event.mutable_time_offset();
    ViewEventBus::Raise(event);
}

}
