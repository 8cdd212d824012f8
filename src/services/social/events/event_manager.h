#pragma once

#include <QCoroTask>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "runtime/logging/stats.h"
#include "runtime/network/back_off.h"
#include "services/social/events/event_configuration.h"
#include "services/social/events/event_leaderboard.h"
#include "services/social/events/event_participant.h"
#include "services/social/events/schedule.h"
#include "services/social/events/score_answer.h"
#include "services/transport/shared_refresh.h"

namespace Zedoza::Services::Social {

class EventManager;
class SocialTransport;

// One event of the calendar, and the player's part in it. What it points to is null where there is none, and
// is to be asked for again after a wait.
struct EventInstance : ScheduledInstance {
    EventConfiguration configuration;
    EventManager& manager;

    [[nodiscard]] static std::shared_ptr<EventInstance> Parse(const Json& record,
                                                              EventManager& manager);  // or null

    EventState* State() const;
    bool IsRegistered() const { return State() != nullptr; }
    bool IsJoining() const;      // the service has been asked to register the player, and hasn't answered
    std::int32_t Score() const;  // the primary one; 0 without any
    bool HasClaimed(const EventRewardTier& threshold) const {
        return IsRegistered() && State()->highestThresholdClaimed > threshold.tierNum;
    }
    std::string ScoreboardName() const;  // waits for a board of all players of an event
    // As last loaded: neither asks the service.
    EventLeaderboard* Leaderboard() const;
    EventLeaderboard* TeamLeaderboard() const;
    // The one whose places win the prizes. Null while it isn't loaded, and in a solo event, where scores do.
    EventLeaderboard* PrizeLeaderboard() const;

    // Once a run, and again after a failure of the line.
    QCoro::Task<bool> BeginRegister() const;
    // Both add at the service only; the first to the primary score. By the token the service knows repeated
    // points, and counts them once.
    QCoro::Task<ScoreAnswer> UpdateScore(std::int32_t amount, std::string token) const;
    QCoro::Task<ScoreAnswer> UpdateScore(std::string scoreName, std::int32_t amount, std::string token,
                                         bool isTeamScoreLimitLeaderboard) const;
};

using EventList = Catalog<EventInstance>::List;

// What analytics is told of an event.
Game::StatsProps GetEventProperties(const EventInstance& event);

struct EventCompletionResult {
    bool successful = false;
    std::int32_t rank = 0;  // from 0
    std::optional<EventRewardTier> rewardTier = {};
    std::shared_ptr<EventInstance> eventInfo = nullptr;
};

// The client of the event service. The calendar is the one that came at the start of the run.
class EventManager {
public:
    // Disabled until Init has read a participant and a catalog. The transport outlives it.
    explicit EventManager(const SocialTransport& transport) : transport_(transport) {}
    void Init(const Json& initReply);

    bool Enabled() const { return isEnabled_; }
    bool HasRegistered() const { return me_ && me_->hasRegistered; }
    const std::optional<EventParticipant>& Me() const { return me_; }

    std::shared_ptr<EventInstance> GetEventInstanceById(std::int64_t eventId) const {
        return catalog_.Find(eventId);
    }
    EventList GetCurrentActiveEvents() const { return isEnabled_ ? catalog_.Active() : EventList(); }
    EventList GetEndedEvents() const { return isEnabled_ ? catalog_.Ended() : EventList(); }
    EventList GetUpcomingEvents() const { return isEnabled_ ? catalog_.Upcoming() : EventList(); }

    QCoro::Task<bool> DoGlobalRegistration();
    // Reloads the boards of players and teams, and answers the first as it stands then, or null.
    QCoro::Task<const EventLeaderboard*> GetLeaderboardForEvent(std::int64_t eventId);
    const Game::BackOff& Pace() const { return pace_; }  // for requests that are repeated
    // Neither pays: that is a player command's work.
    QCoro::Task<EventCompletionResult> BeginClaimEvent(std::int64_t eventId);
    QCoro::Task<bool> BeginClaimRewardTier(std::int64_t eventId, std::int32_t threshold);

private:
    friend EventInstance;
    using Leaderboards = std::map<std::int64_t, EventLeaderboard>;  // by event id
    enum class Registration { Unanswered, UnderWay, Answered };

    QCoro::Task<bool> Register(std::int64_t eventId);
    void TakeScoreFrom(const EventLeaderboard& board);
    void AddLoadedLeaderboard(const Json* record, Leaderboards& table);

    const SocialTransport& transport_;
    bool isEnabled_ = false;
    Catalog<EventInstance> catalog_;
    std::optional<EventParticipant> me_;
    std::map<std::int64_t, Registration> registrations_;  // of this run, by event id
    Leaderboards leaderboards_;
    Leaderboards teamLeaderboards_;
    std::map<std::int64_t, ReplyOrder> boardOrders_;  // by event id
    Game::BackOff pace_;
};

}
