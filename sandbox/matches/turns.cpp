// A match from its start to its end. The game plays a bot's turns too: it hands in the bot's answer with the
// player's turn, gets it back, and passes it when it is due.

#include <set>

#include "runtime/game_constants.h"
#include "sandbox/core/router.h"
#include "sandbox/core/words.h"
#include "sandbox/matches/match.h"
#include "sandbox/matches/matchmaking.h"
#include "sandbox/matches/participant.h"
#include "sandbox/social/profiles.h"

namespace Zedoza::Sandbox {

namespace {

constexpr std::int64_t NeverBeganSeconds = 80 * HourSeconds;
constexpr int ShownCompleteMatches = 30;
constexpr std::size_t ShownCompleteBytes = 1 << 20;  // others may have filled them

// Many a request comes too late or twice, and is no fault: the reply shows the match as it stands.
enum class Outcome { Changed, Unchanged, Refused };

// An action on one of the caller's matches.
auto OnMatch(Outcome (*action)(Call&, Match&)) {
    // The order matters. Expiry is settled before the action, so the action sees a match that has
    // run out as complete. An expiry is saved even if the action itself changes nothing. After a
    // refusal nothing is saved, and whatever was changed in memory is dropped.
    return WithMyState([=](Call& call) {
        std::optional<Match> match = Match::Find(call, call.body.String("MatchId"));
        if (!match || !match->IsSeated(call.caller)) return Failure(ErrorCode::Refused);
        const bool hasExpired = match->Expire();
        const Outcome outcome = action(call, *match);
        if (outcome == Outcome::Refused) return Failure(ErrorCode::Refused);
        if (outcome == Outcome::Changed || hasExpired) match->SaveAndTellOpponent();
        return Success({{"NewMatch", match->Describe()}});
    });
}

// Both players start it, and the state of the second holds them both.
Outcome StartMatch(Call& call, Match& match) {
    if (match.IsComplete()) return Outcome::Refused;
    // Say A created the match and B joined. A starts it and the status leaves "Init"; B starts it
    // and B's state replaces A's. If A now sends a start again, it is overtaken: taking it would
    // put back a state without B.
    const bool isOvertaken = match["Status"] != "Init" && match["CreatedBy"] == call.caller;
    if (match["TurnCount"] > 0 || isOvertaken) return Outcome::Unchanged;
    for (const char* key : {"SerializedGameState", "GameMeta", "Difficulty", "Locale"}) match.Adopt(key);
    match.Adopt("Level", "LevelId");
    match["Status"] = "InProgress";
    if (match["Source"] == "bot") {  // the state holds its opening move
        // The opening move counts as a turn, so a repeated start is answered as unchanged and the
        // last move has a time from which expiry can count.
        match["TurnCount"] = 1;
        match.Move();
    }
    return Outcome::Changed;
}

// Takes over state and description and counts the turn, but leaves the time of the last move and
// the active player alone. Those are up to the caller.
void RecordTurn(Match& match) {
    match.Adopt("SerializedGameState");
    match.Adopt("LastMoveShortDescription", "TurnDescription");
    match.Adopt("LastMoveMeta", "TurnMeta");
    match["TurnCount"] = int(match["TurnCount"]) + 1;
}

// A request without a bot's answer clears the last one.
void HoldBotAnswer(Call& call, Match& match) {
    // Answers 0 for an empty text, otherwise the time at which it is due: at 1000 with a delay of
    // 30 that is 1030. It looks at the match and not at the request, so the texts must be adopted
    // before it is called.
    const auto dueTime = [&](const char* text, const char* delay) {
        return match[text] == "" ? 0 : call.now + call.body.Number(delay);
    };
    for (const char* key :
         {"BotNewMoveDescription", "BotNextMovePNTitle", "BotNextMovePNBody", "BotMatchCompletedText"})
        match.Adopt(key);
    match.Adopt("BotNextMoveRaw", "BotTurnData");
    match.Adopt("BotMatchChatText", "BotChatMessagePendingText");
    match["BotNextMoveCompleted"] = call.body.Flag("BotNextMoveCompleted");
    match["BotActsOn"] = dueTime("BotNextMoveRaw", "BotTurnDelay");
    match["BotMatchChatSendTime"] = dueTime("BotMatchChatText", "BotChatMessageSendDelay");
}

Outcome PassTurn(Call& call, Match& match) {
    const bool isBotMatch = match["IsBotMatch"], isBotTurn = call.body.Flag("IsBotTurn");
    if (match["Status"] == "Init" || (isBotTurn && !isBotMatch)) return Outcome::Refused;
    // A bot's turn is handed in by the player, so it is the bot in the other seat whose turn it
    // has to be. A turn that comes twice fails this test, as the first has passed the match on;
    // the client chooses by a flag whether that counts as a success.
    if (!match.IsTurnOf(isBotTurn ? match.Opponent() : call.caller))
        return call.body.Flag("NotYourTurnIsSuccess") ? Outcome::Unchanged : Outcome::Refused;

    RecordTurn(match);
    match.Move();
    if (isBotMatch) HoldBotAnswer(call, match);
    if (isBotTurn) match["LastBotMoveOn"] = call.now;
    // In a bot match this needs the fresh "BotActsOn" from HoldBotAnswer. A player's turn with an
    // answer makes the bot active; the bot's turn, sent without a further answer, sets the time to
    // 0 and makes the player active again. Between two players the turn goes to the opponent, or
    // stays with the caller while the seat is free.
    const bool hasAnswer = isBotMatch ? match["BotActsOn"] != 0 : match.Opponent() != 0;
    match["ActivePlayer"] = hasAnswer ? match.Opponent() : call.caller;
    return Outcome::Changed;
}

// Replaces the state in the middle of a turn. Neither the turn count nor the time of the last move
// changes, so this wins the player no time.
Outcome UpdateMatchState(Call& call, Match& match) {
    if (!match.IsTurnOf(call.caller)) return Outcome::Refused;
    match.Adopt("SerializedGameState");
    return Outcome::Changed;
}

Outcome CompleteMatch(Call& call, Match& match) {
    // A repeated completion stops here, before the turn is counted or the match ended a second
    // time.
    if (match.IsComplete()) return Outcome::Unchanged;
    const PlayerId winner = call.body.LongNumber("WinningPlayer");
    const bool isBotMatch = match["IsBotMatch"];
    // In a bot match the player may report the end during the bot's turn too, since their game
    // plays both sides. The winner is either seated in this match or 0, which is a draw.
    if (match["Status"] == "Init" || (!match.IsTurnOf(call.caller) && !isBotMatch) ||
        (winner && !match.IsSeated(winner)))
        return Outcome::Refused;

    RecordTurn(match);
    match.Adopt("GameEndDescription", "CompleteDescription");
    if (isBotMatch) {
        // The held answer will not be played any more, so it is cleared, and the bot's chat text
        // is said at once instead of waiting for its time.
        match["BotNextMoveRaw"] = "";
        match["BotActsOn"] = 0;
        match.Say(match.Opponent(), call.body.String("BotChatMessagePendingText"), call.now);
    }
    match.End(winner);
    return Outcome::Changed;
}

// The loser is the caller or the opponent, and the win goes to the other. If the caller gives up
// while the second seat is free, the opponent is 0 and the match ends as a draw.
void Concede(Call& call, Match& match, PlayerId loser) {
    match["Conceded"] = true;
    match["ConcededBy"] = loser;
    match.End(loser == call.caller ? match.Opponent() : call.caller);
}

// The game also concedes in the name of an opponent who has never moved.
Outcome ConcedeMatch(Call& call, Match& match) {
    if (match.IsComplete()) return Outcome::Unchanged;
    // The later of the two, so that a match is not taken for deserted soon after its creation just
    // because nobody has moved.
    const std::int64_t lastActivity = std::max(match["LastMoveOn"], match["CreatedOn"]);
    // All of it must hold for the opponent to lose. With one turn played, the opponent to move and
    // 80 hours gone, the opponent concedes; after 79 hours the same request makes the caller the
    // loser.
    const bool isDeserted = call.body.Flag("IsEarlyConcede") && match["TurnCount"] < 2 && match.Opponent() &&
                            match.IsTurnOf(match.Opponent()) && call.now - lastActivity >= NeverBeganSeconds;
    match["TimedOut"] = isDeserted;
    match.Adopt("LastMoveMeta", "TurnMeta");
    Concede(call, match, isDeserted ? match.Opponent() : call.caller);
    return Outcome::Changed;
}

// Expiry counts from the last move.
Outcome ExtendMatch(Call& call, Match& match) {
    const std::int32_t seconds = call.body.Number("ExtendBy");
    if (match.IsComplete() || seconds <= 0 || seconds > WeekSeconds) return Outcome::Refused;
    if (match["TurnCount"] == 0) return Outcome::Unchanged;
    // Moves the last move forward in time: 3600 gives an hour more. A match without a turn was
    // left unchanged above, as it has no move to count from.
    match["LastMoveOn"] = std::int64_t(match["LastMoveOn"]) + seconds;
    return Outcome::Changed;
}

// Even after the end: the gems have left the wallet by then, and only a deposit brings them back.
Outcome DepositStakes(Call& call, Match& match) {
    // The amount has to be exactly the stake of the match; a match without stakes takes no
    // deposit.
    if (match["Stakes"] == 0 || match["Stakes"] != call.body.Number("StakeDepositAmount"))
        return Outcome::Refused;
    // Deposits are kept by player, so a repeated request does not pay in twice.
    if (match["DepositedStakes"].contains(std::to_string(call.caller))) return Outcome::Unchanged;
    match.Deposit(call.caller);
    return Outcome::Changed;
}

Outcome PostMessage(Call& call, Match& match) {
    const std::string text = call.body.String("MessageContents");
    const bool isFromBot = call.body.Flag("PostASBot");
    if ((isFromBot && !match["IsBotMatch"]) || Words::Length(text) > Game::GameConstants::MaxChatMessageLen)
        return Outcome::Refused;
    // A bot's message carries the time given by the client, a player's own that of the service.
    match.Say(isFromBot ? match.Opponent() : call.caller, text,
              isFromBot ? call.body.LongNumber("PostTime") : call.now);
    // The bot has now spoken, so the text held by HoldBotAnswer is cleared and will not be due
    // again.
    if (isFromBot) {
        match["BotMatchChatText"] = "";
        match["BotMatchChatSendTime"] = 0;
    }
    return Outcome::Changed;
}

// Those that run, and those that have ended last.
std::vector<Match> MatchesOfCaller(Call& call) {
    std::vector<Match> matches;
    int complete = 0;
    // The counter goes up only for complete matches, because a running one already satisfies the
    // first half of the condition. Running matches are thus all listed, whatever their place,
    // while of the complete ones the 30 that finished last get in.
    for (const Json& row :
         call.db.Rows(R"(SELECT UniqueId, IsComplete FROM matches JOIN seats USING (UniqueId)
                                           WHERE PlayerId = ? AND NOT IsCleared
                                           ORDER BY Record ->> 'FinishedOn' DESC, matches.rowid)",
                      call.caller))
        if (!row["IsComplete"] || ++complete <= ShownCompleteMatches)
            matches.push_back(*Match::Find(call, row["UniqueId"]));
    return matches;
}

Json MatchState(Call& call) {
    Json matches = Json::object();
    std::set<PlayerId> opponents;
    std::size_t completeBytes = 0;
    for (Match& match : MatchesOfCaller(call)) {
        // Reading is also a moment at which an expiry is noticed, so it is stored and the opponent
        // is told here too.
        if (match.Expire()) match.SaveAndTellOpponent();
        Json whole = match.Describe();
        // The sum includes the match that goes over the limit and never shrinks, so from there on
        // every complete match is left out. With 600, 300 and 200 KiB the sums are 600, 900 and
        // 1100, and the third is dropped. Running matches do not count.
        if (match.IsComplete() && (completeBytes += whole.dump().size()) > ShownCompleteBytes) continue;
        matches[match["UniqueId"].get<std::string>()] = std::move(whole);
        opponents.insert(match.Opponent());
    }
    return {{"Formats", Match::Formats()},
            {"MatchParticipant", Participant(call, call.caller).Describe()},
            {"MatchData", matches},
            {"PlayerProfiles", Profiles(call, {opponents.begin(), opponents.end()})}};
}

Json RefreshMatches(Call& call) { return Success({{"MatchState", MatchState(call)}}); }

Json ClearRecentMatches(Call& call) {
    // The mark is on the caller's seat, not on the match, so the opponent still sees it. Running
    // matches are not touched.
    call.db.Run(R"(UPDATE seats SET IsCleared = TRUE
                   WHERE PlayerId = ? AND UniqueId IN (SELECT UniqueId FROM matches WHERE IsComplete))",
                call.caller);
    return Success();
}

