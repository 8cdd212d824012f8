/*
 * Checks matches from both ends: turns against Bob and against bots, invitations, expiry, league
 * points, and the handling of spoiled data or a failing backend. A test usually opens the game,
 * gets a match, stores its id in matchId and then follows it through Current. Turns are built with
 * After from the current state and handed to the manager, and the replies and scheduled events are
 * awaited by polling. Where something must not happen, the test steps on for a while before it
 * looks.
 */
#include "runtime/clock/game_time.h"
#include "schema/player/player.pb.h"
#include "services/social/profiles/player_profile.h"
#include "social/leagues/game_league_manager.h"
#include "social/matches/match_expiry.h"
#include "social/matches/match_league_points.h"
#include "social/matches/match_test.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace Zedoza::Services::Social;
using namespace std::chrono_literals;

// Bob scores 2 three times and the player 3, 3 and 1, so the six turns end 7 to 6 for the player.
// The sixth goes through CompleteMatch, which names the winner along with the last state.
TEST_F(MatchTest, TwoPeoplePlaySixTurnsToOneWinnerAndARematchIsConceded) {
    Open();
    MeetBob();
    for (int round = 0; round < 2; ++round) {
        BobScores(2);
        ASSERT_TRUE(Finish(Matches().PassTurn(Current(), After(Me(), 3))).wasSuccessful);
    }
    BobScores(2);
    const schema::MatchGameState last = After(Me(), 1);
    ASSERT_TRUE(Finish(Matches().CompleteMatch(Current(), last, {.winningPlayer = GetWinningPlayer(last)}))
                    .wasSuccessful);

    // Read through Bob's own session, to show that the result reached the backend and not just
    // this copy of the game.
    const Json bobs = Bob().Init()["MatchState"]["MatchData"][matchId];
    EXPECT_EQ(bobs["TurnCount"], 6);
    EXPECT_EQ(bobs["WinningPlayers"], Json::array({Me()}));
    EXPECT_TRUE(Current()->HasWon(Me()));
    EXPECT_GT(Current()->GetOutcome(Me())->results.at(Me()).delta, 0);

    // From here on, Current and BobPosts mean the rematch.
    matchId = Finish(Matches().BeginRematch(*Current(), "", "")).matchState->uniqueId;
    EXPECT_TRUE(Current()->isRematch);
    BobPosts("ConcedeMatch");
    WaitUntil([&] { return Current()->IsComplete(); });
    EXPECT_EQ(Current()->concededBy, Bob().Id());
    EXPECT_TRUE(Current()->WasCancelled());
}

TEST_F(MatchTest, AnInvitationBecomesOneMatchWhichTimesOutWhenNobodyAnswers) {
    Open();
    ASSERT_TRUE(Finish(Matches().RegisterForInvitations(0)));
    EXPECT_FALSE(Finish(Matches().RegisterForInvitations(0))) << "again so soon";
    Bob().Post("Match/SendInvitations", {{"BatchSize", 1}});
    WaitUntil([] { return !Matches().AllMatches().empty() && Matches().AllMatches()[0]->IsInProgress(); });
    // Leaves time for a second match to appear before they are counted.
    Step(3);
    ASSERT_EQ(Matches().AllMatches().size(), 1u);
    matchId = Matches().AllMatches()[0]->uniqueId;
    EXPECT_EQ(Current()->OpponentId(), Bob().Id());

    Finish(Matches().PassTurn(Current(), After(Me(), 1)));
    // The player has moved, so it is Bob who lets the time run out. After 79 hours the match still
    // stands; two more push it over the limit and the player wins.
    PassTime(79h);
    Step(2);
    EXPECT_FALSE(Current()->timedOut);
    PassTime(2h);
    WaitUntil([&] { return Current()->timedOut; });
    EXPECT_TRUE(Current()->HasWon(Me()));
}

TEST_F(MatchTest, OccasionalPlayersQueueForInvitationsAndKeenOnesSendThem) {
    Given([](Player& player) { player.ProgressWaves(20); });
    schema::Player& record = ActivePlayer().Record();
    EXPECT_FALSE(Finish(Matches().EnqueueForQuietInvitesIfNecessary())) << "on the first day";
    record.set_dau_count(3);
    record.set_prestige_count(1);
    // Over three active days, 29 turns are just under ten a day; the 30 set further down reach ten
    // exactly, which is enough to count as keen.
    record.set_turns_completed(29);
    EXPECT_FALSE(Finish(Matches().SendQuietInvitesIfNecessary())) << "fewer than ten turns a day";
    EXPECT_TRUE(Finish(Matches().EnqueueForQuietInvitesIfNecessary()));

    record.set_turns_completed(30);
    // Gives the invitation somebody to go to.
    Bob().Post("Match/RegisterForInvitations", {{"DelaySeconds", 0}});
    EXPECT_TRUE(Finish(Matches().SendQuietInvitesIfNecessary()));
    EXPECT_FALSE(Finish(Matches().SendQuietInvitesIfNecessary())) << "again so soon";
    PassTime(2h);
    EXPECT_FALSE(Finish(Matches().EnqueueForQuietInvitesIfNecessary()));
}

