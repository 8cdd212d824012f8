#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "common/date_time.h"

namespace schema {
class AdLadderComponent;
}

namespace Zedoza::Game {

class Player;

// Knows the ladders of rewards that are climbed by watching videos, and that start over after a period.
class AdLadderManager {
public:
    using Schedule = std::function<void(DateTime time, const std::string& body, const std::string& title)>;

    void Init(const Player& player);
    void ScheduleLocalNotifs(const Player& player, const Schedule& schedule) const;  // for each period's end
    bool IsFreeRewardAvailable(const Player& player, std::int32_t ladderEtid) const;

    static std::optional<TimeSpan> GetRestOfPeriod(const Player& player, std::int32_t ladderEtid);
    static std::int32_t GetCurrentTier(const Player& player, std::int32_t ladderEtid);  // the next to claim

private:
    std::map<std::int32_t, const schema::AdLadderComponent*> ladders_;  // the player keeps them alive
};

}
