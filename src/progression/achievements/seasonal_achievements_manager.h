#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/date_time.h"
#include "platform/notifications/reminder.h"
#include "social/events/seasonal_events.h"

namespace schema {
class EntityTemplate;
class SeasonalAchievementComponent;
enum SeasonalAchievementEventType : int;
}

namespace Zedoza::Game {

// One season of a template.
struct SeasonalAchievement {
    std::int32_t etid;
    std::int32_t startYear;  // as the content counts it, which for a local date need not be UTC's
    DateTime startTimeUtc;

    const schema::SeasonalAchievementComponent& SeasonalComponent() const;
    bool IsPlayers() const;       // the last one that the local player started
    DateTime EndTimeUtc() const;  // with the last chance, if that was bought
};

// Tells which season the local player may start, which one runs, and what is due after its end. Seasons live
// as long as the manager; null stands for none.
class SeasonalAchievementsManager : public std::enable_shared_from_this<SeasonalAchievementsManager> {
public:
    // Without it no leaderboard season starts or pays.
    std::shared_ptr<ISeasonalEvents> Events;

    void Init();

    struct Startable {
        const SeasonalAchievement* season;
        std::int64_t eventInstanceId;  // -1 for the achievement kind
    };
    std::vector<Startable> GetStartableSeasonalAchievements(bool ignoreGate = false) const;
    void CheckAndStartSeasonalAchievement() const;

    // An achievement that is complete is no longer active.
    const SeasonalAchievement* GetActiveSeasonalAchievement(bool ignoreGate = false) const;
    bool IsVisible() const;
    bool IsUnlocked() const { return GetActiveSeasonalAchievement() != nullptr; }

    // Waits for the dialogs of a season's end, like the next ones.
    const SeasonalAchievement* ShouldShowExtendDialog() const;
    const SeasonalAchievement* ShouldShowEndedDialog() const;  // the last chance has passed, too
    // While a prize waits; without a prize, once.
    QCoro::Task<const SeasonalAchievement*> ShouldRewardLeaderboardEvent();

    void ScheduleLocalNotifs(const ScheduleReminder& schedule) const;

private:
    void AddSeason(const schema::EntityTemplate& et, std::int32_t year);
    const SeasonalAchievement* FindPlayersSeason() const;
    const SeasonalAchievement* FindEndedSeason(schema::SeasonalAchievementEventType kind) const;
    std::optional<std::int64_t> FindEventInstanceId(const SeasonalAchievement& season) const;

    std::vector<SeasonalAchievement> seasons_;
};

}
