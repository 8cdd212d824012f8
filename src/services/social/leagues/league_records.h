#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "services/social/events/event_leaderboard.h"
#include "services/social/events/event_rewards.h"

namespace Zedoza::Services::Social {

// One step of the ladder. From the top of a group, so many are promoted, so many stay, and the rest go down.
struct LeagueTier {
    std::string id;
    std::int32_t promotionCount = 0;
    std::int32_t stayCount = 0;
    std::int32_t demotionCount = 0;
    float bonusRewardPercentage = 0;  // a fraction
    std::string tintColor = {};
    EventRewardStructure rewardStructure = {};

    static std::optional<LeagueTier> Parse(const Json& record);
    Json ToJsonDictionary() const;

    std::int64_t TotalSize() const { return std::int64_t{promotionCount} + stayCount + demotionCount; }
};

struct LeagueScoringAction {
    // What the game reports, besides won matches.
    static constexpr const char* CompleteLeagueTutorial = "CompleteLeagueTutorial";
    static constexpr const char* FinishLevel = "FinishLevel";  // a wave, won for the first time
    static constexpr const char* RepeatLevel = "RepeatLevel";

    std::string scoringName;
    std::int32_t scoringAmount = 0;  // points, before any multiplier
    std::string iconName;
    bool hideInActionList = false;

    static std::optional<LeagueScoringAction> Parse(const Json& record);
    Json ToJsonDictionary() const;
};

struct LeagueConfiguration {
    bool enabled = false;                // as sent; leagues run whatever it says
    std::int64_t recurSeconds = 0;       // a season's length
    std::int64_t recurBaseTime = 0;      // when season 1 began, in Unix seconds
    std::vector<LeagueTier> tiers = {};  // from the lowest
    std::vector<LeagueScoringAction> scoringActions = {};

    static std::optional<LeagueConfiguration> Parse(const Json& record);
    Json ToJsonDictionary() const;
};

// How a season ended for the player.
struct LeagueReward {
    std::int32_t season = 0;
    bool claimed = false;
    std::int32_t position = 0;  // from 1
    std::string completedLeague;
    std::string newLeague;
    bool didPromote = false;
    bool didDemote = false;
    std::string note;
    std::optional<EventRewardTier> reward = {};
    std::optional<EventLeaderboard> finalLeaderboard = {};

    static std::optional<LeagueReward> Parse(std::int64_t owningPlayer, const Json& record);
};

}
