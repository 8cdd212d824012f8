/*
 * Plays events from the first points to the prizes, through the game's own dialogs and against a
 * sandbox backend. Score sends points to the events; time is then moved on, the village or a
 * prompt claims what is due, and the gems are compared with a number noted earlier. Several tests
 * lose requests or replies, close the game or put back an older record, to show that a prize is
 * neither lost nor paid twice. Latency, the backend's faults and WaitsForReplies stay in force
 * until they are set again, so the order of those lines matters.
 */
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QUrlQuery>

#include "commands/battle/wave_commands.h"
#include "commands/progression/reward_commands.h"
#include "content/requirements/view_requirements_manager.h"
#include "player/stage_chain.h"
#include "prompts/interstitial_planner.h"
#include "runtime/network/http_request_manager.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"
#include "social/contest_test.h"
#include "social/event_scores.h"
#include "social/events/event_rewards_dialog.h"
#include "social/events/game_event_manager.h"
#include "social/leagues/game_league_manager.h"
#include "social/matches/game_match_manager.h"

namespace Zedoza::Game {
namespace {

using namespace std::chrono_literals;

// The sandbox's race for everybody ends at 18:00 and begins anew at midnight; its team event ends on Monday.
class EventTest : public ContestTest {
protected:
    static GameEventManager& Events() { return *ServiceLocator::Events; }

    // Counts in all events that the player sees.
    void Score(int amount) { Finish(ScoreInEvents(amount)); }

    QQuickItem* Button(std::string_view name) {
        for (QQuickItem* button : Find("eventButtons")->childItems())
            if (Shows(name, button)) return button;
        throw std::runtime_error("No such event button");
    }

