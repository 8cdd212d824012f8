// How two players come to one match: by the queue, by a challenge, by an invitation, or with a bot.

#include "sandbox/matches/matchmaking.h"

#include <QRandomGenerator>
#include <algorithm>

#include "sandbox/chat/rooms.h"
#include "sandbox/core/router.h"
#include "sandbox/core/secret.h"
#include "sandbox/matches/match.h"
#include "sandbox/matches/participant.h"
#include "sandbox/social/profiles.h"
#include "sandbox/social/samples.h"

namespace Zedoza::Sandbox {

namespace {

constexpr std::size_t MaxScheduledBots = 25;
constexpr int HighestRating = 10'000;
constexpr int MaxChallenges = 10;

// QRandomGenerator::bounded leaves out its upper limit, so the index runs from 0 to size - 1. That
// needs at least one sample bot: with an empty list there is no valid index.
PlayerId AnyBot() {
    const std::vector<PlayerId> bots = Samples::Bots();
    return bots[QRandomGenerator::global()->bounded(int(bots.size()))];
}

// The common end of each way into a match: the match is stored first, then described. A match
// whose second seat is still free gives an opponent of 0, and the reply then has no "Opponent" at
// all.
Json Made(Call& call, Match& match) {
    match.Save();
    Json reply = Success({{"NewMatch", match.Describe()}});
    if (match.Opponent()) reply["Opponent"] = Participant(call, match.Opponent()).DescribeAsOpponent();
    return reply;
}

// Never one that has turns: the game cannot join it.
std::optional<Match> FindWaiting(Call& call) {
    // An empty format is looked up as 'Default': nullif turns '' into NULL and ifnull replaces
    // that. The stakes have to be equal, not just close, and the lowest rowid is tried first.
    const Json waiting =
        call.db.Rows(R"(
        SELECT UniqueId, Record ->> 'CreatedBy' AS CreatedBy FROM matches
        WHERE NOT IsComplete AND Record ->> 'HasQueuedForPartner' AND Record ->> 'TurnCount' = 0
              AND Record ->> 'QueueName' = ? AND Record ->> 'FormatName' = ifnull(nullif(?, ''), 'Default')
              AND Record ->> 'Stakes' = ? ORDER BY rowid)",
                     call.body.String("QueueName"), call.body.String("Format"), call.body.Number("Stakes"));
    // A row is passed over if the caller opened that match or if either player has blocked the
    // other. The first row left wins, and only that one is loaded as a whole match.
    for (const Json& row : waiting)
        if (const PlayerId host = row["CreatedBy"];
            host != call.caller && !AreEstranged(call, host, call.caller))
            return Match::Find(call, row["UniqueId"]);
    return std::nullopt;
}

// The caller's own limit is checked before anything is opened or joined. A bot match never looks
// at the queue: it is opened and gets its bot in the same request. Anyone else takes a waiting
// match if there is one, and otherwise gets a new one with the second seat free.
Json FindMatch(Call& call) {
    if (Participant(call, call.caller).IsAtLimit()) return Failure(ErrorCode::TooManyMatches);
    const bool wantsBot = call.body.Flag("IsBotMatch");
    if (std::optional<Match> waiting = wantsBot ? std::nullopt : FindWaiting(call)) {
        waiting->Seat(call.caller);
        return Made(call, *waiting);
    }
    std::optional<Match> match = Match::Open(call, "random");
    if (!match) return Failure(ErrorCode::Refused);
    if (wantsBot) match->Seat(AnyBot());
    return Made(call, *match);
}

// Those who challenge need no consent, so there has to be an end to it. In a "random" match the player has
// taken a seat by their own wish.
bool HasManyChallenges(Call& call, PlayerId player) {
    // Counts the running matches in which the player sits without having created them, leaving out
    // "random" ones. With 9 of them one more challenge is let through, with 10 it is not. Bots are
    // exempt, and for them the query does not run.
    return !Samples::IsBot(player) &&
           call.db.Number(R"(SELECT count(*) FROM matches JOIN seats USING (UniqueId)
                             WHERE PlayerId = ? AND NOT IsComplete AND Record ->> 'CreatedBy' != PlayerId
                                   AND Record ->> 'Source' != 'random')",
                          player) >= MaxChallenges;
}

