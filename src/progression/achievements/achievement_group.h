#pragma once

#include <QCoroTask>
#include <cstdint>
#include <vector>

#include "platform/notifications/reminder.h"

namespace schema {
class AchievementGroupState;
}

namespace Zedoza::Game {

// Daily goals: one member at a time is the local player's, drawn anew for each slot of a cycle's active part.
struct AchievementGroup {
    std::int32_t achievementGroupEtid = 0;
    std::vector<std::int32_t> achievementEtids;

    const schema::AchievementGroupState* State() const;  // null before the first refresh
    std::int32_t ActiveAchievementEtid() const;          // 0 for none, or for one that has left the group
    bool HasTimetable() const;
    bool IsOpen() const;  // its requirements pass

    bool IsRefreshDue() const;
    QCoro::Task<> RefreshGroup() const;
    // Draws from the player's default stream; 0 when no member may have its turn.
    std::int32_t PickGroupAchievement() const;

    // On the next four days on which the group shows a goal at its hour.
    void ScheduleLocalNotifications(const ScheduleReminder& schedule) const;
};

}
