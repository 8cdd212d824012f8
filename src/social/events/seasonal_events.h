#pragma once

#include <QCoroTask>
#include <cstdint>
#include <optional>
#include <vector>

#include "common/date_time.h"

namespace schema {
class SeasonalAchievementComponent;
}

namespace Zedoza::Game {

// What seasons of the leaderboard kind ask of the events that run them.
class ISeasonalEvents {
public:
    virtual ~ISeasonalEvents() = default;

    struct Event {
        std::int64_t uniqueId;
        DateTime start, end;
    };
    // The active seasonal events whose templates the season names.
    virtual std::vector<Event> GetActiveSeasonalEvent(
        const schema::SeasonalAchievementComponent& season) const = 0;

    struct PrizeTier {
        std::int32_t startThreshold, endThreshold;  // ranks, both included
    };
    struct Standing {
        std::int32_t rank;  // the local player's, from 0; -1 for one who has none
        std::vector<PrizeTier> prizeTiers;
    };
    // None without the event or its leaderboard, which may have to be fetched.
    virtual QCoro::Task<std::optional<Standing>> GetStanding(std::int64_t eventInstanceId) = 0;
};

}
