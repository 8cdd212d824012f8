#pragma once

#include "common/date_time.h"
#include "platform/notifications/reminder.h"

namespace Zedoza::Game {

class Player;

// For every bonus that was dealt: a month of reminders while its first card lies unpicked, or one for when a
// ladder's free reward falls due.
void ScheduleDailyBonusNotifications(const Player& player, DateTime time, const ScheduleReminder& schedule);

}
