#pragma once

#include <QCoroTask>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>

#include "commands/battle/won_wave.h"
#include "runtime/clock/update_manager.h"
#include "runtime/device/real_time.h"
#include "runtime/network/back_off.h"
#include "services/social/leagues/league_manager.h"
#include "social/events/due_points.h"

namespace Zedoza::Services::Social {
class LiveOpsManager;
}

namespace Zedoza::Game {

using Services::Social::LeagueReward;
using Services::Social::LeagueTier;

// The league service, with what the game decides: when the player joins, and what an action is worth.
class GameLeagueManager : public IUpdateable {
public:
    // Both outlive it.
    GameLeagueManager(Services::Social::LeagueManager& service,
                      const Services::Social::LiveOpsManager& liveOps)
        : service_(service), liveOps_(liveOps) {}
    void Init();

    Services::Social::LeagueManager& Service() const { return service_; }
    bool IsEnabled() const { return service_.IsEnabled(); }
    bool IsRegistered() const { return service_.IsRegistered(); }
    bool IsTakingPart() const { return IsEnabled() && IsRegistered(); }
    QCoro::Task<bool> RegisterIfRequired();

    // --- The running season
    const LeagueTier* CurrentTier() const { return service_.GetLeagueTier(service_.CurrentLeague()); }
    TimeSpan TimeTillNextLeague() const;
    std::int32_t Position() const;  // from 1; less while it is unknown
    QCoro::Task<bool> RefreshLeaderboard() { return service_.RefreshLeaderboard(); }
    void DirtyLeaderboard();
    // Whoever shows something of the board says so twice a second. Else it isn't kept up.
    void NoteBoardInSight() { boardSeenAt_ = RealTime(); }

    // --- Points: what is configured, times the live operations' modifier, and the booster on top
    std::int32_t GetLeaguePointsForAction(const std::string& action) const;  // -1 for an unknown one
    double GetModifierForAction(const std::string& action) const;
    // Points that are given once in a player's life have a token, by which the service counts them once.
    QCoro::Task<bool> LogLeagueAction(std::string action, std::string token = {});
    // Points that get no answer stay due.
    QCoro::Task<bool> UpdateScore(std::int32_t amount);
    // Once, for the first reading. The service is asked until it has counted them.
    void EarnTutorialPoints();

    // --- Finished seasons
    std::optional<LeagueReward> GetFirstUnclaimedReward() const;
    // Tells the service. It is ClaimLeagueRewardsCommand that pays.
    QCoro::Task<bool> MarkLeagueRewardSeen(const LeagueReward& reward);

    // --- For developers
    QCoro::Task<bool> AdminFillLeagueWithBots() { return AdminAction("FillLeagueWithBots"); }
    QCoro::Task<bool> AdminFinishLeague() { return AdminAction("SimulateEnd"); }
    QCoro::Task<bool> AdminIncreaseLeague() { return AdminAction("AddLeagueTier"); }
    QCoro::Task<bool> AdminDecreaseLeague() { return AdminAction("SubLeagueTier"); }

    void Update() override;
    float UpdateFrequencySeconds() const override { return service_.Pace().Stretch(15); }

private:
    QCoro::Task<> KeepUp();
    QCoro::Task<bool> SendDuePoints();
    QCoro::Task<> SendTutorialPoints();
    void LogWonWave(const WonWave& wave);
    QCoro::Task<bool> AdminAction(std::string actionType);

    Services::Social::LeagueManager& service_;
    const Services::Social::LiveOpsManager& liveOps_;
    bool isKeepingUp_ = false;
    double boardSeenAt_ = std::numeric_limits<double>::lowest();  // seconds since start
    DuePoints duePoints_{DuePoints::League};
    BackOff tutorialPoints_;
    Subscription waveWon_;
};

}
