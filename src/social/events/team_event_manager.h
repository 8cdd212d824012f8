#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>

#include "common/subscription.h"
#include "player/rules/grant_manager.h"
#include "runtime/clock/update_manager.h"

namespace Zedoza::Services::Social {
enum class EventActionType;
enum class EventType;
struct EventInstance;
}

namespace Zedoza::Game {

// Finds team events, scores in them and claims their prizes. The saved player lists those taken part in.
class TeamEventManager : public IUpdateable {
public:
    using EventActionType = Services::Social::EventActionType;
    using EventType = Services::Social::EventType;
    using Event = std::shared_ptr<Services::Social::EventInstance>;

    void Init();

    // The first of that scope for which that action registers, or null.
    static Event TryGetActiveEvent(EventType scope, EventActionType action);
    static Event TryGetUpcomingEvent(EventType scope, EventActionType action);

    // An event of best scores takes what the score adds to the player's best; one of totals takes all of it.
    static QCoro::Task<> SubmitLeaderboardScore(EventType scope, EventActionType action,
                                                std::int32_t newScore);
    static QCoro::Task<> SubmitLeaderboardScore(Event event, EventActionType action, std::int32_t newScore);

    // Shows what it paid, in that layer of dialogs, and answers it. A claim that fails is tried again by the
    // next call.
    static QCoro::Task<GrantList> ClaimTeamEvent(std::int64_t eventId, int dialogLayer = 0);
    static QCoro::Task<> ClaimAllTeamEvents();  // waits for a button that claims all

    // Forgets, once a run, the events that the service no longer knows.
    void Update() override;
    float UpdateFrequencySeconds() const override { return 30; }

private:
    bool hasCheckedOldEvents_ = false;
    Subscription waveWon_;
};

}