// The bot's opening turn and greeting come with the match. After that, every answer is planned
// together with the player's turn and falls due by the clock.
TEST_F(MatchTest, ABotOpensGreetsAnswersWhenDueAndFinishes) {
    Open();
    TaskExtensions::WrapErrors(Matches().CreateInstantBotMatch());
    WaitUntil([&] { return ActivePlayer().Record().bot_match_create_count() == 1; });
    matchId = Matches().AllMatches().at(0)->uniqueId;
    ASSERT_EQ(Current()->chatMessages.size(), 1u);
    EXPECT_EQ(Current()->chatMessages[0].sentBy, Current()->OpponentId());
    ASSERT_EQ(Current()->deserializedGameState->turns_size(), 1);
    EXPECT_EQ(Current()->deserializedGameState->turns(0).player_id(), Current()->OpponentId());
    EXPECT_TRUE(Current()->IsMyTurn());

    for (const bool isLast : {false, true}) {
        const schema::MatchGameState state = After(Me(), 1);
        MatchPendingBotTurn answer = BotTurnGenerator::GenerateTurn(*Current(), state, 4);
        // Replaces the generated timing: the chat line is due after 300 seconds and the move after
        // 600. At 400 the line alone may have arrived, and at 600 the move follows without a
        // second line.
        answer.turnDelay = 600;
        answer.botNextMoveCompleted = isLast;
        answer.botChatMessagePendingText = "Hmm";
        answer.botChatMessageDelay = 300;
        Finish(Matches().PassTurn(Current(), state, {.botAnswer = answer}));
        const auto lines = Current()->chatMessages.size();

        PassTime(400s);
        WaitUntil([&] { return Current()->chatMessages.size() == lines + 1; });
        // Gives a move that comes too early the chance to show itself.
        Step(2);
        EXPECT_FALSE(Current()->IsMyTurn());
        EXPECT_FALSE(Matches().IsBotOnline(Current()->OpponentId()));
        PassTime(200s);
        WaitUntil([&] { return isLast ? Current()->IsComplete() : Current()->IsMyTurn(); });
        EXPECT_EQ(Current()->chatMessages.size(), lines + 1);
    }
    // One opening turn and two rounds of two turns make five.
    EXPECT_EQ(Current()->deserializedGameState->turns_size(), 5);
    EXPECT_EQ(Current()->turnCount, 5);
    EXPECT_TRUE(Current()->HasWon(Current()->OpponentId()));
}

TEST_F(MatchTest, AServiceThatFailsIsAskedMoreAndMoreSeldom) {
    AllowError("");
    UseDeveloperBuild();  // which logs every line
    Open();
    SetBackend({.losesRequestsOf = "/Social/Match/ScheduleBotMatch"});
    // Recording starts before the limit is raised, as that is what gives the scheduler something
    // to do.
    const LogRecorder log;
    Finish(Matches().Service().SetMatchLimit(2));
    Step(120);
    const auto passes = std::ranges::count_if(
        log.lines, [](const auto& line) { return line.message.starts_with("Scheduling a new bot match"); });
    // The bounds tell a growing pause from the two ways to get it wrong: giving up after a few
    // attempts, or asking again at a steady pace throughout the 120 seconds.
    EXPECT_GT(passes, 3);
    EXPECT_LT(passes, 12);
}

TEST_F(MatchTest, BotsAreScheduledUpToTheLimitAndAFullListIsTold) {
    Open();
    Step(2);  // the first pass has found no room
    Finish(Matches().Service().SetMatchLimit(2));
    // A reference into the service's own state, so the waits below see bots being added without
    // asking again.
    const auto& scheduled = Matches().Service().Me().scheduledBotMatches;
    WaitUntil([&] { return scheduled.size() == 2; });
    Step(3);
    ASSERT_EQ(scheduled.size(), 2u);
    const auto hoursAhead = [&](int index) {
        return (scheduled[index].firesOn - GameTime::Now().UnixSeconds()) / 3600.0;
    };
    // The first bot comes 12.9 to 24.1 hours ahead and the second 24.9 to 48.1, so the ranges
    // don't overlap and the order is fixed.
    EXPECT_NEAR(hoursAhead(0), 18.5, 5.6);
    EXPECT_NEAR(hoursAhead(1), 36.5, 11.6);

    // Two matches fill the limit of two, and the third attempt returns null and tells the player
    // why.
    for (int match = 0; match < 2; ++match) ASSERT_TRUE(Finish(Matches().BeginNewMatch({})));
    EXPECT_EQ(Finish(Matches().BeginNewMatch({})), nullptr);
    Step();
    EXPECT_TRUE(Shows("Too many matches"));
}

