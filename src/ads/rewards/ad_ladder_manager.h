#pragma once

#include <cstdint>
#include <map>
#include <optional>

#include "common/date_time.h"
#include "platform/notifications/reminder.h"

namespace schema {
class AdLadderComponent;
}

namespace Zedoza::Game {

class Player;

// Knows the ladders of rewards that are climbed by watching videos, and that start over after a period.
class AdLadderManager {
public:
    void Init(const Player& player);
    // For each period's end.
    void ScheduleLocalNotifs(const Player& player, const ScheduleReminder& schedule) const;
    bool IsFreeRewardAvailable(const Player& player, std::int32_t ladderEtid) const;
    bool HasFreeReward(const Player& player) const;  // on any ladder

    static std::optional<TimeSpan> GetRestOfPeriod(const Player& player, std::int32_t ladderEtid);
    static std::int32_t GetCurrentTier(const Player& player, std::int32_t ladderEtid);  // the next to claim

private:
    std::map<std::int32_t, const schema::AdLadderComponent*> ladders_;  // the player keeps them alive
};

}
