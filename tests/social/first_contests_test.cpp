// What a player's own waves bring in events and in the league, from the first contest on.

#include "commands/battle/wave_commands.h"
#include "player/player.h"
#include "runtime/network/http_request_manager.h"
#include "schema/player/player.pb.h"
#include "social/contest_test.h"
#include "social/events/game_event_manager.h"
#include "social/events/team_event_manager.h"
#include "social/leagues/game_league_manager.h"

namespace Zedoza::Game {
namespace {

using namespace std::chrono_literals;

// Wins waves through the battle's command and compares two views of the points: Score reads what
// the game shows for an event, Points asks the league's service anew. A wave won for the first
// time is worth 10 points in both. Several tests cut the line, kill the game or do both, and
// expect the points to arrive later and to count once.
class FirstContests : public ContestTest {
protected:
    static GameLeagueManager& Leagues() { return *ServiceLocator::Leagues; }
    // The place in the list depends on the player: 0 is the team's event for a member of a team
    // and the player's own event for one without.
    static int Score(std::size_t event) {
        return ServiceLocator::Events->GetActiveEvents().at(event)->Score();
    }

    // As the league's service has them.
    int Points() {
        Finish(Leagues().RefreshLeaderboard());
        return Leagues().Service().Me().leaguePoints;
    }