TEST_F(MatchTest, BotsAreParkedSpreadOverThreeDaysAndAnnounced) {
    Open();
    const auto& scheduled = Matches().Service().Me().scheduledBotMatches;
    EXPECT_TRUE(Finish(Matches().ScheduleFirstBotMatchIfRequired()));
    // Announced before the second call, which logs the error because a first bot is already
    // scheduled.
    ExpectError("Skipping scheduling of a first");
    EXPECT_FALSE(Finish(Matches().ScheduleFirstBotMatchIfRequired()));
    Step(2);
    // A scheduled bot isn't a match yet; it becomes one when it is activated, and then leaves the
    // schedule.
    EXPECT_TRUE(Matches().AllMatches().empty());
    ASSERT_TRUE(Finish(Matches().ActivateFirstBotMatch()));
    EXPECT_TRUE(scheduled.empty());

    for (int pass = 0; pass < 2; ++pass) {  // the second finds nothing missing
        TaskExtensions::WrapErrors(Matches().ScheduleBotGames());
        WaitUntil([&] { return scheduled.size() >= 5; });
        Step(2);
        EXPECT_EQ(scheduled.size(), 5u);
    }
    std::vector<std::int64_t> times;
    Matches().ScheduleBotMatchNotifications(GameTime::Now(), [&](DateTime time, const auto&, const auto&) {
        times.push_back(time.UnixSeconds());
    });
    // One announcement for each scheduled bot, the last at the moment the last bot is due.
    ASSERT_EQ(times.size(), 5u);
    EXPECT_EQ(times.back(), scheduled.back().firesOn);
}

TEST_F(MatchTest, AWinCountsInTheLeagueWhereThatHasAPriceForIt) {
    Given([](Player& player) { player.ProgressWaves(28); });
    GameLeagueManager& leagues = *ServiceLocator::Leagues;
    ASSERT_TRUE(Finish(leagues.RegisterIfRequired()));
    const auto fast =
        std::make_shared<Match>(Match{.formatName = "Fast", .difficulty = "Hard", .stakesAmount = 10});
    // The key is put together from difficulty, format and stakes. The league has no price for this
    // one, so nothing is logged.
    EXPECT_EQ(fast->GetLeagueActionKey(), "WinHardStakesMatchFast10");
    EXPECT_FALSE(Finish(LogLeaguePoints(fast)));

    MeetBob();
    // No turn has been played here and the points are granted all the same: the call goes by the
    // match's key and leaves it to the caller to know that it was won.
    EXPECT_TRUE(Finish(LogLeaguePoints(Current())));
    EXPECT_EQ(leagues.Service().Me().leaguePoints, 20);
}

TEST_F(MatchTest, StrangersSeatsGoToThePlayersAndACachedStateLastsOneTurn) {
    Open();
    Match match{.uniqueId = "m", .status = "InProgress", .players = {5, 9}};
    AllowError("Zedoza.Game.GameMatchManager");
    // In the first case 5 already has a seat and 9 takes that of the stranger 7; in the second
    // both seats belong to strangers and are filled in the match's order.
    for (const std::vector<std::int64_t>& seats : {std::vector<std::int64_t>{5, 7}, {1, 2}}) {
        schema::MatchGameState state = CreateMatchGameState({.players = seats});
        ReconcileMatchData(match, state);
        EXPECT_EQ(state.players(0).player_id(), 5);
        EXPECT_EQ(state.players(1).player_id(), 9);
    }

    GameStateCache& cache = Matches().gameStates;
    cache.CacheGameState(match, {});
    // The same match one turn later must miss, or an outdated board would be shown.
    EXPECT_FALSE(cache.HasCachedGameState({.uniqueId = "m", .turnCount = 1}));
    // An entry lives for 900 seconds: it is still there at 899 and gone at 900.
    PassTime(899s);
    EXPECT_TRUE(cache.HasCachedGameState(match));
    PassTime(1s);
    EXPECT_FALSE(cache.HasCachedGameState(match));
}

