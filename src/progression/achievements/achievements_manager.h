#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/subscription.h"
#include "platform/notifications/reminder.h"
#include "player/rules/grant_manager.h"
#include "progression/achievements/achievement_group.h"
#include "progression/achievements/achievement_score.h"
#include "runtime/clock/update_manager.h"

namespace schema {
enum AchievementScoreActionType : int;
}

namespace Zedoza::Game {

// Scores the local player's achievements, rotates the daily goals and claims the tiers. Until it is ready it
// knows none. Achievements go by their template ids; for their states and goals ask AchievementTiers.
class AchievementsManager final : public IUpdateable,
                                  public std::enable_shared_from_this<AchievementsManager> {
public:
    void Init();
    void Update() override;
    float UpdateFrequencySeconds() const override { return 0.5f; }

    // It gets ready once it has heard both and the feature is unlocked. A new day's visit waits until then,
    // in the save if need be, and is counted once.
    void OnRemoteConfigUpdated() { hasRemoteConfig_ = true; }
    void SetNewDay(bool isNewDay) { isNewDay_ = isNewDay; }
    bool IsEnabled() const { return isReady_; }

    const std::vector<std::int32_t>& AllAchievementEts() const { return allAchievementEts_; }
    const std::vector<AchievementGroup>& AchievementGroups() const { return achievementGroups_; }
    const AchievementGroup* GetFirstActiveAchievementGroup() const;  // null when none is open

    std::vector<std::int32_t> GetActiveAchievements() const;  // of those that stand alone
    std::vector<std::int32_t> GetActiveGroupAchievements() const;
    std::vector<std::int32_t> GetAllActiveAchievements() const;  // both, then the season's
    // Seasons and errands whose time is over, but whose prize still waits.
    std::vector<std::int32_t> GetUnclaimedPastGoals() const;
    // Those with a tier to claim that the player wasn't told of.
    std::vector<std::int32_t> GetAchievementNotifications() const;
    std::int32_t GetNumClaimableAchievements() const;

    bool IsAchievementActive(std::int32_t etid) const;
    bool IsAchievementTierClaimable(std::int32_t etid) const;
    bool IsAchievementComplete(std::int32_t etid) const;
    // Waits for a mark on new achievements.
    bool IsAchievementNew(std::int32_t etid, std::int32_t days) const;
    std::string GetDescriptionString(std::int32_t etid) const;

    // Scores every active achievement of the action: by what its requirements offer, else by the increment.
    QCoro::Task<std::vector<AchievementScoreResult>> TryScore(schema::AchievementScoreActionType action,
                                                              AchievementScoreValues values,
                                                              std::int32_t scoreInc);
    // None when there was no tier to claim.
    QCoro::Task<std::optional<GrantList>> ClaimAchievementTierRewards(std::int32_t etid);
    QCoro::Task<> AchievementNotificationSeen(std::int32_t etid);

    void ScheduleLocalNotifications(const ScheduleReminder& schedule) const;

    static void LogLevelUpStats(std::int32_t newLevel);  // waits for achievements with levels
    static void LogViewScreenStats(std::string source);

private:
    void JoinGroup(std::int32_t groupEtid, std::int32_t etid);
    QCoro::Task<> DoUpdate();
    QCoro::Task<> CheckAchievements();

    std::vector<std::int32_t> allAchievementEts_;
    std::vector<std::int32_t> achievementEts_;  // those that stand alone
    std::vector<AchievementGroup> achievementGroups_;
    std::optional<bool> isNewDay_;  // none until it is reported
    bool hasRemoteConfig_ = false;
    bool isReady_ = false;
    bool isUpdating_ = false;
    Subscription remoteConfigUpdated_;
};

}
