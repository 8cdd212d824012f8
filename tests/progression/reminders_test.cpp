/*
 * Checks which notifications are scheduled on the device while the player is away, and that they
 * are gone once the player is back. Leave and Close fill the desktop notification center, ComeBack
 * and Open empty it, and the tests tell the reminders apart by words in their text. The center and
 * the device's SDK level are shared state that the fixture reaches by reference or puts back. Two
 * smaller tests pin down the rules behind the reminders: how fast hammers refill, and how soon a
 * notification may fire at the earliest.
 */
#include "commands/session/flag_commands.h"
#include "platform/notifications/desktop_notification_center.h"
#include "platform/notifications/local_notif_manager.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "progression/villager_test.h"
#include "runtime/clock/time_zone.h"
#include "runtime/device/device.h"
#include "runtime/device/device_preferences.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

struct ReminderTest : VillagerTest {
    // The device object outlives the fixture, so a level changed by one test would otherwise carry
    // over into the next.
    ~ReminderTest() override { Device::Current().sdkLevel = sdkLevel; }

    // In whole hours from now.
    std::vector<long> HoursUntil(std::string_view words) {
        std::vector<long> hours;
        for (const auto& [id, notification] : center.Notifications)
            if (notification.text.find(words) != std::string::npos)
                hours.push_back(std::lround(ToSeconds(notification.fireTime - Clock().UtcNow()) / 3600));
        return hours;
    }

    DesktopNotificationCenter& center = DesktopForm<DesktopNotificationCenter>();
    const int sdkLevel = Device::Current().sdkLevel;
};

TEST_F(ReminderTest, EachAbsenceLeavesOneSetOfThemOnNewAndOldDevices) {
    // A fixed offset five hours behind UTC, without daylight saving, so the local hour of the card
    // reminders does not depend on the machine.
    const TimeZone newYork("EST5");
    GivenWave(32, [](Player& player) {
        player.Record().set_gratis_account(true);
        *player.Record().mutable_subscriber_rewards()->mutable_last_reward_date() =
            ToTimestamp(GameTime::Now());  // today's gift
        (*player.Record().mutable_wallet())[KnownETs::UpgradeCurrency] = 0;
    });
    Step(1);

    // Level 25 comes twice to show that a second absence replaces the first set and does not add
    // to it. Android brought in notification channels with 26 and the runtime permission for
    // notifications with 33, so the levels lie on both sides of both.
    for (const int level : {25, 25, 33}) {
        SCOPED_TRACE(level);
        Device::Current().sdkLevel = level;
        Leave();
        EXPECT_EQ(HoursUntil("Your towers miss you"), std::vector<long>{24});
        EXPECT_EQ(HoursUntil("club gift"), (std::vector<long>{24, 48, 72, 96}));
        EXPECT_EQ(HoursUntil("Your purse is full").size(), 1u);
        EXPECT_EQ(HoursUntil("New hammers"), std::vector<long>{20});
        EXPECT_EQ(HoursUntil("errand").size(), 4u);
        EXPECT_EQ(HoursUntil("Three days left").size(), 2u) << "of this season and the next";
        const auto cards = HoursUntil("The cards are dealt");
        ASSERT_EQ(cards.size(), 30u);
        EXPECT_EQ(cards[0], 14) << "from seven in the evening to nine in the morning";
        EXPECT_EQ(center.Notifications.begin()->second.title, "Gorvin Hollows");
        ComeBack();
        EXPECT_TRUE(center.Notifications.empty()) << "nothing calls a player who is there";
    }

    Device::Current().sdkLevel = 25;
    // The saved list breaks off in the middle and cannot be parsed. The center is emptied by hand,
    // so the one reminder counted afterwards can only come from Close.
    DevicePreferences::Set("PendingLNs", std::string("[1,"));
    ExpectError("Caught exception fetching local PNs");
    center.Notifications.clear();
    Close();
    EXPECT_EQ(HoursUntil("Your towers miss you").size(), 1u) << "quitting schedules, too";
    Open();
    EXPECT_TRUE(center.Notifications.empty());
}

TEST_F(ReminderTest, NoneCallsWhoeverRefusesAdvertsToAVideo) {
    Open();
    for (const bool refuses : {false, true}) {
        SCOPED_TRACE(refuses);
        SetFlagCommand::Send(SavedFlags::RefusesAdverts, refuses);
        Leave();
        // The flag doubles as the expected value: without the refusal there is at least one such
        // reminder, with it none.
        EXPECT_EQ(HoursUntil("A video opens another chest").empty(), refuses);
        ComeBack();
    }
}

TEST_F(ReminderTest, HammersComeBackOneAnHourUpToTwenty) {
    Open();
    // The times add up: nothing after 59 minutes, one hammer after 61, three after 3 h 1 min.
    // After 33 h 1 min it would be 33, but the cap holds it at 20.
    for (const auto& [time, hammers] : {std::pair(59min, 0), {2min, 1}, {2h, 3}, {30h, 20}}) {
        PassTime(time);
        Step(1);
        EXPECT_EQ(Held(KnownETs::UpgradeCurrency), hammers);
    }
}

TEST_F(ReminderTest, NoneComesSoonerThanNinetySeconds) {
    Open();
    // Exactly 90 seconds is still accepted. What is due sooner, or already past, is dropped and
    // not moved to a later time.
    ServiceLocator::LocalNotifs->ScheduleLocalNotificationSeconds(89, "early", "");
    ServiceLocator::LocalNotifs->ScheduleLocalNotificationSeconds(90, "in time", "");
    ServiceLocator::LocalNotifs->ScheduleLocalNotification(Clock().UtcNow() - 1s, "late", "");
    ASSERT_EQ(center.Notifications.size(), 1u);
    EXPECT_EQ(center.Notifications.begin()->second.fireTime, Clock().UtcNow() + 90s);
}

}
