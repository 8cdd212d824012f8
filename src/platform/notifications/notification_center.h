#pragma once

#include <QColor>
#include <cstdint>
#include <string>

#include "common/date_time.h"
#include "platform/sdk.h"

namespace Zedoza::Game {

struct NotificationChannel {
    enum class Importance { None = 0, Low = 2, Default = 3, High = 4 };
    enum class LockScreenVisibility { Secret = -1, Private = 0, Public = 1 };

    std::string id;
    std::string name;
    std::string description;
    Importance importance = Importance::Default;
    LockScreenVisibility lockScreenVisibility = LockScreenVisibility::Private;
};

struct LocalNotification {
    std::string title;
    std::string text;
    std::string smallIcon;
    std::string largeIcon;
    QColor color;
    DateTime fireTime;  // by the device's clock
};

// Shows notifications at their time, whether or not the game runs then, and after the device has been off.
// The game takes them back while it is in front.
class NotificationCenter : public Sdk<NotificationCenter> {
public:
    static std::unique_ptr<NotificationCenter> MakeDesktopForm();

    virtual void RegisterChannel(NotificationChannel channel) = 0;
    virtual void DeleteChannel(const std::string& channelId) = 0;

    // Answers its id: 1 or more, and never used again.
    virtual std::int32_t Send(LocalNotification notification, const std::string& channelId) = 0;
    virtual void CancelAllScheduled() = 0;     // those on display stay
    virtual void Cancel(std::int32_t id) = 0;  // scheduled or on display
};

}
