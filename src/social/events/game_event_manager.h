#pragma once

#include <QCoroTask>
#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "commands/battle/won_wave.h"
#include "common/subscription.h"
#include "player/rules/grant_manager.h"
#include "runtime/clock/update_manager.h"
#include "runtime/network/back_off.h"
#include "services/social/events/event_manager.h"
#include "social/events/due_points.h"
#include "social/events/seasonal_events.h"

namespace Zedoza::Game {

using Services::Social::EventActionType;
using Services::Social::EventInstance;
using Services::Social::EventList;
using Services::Social::EventRewardTier;
using Services::Social::EventType;

// The numbers that describe one thing a player did, by their names. One that is missing counts as 0.
using EventActionValues = std::map<std::string, std::int32_t>;

// What a won wave is worth in an event. Whoever has to repeat one scores too, but playing on pays best.
std::int32_t EventPointsFor(const WonWave& wave);

// The event service, with what the game decides: which events the player sees, what registers and scores, and
// which prizes are due. While events are locked or disabled every list is empty.
class GameEventManager : public IUpdateable, public ISeasonalEvents {
public:
    // The service outlives it.
    explicit GameEventManager(Services::Social::EventManager& service) : service_(service) {}
    void Init();

    Services::Social::EventManager& Service() const { return service_; }
    bool Enabled() const { return service_.Enabled(); }
    bool IsUnlocked() const;
    QCoro::Task<bool> RegisterIfRequired();  // tries once a run, and answers whether this call did

    EventList GetActiveEvents() const;
    EventList GetEndedEvents() const;                                     // the latest end first
    EventList GetUpcomingEvents() const;                                  // the earliest end first
    std::shared_ptr<EventInstance> GetEvent(std::int64_t eventId) const;  // or null

    // --- Taking part. Each answers whether the action meant anything to an event.
    QCoro::Task<bool> RecordRegistrationAction(EventActionType type, EventActionValues values);
    // Unused: LogAction does both.
    QCoro::Task<bool> RecordScoreAction(EventActionType type, EventActionValues values, std::int32_t amount);
    QCoro::Task<bool> LogAction(EventActionType type, EventActionValues values, std::int32_t amount);  // both
    // The first running event in which the action would score, or null.
    std::shared_ptr<EventInstance> FindRelevantEvent(EventActionType type,
                                                     const EventActionValues& values = {}) const;

    // --- Prizes
    // The ids of ended events that the player took part in and has not been paid for. A solo event's steps go
    // first: once its end is claimed, the service may forget it.
    std::vector<std::int64_t> CheckForClaimableEvents(bool checkTeamEvents) const;
    // Those that a prompt has asked for in this run. Were it to ask again, one that the service doesn't hand
    // out would keep all other prompts away; the village still tries at each visit.
    std::set<std::int64_t> PrizesPrompted;
    // Pays what the service has granted for an ended event, unless that is paid already. Answers what it
    // paid.
    static GrantList PayFinalReward(const Services::Social::EventCompletionResult& claim);
    using ClaimedTiers = std::map<std::string, std::pair<std::shared_ptr<EventInstance>, EventRewardTier>>;
    // Claims and pays the next tier reached of each running solo event, and all that are left of ended ones.
    // Answers the last one paid, by the event's template: of several rounds only the latest one's.
    QCoro::Task<ClaimedTiers> CheckForClaimableThresholdRewards();

    std::vector<Event> GetActiveSeasonalEvent(
        const schema::SeasonalAchievementComponent& season) const override;
    QCoro::Task<std::optional<Standing>> GetStanding(std::int64_t eventInstanceId) override;

    QCoro::Task<> RefreshAllLeaderboards();
    void Update() override;
    float UpdateFrequencySeconds() const override { return service_.Pace().Stretch(15); }

private:
    using EarnedPoints = std::vector<std::pair<std::shared_ptr<EventInstance>, std::int32_t>>;

    bool IsOpen() const { return Enabled() && IsUnlocked(); }
    EventList FilterEvents(EventList events) const;
    QCoro::Task<> Join(std::shared_ptr<EventInstance> event);
    QCoro::Task<EarnedPoints> EarnPoints(EventActionType type, EventActionValues values, std::int32_t amount);
    QCoro::Task<bool> SendPoints(EarnedPoints earned);  // answers whether the action meant anything
    DuePoints& DuePointsOf(std::int64_t eventId) {
        return duePoints_.try_emplace(eventId, eventId).first->second;
    }
    QCoro::Task<> SendDuePoints(std::int64_t eventId);
    QCoro::Task<> TakeBackRefusedPoints(std::shared_ptr<EventInstance> event);
    QCoro::Task<> SendAllDuePoints();
    QCoro::Task<bool> ClaimThreshold(std::shared_ptr<EventInstance> event, EventRewardTier tier);

    Services::Social::EventManager& service_;
    bool didRegister_ = false;
    bool isRefreshing_ = false;
    std::map<std::int64_t, DuePoints> duePoints_;      // by event
    std::map<std::int64_t, BackOff> thresholdClaims_;  // by event, while one is under way or has failed
    Subscription commandProcessed_;
    Subscription waveWon_;
};

}
