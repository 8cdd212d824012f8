/*
 * Plays turn-based matches between three peers on one sandbox server, from pairing through turns,
 * stakes and bots to the end of a match. The fixture keeps one current match in id: Begin sets it,
 * and Do and Seen act on it for whichever peer they are given. A test that gets its match by
 * another route, such as a challenge or a scheduled bot, has to set id itself before it uses them.
 * Refusals show as a null match, or as an ErrorCode where the reply is read directly.
 */
#include "common/texts/text.h"
#include "sandbox/sandbox_test.h"

namespace Zedoza::Sandbox {

using namespace std::chrono_literals;

namespace {

class Matches : public SandboxTest {
protected:
    // Finds a match and starts it. It is the one that Do means from now on.
    Json Begin(Peer& peer, const Json& terms = Json::object()) {
        // at throws when the reply has no NewMatch, so a search that brought none does not leave
        // the test playing the match before.
        id = peer.Post("Match/FindMatch", terms).at("NewMatch")["UniqueId"];
        return Do(peer, "StartMatch", {{"SerializedGameState", Text("begun by ", peer.Id())}});
    }
    // Answers the match; null after a refusal.
    Json Do(Peer& peer, const char* action, Json members = Json::object()) {
        // Merged last, so the members cannot redirect the action to another match.
        members.update({{"MatchId", id}, {"NotYourTurnIsSuccess", true}});
        return peer.Post(Text("Match/", action), members)["NewMatch"];
    }
    static Json State(Peer& peer) { return peer.Post("Match/RefreshMatches")["MatchState"]; }
    Json Seen(Peer& peer) { return State(peer)["MatchData"][id]; }

