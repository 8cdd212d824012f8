/*
 * Keeps the notifications by id, and tells scheduled ones from displayed ones by comparing their
 * fireTime with the device's clock.
 */
#include "platform/notifications/desktop_notification_center.h"

#include "runtime/device/device_clock.h"

namespace Zedoza::Game {

std::unique_ptr<NotificationCenter> NotificationCenter::MakeDesktopForm() {
    return std::make_unique<DesktopNotificationCenter>();
}

std::int32_t DesktopNotificationCenter::Send(LocalNotification notification, const std::string& channelId) {
    ++lastId_;
    // For an unknown channel nothing is kept, yet the id is used up.
    if (Channels.contains(channelId)) Notifications[lastId_] = std::move(notification);
    return lastId_;
}

void DesktopNotificationCenter::CancelAllScheduled() {
    const DateTime now = DeviceClock::Current().UtcNow();
    // One that is due right now counts as displayed and stays.
    std::erase_if(Notifications, [now](const auto& entry) { return entry.second.fireTime > now; });
}

}
