/*
 * Ties the service's events to the game: it registers the player, turns actions into points and
 * brings prizes into the save. LogAction takes points through EarnPoints, which stores them as
 * due, then joins events, and SendPoints raises the score on screen and passes them to the
 * service; Update retries what is still due. Prizes go the other way: a check finds what can be
 * claimed, the service grants it, and a LogEventRewardClaimedCommand pays it. That command's
 * CanClaim is what keeps a prize from being paid twice.
 */
#include "social/events/game_event_manager.h"

#include <QScopedValueRollback>
#include <algorithm>

#include "commands/pipeline/command_result.h"
#include "commands/rules/feature.h"
#include "commands/social/event_reward_commands.h"
#include "content/requirements/dictionary_requirements_value_provider.h"
#include "content/requirements/requirement_manager.h"
#include "content/templates/known_ets.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/seasonal_achievement.pb.h"
#include "services/social/push_notification_manager.h"
#include "social/teams/game_team_manager.h"

namespace Zedoza::Game {

using namespace Services::Social;
using TaskExtensions::WrapErrors;

namespace {

const Logger log("Zedoza.Game.GameEventManager");

bool MayRegister(const EventInstance& event) {
    const auto& teams = ServiceLocator::Teams;
    // A team event needs a team, whatever its requirements say.
    if (event.configuration.scope.IsTeamEvent() && !(teams && teams->MyTeam())) return false;
    return RequirementManager::CheckRequirements(event.configuration.registration.requirements,
                                                 *GameState::Player, GameTime::Now())
        .successful;
}

// How many of the ruleset's actions this one is.
std::int64_t CountMatches(const EventRuleset& ruleset, EventActionType type,
                          const EventActionValues& values) {
    // A count and not a yes or no: an action that meets two entries of the ruleset earns its
    // amount twice.
    return std::ranges::count_if(ruleset.actions, [&](const EventAction& action) {
        return action.actionType == type &&
               RequirementManager::CheckRequirements(
                   action.requirements, DictionaryRequirementsValueProvider(values), GameTime::Now());
    });
}

auto EndAndId(const std::shared_ptr<EventInstance>& event) {
    // The id decides between events that end at the same moment, so their order doesn't change
    // from call to call.
    return std::pair(event->endsOn, event->uniqueId);
}

void SubscribeToTopic(const auto&... topic) {
    WrapErrors(PushNotificationManager::SubscribeToTopic(Text(GameConstants::AppId, topic...)));
}

// Tier 0 is threshold 1. The service, the save and highestThresholdClaimed all use this number, so
// a tier must go through here before it is compared or claimed with any of them.
std::int32_t ThresholdOf(const EventRewardTier& tier) { return tier.tierNum + 1; }

// The lowest that the save lacks; null if none is due.
const EventRewardTier* NextTierReached(const EventInstance& event) {
    const EventConfiguration& configuration = event.configuration;
    const EventState* state = event.State();
    // A missing score is not a score of 0: without an entry, even a tier that ends at 0 is not
    // due.
    if (!configuration.scope.IsSolo() || !state ||
        !state->scores.contains(configuration.scoring.primaryScoreName))
        return nullptr;
    // Takes the first match, so it relies on the tiers standing in ascending order. With ends at
    // 10, 25 and 50, a score of 30 and the first one claimed, it returns the second. The pointer
    // leads into the event's configuration and is valid as long as that is.
    for (const EventRewardTier& tier : configuration.rewards.prizeTiers)
        if (tier.endThreshold <= event.Score() &&
            LogEventRewardClaimedCommand::CanClaim(*GameState::Player, event.uniqueId, ThresholdOf(tier)))
            return &tier;
    return nullptr;
}

// For points of an event that the service has forgotten.
QCoro::Task<ScoreAnswer> Refuse() { co_return ScoreAnswer::Refused; }

}

// The amount for one matching action; EarnPoints multiplies it by the number of matches.
std::int32_t EventPointsFor(const WonWave& wave) { return wave.isNew ? 10 : 3; }

void GameEventManager::Init() {
    UpdateManager::Register(*this);
    // Any command may be the one that unlocks events.
    commandProcessed_ = CommandProcessedModelEvent::Subscribe(
        *GameState::Player, [this](const auto&) { WrapErrors(RegisterIfRequired()); });
    waveWon_ = WonWave::Subscribe(*GameState::Player, [this](const WonWave& wave) {
        WrapErrors(LogAction(EventActionType::CompleteLevel,
                             {{"WaveNumber", wave.number}, {"IsNewWave", wave.isNew}}, EventPointsFor(wave)));
    });
    // For a player who has events unlocked already, without waiting for the next command.
    WrapErrors(RegisterIfRequired());
}

void GameEventManager::Update() {
    // A refresh spans several calls to Update, and the flag keeps a second from starting beside
    // it. Due points are tried on each call.
    if (!isRefreshing_) WrapErrors(RefreshAllLeaderboards());
    WrapErrors(SendAllDuePoints());
}

bool GameEventManager::IsUnlocked() const { return Feature::IsUnlocked(KnownETs::FeatureEvents); }

QCoro::Task<bool> GameEventManager::RegisterIfRequired() {
    if (didRegister_ || service_.HasRegistered() || !IsOpen()) co_return false;
    // Set before the wait, because each processed command calls this and a second one would
    // register again while the first is under way.
    didRegister_ = true;
    co_await service_.DoGlobalRegistration();
    SubscribeToTopic("_AllEvents");
    co_return true;
}

// --- The calendar

EventList GameEventManager::FilterEvents(EventList events) const {
    if (!IsOpen()) return {};
    // An event that the player has joined stays, even if its requirements are no longer met or the
    // team is gone.
    std::erase_if(events, [](const auto& event) { return !event->IsRegistered() && !MayRegister(*event); });
    return events;
}

EventList GameEventManager::GetActiveEvents() const {
    return FilterEvents(service_.GetCurrentActiveEvents());
}

EventList GameEventManager::GetEndedEvents() const {
    EventList events = FilterEvents(service_.GetEndedEvents());
    // The latest to end comes first; upcoming events are sorted the other way, with the soonest
    // first.
    std::ranges::sort(events, std::greater(), EndAndId);
    return events;
}

EventList GameEventManager::GetUpcomingEvents() const {
    EventList events = FilterEvents(service_.GetUpcomingEvents());
    std::ranges::sort(events, std::less(), EndAndId);
    return events;
}

std::shared_ptr<EventInstance> GameEventManager::GetEvent(std::int64_t eventId) const {
    return service_.GetEventInstanceById(eventId);
}

QCoro::Task<> GameEventManager::RefreshAllLeaderboards() {
    // Lives in the coroutine's frame, so the flag holds through every wait below and is also reset
    // if a load throws.
    const QScopedValueRollback refreshing(isRefreshing_, true);
    for (const auto& event : GetActiveEvents())
        if (event->IsRegistered() && (!event->Leaderboard() || event->Leaderboard()->IsStale()))
            co_await service_.GetLeaderboardForEvent(event->uniqueId);
}

// --- Taking part

QCoro::Task<bool> GameEventManager::RecordRegistrationAction(EventActionType type, EventActionValues values) {
    bool didStart = false;
    for (const auto& event : GetActiveEvents()) {
        if (event->IsRegistered() || CountMatches(event->configuration.registration, type, values) == 0)
            continue;
        // Tells that a registration was tried, not that it worked.
        didStart = true;
        co_await Join(event);
    }
    co_return didStart;
}

QCoro::Task<> GameEventManager::Join(std::shared_ptr<EventInstance> event) {
    // The topic is subscribed to after a successful registration, so those who were turned down
    // get no messages for participants.
    if (co_await event->BeginRegister()) SubscribeToTopic("_EventParticipants_", event->uniqueId);
}

QCoro::Task<bool> GameEventManager::RecordScoreAction(EventActionType type, EventActionValues values,
                                                      std::int32_t amount) {
    co_return co_await SendPoints(co_await EarnPoints(type, std::move(values), amount));
}

// In events that the player takes part in, or joins by this very action.
QCoro::Task<GameEventManager::EarnedPoints> GameEventManager::EarnPoints(EventActionType type,
                                                                         EventActionValues values,
                                                                         std::int32_t amount) {
    EarnedPoints earned;
    for (const auto& event : GetActiveEvents()) {
        const EventConfiguration& configuration = event->configuration;
        // Counts an event that this action is about to join, since LogAction calls this before it
        // registers. Without the last condition, the action that joins an event would earn nothing
        // in it.
        const bool takesPart = event->IsRegistered() || event->IsJoining() ||
                               CountMatches(configuration.registration, type, values) > 0;
        const std::int64_t matches = CountMatches(configuration.scoring, type, values);
        if (!takesPart || !event->IsRunning() || matches == 0) continue;
        // Two matches at 10 points make 20. The product is formed in 64 bits and then limited to
        // what the 32-bit score can hold.
        earned.emplace_back(event, Saturate(matches * amount));
        // Stores the limited value, the same one that SendPoints later adds to the score on
        // screen.
        co_await DuePointsOf(event->uniqueId).Add(earned.back().second);
    }
    co_return earned;
}

QCoro::Task<bool> GameEventManager::SendPoints(EarnedPoints earned) {
    for (const auto& [event, points] : earned) {
        if (points < 1) continue;
        if (EventLeaderboard* board = event->Leaderboard()) board->MarkDirty();
        // Raises the local score before the service answers, so that the HUD can show the points
        // at once. Without a state, as when joining failed, there is nothing to raise, but the
        // points are still sent.
        if (EventState* state = event->State())
            state->scores[event->configuration.scoring.primaryScoreName] =
                Saturate(std::int64_t(event->Score()) + points);
        co_await SendDuePoints(event->uniqueId);
        // Once more, as a load meanwhile may have come without these points. They move the team too.
        for (EventLeaderboard* board : {event->Leaderboard(), event->TeamLeaderboard()})
            if (board) board->MarkDirty();
    }
    // True if the action earned in some event, even where the service hasn't taken the points.
    co_return !earned.empty();
}

// Not before the service has answered whether the player takes part.
QCoro::Task<> GameEventManager::SendDuePoints(std::int64_t eventId) {
    const auto event = GetEvent(eventId);
    // Points can be due for an event that the player hasn't joined yet, for instance after a
    // registration that got no answer. If that is still open after another try, they stay stored
    // for a later Update.
    if (event && !event->IsRegistered()) {
        co_await Join(event);
        if (event->IsJoining()) co_return;
    }
    const bool areCounted =
        co_await DuePointsOf(eventId).Send([event](std::int32_t points, std::string token) {
            return event ? event->UpdateScore(points, std::move(token)) : Refuse();
        });
    // Uncounted points that are still stored will be tried again. If none are left, the service
    // has refused them, and the local score that SendPoints raised is too high.
    const bool hasRefused = !areCounted && !DuePointsOf(eventId).HasAny();
    if (event && hasRefused) co_await TakeBackRefusedPoints(event);
}

// Such as those that were won on a dead line and told after the event's end.
QCoro::Task<> GameEventManager::TakeBackRefusedPoints(std::shared_ptr<EventInstance> event) {
    const EventLeaderboard* board = co_await service_.GetLeaderboardForEvent(event->uniqueId);
    // With 130 shown after 30 refused points, a board that says 100 brings the score back to 100.
    // A board that wants a reload may be behind, so it isn't used. The checks and State() come
    // after the wait because the load may have changed them.
    if (event->IsRegistered() && board && board->me && !board->WantsReload())
        event->State()->scores[event->configuration.scoring.primaryScoreName] = board->me->score;
}

QCoro::Task<> GameEventManager::SendAllDuePoints() {
    if (!Enabled()) co_return;
    for (const std::int64_t eventId : DuePoints::Events()) {
        // The league's points share the store but belong to no event here.
        if (eventId == DuePoints::League) continue;
        co_await SendDuePoints(eventId);
        // The player's score may not know yet of those that an earlier run has earned.
        if (GetEvent(eventId) && !DuePointsOf(eventId).HasAny())
            co_await service_.GetLeaderboardForEvent(eventId);
    }
}

// The points are saved before anybody is asked: the line may take its time, and the game may end meanwhile.
QCoro::Task<bool> GameEventManager::LogAction(EventActionType type, EventActionValues values,
                                              std::int32_t amount) {
    // Before the registration, while values is still whole: this call gets a copy, the next one
    // may take it.
    EarnedPoints earned = co_await EarnPoints(type, values, amount);
    const bool didRegister = co_await RecordRegistrationAction(type, std::move(values));
    // After the registration, so that an event just joined has a state whose score can be raised.
    const bool didScore = co_await SendPoints(std::move(earned));
    co_return didRegister || didScore;
}

std::shared_ptr<EventInstance> GameEventManager::FindRelevantEvent(EventActionType type,
                                                                   const EventActionValues& values) const {
    for (const auto& event : GetActiveEvents())
        if (CountMatches(event->configuration.scoring, type, values) > 0) return event;
    return nullptr;
}

// --- Prizes

std::vector<std::int64_t> GameEventManager::CheckForClaimableEvents(bool checkTeamEvents) const {
    std::vector<std::int64_t> ids;
    if (!IsOpen()) return ids;
    // Goes through the events in which the player has a state, so those never joined don't come
    // up.
    for (const auto& [id, state] : service_.Me()->activeEventState) {
        const auto event = GetEvent(id);
        // The final prize waits until the reached tiers are paid, which
        // CheckForClaimableThresholdRewards does. Team events and others are listed apart, as
        // their callers claim them in different ways.
        if (event && event->HasEnded() && !NextTierReached(*event) &&
            event->configuration.teamConfiguration.has_value() == checkTeamEvents &&
            LogEventRewardClaimedCommand::CanClaim(*GameState::Player, id,
                                                   LogEventRewardClaimedCommand::FinalReward))
            ids.push_back(id);
    }
    return ids;
}

GrantList GameEventManager::PayFinalReward(const EventCompletionResult& claim) {
    using Command = LogEventRewardClaimedCommand;
    const EventInstance& event = *claim.eventInfo;
    // A second call for the same event ends here with an empty list, so the caller can tell that
    // nothing was paid.
    if (!Command::CanClaim(*GameState::Player, event.uniqueId, Command::FinalReward)) return {};
    GrantList prize = claim.rewardTier ? claim.rewardTier->rewards : GrantList();
    // Queued even if the prize is empty. The command also marks the event as claimed, and without
    // it the event would be offered again.
    WrapErrors(PlayerCommand::Enqueue(Command::Create(event.uniqueId, prize, Command::FinalReward)));
    Stats::Count(StatsAction::event_reward_claimed, GetEventProperties(event));
    return prize;
}

QCoro::Task<GameEventManager::ClaimedTiers> GameEventManager::CheckForClaimableThresholdRewards() {
    ClaimedTiers claimed;
    // Order decides what is shown: the list runs from the oldest ended event to the running ones,
    // and claimed has one place per template. If two rounds of a template pay out, both are paid
    // and the later one is reported.
    EventList events = GetEndedEvents();  // whose last evening led to a prize
    std::ranges::reverse(events);         // a later round takes the place of an earlier one
    std::ranges::copy(GetActiveEvents(), std::back_inserter(events));
    for (const auto& event : events) {
        // Looks again after each claim, as the save then has that tier and the next one may be
        // due.
        while (const EventRewardTier* tier = NextTierReached(*event)) {
            constexpr double Pause = 30;  // seconds
            // Limits how soon a claim is tried again after a failure. A success erases the entry,
            // so the next tier need not wait.
            if (!thresholdClaims_[event->uniqueId].Begin(Pause)) break;
            if (!co_await ClaimThreshold(event, *tier)) break;
            claimed[event->templateName] = {event, *tier};
            // A running event gives one tier per call, and the next call finds the rest. An ended
            // one is emptied here, since its final prize waits for that.
            if (!event->HasEnded()) break;
        }
    }
    co_return claimed;
}

// The service may know of the claim though its answer, or the save that had the prize, got lost.
QCoro::Task<bool> GameEventManager::ClaimThreshold(std::shared_ptr<EventInstance> event,
                                                   EventRewardTier tier) {
    const std::int32_t threshold = ThresholdOf(tier);
    EventState* state = event->State();
    // If the service has already confirmed this threshold or a higher one, it isn't asked again:
    // with 3 claimed, threshold 2 counts as granted, and just the payment is left to do.
    const bool isGranted = (state && state->highestThresholdClaimed >= threshold) ||
                           co_await service_.BeginClaimRewardTier(event->uniqueId, threshold);
    state = event->State();  // a reply replaces it
    if (!isGranted) {
        log.Error("Failed to claim event reward for tier ", threshold, " our existing high tier was ",
                  state ? state->highestThresholdClaimed : 0, " and our score was ", event->Score());
        // Notes the failure, which Begin takes into account on the next try.
        thresholdClaims_[event->uniqueId].Note(false);
        co_return false;
    }
    thresholdClaims_.erase(event->uniqueId);
    // max, so that paying a lower tier late doesn't set the mark back.
    if (state) state->highestThresholdClaimed = std::max(state->highestThresholdClaimed, threshold);
    // Another device's save may have brought the prize while the service was asked.
    if (!LogEventRewardClaimedCommand::CanClaim(*GameState::Player, event->uniqueId, threshold))
        co_return false;
    // If the command fails, the save still lacks the tier, so NextTierReached finds it again. The
    // service's grant is then known from highestThresholdClaimed.
    if (!Succeeded(co_await PlayerCommand::Enqueue(
            LogEventRewardClaimedCommand::Create(event->uniqueId, tier.rewards, threshold))))
        co_return false;
    Stats::Count(StatsAction::event_reward_claimed, GetEventProperties(*event));
    co_return true;
}

// --- For seasons

// Seasons have a gate of their own, so that of events is not asked.
std::vector<ISeasonalEvents::Event> GameEventManager::GetActiveSeasonalEvent(
    const schema::SeasonalAchievementComponent& season) const {
    std::vector<Event> found;
    // Reads the service's list directly, because GetActiveEvents would be empty while events are
    // closed. MayRegister has to be asked here for that reason.
    for (const auto& event : service_.GetCurrentActiveEvents())
        if (event->configuration.scope.type == EventType::Seasonal && MayRegister(*event) &&
            std::ranges::count(season.valid_event_template_names(), event->templateName) > 0)
            found.push_back({event->uniqueId, event->startsOn, event->endsOn});
    return found;
}

QCoro::Task<std::optional<ISeasonalEvents::Standing>> GameEventManager::GetStanding(
    std::int64_t eventInstanceId) {
    const auto event = GetEvent(eventInstanceId);
    if (!event) co_return std::nullopt;
    const EventLeaderboard* board = event->Leaderboard();
    // A loaded board is used as it is, even if it is out of date; the service is asked just when
    // there is none.
    if (!board) board = co_await service_.GetLeaderboardForEvent(eventInstanceId);
    if (!board) co_return std::nullopt;

    // The rank is the position as the board counts it, from 0; the HUD's button adds 1 to the same
    // value to get a place.
    Standing standing{.rank = board->GetMyPosition(), .prizeTiers = {}};
    for (const EventRewardTier& tier : event->configuration.rewards.prizeTiers)
        standing.prizeTiers.push_back({tier.startThreshold, tier.endThreshold});
    co_return standing;
}

}
