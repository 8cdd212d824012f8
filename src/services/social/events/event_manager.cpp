/*
 * Talks to the event service and keeps what it answered: the calendar, the player's participant
 * record and the boards of players and of teams. Init fills these from the first reply; after
 * that, coroutines post a command, wait, and work the reply in. An EventInstance holds no progress
 * of its own but looks up state, score and boards in its manager by event id at each call, so the
 * manager must outlive it. Registering and reloading can both bring a board for the same event, so
 * each reply has to be admitted by boardOrders_ before its board is taken.
 */
#include "services/social/events/event_manager.h"

#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Services.Social.EventManager");
const Logger instanceLog("Zedoza.Services.Social.EventInstance");

constexpr CommandFamily EventCommand{"Event", "EventAction"};

ServiceCommand GlobalRegisterEventCommand() { return EventCommand("GlobalRegister"); }

ServiceCommand RegisterForEventCommand(std::int64_t eventId) {
    return EventCommand("EventRegister", {{"EventId", eventId}});
}

// By its token the service knows a repeated request, and counts it once.
ServiceCommand IncrementScoreEventCommand(std::int64_t eventId, const std::string& scoreName,
                                          std::int32_t amount, bool isTeamScoreLimitLeaderboard,
                                          const std::string& token) {
    return EventCommand("IncrementScore", {{"EventId", eventId},
                                           {"AdToken", token},
                                           {"Amount", amount},
                                           {"ScoreName", scoreName},
                                           {"IsTeamScoreLimitLeaderboard", isTeamScoreLimitLeaderboard}});
}

ServiceCommand RefreshLeaderboardCommand(std::int64_t eventId) {
    return EventCommand("RefreshEventLeaderboard", {{"EventId", eventId}});
}

ServiceCommand ClaimEventRewardCommand(std::int64_t eventId) {
    return EventCommand("ClaimRewards", {{"EventId", eventId}});
}

ServiceCommand ClaimEventThresholdRewardCommand(std::int64_t eventId, std::int32_t threshold) {
    return EventCommand("ClaimThresholdRewards", {{"EventId", eventId}, {"ThresholdClaimed", threshold}});
}

std::optional<EventParticipant> ReadUpdatedState(const Json& reply) {
    const Json* record = SafeGetDict(reply, "UpdatedState");
    if (!record) return Refuse(log, "Failed to get updated state dictionary");
    if (auto participant = EventParticipant::Parse(*record)) return participant;
    return Refuse(log, "Failed to parse updated state dictionary");
}

std::optional<EventCompletionResult> ReadCompletion(const Json& reply, EventManager& manager) {
    const Json* event = SafeGetDict(reply, "FullConfiguration");
    if (!event) return Refuse(log, "Failed to retrieve configuration correctly");
    // The event is parsed afresh from the reply, so this instance isn't the one in the catalog.
    EventCompletionResult read{.successful = true,
                               .rank = SafeGetInt(reply, "Rank", -1),
                               .eventInfo = EventInstance::Parse(*event, manager)};
    if (!read.eventInfo) return Refuse(log, "Failed to parse event instance correctly");
    // A reply without a prize tier is still a success, with rewardTier left empty. A tier that is
    // there but can't be read fails the whole result.
    if (const Json* tier = SafeGetDict(reply, "PrizeTier")) {
        read.rewardTier = EventRewardTier::Parse(-1, *tier);
        if (!read.rewardTier) return Refuse(log, "Failed to parse event reward tier correctly");
    }
    return read;
}

// Unlike operator[], this adds nothing for a missing key. The pointer leads into the map itself,
// so callers can write through it where the map isn't const.
auto* Find(auto& map, const auto& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

}

// --- One event

std::shared_ptr<EventInstance> EventInstance::Parse(const Json& record, EventManager& manager) {
    const auto schedule = ScheduledInstance::Parse(record, instanceLog);
    if (!schedule) return nullptr;
    auto configuration = EventConfiguration::Parse(ObjectAt(record, "Configuration"),
                                                   Text(schedule->uniqueId, " - ", schedule->templateName));
    if (configuration)
        return std::make_shared<EventInstance>(EventInstance{*schedule, std::move(*configuration), manager});
    instanceLog.Error("Failed to parse event configuration for event ", schedule->templateName, " ",
                      schedule->uniqueId);
    return nullptr;
}

// The method is const, yet the state can be changed through its result, as TakeScoreFrom does,
// because manager is a reference.
EventState* EventInstance::State() const {
    return manager.me_ ? Find(manager.me_->activeEventState, uniqueId) : nullptr;
}

std::int32_t EventInstance::Score() const {
    const auto* score =
        IsRegistered() ? Find(State()->scores, configuration.scoring.primaryScoreName) : nullptr;
    return score ? *score : 0;
}

