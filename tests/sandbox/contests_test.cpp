/*
 * Plays events, leagues and leaderboards against a sandbox server and checks the standings and
 * rewards it answers with. The usual path is to find a running event or register for the league,
 * post a score, move the clock with Pass, and then claim or call Init, whose reply shows what has
 * been settled. The peers share one server and one clock, so the order of scores, clock steps and
 * Init calls decides the results.
 */
#include "common/texts/text.h"
#include "sandbox/sandbox_test.h"

namespace Zedoza::Sandbox {

using namespace std::chrono_literals;

namespace {

class Contests : public SandboxTest {
protected:
    // The event of this kind that runs now, as a start of the game would learn of it.
    Json Running(const char* templateName) {
        const Json events = ann.Init()["EventInit"]["Catalog"]["ActiveEvents"];
        // The times are compared too, because the catalog can still list an event that is over.
        // StartsOn is inclusive and EndsOn exclusive, so at the instant when one event ends and
        // the next begins only the new one matches.
        for (const Json& event : events)
            if (event["TemplateName"] == templateName && event["StartsOn"] <= now && event["EndsOn"] > now)
                return {{"EventId", event["UniqueId"]}};
        // The first test relies on this throw to notice a gap between events.
        throw std::runtime_error("No such event runs");
    }

    // Event scores carry an EventId and register the peer first; league scores carry none. The
    // score is posted last, so a Repeat after this call sends the score again and not the
    // registration.
    Json Score(Peer& peer, const char* family, int amount, Json members = Json::object()) {
        if (members.contains("EventId")) peer.Post("Event/EventRegister", members);
        // A fresh AdToken makes two equal amounts two different scores, while Repeat sends the old
        // token and must not count again.
        members.update({{"Amount", amount}, {"ScoreName", "Points"}, {"AdToken", Text(++tokens)}});
        return peer.Post(Text(family, "/IncrementScore"), members);
    }

    static Json Gems(const Json& tier) { return tier["Rewards"]["Grants"][0]["grantAmount"]; }