// Nothing may refuse a pending invitation: the game would try it again every second.
std::optional<ErrorCode> CheckChallenge(Call& call, PlayerId opponent, const std::string& invitationId) {
    // There are two paths. With an invitation, only its existence and its sender count, and limits
    // and blocks are not asked. Without one, the opponent must be another living player, neither
    // may have blocked the other, the caller must be below their limit and the opponent below the
    // number of challenges.
    Participant me(call, call.caller);
    if (!invitationId.empty()) {
        // For an unknown id Take answers null, whose "FromPlayer" is null too and equals no
        // player, so that case is refused here as well. The return comes before Save, so an
        // invitation from somebody else stays in the stored list.
        if (me.Take("PendingInvitations", invitationId)["FromPlayer"] != opponent) return ErrorCode::Refused;
        // CreateCustomMatch runs under WithMyState, which does not save the participant. Without
        // this line the used invitation would still be pending in the "MyState" of the reply.
        me.Save();
        return std::nullopt;
    }
    if (opponent == call.caller || !IsLivingPlayer(call.db, opponent)) return ErrorCode::UnknownPlayer;
    if (AreEstranged(call, call.caller, opponent)) return ErrorCode::BlockedByPlayer;
    if (me.IsAtLimit() || HasManyChallenges(call, opponent)) return ErrorCode::TooManyMatches;
    return std::nullopt;
}

Json CreateCustomMatch(Call& call) {
    const PlayerId opponent = call.body.LongNumber("OpponentPlayerId");
    const std::string invitationId = call.body.String("InvitationId");
    if (const auto refusal = CheckChallenge(call, opponent, invitationId)) return Failure(*refusal);
    // The game of a player in a "random" match pays its stakes without asking, and a "bot" has made its first
    // move when the match starts.
    const std::string source = call.body.String("Source", MaxLabelBytes);
    if (source == "bot") return Failure(ErrorCode::Refused);
    // Renaming "random" to "challenge" also keeps the match in the count of HasManyChallenges,
    // which leaves out "random" ones.
    std::optional<Match> match = Match::Open(call, source == "random" ? "challenge" : source);
    if (!match) return Failure(ErrorCode::Refused);

    // The opponent is seated at once, without being asked. The three fields after it only record
    // how the match came about; the silent mark is set exactly when an invitation id was given.
    match->Seat(opponent);
    (*match)["InvitationId"] = invitationId;
    (*match)["WasSilentInvite"] = !invitationId.empty();
    (*match)["IsRematch"] = !call.body.String("RematchId").empty();
    return Made(call, *match);
}

Json ScheduleBotMatch(Call& call, Participant& me) {
    // The list can hold 25 entries: with 24 another is added, with 25 it is refused.
    if (me["ScheduledBotMatches"].size() >= MaxScheduledBots) return Failure(ErrorCode::TooManyMatches);
    const PlayerId wanted = call.body.Number("RequiredBotId");
    // The new id is what ActivateBotMatch later receives as "PendingBotMatchId". A wanted id that
    // is not a bot's is replaced by a random bot instead of being refused.
    me["ScheduledBotMatches"].push_back({{"UniqueId", NewSecret()},
                                         {"FiresOn", call.now + call.body.Number("SecondDelay")},
                                         {"Opponent", Samples::IsBot(wanted) ? wanted : AnyBot()}});
    return Success();
}

// The game may call for one before its time.
Json ActivateBotMatch(Call& call, Participant& me) {
    // Take removes the entry only in memory. OnMe saves the participant when the reply is no
    // failure, so if the match cannot be opened the bot stays scheduled.
    const Json scheduled = me.Take("ScheduledBotMatches", call.body.String("PendingBotMatchId"));
    std::optional<Match> match = scheduled.is_null() ? std::nullopt : Match::Open(call, "bot");
    if (!match) return Failure(ErrorCode::Refused);
    match->Seat(scheduled["Opponent"]);
    match->Say(scheduled["Opponent"], call.body.String("BotGreeting"), call.now);
    return Made(call, *match);
}

// Answers its id.
std::string Invite(Call& call, Participant& guest, PlayerId host) {
    // Changes the guest only in memory, so the caller of this function has to see to the saving.
    // Clearing "InvitableFrom" takes the guest out of the query in SendInvitations, since a
    // comparison with NULL is never true: each registration brings one invitation at the most from
    // there.
    const std::string id = NewSecret();
    guest["PendingInvitations"].push_back({{"UniqueId", id}, {"SentOn", call.now}, {"FromPlayer", host}});
    guest["LastInviteReceived"] = call.now;
    guest["InvitableFrom"] = nullptr;
    return id;
}

Json RegisterForInvitations(Call& call, Participant& me) {
    me["LastQueuedForInvites"] = call.now;
    // With a time of 1000 and a delay of 60, SendInvitations finds this player from 1060 on.
    // Registering again replaces the earlier time.
    me["InvitableFrom"] = call.now + call.body.Number("DelaySeconds");
    return Success();
}