    // The race is over 18 hours after midnight, and with nobody else in it 1000 points win; at(0)
    // throws if nothing can be claimed. The points also reach the solo event's steps at 100, 300
    // and 1000, which is why progress dialogs can turn up in the village afterwards.
    std::int64_t WinTheRace() {
        GivenAContestant();
        Score(1000);
        PassTime(18h);
        Step();
        return Events().CheckForClaimableEvents(false).at(0);
    }
};

TEST_F(EventTest, ANewPlayerMeetsTheSamplesOneByOne) {
    // Waves alone open one event by 23 and another by 31; the team's event comes with the team.
    Given([](Player& player) { player.ProgressWaves(23); });
    EXPECT_EQ(Events().GetActiveEvents().size(), 1u);
    Sandbox::Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    EXPECT_EQ(Events().GetActiveEvents().size(), 2u);
    ActivePlayer().ProgressWaves(31);
    EXPECT_EQ(Events().GetActiveEvents().size(), 3u);
}

TEST_F(EventTest, RunsEndsPaysAndComesAgainBeforeThePlayersEyes) {
    GivenAContestant();
    EXPECT_EQ(ServiceLocator::ViewRequirements->GetActiveEvents().size(), 2u);
    GoToVillage();
    Tap(Button("Fireflies"));
    EXPECT_EQ(TopDialog(), "EventNotRegisteredDialog");
    Picture("EventNotJoined");
    Tap("okButton");
    Step();

    // 99 points stay one below the first step, at 100, so no step's dialog covers the village.
    Score(99);
    Sandbox::Peer bob(Backend(), "Bob");
    // The race is the last of the active events. Bob takes part through plain requests, and his
    // 5000 points beat the player's 99 + 900 = 999, so the player comes second and gets 25 instead
    // of 50.
    const Json race = {{"EventId", Events().GetActiveEvents().back()->uniqueId}};
    bob.Post("Event/EventRegister", race);
    Json score = {{"AdToken", "a"}, {"Amount", 5000}, {"ScoreName", "Points"}};
    score.update(race);
    bob.Post("Event/IncrementScore", score);
    Tap(Button("Fireflies"));
    WaitUntil([&] { return Shows("Bob"); });
    EXPECT_EQ(Read("prize", Row("standings", 0)), "50");
    Picture("EventDetails");

    Score(900);
    Pass(18h);
    EXPECT_EQ(Read("eventTime"), "Over!");
    EXPECT_TRUE(Shows("The Firefly Race is over"));
    const int gems = Gems();
    PressBack();
    WaitFor("collectButton");
    EXPECT_EQ(Read("body"), "Place 2 in the Firefly Race!");
    Picture("EventReward");
    Tap("collectButton");
    EXPECT_EQ(Gems(), gems + 25);

    Restart();
    EXPECT_TRUE(Events().CheckForClaimableEvents(false).empty());
    EXPECT_EQ(Gems(), gems + 25);
}

TEST_F(EventTest, AComingEventBeginsAndEndsWhileItsDialogIsOpen) {
    GivenAContestant();
    GoToVillage();
    Pass(17h);
    Tap(Button("Fireflies"));
    Pass(1h);
    EXPECT_EQ(TopDialog(), "");  // the player took no part in it
    EXPECT_TRUE(Shows("Soon!", Button("Fireflies"))) << "the next round, not the one that has ended";

    Restart();
    GoToVillage();
    Tap(Button("Soon!"));
    EXPECT_TRUE(Shows("Starts in 05:59"));
    EXPECT_FALSE(IsOnScreen("okButton"));
    Pass(6h);
    EXPECT_TRUE(Shows("Ends in 161:59"));
    EXPECT_TRUE(IsOnScreen("okButton"));

    // No run of the game is as long as this event.
    const auto race = Events().GetActiveEvents().back();
    // Moves the end in the game's copy to one hour after the start, so that the next hour ends the
    // event under its open dialog.
    race->endsOn = race->startsOn + 1h;
    Pass(1h);
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(EventTest, NewPointsFlyToTheBattlesCounter) {
    GivenAContestant([](Player& player) {  // in front of a wave that pays
        const auto next = [&] { return player.Stages().FirstWaves(player.CurWaveNumber()).back(); };
        while (next()->wave_complete_grants().empty()) player.ProgressWaves(player.CurWaveNumber() + 1);
    });
    Step(0.6);
    EXPECT_FALSE(IsOnScreen("eventScore"));
    Score(10);
    WaitUntil([&] { return IsOnScreen("eventScore") && Read("eventScore") == "10"; });

    // The first 10 points were shown at once. These come flying, and the number climbs from 10 to
    // 11 and on to 110 as they arrive.
    Score(100);
    WaitUntil([&] { return Find("eventDoober") != nullptr; });
    EXPECT_EQ(Read("eventScore"), "10");
    WaitUntil([&] { return Read("eventScore") != "10"; });
    EXPECT_EQ(Read("eventScore"), "11");
    WaitUntil([&] { return Read("eventScore") == "110"; });

    // A won wave is worth 10 points, so 120 is due, but the counter stays at 110 while the reward
    // covers it.
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    Step(2);
    EXPECT_EQ(Read("eventScore"), "110") << "nobody sees them under the wave's reward";
    for (; !TopDialog().empty(); Step(0.1)) PressBack();
    WaitUntil([&] { return Read("eventScore") == "120"; });

    // The event that the counter follows ends within six days. The next number is 30, not 150: the
    // count starts afresh.
    Pass(6 * 24h);
    EXPECT_EQ(Read("eventScore"), "Over!");
    Score(30);
    WaitUntil([&] { return Read("eventScore") == "30"; });
}

TEST_F(EventTest, TheBattlesCounterLeavesTheTeamsEventWithTheTeam) {
    GivenAContestant();
    Sandbox::Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    Score(10);
    ASSERT_TRUE(Finish(Teams().LeaveTeam()));
    Restart();
    Score(20);
    WaitUntil([&] { return IsOnScreen("eventScore") && Read("eventScore") == "30"; });
}

TEST_F(EventTest, EachThresholdPaysOnceAndOnlyInTheVillage) {
    GivenAContestant();
    const int gems = Gems();
    Score(350);
    WaitUntil([&] { return Read("eventScore") == "350"; });
    Step(3);  // the boss's banner has gone
    Picture("EventScoreInBattle");
    EXPECT_EQ(Gems(), gems);

    GoToVillage();
    // 350 points reach the steps at 100 and 300, which pay 5 and 10. The amounts here are totals:
    // 5 at the first dialog, 5 + 10 at the second, since a step of a running event is paid with
    // its own dialog.
    for (const auto& [paid, progress] : {std::pair(5, "100 / 100"), {15, "300 / 300"}}) {
        WaitFor("progress");
        EXPECT_EQ(Gems(), gems + paid);
        EXPECT_EQ(Read("progress"), progress);
        Picture("SoloEvent");
        Tap("closeButton");
    }
    Step();
    Tap(Button("Acorns"));
    EXPECT_EQ(Read("progress"), "350 / 1,000");
    PressBack();
    Picture("VillageWithEvents");

    Restart();
    GoToVillage();
    Step(1);
    EXPECT_EQ(TopDialog(), "");
    EXPECT_EQ(Gems(), gems + 15);
}

TEST_F(EventTest, AThresholdReachedOnTheLastEveningIsPaidAfterTheEnd) {
    GivenAContestant();
    const int gems = Gems();
    Score(150);
    PassTime(6 * 24h);
    Restart();
    GoToVillage();
    WaitFor("progress");
    EXPECT_EQ(Gems(), gems + 5);
}

TEST_F(EventTest, AThresholdClaimedUnderADialogIsShownBehindIt) {
    GivenAContestant();
    Score(150);
    PassTime(6 * 24h);
    Restart();
    const int gems = Gems();
    // With replies 2 seconds away and nobody waiting for them, the settings open after half a
    // second, while the claim is still under way.
    WaitsForReplies = false;
    HttpRequestManager::AddedLatency = 2s;
    // Resets the latency even if a check leaves the test early; it is static and would slow down
    // later tests.
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    GoToVillage();
    Step(0.5);
    Tap("settingsButton");
    WaitUntil([&] { return Gems() == gems + 5; });
    Step(1);
    EXPECT_EQ(TopDialog(), "SettingsDialog");
    PressBack();
    WaitFor("progress");
}

// The prompts after a start or a wave claim what has ended; the village alone pays the steps.
TEST_F(EventTest, ThresholdsWaitForWhoeverStaysAwayFromTheVillage) {
    GivenAContestant();
    for (int week = 0; week < 2; ++week) {
        Score(350);
        Close();
        // Eight days outlast the solo event, so 5 + 10 gems from its steps stay due in each round.
        PassTime(8 * 24h);
        Open();
        while (const auto prompt = InterstitialPlanner::GetPrompt(KnownETs::FeatureEvents, "test"))
            Finish(InterstitialPlanner::Display(*prompt));
    }
    const int gems = Gems();
    PressBack();  // the coins of the absence
    GoToVillage();
    // One dialog stands for all four steps of the two ended events: closing it leaves none.
    WaitFor("progress");
    EXPECT_EQ(Gems(), gems + 2 * 15);
    EXPECT_EQ(Read("progress"), "300 / 300");
    Tap("closeButton");
    Step(2);
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(EventTest, APrizeWhoseClaimWasNotHeardOfIsStillDueAfterAWeekAway) {
    const std::int64_t race = WinTheRace();
    AllowError("Failed to load");
    // The service gets the claim but its answer is lost, so the game can't know of the prize and
    // must offer it again.
    SetBackend({.losesRepliesOf = "/Social/Event/ClaimRewards"});
    Finish(Events().Service().BeginClaimEvent(race));
    Close();
    SetBackend({});
    PassTime(8 * 24h);
    Open();
    EXPECT_EQ(Events().CheckForClaimableEvents(false), std::vector{race});
}

// A command that fails stops the game, and the player is asked to restart it.
TEST_F(EventTest, ThresholdsWaitForARestartOnceTheGameHasStopped) {
    ExpectError("entity template");
    ExpectError("Panicking game");
    GivenAContestant();
    Score(350);
    PassTime(6 * 24h);
    const int gems = Gems();
    PlayerCommand::Enqueue(ClaimSingleTimeRewardCommand::Create(-1));
    // The empty answer shows that a stopped game claims nothing. After the restart both steps are
    // still due and pay 5 + 10.
    EXPECT_TRUE(Finish(Events().CheckForClaimableThresholdRewards()).empty());
    Tap("panicButton");
    WaitForBattle();
    Finish(Events().CheckForClaimableThresholdRewards());
    EXPECT_EQ(Gems(), gems + 15);
}

TEST_F(EventTest, AThresholdIsPaidOnceThoughTheAnswerOrTheSaveGetsLost) {
    AllowError("HttpRequestManager");
    ExpectError("Failed to claim event reward for tier");
    ExpectError("Failed to claim reward threshold");
    GivenAContestant();
    const int gems = Gems();
    // Gives the number of events that paid, not of steps: the second round pays two steps and
    // still gets 1.
    const auto claim = [&] { return Finish(Events().CheckForClaimableThresholdRewards()).size(); };
    // The first step while the event runs, and the two others after its end.
    for (const auto& [score, days, paid] : {std::tuple(150, 0, 5), {900, 6, 5 + 10 + 25}}) {
        SCOPED_TRACE(score);
        Score(score);
        PassTime(std::chrono::days(days));
        const schema::Player unpaid = ActivePlayer().Record();
        // The service books the step although its reply is lost. The next claim must therefore pay
        // a step that is already booked.
        SetBackend({.losesRepliesOf = "/Social/Event/ClaimThresholdRewards"});
        EXPECT_EQ(claim(), 0u);
        SetBackend({});
        PassTime(2min);
        EXPECT_EQ(claim(), 1u);
        EXPECT_EQ(claim(), 0u);
        EXPECT_EQ(Gems(), gems + paid);

        // The older record lacks the gems, while the service knows the step as claimed. Paying
        // once more brings the same total: 5 in the first round, 40 in the second.
        ActivePlayer().Record() = unpaid;  // as a kill before the save leaves it
        EXPECT_EQ(claim(), 1u);
        EXPECT_EQ(Gems(), gems + paid);
    }
}

TEST_F(EventTest, APrizeHoldsNothingUpWhileItIsClaimedAndIsPaidBeforeItIsShown) {
    const std::int64_t race = WinTheRace();
    const int gems = Gems();
    // Starts the claim without waiting for it, so that the next line sees the time before the
    // answer, when no dialog may block the player.
    TaskExtensions::WrapErrors(EventRewardsDialog::Display(race));
    EXPECT_FALSE(ServiceLocator::UI->IsDialogOpen());
    WaitFor("collectButton");
    EXPECT_EQ(Gems(), gems + 50);
    Tap("collectButton");
    EXPECT_EQ(Gems(), gems + 50);
    EXPECT_TRUE(Events().CheckForClaimableEvents(false).empty());
}

TEST_F(EventTest, AClaimThatFailsIsNotRepeatedUntilTheNextVisit) {
    WinTheRace();
    SetBackend({.losesRepliesOf = "/Social/Event/ClaimRewards"});
    AllowError("Failed to load");
    ExpectError("Failed to load event rewards");
    const auto findPrompt = [] { return InterstitialPlanner::GetPrompt(KnownETs::FeatureEvents, "test"); };
    // value() throws unless the first search finds the prize; the failed claim must then hide it
    // from the second search.
    Finish(InterstitialPlanner::Display(findPrompt().value()));
    EXPECT_FALSE(findPrompt()) << "it would keep all others away";
    const LogRecorder log;
    GoToVillage();
    // Eight seconds leave room for several attempts, yet one is allowed. The dialogs of the solo
    // event's steps are closed along the way.
    for (int second = 0; second < 8; ++second) {
        if (IsOnScreen("progress")) Tap("closeButton");
        Step(1);
    }
    EXPECT_EQ(
        std::ranges::count_if(
            log.lines, [](const auto& line) { return line.message.starts_with("Failed to load event"); }),
        1);

    SetBackend({});
    const int gems = Gems();
    Close();
    Launch();
    WaitFor("collectButton");
    PressBack();
    EXPECT_EQ(Gems(), gems + 50);
}

TEST_F(EventTest, TheTeamsTabShowsBothBoardsAndMovesOnToTheNextEvent) {
    GivenAContestant();
    Sandbox::Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    Score(5000);
    // 5000 points reach three steps. A claim pays one step of a running event, so this one takes
    // the first, and the village shows the second and third.
    Finish(Events().CheckForClaimableThresholdRewards());
    GoToVillage();
    for (int step = 2; step <= 3; ++step) {
        WaitFor("progress");
        Tap("closeButton");
    }
    Pass(61s);
    WaitUntil([&] { return Read("position", Button("Parade")) == "1"; });
    const int gems = Gems();
    Tap("teamButton");
    WaitFor("EventTab");
    Tap("EventTab");
    WaitUntil([&] { return Shows("5,000", Find("standings")); });
    EXPECT_TRUE(Shows("Ends in 3d 23h"));
    EXPECT_EQ(Read("prize", Row("standings", 0)), "") << "it goes to teams";
    Tap("teamsTab");
    WaitUntil([&] { return Shows("Night Owls", Find("standings")); });
    EXPECT_EQ(Read("name", Row("standings", 0)), "Night Owls");
    EXPECT_EQ(Read("prize", Row("standings", 0)), "50");
    Tap(Row("standings", 0));
    EXPECT_EQ(TopDialog(), "TeamDialog");
    Picture("TeamEvent");

    // The 96 hours end the team's event on Monday; the race ended long before. Both pay 50, but
    // the race has to wait until the team's dialog is closed.
    Pass(96h);
    WaitFor("collectButton");
    EXPECT_EQ(Read("body"), "Your team came first in the Lantern Parade!");
    Picture("TeamEventReward");
    Tap("collectButton");
    EXPECT_EQ(Gems(), gems + 50);
    EXPECT_TRUE(Shows("Ends in 6d 23h"));
    EXPECT_TRUE(Shows("once you have scored"));

    // The village pays the race.
    PressBack();
    WaitFor("collectButton");
    Tap("collectButton");
    EXPECT_EQ(Gems(), gems + 50 + 50);
    EXPECT_TRUE(Events().CheckForClaimableEvents(true).empty());
}

TEST_F(EventTest, TheTeamsBoardComesForWhoeverLooksAtItRightAfterTheFirstScore) {
    ExpectError("Failed to load");
    GivenAContestant();
    Sandbox::Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    Score(10);
    GoToVillage();
    for (const bool isOnline : {false, true}) {
        SCOPED_TRACE(isOnline);
        SetBackend({.losesRequestsOf = isOnline ? "" : "/Social/Event/"});
        Tap("teamButton");
        WaitFor("EventTab");
        // The delay begins once the tab is there, and the taps no longer wait for replies. So the
        // board is seen before its answer comes, when an error would be premature.
        HttpRequestManager::AddedLatency = 3s;
        const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
        WaitsForReplies = false;
        Tap("EventTab");
        Tap("teamsTab");
        EXPECT_FALSE(Shows("can't be loaded")) << "the board is on its way";
        WaitsForReplies = true;
        WaitUntil([&] { return Shows(isOnline ? "Night Owls" : "can't be loaded", Find("standings")); });
        PressBack();
    }
}

// Counts the game's web requests, by their path and the actions in their query.
class RequestCounter : public QObject {
public:
    RequestCounter() { qApp->installEventFilter(this); }

    std::map<std::string, int> counts;

private:
    // A network shows itself by adopting its first reply.
    bool eventFilter(QObject* receiver, QEvent* event) override {
        // A reply is a child of its network, so the first ChildAdded gives the network away.
        // insert() tells whether it is new; connecting twice would count its replies twice.
        auto* network = qobject_cast<QNetworkAccessManager*>(receiver);
        if (network && event->type() == QEvent::ChildAdded && networks_.insert(network).second)
            connect(network, &QNetworkAccessManager::finished, this, &RequestCounter::Count);
        return false;
    }
    void Count(const QNetworkReply* reply) {
        QString name = reply->url().path();
        // A path /a with the query xAction=Get is counted as /a/Get, which keeps different actions
        // on one path apart.
        for (const auto& [key, value] : QUrlQuery(reply->url()).queryItems())
            if (key.endsWith("Action")) name += '/' + value;
        ++counts[name.toStdString()];
    }

    std::set<QObject*> networks_;
};

TEST_F(EventTest, AnIdleHourAsksNoMoreThanItsIntervals) {
    GivenAContestant();
    Sandbox::Peer bob(Backend(), "Bob");
    Join(Found(bob, "Night Owls"));
    Score(10);
    Finish(ServiceLocator::Leagues->RegisterIfRequired());
    Finish(ServiceLocator::Leagues->RefreshLeaderboard());
    GameMatchManager& matches = *ServiceLocator::Matches;
    // A match and scheduled bot matches are set up so that any polling for them would show: the
    // table below has no line for it.
    bob.Post("Match/FindMatch", {{"QueueName", "MainQueue"}});
    ASSERT_TRUE(Finish(matches.BeginNewMatch({})));
    Finish(matches.Service().SetMatchLimit(5));
    WaitUntil([&] { return matches.Service().Me().scheduledBotMatches.size() >= 2; });
    GoToVillage();
    Step(2);

    RequestCounter requests;
    // 240 ticks of 15 seconds are 3600 seconds, the hour.
    for (int tick = 0; tick < 240; ++tick) {
        PassTime(15s);
        Step();
    }
    const std::map<std::string, int> anHour = {{"/SocialCompressed/League/Refresh", 60},
                                               {"/SocialCompressed/Event/RefreshEventLeaderboard", 3 * 60},
                                               {"/SocialCompressed/Team/Refresh", 30},
                                               {"/Blob", 12}};  // the save's copy
    // A path outside the table may not occur at all; the listed ones get 3 requests of slack.
    for (const auto& [name, count] : requests.counts)
        EXPECT_LE(count, anHour.contains(name) ? anHour.at(name) + 3 : 0) << name;
    // The lower limit, four fifths of the full number, catches a refresh that has stopped; [] then
    // adds a 0, which fails.
    EXPECT_GE(requests.counts["/SocialCompressed/League/Refresh"], 48);
    EXPECT_GE(requests.counts["/SocialCompressed/Event/RefreshEventLeaderboard"], 3 * 48);
}

}
}