    Peer ann{*server}, bob{*server};
    int tokens = 0;
};

}

TEST_F(Contests, AlwaysRunAndTheirBotsKeepScoring) {
    const auto best = [&](const Json& event) {
        return ann.Post("Event/RefreshEventLeaderboard", event)["UpdatedLeaderboard"]["Scores"][0]["Score"];
    };
    const Json first = Running("SandboxGlobal"), early = best(first);
    Pass(24h);
    EXPECT_GT(best(first), early);

    // Sixteen looks, twelve hours apart. With the 24 hours before them the clock ends up 24 + 16 *
    // 12 = 216 hours, or nine days, after the first look.
    for (int halfDays = 0; halfDays < 16; ++halfDays, Pass(12h))
        for (const char* name : {"SandboxTeamTotal", "SandboxSolo"}) EXPECT_NO_THROW(Running(name));
    EXPECT_NE(Running("SandboxGlobal"), first);
}

TEST_F(Contests, AnEventCountsEachScoreOnceAndPaysAtItsEnd) {
    const Json event = Running("SandboxGlobal");
    Score(ann, "Event", 1500, event);
    // Counted twice, the 1500 would become 3000 and put Ann ahead of Bob's 1600.
    ann.Repeat();
    Score(bob, "Event", 1600, event);
    EXPECT_EQ(Score(ann, "Event", -1, event)["Successful"], false);
    const Json board = ann.Post("Event/RefreshEventLeaderboard", event)["UpdatedLeaderboard"];
    // Event places count from 0: Bob's 1600 is at 0 and Ann's 1500 at 1.
    EXPECT_EQ(board["MyPosition"], 1);
    EXPECT_EQ(board["Scores"][1]["Score"], 1500);
    EXPECT_EQ(ann.Post("Event/ClaimRewards", event)["Successful"], false);

    Pass(std::chrono::weeks(2));
    EXPECT_EQ(Score(ann, "Event", 500, event)["Successful"], false);
    // The ended event stays in the catalog of a player who still has a claim to make.
    EXPECT_EQ(ann.Init()["EventInit"]["Catalog"]["ActiveEvents"][0]["UniqueId"], event["EventId"]);
    const Json claim = ann.Post("Event/ClaimRewards", event);
    EXPECT_EQ(claim["Rank"], 1);
    // Second place pays 25; the test with the deleted account shows 50 for the first.
    EXPECT_EQ(Gems(claim["PrizeTier"]), 25);
    // Whoever didn't hear the answer asks again, however long they were away.
    Pass(std::chrono::weeks(1));
    const auto known = [&] { return ann.Init()["EventInit"]["MyEventState"]["ActiveEventState"]; };
    EXPECT_HAS(known().at(0), {"EventId", event["EventId"]});
    const Json next = Running("SandboxSolo");
    Score(ann, "Event", 10, next);
    // The claimed event stays known until Ann scores in a later one, which takes its place.
    ASSERT_EQ(known().size(), 1u);
    EXPECT_HAS(known()[0], {"EventId", next["EventId"]});
}

TEST_F(Contests, AClaimCanBeRepeatedThoughAClockWasAheadBeforeIt) {
    const Json event = Running("SandboxGlobal");
    Score(ann, "Event", 1500, event);
    Pass(std::chrono::weeks(3));
    Score(ann, "Event", 10, Running("SandboxSolo"));
    // Three weeks forward and two back leave the clock one week after the first score, though Ann
    // has already scored in an event from two weeks later. That score must not push out the event
    // she claims now.
    Pass(std::chrono::weeks(-2));
    ann.Init();
    ann.Post("Event/ClaimRewards", event);
    EXPECT_HAS(ann.Init()["EventInit"]["MyEventState"]["ActiveEventState"].at(0),
               {"EventId", event["EventId"]});
}

TEST_F(Contests, APlaceIsFreeAgainWhenItsPlayerHasDeletedTheirAccount) {
    const Json event = Running("SandboxGlobal");
    Score(ann, "Event", 1500, event);
    Score(bob, "Event", 1600, event);
    bob.PostTo("/Identity?Action=DeleteAccount");
    Pass(std::chrono::weeks(1));
    // Without Bob's 1600 Ann's 1500 moves up from second place, so the prize is 50 and not 25.
    EXPECT_EQ(Gems(ann.Post("Event/ClaimRewards", event)["PrizeTier"]), 50);
}

TEST_F(Contests, ASoloEventPaysEachReachedStepOnce) {
    const Json event = Running("SandboxSolo");
    Score(ann, "Event", 300, event);
    // With 300 points steps 1 and 2 can be claimed, while 0, 3 and 4 are refused. The second claim
    // of step 1 is answered as a success too, so a client that lost the first reply sees no error.
    // The first pair names its type so that the bare braces after it can be converted.
    for (const auto& [step, isPaid] :
         {std::pair{0, false}, {3, false}, {1, true}, {1, true}, {2, true}, {4, false}})
        EXPECT_EQ(ann.Post("Event/ClaimThresholdRewards",
                           {{"EventId", event["EventId"]}, {"ThresholdClaimed", step}})["Successful"],
                  isPaid)
            << step;
}

TEST_F(Contests, ATeamScoresTogether) {
    const Json team =
        ann.Post("Team/Create", {{"TeamName", "Night Owls"}, {"Emblem", "Moon"}})["NewTeam"]["TeamId"];
    bob.Post("Team/Join", {{"TeamId", team}});
    const Json event = Running("SandboxTeamTotal");
    Score(ann, "Event", 2000, event);
    Score(bob, "Event", 1000, event);
    const Json boards = bob.Post("Event/RefreshEventLeaderboard", event);
    EXPECT_EQ(boards["UpdatedLeaderboard"]["Scores"].size(), 2u);
    EXPECT_EQ(boards["UpdatedTeamLeaderboard"]["Scores"].size(), 5u);
    EXPECT_HAS(boards["UpdatedTeamLeaderboard"]["Scores"][0], {"PlayerId", team}, {"Score", 3000});

    // What a bad line held back arrives after the player has left.
    bob.Post("Team/Leave");
    Score(bob, "Event", 10, event);
    // Bob's late 10 points still go to the team he played this event with: 2000 + 1000 + 10.
    EXPECT_HAS(ann.Post("Event/RefreshEventLeaderboard", event)["UpdatedTeamLeaderboard"]["Scores"][0],
               {"PlayerId", team}, {"Score", 3010});

    Pass(std::chrono::weeks(1));
    const Json next = Running("SandboxTeamTotal");
    Score(ann, "Event", 3000, next);
    // Bob has left before, so Ann is the last member.
    ann.Post("Team/Leave");  // which dissolves the team
    // This event was over before the team dissolved, so Bob is still paid for it. The next one was
    // still running, and Ann gets no prize tier for it.
    EXPECT_EQ(Gems(bob.Post("Event/ClaimRewards", event)["PrizeTier"]), 50);
    Pass(std::chrono::weeks(1));
    EXPECT_EQ(ann.Post("Event/ClaimRewards", next)["PrizeTier"], nullptr);
}

TEST_F(Contests, ASeasonEndsOnceByTheClockOrByADeveloper) {
    EXPECT_TRUE(Score(ann, "League", 100).contains("Player"));  // refused: not registered yet
    const Json league = ann.Init()["League"];
    // Seasons count from 1: the whole periods since RecurBaseTime, plus one. With a base of 0, a
    // period of 100 and a clock at 250 this gives 1 + 2 = 3.
    const std::int64_t season =
        1 + (now - std::int64_t(league["RecurBaseTime"])) / int(league["RecurSeconds"]);
    for (Peer* peer : {&ann, &bob})
        EXPECT_HAS(peer->Post("League/Register")["Player"], {"CurrentLeague", "Beginner1"},
                   {"LeagueSeason", season});
    Score(ann, "League", 300);
    EXPECT_EQ(ann.Repeat()["Player"]["LeaguePoints"], 300);
    bob.Post("League/AdminAction", {{"AdminActionType", "FillLeagueWithBots"}});
    const Json scores = bob.Post("League/Refresh")["Leaderboard"]["Scores"];
    // The bots fill the league up to twenty places, with Ann's 300 points at the top and Bob, who
    // has none, at the bottom.
    EXPECT_EQ(scores.size(), 20u);
    EXPECT_EQ(scores.front()["PlayerId"], ann.Id());
    EXPECT_EQ(scores.back()["PlayerId"], bob.Id());

    Pass(std::chrono::weeks(3));
    // League positions count from 1, unlike those of events: Bob is 20th of 20.
    EXPECT_HAS(bob.Init()["CurrentPlayer"]["LeagueRewards"].at(0), {"Position", 20}, {"DidDemote", false},
               {"RewardTier", nullptr});
    const Json promoted = ann.Init()["CurrentPlayer"];
    EXPECT_HAS(promoted, {"CurrentLeague", "Beginner2"}, {"LeagueSeason", season + 3}, {"LeaguePoints", 0});
    // Three weeks have passed, but the two without a score add no reward and cost Ann no tier.
    ASSERT_EQ(promoted["LeagueRewards"].size(), 1u);
    EXPECT_HAS(promoted["LeagueRewards"][0], {"Season", season}, {"Position", 1}, {"DidPromote", true},
               {"Claimed", false});
    EXPECT_EQ(Gems(promoted["LeagueRewards"][0]["RewardTier"]), 20);
    EXPECT_EQ(ann.Post("League/ClaimRewards", {{"Season", season}})["Player"]["LeagueRewards"][0]["Claimed"],
              true);

    ann.Post("League/AdminAction", {{"AdminActionType", "SimulateEnd"}});
    // The repeated SimulateEnd must not end another season, which would leave three rewards
    // instead of two.
    ann.Repeat();
    const Json demoted = ann.Init()["CurrentPlayer"];
    EXPECT_EQ(demoted["LeagueRewards"].size(), 2u);
    EXPECT_HAS(demoted["LeagueRewards"].back(), {"DidDemote", true}, {"NewLeague", "Beginner1"});
}

TEST_F(Contests, NobodyIsDemotedInAWeekOfWhichTheySawOnlyTheLastHour) {
    ann.Post("League/Register");
    Score(ann, "League", 300);
    // The clock therefore starts on a Friday at 08:00: nine days lead to a Sunday, 15 hours more
    // to 23:00. Ann's promotion is settled by the Init below, in the last hour of a later week.
    Pass(std::chrono::days(9) + 15h);  // a Sunday, 23:00
    EXPECT_EQ(ann.Init()["CurrentPlayer"]["CurrentLeague"], "Beginner2");
    // Now it is Monday, 11:00. The week that ended had no score from Ann, but she must keep her
    // tier.
    Pass(12h);
    EXPECT_HAS(ann.Init()["CurrentPlayer"], {"CurrentLeague", "Beginner2"});
}

TEST_F(Contests, AClockThatWasAheadHoldsNoLeagueBackAndPaysNoSeasonTwice) {
    const std::int64_t first = ann.Post("League/Register")["Player"]["LeagueSeason"];
    struct Visit {
        int week, season;
        const char* league;
        int points;  // held from the visit before
    };
    int week = 0;
    // Each row scores 900 at the clock of the row before, moves to its own week and looks at the
    // result. In the third row the clock falls from week 3 to 0 and Ann goes to season 1, as
    // season 0 is paid, keeping her 900 points. The next score makes 1800. When that season ends
    // she skips season 2, already paid, and lands in 3.
    for (const Visit& visit : {Visit{2, 2, "Beginner2", 0},
                               {3, 3, "Rookie1", 0},
                               {0, 1, "Rookie1", 900},  // the first has been paid
                               {1, 1, "Rookie1", 1800},
                               {2, 3, "Pro1", 0},  // as has the third
                               {3, 3, "Pro1", 900},
                               {4, 4, "Genius", 0}}) {
        Score(ann, "League", 900);
        // Weeks are absolute, so Pass gets the difference: from week 3 to week 0 it is -3.
        Pass(std::chrono::weeks(visit.week - std::exchange(week, visit.week)));
        EXPECT_HAS(ann.Init()["CurrentPlayer"], {"CurrentLeague", visit.league},
                   {"LeagueSeason", first + visit.season}, {"LeaguePoints", visit.points});
    }
    // Four promotions, four rewards: for the seasons 0, 2, 1 and 3 after the first, in the order
    // in which they were settled.
    EXPECT_EQ(ann.Init()["CurrentPlayer"]["LeagueRewards"].size(), 4u);
}

// Of twenty new waves, at ten points each.
TEST_F(Contests, OneSittingLeavesTheLowestTierAndSevenWinTheHighest) {
    constexpr int Sitting = 200;
    // Each round has new players and a new week, so the result does not hang on the rivals of a
    // single season.
    for (int week = 0; week < 8; ++week) {
        SCOPED_TRACE(week);
        Peer newcomer{*server}, champion{*server};
        for (Peer* peer : {&newcomer, &champion}) peer->Post("League/Register");
        for (int tier = 0; tier < 5; ++tier)
            champion.Post("League/AdminAction", {{"AdminActionType", "AddLeagueTier"}});
        Score(newcomer, "League", Sitting);
        Score(champion, "League", 7 * Sitting);
        Pass(std::chrono::weeks(1));
        EXPECT_EQ(newcomer.Init()["CurrentPlayer"]["CurrentLeague"], "Beginner2");
        EXPECT_EQ(champion.Init()["CurrentPlayer"]["LeagueRewards"][0]["Position"], 1);
    }
}

TEST_F(Contests, LeaderboardsKeepEachPlayersBest) {
    const auto record = [](Peer& peer, const char* board, int score, const Json& parameters = nullptr) {
        const Json update = {
            {"LeaderboardName", board}, {"LeaderboardScore", score}, {"LeaderboardParams", parameters}};
        peer.Post("RecordLeaderboard", {{"Scores", Json::array({update})}});
    };
    const auto query = [&](const char* board, const char* type, const Json& parameters = nullptr) {
        const Json slice = {{"LeaderboardName", board},
                            {"QueryType", type},
                            {"QueryRangeSize", 3},
                            {"LeaderboardParams", parameters}};
        return bob.Post("Query", {{"Queries", {{"id", slice}}}})["Queries"]["id"];
    };
    ann.Post("UpdateMeta", {{"Level", 3}, {"ProgressionScore", 900}});
    record(ann, "progression_score", 800);
    record(bob, "progression_score", 20);
    const Json top = query("progression_score", "QueryTop");
    EXPECT_EQ(top["PlayerIds"].size(), 3u);
    // The 900 came with UpdateMeta, and the lower 800 recorded afterwards does not replace it.
    EXPECT_EQ(top["Scores"][0], 900);
    // Of three neighbours the asking player is the middle one, at index 1.
    EXPECT_EQ(query("progression_score", "QueryNeighborhood")["PlayerIds"][1], bob.Id());

    const Json stage = {{"STAGE_NAME", "2"}};
    // On this board less is better: of 700, 500 and 900 the 500 stays, ahead of Bob's 600.
    for (const int milliseconds : {700, 500, 900}) record(ann, "level_complete_speed", milliseconds, stage);
    record(bob, "level_complete_speed", 600, stage);
    EXPECT_EQ(query("level_complete_speed", "QueryTop", stage)["Scores"], (Json{500, 600}));
    // The parameters are part of a board's identity, so without the stage this is another board,
    // and an empty one.
    EXPECT_TRUE(query("level_complete_speed", "QueryTop")["Scores"].empty());
}

}