TEST_F(MatchTest, AMoveThatFailsLeavesTheMatchAsItWas) {
    Open();
    MeetBob();
    schema::MatchGameState foreign = After(Me(), 3);
    // A state that belongs to another match is refused with an error code, before the backend is
    // made to fail below.
    foreign.set_match_id("another");
    ExpectError("WRONG STATE");
    EXPECT_EQ(Finish(Matches().PassTurn(Current(), foreign)).errorCode, 90000);

    AllowError("HttpRequestManager");
    SetBackend({.losesRequestsOf = "/Social/Match/PassTurn"});
    EXPECT_FALSE(Finish(Matches().PassTurn(Current(), After(Me(), 3))).wasSuccessful);
    // Neither failure may leave a turn behind, so the player can make the move again.
    EXPECT_EQ(Current()->deserializedGameState->turns_size(), 0);
}

TEST_F(MatchTest, ExpiryWarningsGrowUrgent) {
    Open();
    const FormatConfiguration fast{
        .formatName = "Fast", .enableExpiry = true, .expirySeconds = 400, .expiryReminders = {100, 200, 300}};
    std::vector<std::string> titles;
    for (const ExpiryNotification& notice : GenerateExpiryMessages(fast, 10)) titles.push_back(notice.title);
    // Three reminders and the expiry itself give four notices, and their titles sharpen from the
    // first to the last.
    EXPECT_EQ(titles, (std::vector<std::string>{"Your move", "Your match ends soon", "Your match ends soon",
                                                "Match over"}));

    const Match match{.formatConfiguration = fast, .canBeExpired = true, .lastMoveOn = 1000};
    // With the last move at 1000, exactly 100 seconds later is not yet soon and 101 is: the
    // threshold has to be passed, not just reached.
    EXPECT_FALSE(ExpiresSoon(match, {}, DateTime::FromUnixSeconds(1100)));
    EXPECT_TRUE(ExpiresSoon(match, {}, DateTime::FromUnixSeconds(1101)));
}

TEST_F(MatchTest, ASpoiledMatchIsLeftOutAndTheOthersAreRead) {
    Open();
    MeetBob();
    // A real match as the backend sends it serves as the pattern.
    const Json sound = Bob().Init()["MatchState"]["MatchData"][matchId];
    const Json spoils[] = {{{"Players", {1, "two"}}},           {{"DepositedStakes", {{"7", nullptr}}}},
                           {{"SerializedGameState", "{}"}},     {{"BotNextMoveRaw", "[1"}},
                           {{"FormatName", "Unheard of"}},      {{"ReadStorageURL", 3}},
                           {{"ChatRoomConfiguration", nullptr}}};
    AllowError("");
    for (const Json& spoil : spoils) {
        SCOPED_TRACE(spoil.dump());
        Json spoiled = sound;
        // Overwrites just the fields named in the spoil, so the rest stays sound and a rejection
        // can be traced to that one change.
        spoiled.update(spoil);
        spoiled["UniqueId"] = "spoiled";
        // The spoiled match, a null and unusable profiles arrive together with the sound match,
        // which must be the one that remains.
        Matches().Service().LoadRawMatchData(
            {{"MatchData", {{"spoiled", spoiled}, {"null", nullptr}, {matchId, sound}}},
             {"PlayerProfiles", 5}},
            true);
        EXPECT_EQ(Matches().AllMatches().size(), 1u);
        EXPECT_TRUE(Current());
    }
}

TEST_F(MatchTest, DevelopersPlayByHand) {
    UseDeveloperBuild();
    Open();
    Tap("developerButton");
    Tap("Match Debug");
    Step();
    Tap("newBotMatchButton");
    // The next button is awaited before it is tapped, since the match it acts on doesn't exist at
    // once.
    WaitFor("passButton");
    Tap("passButton");
    WaitUntil([&] { return Shows("Turn Count: 2"); });
    Tap("newMatchButton");
    WaitFor("cancelButton");
    Picture("MatchDebug");
    Tap("cancelButton");
    WaitUntil([&] { return Shows("Status: cancelled"); });
    Tap("finishButton");
    WaitUntil([&] { return Shows("Status: Complete"); });
}

TEST_F(MatchTest, OfflineThereIsNoMatch) {
    UseSocialOffline();
    Open();
    // Null is also the answer when the list is full; the message shown tells the two apart.
    EXPECT_EQ(Finish(Matches().BeginNewMatch({})), nullptr);
    Step();
    EXPECT_TRUE(Shows("No match"));
}