    void Win(int waves) {
        for (; waves > 0; --waves) {
            PlayerCommand::Enqueue(WaveCompleteCommand::Create());
            Wait(1);
        }
    }
};

TEST_F(FirstContests, LeadFromTheFirstWavesToTheFirstPrizes) {
    AllowError("HttpRequestManager");
    Given([](Player& player) {
        player.ProgressWaves(22);
        (*player.Record().mutable_flags())["LeaguesTutorialAutoPrompt"] = 1;
    });
    EXPECT_TRUE(ServiceLocator::Events->GetActiveEvents().empty());
    Win(5);  // 22 to 26
    // No event was open when the first of these waves began, yet all five count: 5 * 10.
    EXPECT_EQ(Score(0), 50);
    Pass(15s);
    ASSERT_TRUE(Leagues().IsRegistered());
    EXPECT_EQ(Points(), 0);

    // One wave's answers get lost, and the next one's requests.
    SetBackend({.losesRepliesOf = "/Social/"});
    Win(1);
    SetBackend({.losesRequestsOf = "/Social/"});
    Win(1);
    SetBackend({});
    Win(1);
    // Ten minutes let the game send again what got no answer. The wave whose reply was lost must
    // not count twice: three waves make 30 in the league, and 50 + 30 in the event.
    Pass(10min);
    EXPECT_EQ(Points(), 30);
    EXPECT_EQ(Score(0), 80);
    ActivePlayer().ProgressWaves(36);
    // Jumping to wave 36 brings no points; 14 wins add 140 to the 30. The event then has 220, past
    // the step at 100 but short of 300, hence the 5 gems below.
    Win(14);
    EXPECT_EQ(Points(), 170);

    const int gems = Gems();
    GoToVillage();
    WaitFor("progress");
    EXPECT_EQ(Gems(), gems + 5);
    Tap("closeButton");
    Pass(96h);
    Tap("leagueButton");
    WaitFor("intro");
    EXPECT_TRUE(Shows("You moved up!"));
}

TEST_F(FirstContests, CountWhatABadLineHeldBackWhenTheGameWasKilled) {
    AllowError("HttpRequestManager");
    GivenAContestant();
    ASSERT_TRUE(Finish(Leagues().RegisterIfRequired()));
    SetBackend({.losesRequestsOf = "/Social/"});  // the event's registration among them
    Win(1);
    // This wave reaches the service, the one before it doesn't. After the first start both must
    // have arrived, and the second start shows that neither is counted again.
    SetBackend({.losesRepliesOf = "/Social/"});
    Win(1);
    Wait(12);  // for the save
    Kill();
    SetBackend({});
    for (int start = 1; start <= 2; ++start) {
        SCOPED_TRACE(start);
        Open();
        Pass(2min);
        EXPECT_EQ(Points(), 20);
        EXPECT_EQ(Score(0), 20);
        EXPECT_TRUE(ActivePlayer().Record().due_points().empty());
        Close();
    }
}

TEST_F(FirstContests, ShowNoPointsThatTheServiceHasRefused) {
    AllowError("HttpRequestManager");
    GivenAContestant();
    Win(1);
    const auto hunt = ServiceLocator::Events->GetActiveEvents().front();
    SetBackend({.losesRequestsOf = "/Social/"});
    Win(1);
    // 20 is shown before the service has confirmed the second 10. These arrive after the end and
    // are refused, so the number falls back to 10.
    EXPECT_EQ(hunt->Score(), 20);
    Pass(6 * 24h);  // past its end
    SetBackend({});
    Pass(10min);
    WaitUntil([this] { return ActivePlayer().Record().due_points().empty(); });
    EXPECT_EQ(hunt->Score(), 10);
}

TEST_F(FirstContests, PayLittleForWavesThatWereWonBefore) {
    GivenAContestant();
    ASSERT_TRUE(Finish(Leagues().RegisterIfRequired()));
    Win(1);
    EXPECT_EQ(Points(), 10);
    // Goes back one wave, so that it is won a second time, for 3 points in place of 10.
    ActivePlayer().Record().set_cur_wave_index(ActivePlayer().Record().cur_wave_index() - 1);
    Win(1);
    EXPECT_EQ(Points(), 13);
    EXPECT_EQ(Score(0), 13);
}

TEST_F(FirstContests, CountForTheTeamOnce) {
    GivenAContestant();
    Sandbox::Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    Win(2);
    const auto teams = ServiceLocator::Events->GetActiveEvents().front();
    Finish(ServiceLocator::Events->Service().GetLeaderboardForEvent(teams->uniqueId));
    const auto& members = teams->TeamLeaderboard()->members;
    // Bob has won nothing, so the one member with 20 is the player; a wave counted twice would
    // give another number.
    EXPECT_EQ(std::ranges::count(members, 20, &Services::Social::EventLeaderboardMember::score), 1);
    EXPECT_TRUE(ActivePlayer().Record().team_event_states().contains(teams->uniqueId));
}

TEST_F(FirstContests, CountTheBestWaveForTheTeamThoughTheLineWasDead) {
    AllowError("HttpRequestManager");
    GivenAContestant();
    Sandbox::Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    const auto parade = ServiceLocator::Events->GetActiveEvents().front();
    parade->configuration.scope.type = EventType::TeamEventBest;
    for (auto* ruleset : {static_cast<Services::Social::EventRuleset*>(&parade->configuration.registration),
                          static_cast<Services::Social::EventRuleset*>(&parade->configuration.scoring)})
        ruleset->actions.at(0).actionType = EventActionType::TeamEventBest;
    // Five wins from the current wave on end four waves further: from 40, they are 40 to 44. The
    // best wave counts, not 5 * 10.
    const int best = ActivePlayer().CurWaveNumber() + 4;
    SetBackend({.losesRequestsOf = "/Social/"});
    Win(5);
    SetBackend({});
    Pass(10min);
    WaitUntil([&] { return parade->Score() > 0; });
    EXPECT_EQ(parade->Score(), best);
}

// After the only wave that the player wins for the team: the save or the service alone has heard of it.
TEST_F(FirstContests, PayTheTeamsPrizeThoughTheGameWasKilled) {
    AllowError("HttpRequestManager");
    GivenAContestant();
    Sandbox::Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    for (const bool isSaved : {true, false}) {
        SCOPED_TRACE(isSaved);
        const auto event =
            TeamEventManager::TryGetActiveEvent(EventType::TeamEventTotal, EventActionType::TeamEventTotal);
        const std::int64_t id = event->uniqueId;
        {
            // In the saved round the request is still a minute away when the save is written and
            // the game killed. In the other the answer comes at once, and the kill comes before
            // the save.
            HttpRequestManager::AddedLatency = isSaved ? 1min : 0s;
            const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
            WaitsForReplies = !isSaved;
            Win(1);
            if (isSaved) Wait(12);
            Kill();
            WaitsForReplies = true;
        }
        Open();
        EXPECT_EQ(ActivePlayer().Record().team_event_states().contains(id), isSaved);
        Pass(2min);
        // Either side alone suffices: the save sends its points again, or the service tells the
        // game of them. 10 shows that they count once.
        EXPECT_EQ(ServiceLocator::Events->GetEvent(id)->Score(), 10);
        Close();
        PassTime(7 * 24h);
        Open();
        const int gems = Gems();
        Finish(TeamEventManager::ClaimTeamEvent(id));
        EXPECT_GT(Gems(), gems);
    }
}

TEST_F(FirstContests, ShowHowTheWeekEndedToWhoeverLooksAtTheLeagueThen) {
    GivenAContestant([](Player& player) {
        for (const char* flag : {"LeaguesTutorial", "LeaguesTutorialAutoPrompt"})
            (*player.Record().mutable_flags())[flag] = 1;
    });
    ASSERT_TRUE(Finish(Leagues().RegisterIfRequired()));
    Finish(Leagues().UpdateScore(300));
    GoToVillage();
    Tap("leagueButton");
    WaitUntil([&] { return IsOnScreen("standings") && CountRows("standings") > 0; });
    EXPECT_TRUE(Shows("300", Find("standings")));
    ExpectError("Failed to load");
    SetBackend({.losesRequestsOf = "/Social/League/"});
    // One second past the end of the league's week, with the line down: a new week of 168 hours is
    // running, but the league can't be loaded.
    Pass(96h + 1s);
    WaitUntil([&] { return Shows("Ends in 167:") && Shows("can't be loaded"); });
    SetBackend({});
    WaitFor("intro");
    EXPECT_TRUE(Shows("You came first!"));
    PressBack();
    WaitUntil([&] { return IsOnScreen("standings") && CountRows("standings") > 0; });
    EXPECT_FALSE(Shows("300", Find("standings")));
    EXPECT_EQ(Read("tierName"), "Acorn League");
    PressBack();
    EXPECT_EQ(TopDialog(), "");
}

}
}
