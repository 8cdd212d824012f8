/*
 * Carries won waves into team events and brings their prizes back. A won wave is offered to an
 * event of totals and to one of best scores, and for an event found the taking part is saved with
 * the player before the points go to the event manager. Claiming goes the other way: the service
 * grants, the game pays, and then the saved state is cleaned up. Update drops saved states whose
 * events are gone, once the event service and the player are there.
 */
#include "social/events/team_event_manager.h"

#include <algorithm>

#include "commands/social/team_commands.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/player/player.pb.h"
#include "services/transport/record_reading.h"
#include "social/events/event_rewards_dialog.h"
#include "social/events/game_event_manager.h"
#include "social/teams/game_team_manager.h"

namespace Zedoza::Game {

using namespace Services::Social;

static const Logger log("Zedoza.Game.TeamEventManager");

// Takes the first match in the order of the list, so the order that the event manager gives
// decides between two events of one scope.
static TeamEventManager::Event TryGetEvent(const EventList& events, EventType scope, EventActionType action) {
    for (const auto& event : events)
        if (event->configuration.scope.type == scope &&
            std::ranges::count(event->configuration.registration.actions, action, &EventAction::actionType) >
                0)
            return event;
    return nullptr;
}

// In an event of totals a won wave is worth what it is in any other, in one of best scores its number.
static void ScoreForTeam(const WonWave& wave) {
    // Without a team a wave counts for nothing here, and no event is looked up.
    if (!ServiceLocator::Teams || !ServiceLocator::Teams->MyTeam()) return;
    for (const auto& [scope, action, score] :
         {std::tuple(EventType::TeamEventTotal, EventActionType::TeamEventTotal, EventPointsFor(wave)),
          {EventType::TeamEventBest, EventActionType::TeamEventBest, wave.number}})
        TaskExtensions::WrapErrors(TeamEventManager::SubmitLeaderboardScore(scope, action, score));
}

// Needs a loaded player, as the subscription is made on it.
void TeamEventManager::Init() {
    UpdateManager::Register(*this);
    waveWon_ = WonWave::Subscribe(*GameState::Player, ScoreForTeam);
}

TeamEventManager::Event TeamEventManager::TryGetActiveEvent(EventType scope, EventActionType action) {
    return TryGetEvent(ServiceLocator::Events->GetActiveEvents(), scope, action);
}

TeamEventManager::Event TeamEventManager::TryGetUpcomingEvent(EventType scope, EventActionType action) {
    return TryGetEvent(ServiceLocator::Events->GetUpcomingEvents(), scope, action);
}

// Without a matching active event this ends quietly, and nothing is saved or sent.
QCoro::Task<> TeamEventManager::SubmitLeaderboardScore(EventType scope, EventActionType action,
                                                       std::int32_t newScore) {
    if (const Event event = TryGetActiveEvent(scope, action))
        co_await SubmitLeaderboardScore(event, action, newScore);
}

// The event is taken by value, so the coroutine shares ownership of it while it waits.
QCoro::Task<> TeamEventManager::SubmitLeaderboardScore(Event event, EventActionType action,
                                                       std::int32_t newScore) {
    const EventScopeConfiguration scope = event->configuration.scope;
    const bool keepsBest = scope.type == EventType::TeamEventBest;
    // Until the service has registered the player, the score doesn't know of what is due.
    const std::int32_t best = std::max(event->Score(), DuePoints(event->uniqueId).Sum());
    if (keepsBest && newScore <= best) co_return;

    // Points are sent as an increase. With a best of 40, a score of 55 sends 15, and one of 40 has
    // already returned above. An event of totals sends the 55 whole.
    const std::int32_t amount = keepsBest ? newScore - best : newScore;
    // First, as the game may end before the service answers.
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(TeamEventBeginCommand::Create(event->uniqueId)));
    // LogAction is given the action but not this event. If it answers that the action meant
    // nothing to any event, that is logged and not tried again here.
    if (scope.IsTeamEvent() && !co_await ServiceLocator::Events->LogAction(action, {}, amount))
        log.Error("failed to submit team event score type ", NameOf(scope.type), " action ",
                  Services::EnumText(action));
}

QCoro::Task<GrantList> TeamEventManager::ClaimTeamEvent(std::int64_t eventId, int dialogLayer) {
    // Of the last seconds before a kill only the service knows.
    const Event event = ServiceLocator::Events->GetEvent(eventId);
    const bool isRegistered = event && event->IsRegistered();
    // Either sign of taking part is enough: the service's registration or the saved state. With
    // neither, the service isn't asked at all.
    if (!isRegistered && !GameState::Player->Record().team_event_states().contains(eventId)) co_return {};
    const EventCompletionResult claim = co_await ServiceLocator::Events->Service().BeginClaimEvent(eventId);
    // Returning before the cleanup keeps the saved state, so a later call still gets past the
    // check above.
    if (!claim.successful) co_return {};
    // Paying comes before the cleanup, which gives up the saved state. The list is empty if the
    // prize was paid earlier; the cleanup then still runs, but no dialog opens.
    GrantList paid = GameEventManager::PayFinalReward(claim);
    co_await PlayerCommand::Enqueue(TeamEventCleanupCommand::Create(eventId));
    // Not awaited, so the caller gets the list without waiting for the dialog to close.
    if (!paid.empty()) TaskExtensions::WrapErrors(EventRewardsDialog::Display(claim, dialogLayer));
    co_return paid;
}

QCoro::Task<> TeamEventManager::ClaimAllTeamEvents() {
    for (const std::int64_t eventId : ServiceLocator::Events->CheckForClaimableEvents(true))
        co_await ClaimTeamEvent(eventId);
}

void TeamEventManager::Update() {
    const auto& events = ServiceLocator::Events;
    if (hasCheckedOldEvents_ || !events || !events->Enabled() || !GameState::Player) return;
    // Set only once everything needed is there. Until then each update tries again; afterwards
    // none does, even if there were no states to check.
    hasCheckedOldEvents_ = true;
    const auto& states = GameState::Player->Record().team_event_states();
    if (states.empty()) return;

    std::vector<std::int64_t> unknown;
    for (const auto& [eventId, state] : states)
        if (!events->GetEvent(eventId)) unknown.push_back(eventId);
    // A protobuf map has no defined order, so sorting makes the command list the same ids in the
    // same way.
    std::ranges::sort(unknown);
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(TeamEventCleanupCommand::Create(unknown)));
}

}
