#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "common/date_time.h"

namespace Zedoza::Game {

// Posts the game's reminders on its one channel. Which ones are due is for DoFullSchedule to say.
class LocalNotifManager {
public:
    static constexpr std::int32_t MinDelaySeconds = 90;

    void Init();

    // Without a title the game's name stands there. What is past or too near is logged and left out.
    void ScheduleLocalNotification(DateTime utc, const std::string& body, const std::string& title);
    void ScheduleLocalNotificationSeconds(std::int32_t delay, const std::string& body,
                                          const std::string& title);
    void ScheduleLocalNotificationHours(std::int32_t hours, const std::string& body);
    void ScheduleTestNotifications();  // one a minute; waits for a developers' button

    // Old devices can't cancel all at once: they go by the ids that were saved last.
    void ClearAllScheduledLocalNotifs();
    void SavePendingLocalNotifIds() const;

private:
    std::vector<std::int32_t> pendingNotificationIds_;
};

}
