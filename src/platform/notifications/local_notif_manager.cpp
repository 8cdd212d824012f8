/*
 * Turns moments and delays into notifications on one channel, and remembers their ids so that they
 * can be cancelled. The scheduling methods all end in ScheduleLocalNotificationSeconds, which
 * refuses short delays and collects the ids. SavePendingLocalNotifIds has to follow the
 * scheduling, because where the center isn't told to cancel everything,
 * ClearAllScheduledLocalNotifs goes by the saved list and not by the one in memory.
 */
#include "platform/notifications/local_notif_manager.h"

#include <nlohmann/json.hpp>

#include "common/files/json.h"
#include "common/texts/text.h"
#include "platform/notifications/notification_center.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/device_clock.h"
#include "runtime/device/device_preferences.h"
#include "runtime/game_state.h"
#include "runtime/logging/harmless.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LocalNotifManager");

constexpr auto ChannelId = "default";
constexpr auto PendingIdsKey = "PendingLNs";
constexpr std::string_view CenterFailed = "Caught exception in the notification center ";

void LocalNotifManager::Init() {
    // Both calls share one guard: if the deletion throws, the channel isn't registered either.
    Harmlessly(log, CenterFailed, [] {
        NotificationCenter::Current().DeleteChannel(ChannelId);
        NotificationCenter::Current().RegisterChannel({.id = ChannelId,
                                                       .name = "Default",
                                                       .description = "All Notifications",
                                                       .importance = NotificationChannel::Importance::High});
    });
}

void LocalNotifManager::ScheduleLocalNotification(DateTime utc, const std::string& body,
                                                  const std::string& title) {
    // Only the delay is taken from the game's clock; it is added to the device's clock later. If
    // the game says 12:00 and the device 12:05, a reminder for 13:00 gets 3600 seconds and fires
    // at 13:05 on the device, which is the same moment.
    const TimeSpan delay = utc - GameTime::Now();
    if (delay < TimeSpan())
        return log.Error("Requested a local notification in the past ", utc.UnixSeconds());
    // Part seconds are dropped before the minimum is checked: 90.9 becomes 90 and passes, 89.9
    // becomes 89 and is refused.
    ScheduleLocalNotificationSeconds(Saturate(std::chrono::floor<std::chrono::seconds>(delay).count()), body,
                                     title);
}

void LocalNotifManager::ScheduleLocalNotificationSeconds(std::int32_t delay, const std::string& body,
                                                         const std::string& title) {
    if (delay < MinDelaySeconds)
        return log.Warn("Not scheduling local notif ", body, " - delay ", delay, "is less than min delay");
    Harmlessly(log, CenterFailed, [&] {  // a device may take only so many
        // If Send throws, no id is added.
        pendingNotificationIds_.push_back(NotificationCenter::Current().Send(
            {.title = title.empty() ? std::string(GameConstants::AppDisplayName) : title,
             .text = body,
             .smallIcon = "small_icon",
             .largeIcon = "large_icon",
             .color = QColor(115, 132, 138),
             .fireTime = DeviceClock::Current().UtcNow() + std::chrono::seconds(delay)},
            ChannelId));
    });
}

void LocalNotifManager::ScheduleLocalNotificationHours(std::int32_t hours, const std::string& body) {
    // Widened before multiplying: 600000 hours are 2160000000 seconds, more than 32 bits with a
    // sign can hold.
    ScheduleLocalNotificationSeconds(Saturate(std::int64_t{hours} * 3600), body, "");
}

void LocalNotifManager::ScheduleTestNotifications() {
    for (int minutes = 1; minutes <= 10; ++minutes)
        ScheduleLocalNotificationSeconds(minutes * 60, Text(GameState::SessionId, " - ", minutes, " minutes"),
                                         "");
}

void LocalNotifManager::ClearAllScheduledLocalNotifs() {
    // Forgets the ids in memory only. The saved list stays until the next
    // SavePendingLocalNotifIds.
    pendingNotificationIds_.clear();
    if (Environment::Current->IsAboveAndroidNougat())
        return Harmlessly(log, CenterFailed, [] { NotificationCenter::Current().CancelAllScheduled(); });

    const std::string saved = DevicePreferences::Get(PendingIdsKey, std::string());
    if (saved.empty()) return;
    try {
        const Json ids = ParseJson(saved);
        if (!ids.is_array()) return;
        // A saved [7, "x", 0, 9] cancels 7 and 9, logs the text and passes over the 0.
        for (const Json& id : ids) {
            if (!id.is_number_integer()) log.Error("Local notifs - unknown type - ", id.type_name());
            else if (id.get<std::int32_t>() > 0) NotificationCenter::Current().Cancel(id.get<std::int32_t>());
        }
    } catch (const std::exception& error) {
        // Whatever throws ends the loop, so the ids after it are not cancelled.
        log.Error("Caught exception fetching local PNs ", error.what());
    }
}

void LocalNotifManager::SavePendingLocalNotifIds() const {
    // Replaces the former list. With no ids it writes "[]", from which nothing is cancelled.
    DevicePreferences::Set(PendingIdsKey, Json(pendingNotificationIds_).dump());
    DevicePreferences::Save();
}

}