// An opponent should not wait for a player who is gone, so each running match is conceded, saved
// and made known to the other side.
void Forget(Call& call, Json&) {
    for (Match& match : MatchesOfCaller(call)) {
        if (match.IsComplete()) continue;
        Concede(call, match, call.caller);
        match.SaveAndTellOpponent();
    }
}

}

void AddTurns(Router& router) {
    Match::DefineTables(router.Db());
    router.Add("/Social/Match", Access::Signed,
               {{"StartMatch", OnMatch(StartMatch)},
                {"DepositStakes", OnMatch(DepositStakes)},
                {"PassTurn", OnMatch(PassTurn), Once},
                {"UpdateMatchState", OnMatch(UpdateMatchState)},
                {"ExtendMatch", OnMatch(ExtendMatch), Once},
                {"PostMessage", OnMatch(PostMessage), Once},
                {"CompleteMatch", OnMatch(CompleteMatch)},
                {"ConcedeMatch", OnMatch(ConcedeMatch)},
                {"RefreshMatches", RefreshMatches},
                {"ClearRecentMatches", WithMyState(ClearRecentMatches)}});
    router.Extend("/Social/Init", [](Call& call, Json& reply) { reply["MatchState"] = MatchState(call); });
    router.Extend("/Identity/DeleteAccount", Forget);
}

}
