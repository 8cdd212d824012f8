#pragma once

#include <QCoroTask>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/texts/named_enum.h"

namespace Zedoza::Services::Social {

struct PlayerProfile;
class ProfileManager;
class SocialTransport;

// They select a part of a board.
using LeaderboardParams = std::optional<std::map<std::string, std::string>>;

struct LeaderboardUpdate {
    std::string leaderboardName;
    std::int64_t leaderboardScore = 0;
    LeaderboardParams leaderboardParams = {};
};

NAMED_ENUM(LeaderboardQueryType, QueryTop, QueryNeighborhood)

struct LeaderboardQuery {
    std::string leaderboardName;
    LeaderboardParams leaderboardParams = {};
    LeaderboardQueryType queryType = LeaderboardQueryType::QueryTop;
    std::int32_t queryMin = 0;  // the first position, from 0
    std::int32_t queryMax = 0;
    std::int32_t queryScore = 0;
    std::int32_t querySize = 0;
    std::optional<std::string> generatedLeaderboardName = {};
};

// Index for index, the best first.
struct LeaderboardQueryResponse {
    std::vector<std::int64_t> playerIds = {};
    std::vector<std::int64_t> scores = {};
};

struct LeaderboardRecord {
    std::int64_t playerId = 0;
    std::int64_t score = 0;
    std::int32_t position = 0;                               // counted from the query's first
    std::shared_ptr<PlayerProfile> loadedProfile = nullptr;  // null where it can't be had
};

using LeaderboardResults = std::optional<std::vector<LeaderboardRecord>>;  // nothing on failure

// The client of the named boards of scores. It keeps nothing: every question goes to the service.
class LeaderboardManager {
public:
    // Until Init it records nothing, and all boards are empty. Both outlive it.
    LeaderboardManager(const SocialTransport& transport, ProfileManager& profiles)
        : transport_(transport), profiles_(profiles) {}
    void Init() { isEnabled_ = true; }

    QCoro::Task<bool> UpdateScores(std::vector<LeaderboardUpdate> updates);
    QCoro::Task<bool> UpdateScore(LeaderboardUpdate update) { return UpdateScores({std::move(update)}); }

    // By the index of its query, without those that the service left out. Nothing on failure.
    using Responses = std::optional<std::map<std::size_t, LeaderboardQueryResponse>>;
    QCoro::Task<Responses> PerformQuery(std::vector<LeaderboardQuery> queries);

    // One slice with its players' profiles: from the top, or around the player.
    QCoro::Task<LeaderboardResults> QueryTop(LeaderboardQuery query);
    QCoro::Task<LeaderboardResults> QueryNeighborhood(LeaderboardQuery query);

private:
    QCoro::Task<LeaderboardResults> LoadResults(LeaderboardQuery query);

    const SocialTransport& transport_;
    ProfileManager& profiles_;
    bool isEnabled_ = false;
};

}
