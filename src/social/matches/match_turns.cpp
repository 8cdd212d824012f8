// The moves of a match, and its ends.

#include "ads/mediation/conversion_events.h"
#include "common/texts/text.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/loc.h"
#include "services/social/chat/chat_manager.h"
#include "services/social/profiles/profile_manager.h"
#include "services/social/social_manager.h"
#include "services/social/transport/social_error_codes.h"
#include "social/matches/game_match_manager.h"
#include "social/matches/match_expiry.h"

namespace Zedoza::Game {

using namespace Services::Social;
using namespace std::chrono_literals;

namespace {

const Logger log("Zedoza.Game.GameMatchManager");

constexpr auto MoveTimeLimit = 15s;
constexpr std::chrono::seconds NeverBeganAfter = 80h;
constexpr double SecondsBetweenTimeOuts = 600;

// Turns the service's reply into the result the caller awaits; the error code is kept only for a
// failure.
QCoro::Task<> Report(QCoro::Task<MatchResponse> call, CompletionSource<PassTurnResult> outcome) {
    const MatchResponse reply = co_await call;
    outcome.SetResult(
        {.wasSuccessful = reply.successful, .errorCode = reply.successful ? 0 : reply.errorCode});
}

// Sleeps through the limit, then fills in a time-out unless the reply has already completed the
// outcome.
QCoro::Task<> GiveUpLater(const char* complaint, CompletionSource<PassTurnResult> outcome) {
    co_await Delay(MoveTimeLimit);
    if (outcome.IsCompleted()) co_return;
    log.Error(complaint);
    outcome.SetResult({.didTimeOut = true});
}

// A reply that comes too late still reaches the cache.
QCoro::Task<PassTurnResult> AwaitInTime(QCoro::Task<MatchResponse> call, const char* complaint) {
    // Both coroutines below hold this outcome, and whichever finishes first decides what the
    // caller gets. The request itself is not cancelled by a time-out.
    const CompletionSource<PassTurnResult> outcome;
    TaskExtensions::WrapErrors(GiveUpLater(complaint, outcome));
    TaskExtensions::WrapErrors(Report(std::move(call), outcome));
    return outcome.Task();
}

// The move belongs to the cached match only once the service has taken it.
Match WithState(Match match, const schema::MatchGameState& state) {
    // The result can be ignored because callers compare the IDs before they come here.
    StoreMatchData(match, state);
    return match;
}

}

// A state of another match is refused before anything is sent, with its own error code. A time-out
// comes back as unsuccessful with didTimeOut set, so callers can tell it from a refusal.
QCoro::Task<PassTurnResult> GameMatchManager::PassTurn(std::shared_ptr<Match> match,
                                                       schema::MatchGameState state, MatchTurn turn) {
    if (match->uniqueId != state.match_id()) {
        log.Error("ATTEMPING TO PASS TURN WITH WRONG STATE ", match->uniqueId, " vs ", state.match_id());
        co_return PassTurnResult{.errorCode = SocialErrorCodes::MatchMakingPassTurnWrongMatchId};
    }
    const PassTurnResult result =
        co_await AwaitInTime(service_.PassTurn(WithState(*match, state), turn), "Pass turn timed out");
    // Refused and timed-out moves announce nothing, since the cached match was left as it was.
    if (result.wasSuccessful) Announce(OnMatchUpdated, match->uniqueId);
    co_return result;
}

QCoro::Task<bool> GameMatchManager::UpdateMatchState(std::shared_ptr<Match> match,
                                                     schema::MatchGameState state) {
    if (match->uniqueId != state.match_id()) {
        log.Error("ATTEMPING TO UPDATE MATCH WITH WRONG STATE ", match->uniqueId, " vs ", state.match_id());
        co_return false;
    }
    const MatchResponse reply = co_await service_.UpdateMatchState(WithState(*match, state));
    // Unlike PassTurn, this has no time limit and announces the match even when the service
    // refused the state.
    Announce(OnMatchUpdated, match->uniqueId);
    co_return reply.successful;
}

QCoro::Task<PassTurnResult> GameMatchManager::CompleteMatch(std::shared_ptr<Match> match,
                                                            schema::MatchGameState state,
                                                            MatchEnding ending) {
    // The final state goes into a copy, so a failed request leaves the shared match unfinished.
    Match ended = *match;
    if (!StoreMatchData(ended, state)) {
        log.Error("Failed to store match data");
        co_return PassTurnResult();
    }
    const PassTurnResult result =
        co_await AwaitInTime(service_.CompleteMatch(ended, ending), "Complete match timed out");
    if (!result.wasSuccessful) co_return result;
    // Reached only after the service accepted the ending, so failed attempts are not tracked. The
    // value sent is the player's MatchesStarted counter as text.
    if (ServiceLocator::Ads)
        ConversionEvents::TrackLevelComplete(
            Text(GameState::Player->GetCounterValue(SavedCounters::MatchesStarted)));
    Announce(OnMatchUpdated, match->uniqueId);
    co_return result;
}

// Screens hear of the end at once, but stakes are settled only by the match as the service has ended it.
QCoro::Task<> GameMatchManager::ConcedeMatch(std::shared_ptr<Match> match, bool isEarlyConcede,
                                             bool concededByCurrentPlayer) {
    const Substitutions me{
        {"screenName", ServiceLocator::Social->Profiles()->Me()->ScreenNameWithoutSuffix()}};
    Match ended = *match;
    ended.conceded = true;
    ended.status = MatchStatus_Complete;
    // With local player 7 against 9, a concession by the current player sets concededBy to 7 and
    // leaves {9} as winners; otherwise it is 9, and {7} wins.
    ended.concededBy = concededByCurrentPlayer ? match->localPlayerId : match->OpponentId();
    ended.winningPlayers = match->players;
    std::erase(ended.winningPlayers, ended.concededBy);
    ended.lastMoveShortDescription = Loc::alize("concede_match_turn_description", me);
    // Listeners get the ended copy before the request goes out; the shared match is not marked as
    // complete here.
    OnMatchUpdated.Raise(ended);

    const MatchMove move{
        .turnMeta = ended.lastMoveShortDescription,
        .push = {Loc::alize("concede_match_turn_pn", me), Loc::alize("concede_match_turn_body", me)}};
    const MatchResponse reply = co_await service_.ConcedeMatch(match->uniqueId, move, isEarlyConcede);
    if (!reply.newMatch) Announce(OnMatchUpdated, match->uniqueId);  // it goes on after all
}

QCoro::Task<MatchResponse> GameMatchManager::ExtendMatch(const Match& match, std::int32_t extendBy,
                                                         const std::string& reason) {
    return service_.ExtendMatch(match.uniqueId, extendBy, reason, GenerateExpiryMessages(match));
}

// Concedes abandoned matches and, at the start, unfinished duels. The returned count covers the
// abandoned ones only.
QCoro::Task<std::int32_t> GameMatchManager::TimeOutGames(bool isStart) {
    // Set before the first wait, so the next round is due 600 seconds from the start of this one,
    // however long the concessions take.
    timeOutDueAt_ = RealTime() + SecondsBetweenTimeOuts;
    const std::int64_t longAgo = (GameTime::Now() - NeverBeganAfter).UnixSeconds();
    // Matches are collected first and conceded afterwards, because conceding suspends and raises
    // updates that could change the list being walked. The shared pointers keep them alive
    // meanwhile.
    std::vector<std::shared_ptr<Match>> deserted, duels;
    for (const auto& match : AllMatches()) {
        if (match->IsComplete()) continue;
        // A match without a move has a zero lastMoveOn, so its age counts from its creation.
        const std::int64_t lastActivity = match->lastMoveOn ? match->lastMoveOn : match->createdOn;
        if (match->IsDuelMatch()) {
            // Duels are conceded whatever their age, but only on the starting call; later calls
            // pass them over.
            if (isStart) duels.push_back(match);
        } else if (match->turnCount <= 1 && lastActivity <= longAgo) {
            // At turn 1 with its last activity 81 hours ago a match lands here; at 79 hours, or
            // from turn 2 on, it does not.
            deserted.push_back(match);
        }
    }
    // Each is conceded early and on the opponent's side, one request after the other.
    for (const auto& match : deserted) co_await ConcedeMatch(match, true, false);
    for (const auto& duel : duels) {
        // A duel at turn 1 is early and falls to the opponent; at turn 2 it is no longer early and
        // the current player concedes it.
        const bool isEarly = duel->turnCount < 2;
        co_await ConcedeMatch(duel, isEarly, !isEarly);
    }
    co_return static_cast<std::int32_t>(deserted.size());
}

bool GameMatchManager::IsMatchPlayerOnline(const Match& match, std::int64_t playerId) const {
    // A bot match asks about the opponent and ignores playerId.
    return match.isBotMatch ? IsBotOnline(match.OpponentId())
                            : ServiceLocator::Social->Chat()->IsPlayerOnline(playerId);
}

}