Json SendInvitations(Call& call, Participant& me) {
    Json sent = Json::array();
    // Those who have been invitable longest come first. Estranged players are skipped without
    // using up the batch, so the loop goes on until "BatchSize" invitations are written or nobody
    // is left.
    for (const PlayerId player : call.db.Numbers(R"(SELECT PlayerId FROM match_participants
                                                    WHERE PlayerId != ? AND Record ->> 'InvitableFrom' <= ?
                                                    ORDER BY Record ->> 'InvitableFrom')",
                                                 call.caller, call.now)) {
        if (std::ssize(sent) >= call.body.Number("BatchSize")) break;
        if (AreEstranged(call, call.caller, player)) continue;
        Participant guest(call, player);
        sent.push_back({{"UniqueId", Invite(call, guest, call.caller)}, {"ToPlayer", player}});
        // OnMe saves only the caller, so each guest is saved here, and before the push that tells
        // them of the change.
        guest.Save();
        Rooms::PushUpdate(call, player, "Match");
    }
    me["LastInviteSent"] = call.now;
    return Success({{"SentInvitations", sent}});
}

Json SimulateInvitation(Call& call, Participant& me) {
    // The caller is the guest here, and OnMe stores the invitation with the rest of their record.
    Invite(call, me, AnyBot());
    return Success();
}

Json SetMatchLimit(Call& call, Participant& me) {
    // A negative number becomes 0, which means no limit.
    me["MatchLimit"] = std::max(call.body.Number("NewMatchLimit"), 0);
    return Success();
}

Json UpdateBlockList(Call& call, Participant& me) {
    // Keys of a JSON object are texts, hence the conversion, which HasBlocked does in the same
    // way. Only adding asks for a living player, so a block on a deleted account can still be
    // lifted.
    const PlayerId target = call.body.LongNumber("TargetPlayer");
    if (!call.body.Flag("IsAdd")) me["BlockList"].erase(std::to_string(target));
    else if (IsLivingPlayer(call.db, target)) me["BlockList"][std::to_string(target)] = call.now;
    else return Failure(ErrorCode::UnknownPlayer);
    return Success();
}

Json AdminSetElo(Call& call, Participant& me) {
    me.Rating() = std::clamp(call.body.Number("NewELOAmount"), 0, HighestRating);
    return Success();
}

// An action that changes the caller's standing.
auto OnMe(Json (*action)(Call&, Participant&)) {
    // The participant is read before the action and written back whole after it. An action must
    // therefore change "me" itself: a second Participant of the caller, saved within the action,
    // would be overwritten here. After a failure nothing of "me" is stored.
    return WithMyState([=](Call& call) {
        Participant me(call, call.caller);
        Json reply = action(call, me);
        if (!IsFailure(reply)) me.Save();
        return reply;
    });
}

}

std::function<Json(Call&)> WithMyState(std::function<Json(Call&)> action) {
    return [action](Call& call) {
        // The action has to come first: the state is read anew from the database, so it shows what
        // the action has saved.
        Json reply = action(call);
        reply["MyState"] = Participant(call, call.caller).Describe();
        return reply;
    };
}

void AddMatchmaking(Router& router) {
    Participant::DefineTables(router.Db());
    // "Register" has an empty action, yet it is not without effect: OnMe saves the participant,
    // which gives a new player their row.
    router.Add("/Social/Match", Access::Signed,
               {{"Register", OnMe([](Call&, Participant&) { return Success(); })},
                {"FindMatch", WithMyState(FindMatch), Once},
                {"CreateCustomMatch", WithMyState(CreateCustomMatch), Once},
                {"ScheduleBotMatch", OnMe(ScheduleBotMatch), Once},
                {"ActivateBotMatch", OnMe(ActivateBotMatch), Once},
                {"RegisterForInvitations", OnMe(RegisterForInvitations)},
                {"SendInvitations", OnMe(SendInvitations), Once},
                {"SimulateInvitation", OnMe(SimulateInvitation), Once},
                {"SetMatchLimit", OnMe(SetMatchLimit)},
                {"UpdateBlockList", OnMe(UpdateBlockList)},
                {"AdminSetELO", OnMe(AdminSetElo)}});
    router.Extend("/Identity/DeleteAccount", [](Call& call, Json&) {
        call.db.Run("DELETE FROM match_participants WHERE PlayerId = ?", call.caller);
    });
}

}
