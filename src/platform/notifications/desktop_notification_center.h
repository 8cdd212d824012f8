#pragma once

#include <map>

#include "platform/notifications/notification_center.h"

namespace Zedoza::Game {

// Keeps them in a list and shows nothing. One whose time has come counts as on display.
class DesktopNotificationCenter : public NotificationCenter {
public:
    std::map<std::string, NotificationChannel> Channels;
    std::map<std::int32_t, LocalNotification> Notifications;  // by id, which counts from 1

    void RegisterChannel(NotificationChannel channel) override { Channels[channel.id] = channel; }
    void DeleteChannel(const std::string& channelId) override { Channels.erase(channelId); }

    std::int32_t Send(LocalNotification notification, const std::string& channelId) override;
    void CancelAllScheduled() override;
    void Cancel(std::int32_t id) override { Notifications.erase(id); }

private:
    std::int32_t lastId_ = 0;
};

}
