/*
 * Checks how game time is derived from the device clock, a server time and a developer's offset.
 * The manager sits in the service locator, where GameTime reads it, while a stepped clock stands
 * in for the device. The offset is also kept in the device preferences, so it outlives a manager
 * and has to be reset after each test.
 */
#include "runtime/clock/time_manager.h"

#include <gtest/gtest.h>
#include <stdexcept>

#include "runtime/clock/game_time.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/clock/time_utils.h"
#include "runtime/device/device_preferences.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace std::chrono_literals;

namespace {

struct TimeManagerTest : testing::Test {
    TimeManagerTest() {
        ServiceLocator::Time = std::make_shared<TimeManager>();
        ServiceLocator::ViewEvents = std::make_shared<ViewEventBus>();
    }
    // The reset needs the manager, so it comes before the slot is emptied. Without it the stored
    // offset would shift the next test's clock.
    ~TimeManagerTest() override {
        ServiceLocator::Time->ResetTimeOffset();
        ServiceLocator::Time = nullptr;
        ServiceLocator::ViewEvents = nullptr;
    }

    // As a member it is in place before the constructor's body creates the manager, and goes only
    // after the destructor's body.
    SteppedClock device;
};

}

TEST_F(TimeManagerTest, FollowsTheServerWhateverTheDevicesDateSays) {
    TimeManager& time = *ServiceLocator::Time;
    device.Advance(5);
    time.Update();
    EXPECT_EQ(GameTime::Now(), device.UtcNow());

    time.Synchronize("1700000000123456789");
    // The text counts nanoseconds and a tick is 100 of them: 123456789 ns become 1'234'567 ticks,
    // and the last 89 ns are cut.
    const DateTime synchronised = DateTime::FromUnixSeconds(1'700'000'000) + Ticks(1'234'567);
    EXPECT_EQ(GameTime::Now(), synchronised);

    // A changed date moves UtcNow but not SecondsSinceStart, so of the 24 hours and 90 seconds
    // only the 90 seconds count.
    device.SetDate(device.UtcNow() + 24h);
    device.Advance(90);
    time.Update();
    EXPECT_EQ(GameTime::Now(), synchronised + 90s);
    EXPECT_EQ(GameTime::NowLocal(), ToLocalTime(GameTime::Now()));
    EXPECT_EQ(GameTime::NowToday(),
              DateTime{std::chrono::floor<std::chrono::days>(GameTime::NowLocal().sinceYearOne)});

    EXPECT_THROW(time.Synchronize(""), std::invalid_argument);
    EXPECT_THROW(time.Synchronize("12:00"), std::invalid_argument);
    EXPECT_EQ(GameTime::Now(), synchronised + 90s);
}

TEST_F(TimeManagerTest, DevelopersShiftTheGameButNotTheBackend) {
    TimeManager& time = *ServiceLocator::Time;
    int raised = 0;
    const auto subscription = ServiceLocator::ViewEvents->Subscribe(
        schema::ViewEvent::kTimeOffset, [&](const schema::ViewEvent&) { ++raised; });

    // Only whole seconds are kept: 60 hours are 216'000 seconds, and the 900 ms are dropped.
    time.SetTimeOffset(60h + 900ms);

    EXPECT_EQ(GameTime::Now(), device.UtcNow() + 60h);
    EXPECT_EQ(time.GetGameTime(), device.UtcNow());
    EXPECT_EQ(DevicePreferences::Get("TimeOffsetSeconds", 0), 216'000);
    EXPECT_EQ(raised, 1);
    EXPECT_EQ(TimeManager().GetTimeOffset(), 60h) << "the next start remembers it";
}

TEST(TimeUtils, CountDaysAndMonths) {
    const DateTime epoch = DateTime::FromUnixSeconds(0);
    EXPECT_EQ(TimeUtils::GetDaysSince(epoch, epoch + 24h - 1s), 0);
    // Part days are cut towards zero: -25 hours are -1 day, where rounding down would give -2.
    EXPECT_EQ(TimeUtils::GetDaysSince(epoch, epoch - 25h), -1);
    EXPECT_EQ(DateTimeExtensions::DayIndex(epoch + 24h), 1);
    EXPECT_EQ(DateTimeExtensions::ToUnixTime(epoch + 1500ms), 1.5);

    // This is midnight exactly, so 23 hours later is still the same day and one second earlier is
    // not.
    const DateTime november = DateTime::FromUnixSeconds(1'730'764'800);  // 5 November 2024
    EXPECT_EQ(DateTimeExtensions::MonthIndex(november), "2024_11");
    EXPECT_TRUE(DateTimeExtensions::AreSameDay(november, november + 23h));
    EXPECT_FALSE(DateTimeExtensions::AreSameDay(november, november - 1s));
}