std::string EventInstance::ScoreboardName() const {
    return Text(uniqueId, "-", configuration.scoring.primaryScoreName, "-Score");
}

EventLeaderboard* EventInstance::Leaderboard() const { return Find(manager.leaderboards_, uniqueId); }

EventLeaderboard* EventInstance::TeamLeaderboard() const { return Find(manager.teamLeaderboards_, uniqueId); }

EventLeaderboard* EventInstance::PrizeLeaderboard() const {
    if (configuration.scope.IsSolo()) return nullptr;
    const auto& team = configuration.teamConfiguration;
    return team && team->hasInterTeamLeaderboard ? TeamLeaderboard() : Leaderboard();
}

// Stays true after a request that got no answer, since Register then sets the entry back to
// Unanswered but doesn't remove it. An event that was never asked for has no entry and gives
// false.
bool EventInstance::IsJoining() const {
    const auto* registration = Find(manager.registrations_, uniqueId);
    return registration && *registration != EventManager::Registration::Answered;
}

QCoro::Task<bool> EventInstance::BeginRegister() const { return manager.Register(uniqueId); }

QCoro::Task<ScoreAnswer> EventInstance::UpdateScore(std::int32_t amount, std::string token) const {
    return UpdateScore(configuration.scoring.primaryScoreName, amount, std::move(token), false);
}

// The texts are taken by value because the coroutine outlives the call. The instance must live
// until the reply is in, as manager is reached through it after the wait.
QCoro::Task<ScoreAnswer> EventInstance::UpdateScore(std::string scoreName, std::int32_t amount,
                                                    std::string token,
                                                    bool isTeamScoreLimitLeaderboard) const {
    instanceLog.Info("Updating score ", scoreName, " for event ", uniqueId, " by amount ", amount);
    const ServiceReply reply = co_await manager.transport_.PostCommand(
        IncrementScoreEventCommand(uniqueId, scoreName, amount, isTeamScoreLimitLeaderboard, token));
    const ScoreAnswer answer = AnswerIn(reply);
    // An answer of any kind counts as contact with the service; only None is noted as a failure.
    // The score held here stays as it was until a board brings a higher one.
    manager.pace_.Note(answer != ScoreAnswer::None);
    co_return answer;
}

Game::StatsProps GetEventProperties(const EventInstance& event) {
    using enum Game::StatsProp;
    Game::StatsProps props{{id, event.uniqueId},
                           {event_template, event.templateName},
                           {event_type, event.configuration.scoring.primaryScoreName},
                           {points, event.Score()}};
    if (const EventState* state = event.State()) props[reward_tier] = state->highestThresholdClaimed;
    // Once the player has an entry on the board, its score replaces the one set above, so that
    // points and position come from the same place.
    if (const EventLeaderboard* board = event.Leaderboard(); board && board->me) {
        props[position] = board->me->rank;
        props[points] = board->me->score;
    }
    return props;
}

// --- The service

void EventManager::Init(const Json& initReply) {
    const Json& start = ObjectAt(initReply, "EventInit");
    // Has to come before the boards, because AddLoadedLeaderboard needs the player's id to find
    // their line.
    if (const Json* state = SafeGetDict(start, "MyEventState")) me_ = EventParticipant::Parse(*state);
    for (const Json& record : ListAt(ObjectAt(start, "Catalog"), "ActiveEvents"))
        if (const auto event = record.is_object() ? EventInstance::Parse(record, *this) : nullptr)
            catalog_.Add(event);
    for (const Json& board : ListAt(start, "Leaderboards")) AddLoadedLeaderboard(&board, leaderboards_);
    for (const Json& board : ListAt(start, "TeamLeaderboards"))
        AddLoadedLeaderboard(&board, teamLeaderboards_);
    // The catalog section only has to be there: with no readable event in it, the manager is
    // enabled and its lists are empty.
    isEnabled_ = me_ && SafeGetDict(start, "Catalog");
}

void EventManager::AddLoadedLeaderboard(const Json* record, Leaderboards& table) {
    // Callers pass on what SafeGetDict found, so null is expected here. A record that is refused
    // leaves the board already in the table untouched.
    if (!record || !record->is_object() || !EventLeaderboard::IsReadable(*record, log)) return;
    // A team may have the player's number for its id.
    const bool mayListMe = me_ && &table == &leaderboards_;
    // Finds the board of an earlier load or makes a new one. IsReadable has ruled out a missing
    // id, so no stray entry is made.
    EventLeaderboard& board = table[SafeGetLong(*record, "EventId")];
    // Load keeps the old position when the record has none, which would leave the place of the
    // former team standing.
    if (&table == &teamLeaderboards_) board.myPosition = -1;  // the player may have changed teams
    board.Load(*record, mayListMe ? me_->playerId : -1);
}

