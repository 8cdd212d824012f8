#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/subscription.h"
#include "runtime/network/back_off.h"
#include "services/social/events/score_answer.h"
#include "services/social/leagues/league_records.h"
#include "services/transport/shared_refresh.h"

namespace Zedoza::Services::Social {

struct PlayerProfile;
class SocialTransport;

// The client of the league service. Every reply, a refusal too, brings the player's standing anew.
class LeagueManager {
public:
    // Disabled until Init has read a configuration. The transport outlives it.
    LeagueManager(const SocialTransport& transport, std::shared_ptr<PlayerProfile> me);
    void Init(const Json& initReply);

    bool IsEnabled() const { return configuration_.has_value(); }
    const std::optional<LeagueConfiguration>& Configuration() const { return configuration_; }
    const LeagueTier* GetLeagueTier(const std::string& id) const;  // or null
    std::int32_t CurrentSeason() const;                            // by the calendar; -1 while disabled

    // The profile as this service last sent it.
    const PlayerProfile& Me() const { return *me_; }
    Subscribers<const PlayerProfile&> OnMyProfileUpdated;
    bool IsRegistered() const { return !CurrentLeague().empty(); }
    const std::string& CurrentLeague() const;
    std::int32_t PlayerSeason() const;

    // Of finished seasons. The next reply replaces them.
    const std::vector<LeagueReward>& Rewards() const { return rewards_; }
    const LeagueReward* GetRewardForSeason(std::int32_t season) const;  // waits for a page of past seasons
    const LeagueReward* GetFirstUnclaimedReward() const;

    std::optional<EventLeaderboard> LeagueLeaderboard;   // of the player's group
    const Game::BackOff& Pace() const { return pace_; }  // for requests that are repeated

    QCoro::Task<bool> RegisterForLeagues();
    // By the token the service knows repeated points, and counts them once.
    QCoro::Task<ScoreAnswer> UpdateScore(std::int32_t amount, std::string token);
    QCoro::Task<bool> RefreshLeaderboard();
    QCoro::Task<bool> ClaimLeagueReward(std::int32_t season);  // marks it; a player command pays
    QCoro::Task<bool> AdminAction(std::string actionType);

private:
    QCoro::Task<bool> Post(ServiceCommand command);
    QCoro::Task<ServiceReply> PostAndApply(ServiceCommand command);
    void UpdateMyState(std::shared_ptr<PlayerProfile> profile);
    void LoadLeagueLeaderboard(const Json* record);

    const SocialTransport& transport_;
    std::shared_ptr<PlayerProfile> me_;
    std::vector<LeagueReward> rewards_;
    std::optional<LeagueConfiguration> configuration_;
    ReplyOrder order_;
    Game::BackOff pace_;
};

}