    Peer ann{*server}, bob{*server}, cat{*server};
    std::string id;
};

}

TEST_F(Matches, OfTwoPeopleAlternateToOneWinner) {
    // Asking for unheard frames opens Ann's chat, without which the push about Bob's arrival could
    // not reach her.
    ann.Unheard();
    Begin(ann);
    EXPECT_EQ(Begin(bob)["Players"], (Json{ann.Id(), bob.Id()}));
    ann.Hear("NewMessage", {{"Subject", "Match"}, {"GameMetaData", id}});
    // Bob's start has replaced the state that Ann began with, and a start without a state leaves
    // his in place.
    EXPECT_EQ(Do(ann, "StartMatch")["SerializedGameState"], Text("begun by ", bob.Id()));

    std::int64_t lastMove = 0;
    for (int turn = 1; turn <= 5; ++turn) {
        Peer &mover = turn % 2 ? bob : ann, &other = turn % 2 ? ann : bob;
        Do(mover, "PassTurn", {{"SerializedGameState", Text(turn)}});
        // The turn has already gone to the other player, so this must change neither the count nor
        // the state.
        Do(mover, "PassTurn", {{"SerializedGameState", "out of turn"}});
        const Json match = Seen(other);
        EXPECT_HAS(match, {"TurnCount", turn}, {"ActivePlayer", other.Id()},
                   {"SerializedGameState", Text(turn)});
        // The time must grow with each move, though no Pass lies between them.
        EXPECT_LT(std::exchange(lastMove, match["LastMoveOn"]), match["LastMoveOn"]);
    }
    EXPECT_EQ(ann.Unheard().size(), 3u);  // one for each of Bob's moves; a refresh pushes nothing

    // After five turns it is Ann's move. Refused are a stranger's concession, a state of 1 MiB, a
    // completion by Bob out of turn, a bot's turn in a match of two people, and a winner who does
    // not play in it.
    EXPECT_TRUE(Do(cat, "ConcedeMatch").is_null());
    EXPECT_TRUE(Do(ann, "PassTurn", {{"SerializedGameState", std::string(1 << 20, 'x')}}).is_null());
    EXPECT_TRUE(Do(bob, "CompleteMatch", {{"WinningPlayer", bob.Id()}}).is_null());
    EXPECT_TRUE(Do(bob, "PassTurn", {{"IsBotTurn", true}}).is_null());
    EXPECT_TRUE(Do(ann, "CompleteMatch", {{"WinningPlayer", cat.Id()}}).is_null());
    Do(ann, "CompleteMatch", {{"WinningPlayer", ann.Id()}});
    // The match is complete, so this concession must not hand the victory to Bob.
    Do(ann, "ConcedeMatch");
    EXPECT_HAS(Seen(bob), {"Status", "Complete"}, {"WinningPlayers", {ann.Id()}}, {"TurnCount", 6});
    // Each peer starts with the 1200 that its Init sends; the defeat costs Bob 16.
    EXPECT_HAS(State(bob)["MatchParticipant"], {"ActiveMatches", Json::array()},
               {"Scores", {{"DefaultMatchmaking", 1184}}});

    // Clearing affects only the list of the player who asks, so Ann still sees the match.
    bob.Post("Match/ClearRecentMatches");
    EXPECT_TRUE(Seen(bob).is_null());
    EXPECT_FALSE(Seen(ann).is_null());
}

TEST_F(Matches, PairOnlyThoseWhoWantTheSame) {
    const Json terms = {{"QueueName", "MainQueue"}, {"Format", "Default"}, {"Stakes", 5}};
    const Json waiting = Begin(ann, terms)["UniqueId"];
    // A second search by Ann must not pair her with her own waiting match.
    EXPECT_NE(Begin(ann, terms)["UniqueId"], waiting);
    for (const Json& other :
         {Json{{"QueueName", "MainQueue_fr-FR"}}, Json{{"Format", "Duel"}}, Json{{"Stakes", 6}}}) {
        Json differing = terms;
        // Replaces a single term each time, so each refusal to pair can be blamed on that term.
        differing.update(other);
        EXPECT_EQ(Begin(bob, differing)["Players"].size(), 1u) << other;
    }
    ann.Post("Match/UpdateBlockList", {{"TargetPlayer", bob.Id()}, {"IsAdd", true}});
    // Ann's block also works on Bob's own searches and challenges, not just on hers.
    EXPECT_EQ(Begin(bob, terms)["Players"].size(), 1u);
    EXPECT_EQ(bob.Post("Match/CreateCustomMatch", {{"OpponentPlayerId", ann.Id()}})["ErrorCode"], 16017);
    // Two matches of Ann's and one of Bob's now wait on these terms; Cat gets the oldest.
    EXPECT_EQ(Begin(cat, terms)["UniqueId"], waiting);

    cat.Post("Match/SetMatchLimit", {{"NewMatchLimit", 1}});
    EXPECT_EQ(cat.Post("Match/FindMatch", terms)["ErrorCode"], 16001);
}

TEST_F(Matches, KeepADepositWhoseReplyWasLost) {
    Begin(ann, {{"Stakes", 5}});
    Begin(bob, {{"Stakes", 5}});
    // A deposit must equal the stakes: 1 is refused where 5 are due.
    EXPECT_TRUE(Do(bob, "DepositStakes", {{"StakeDepositAmount", 1}}).is_null());

    // A lost reply means that the server has done the work, a lost request that it has heard
    // nothing. Both throw in the peer, but afterwards only Ann's 5 are deposited.
    server->SetBehaviour({.losesRepliesOf = "/Social/Match/DepositStakes"});
    EXPECT_ANY_THROW(Do(ann, "DepositStakes", {{"StakeDepositAmount", 5}}));
    server->SetBehaviour({.losesRequestsOf = "/Social/Match/DepositStakes"});
    EXPECT_ANY_THROW(Do(bob, "DepositStakes", {{"StakeDepositAmount", 5}}));
    server->SetBehaviour({});
    EXPECT_EQ(Seen(bob)["DepositedStakes"], (Json{{Text(ann.Id()), 5}}));

    // Bob made the look above, so Ann's last request is still her deposit. Sent again, it must
    // leave 5 and not make 10.
    EXPECT_EQ(ann.Repeat()["NewMatch"]["DepositedStakes"], (Json{{Text(ann.Id()), 5}}));
    EXPECT_HAS(Do(bob, "ConcedeMatch"), {"ConcededBy", bob.Id()}, {"WinningPlayers", {ann.Id()}});
}

TEST_F(Matches, AreLostByWhoNeverMoves) {
    const auto afterAnnsTurn = [&](const char* format) {
        Begin(ann, {{"Format", format}});
        Begin(bob, {{"Format", format}});
        Do(ann, "PassTurn");
    };
    afterAnnsTurn("Default");
    EXPECT_EQ(Do(ann, "ConcedeMatch", {{"IsEarlyConcede", true}})["ConcededBy"], ann.Id());
    afterAnnsTurn("Default");
    Pass(80h);
    // The same request that lost Ann the match before counts against Bob once he has been silent
    // for 80 hours.
    EXPECT_EQ(Do(ann, "ConcedeMatch", {{"IsEarlyConcede", true}})["ConcededBy"], bob.Id());

    afterAnnsTurn("Fast");
    // The 3600 seconds keep the match open at 24 hours. At 25 it is over, and Bob's own late turn
    // brings his defeat instead of a move.
    Do(bob, "ExtendMatch", {{"ExtendBy", 3600}});
    Pass(24h);
    EXPECT_EQ(Seen(ann)["Status"], "InProgress");
    Pass(1h);
    EXPECT_HAS(Do(bob, "PassTurn"), {"TimedOut", true}, {"WinningPlayers", {ann.Id()}});
}

TEST_F(Matches, WithABotHoldItsAnswerUntilTheGamePassesIt) {
    const Json scheduled =
        ann.Post("Match/ScheduleBotMatch",
                 {{"SecondDelay", -10}, {"RequiredBotId", -1}})["MyState"]["ScheduledBotMatches"]
            .at(0);
    const Json bot = scheduled["Opponent"];
    const Json activated = ann.Post("Match/ActivateBotMatch",
                                    {{"PendingBotMatchId", scheduled["UniqueId"]}, {"BotGreeting", "Hello"}});
    EXPECT_TRUE(activated["MyState"]["ScheduledBotMatches"].empty());
    EXPECT_HAS(activated["NewMatch"]["ChatMessages"][0], {"Body", "Hello"}, {"SentBy", bot});
    id = activated["NewMatch"]["UniqueId"];
    EXPECT_HAS(Do(ann, "StartMatch"), {"TurnCount", 1}, {"ActivePlayer", ann.Id()});

    // Ann's turn carries the bot's answer along. The server only keeps it, with the times at which
    // the turn and the chat message are due, until Ann passes both on.
    EXPECT_HAS(Do(ann, "PassTurn",
                  {{"BotTurnData", "{}"},
                   {"BotTurnDelay", 60},
                   {"BotChatMessagePendingText", "Hm"},
                   {"BotChatMessageSendDelay", 5}}),
               {"ActivePlayer", bot}, {"BotNextMoveRaw", "{}"}, {"BotActsOn", now + 60},
               {"BotMatchChatSendTime", now + 5});
    // The greeting and this message make 2, and the pending text is emptied so that it is not
    // posted again.
    EXPECT_HAS(Do(ann, "PostMessage", {{"PostASBot", true}, {"MessageContents", "Hm"}}), {"MessageCount", 2},
               {"BotMatchChatText", ""});
    // The count was 1 at the start; Ann's turn and the bot's make it 3.
    EXPECT_HAS(Do(ann, "PassTurn", {{"IsBotTurn", true}}), {"ActivePlayer", ann.Id()}, {"BotNextMoveRaw", ""},
               {"TurnCount", 3});
    Do(ann, "PassTurn", {{"BotTurnData", "{}"}});
    EXPECT_HAS(Do(ann, "CompleteMatch", {{"WinningPlayer", bot}}), {"Status", "Complete"}, {"BotActsOn", 0});

    EXPECT_EQ(Begin(ann, {{"IsBotMatch", true}, {"Stakes", 5}})["DepositedStakes"].size(), 1u);
}

TEST_F(Matches, CannotBeHeapedOnAPlayer) {
    const auto challenge = [&](const Json& members = Json::object()) {
        Json whole = {{"OpponentPlayerId", bob.Id()}};
        whole.update(members);
        return ann.Post("Match/CreateCustomMatch", whole)["ErrorCode"];
    };
    EXPECT_EQ(challenge({{"GameMeta", std::string(1000, '\1')}}), 1002) << "each letter travels as six";
    EXPECT_EQ(challenge({{"Source", "bot"}}), 1000) << "she would take both turns";
    // The two refused challenges above use up no room: ten still pass and the eleventh does not.
    for (int times = 0; times < 10; ++times) EXPECT_EQ(challenge(), 0);
    EXPECT_EQ(challenge(), 16001);
    id = State(bob)["MatchData"].begin().key();
    Do(ann, "StartMatch");
    // A match in which both have moved still fills a place; only its end makes room for another
    // challenge.
    for (Peer* peer : {&ann, &bob}) Do(*peer, "PassTurn");
    EXPECT_EQ(challenge(), 16001);
    Do(bob, "ConcedeMatch");
    EXPECT_EQ(challenge(), 0);
}

TEST_F(Matches, LeaveRoomInThePlayersStartWhateverOthersFillThemWith) {
    Begin(bob);
    // Begin's id is copied because the loop overwrites it. In JSON each '\1' takes six characters,
    // so the 16 KiB state travels as 96 KiB.
    const std::string own = id, text(1 << 10, '\1'), gameState(16 << 10, '\1');
    for (int times = 0; times < 40; ++times) {
        const Json made = ann.Post("Match/CreateCustomMatch", {{"OpponentPlayerId", bob.Id()},
                                                               {"Source", times % 4 ? "bot" : "challenge"}});
        // Some of the forty may be refused; the test fills whichever matches were made.
        if (!made["Successful"]) continue;
        id = made["NewMatch"]["UniqueId"];
        Do(ann, "StartMatch",
           {{"SerializedGameState", gameState},
            {"GameMeta", text},
            {"Difficulty", text},
            {"Locale", text},
            {"LevelId", text}});
        Do(ann, "PassTurn", {{"SerializedGameState", gameState}, {"TurnMeta", text}});
    }
    EXPECT_TRUE(bob.Init()["MatchState"]["MatchData"].contains(own));
}

TEST_F(Matches, ComeOfAnInvitationOnce) {
    bob.Post("Match/RegisterForInvitations", {{"DelaySeconds", 0}});
    // Cat can be invited only in a minute, so a batch of up to five reaches Bob alone.
    cat.Post("Match/RegisterForInvitations", {{"DelaySeconds", 60}});
    bob.Unheard();
    const Json sent = ann.Post("Match/SendInvitations", {{"BatchSize", 5}})["SentInvitations"];
    ASSERT_EQ(sent.size(), 1u);
    bob.Hear("NewMessage", {{"Subject", "Match"}});
    EXPECT_EQ(State(bob)["MatchParticipant"]["PendingInvitations"][0]["FromPlayer"], ann.Id());

    const Json accept = {{"OpponentPlayerId", ann.Id()}, {"InvitationId", sent[0]["UniqueId"]}};
    const Json accepted = bob.Post("Match/CreateCustomMatch", accept);
    EXPECT_TRUE(accepted["MyState"]["PendingInvitations"].empty());
    EXPECT_EQ(accepted["NewMatch"]["WasSilentInvite"], true);
    // The invitation is used up, so accepting it again must not give Ann a second match.
    EXPECT_EQ(bob.Post("Match/CreateCustomMatch", accept)["Successful"], false);
    EXPECT_EQ(State(ann)["MatchData"].size(), 1u);
}

}