QCoro::Task<bool> EventManager::DoGlobalRegistration() {
    log.Info("Beginning global registration");
    const ServiceReply reply = co_await transport_.PostCommand(GlobalRegisterEventCommand());
    // The reply's content isn't read, so the flag is set by hand for HasRegistered to be true from
    // now on.
    if (reply.successful && me_) me_->hasRegistered = true;
    co_return reply.successful;
}

QCoro::Task<bool> EventManager::Register(std::int64_t eventId) {
    // A new entry starts as Unanswered, the enum's first value. The reference stays good across
    // the wait, since a std::map doesn't move its elements when others are added.
    Registration& registration = registrations_[eventId];
    // A second call while the first is under way, or after an answer, sends nothing. False
    // therefore doesn't always mean that the service refused.
    if (registration != Registration::Unanswered) co_return false;
    registration = Registration::UnderWay;
    instanceLog.Info("Starting registration for event ", eventId);
    // Taken before the wait, so that the reply is judged by when it was asked for and not by when
    // it came.
    const auto asked = ReplyOrder::Ask();
    const ServiceReply reply = co_await transport_.PostCommand(RegisterForEventCommand(eventId));
    // Null content means that no answer came, and the event may be tried again. A refusal with
    // content is an answer and ends the attempts for this run.
    const bool isAnswered = !reply.content.is_null();
    registration = isAnswered ? Registration::Answered : Registration::Unanswered;
    pace_.Note(isAnswered);
    if (!isAnswered) co_return false;
    auto participant = ReadUpdatedState(reply.content);
    if (!participant) co_return false;
    // Comes before the test for success, so a refusal that brings a readable state can still
    // refresh the board.
    if (boardOrders_[eventId].Admit(asked))
        AddLoadedLeaderboard(SafeGetDict(reply.content, "UpdatedLeaderboard"), leaderboards_);
    if (!reply.successful) co_return false;
    // The service may not know yet what the player has scored in other events.
    me_->activeEventState.merge(participant->activeEventState);
    // The merge took over only the events that me_ lacked. If 7 is held here with 40 points and
    // the reply has 7 with 25 and a new 9, the result is 7 with 40, and 9. The swap hands this
    // joined map to the new participant, which then replaces me_ without losing it.
    participant->activeEventState.swap(me_->activeEventState);
    me_ = std::move(participant);
    co_return true;
}

QCoro::Task<const EventLeaderboard*> EventManager::GetLeaderboardForEvent(std::int64_t eventId) {
    const auto asked = ReplyOrder::Ask();
    const ServiceReply reply = co_await transport_.PostCommand(RefreshLeaderboardCommand(eventId));
    pace_.Note(reply.successful);
    // Goes by the content and not by success, so boards in an unsuccessful reply are used too.
    if (!reply.content.is_null() && boardOrders_[eventId].Admit(asked)) {
        AddLoadedLeaderboard(SafeGetDict(reply.content, "UpdatedLeaderboard"), leaderboards_);
        AddLoadedLeaderboard(SafeGetDict(reply.content, "UpdatedTeamLeaderboard"), teamLeaderboards_);
        if (const EventLeaderboard* board = Find(leaderboards_, eventId)) TakeScoreFrom(*board);
    }
    if (reply.successful) log.Info("Refreshed leaderboard for event id ", eventId);
    // After a failed or outdated reply this is the board of an earlier load, if there is one; its
    // age has to be asked of the board itself.
    co_return Find(leaderboards_, eventId);
}

// The board may count points that another run, or another device, has earned.
void EventManager::TakeScoreFrom(const EventLeaderboard& board) {
    // The score only ever rises here: with 40 held, a board's 55 is taken and a board's 30 changes
    // nothing.
    const auto event = GetEventInstanceById(board.eventId);
    if (event && event->IsRegistered() && board.me && board.me->score > event->Score())
        event->State()->scores[event->configuration.scoring.primaryScoreName] = board.me->score;
}

QCoro::Task<EventCompletionResult> EventManager::BeginClaimEvent(std::int64_t eventId) {
    const ServiceReply reply = co_await transport_.PostCommand(ClaimEventRewardCommand(eventId));
    // A refused claim and a reply that can't be read both end in the default result, whose
    // successful is false.
    if (!reply.successful) co_return EventCompletionResult();
    co_return ReadCompletion(reply.content, *this).value_or(EventCompletionResult());
}

QCoro::Task<bool> EventManager::BeginClaimRewardTier(std::int64_t eventId, std::int32_t threshold) {
    const ServiceReply reply =
        co_await transport_.PostCommand(ClaimEventThresholdRewardCommand(eventId, threshold));
    // Nothing held here changes on success either: highestThresholdClaimed stays, so HasClaimed
    // isn't altered by this call.
    if (!reply.successful)
        log.Error("Failed to claim reward threshold for event id ", eventId, " threshold ", threshold,
                  " error code ", reply.errorCode);
    co_return reply.successful;
}

}
