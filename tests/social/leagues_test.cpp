/*
 * Drives the game's screens against a sandboxed backend to check the weekly leagues and the
 * leaderboards: joining, earning and boosting points, a season's end and its chest, ranking among
 * friends, and requests or replies that get lost. A test sets up a player, moves the game clock
 * with Pass or PassTime, taps through dialogs and compares what they show with what the league
 * manager and the player hold. The clock matters: a fresh player joins on day 4 of 7, so the
 * weekend lies 48 hours ahead and the season's end 96. A backend fault has to be set before the
 * step that sends the affected request.
 */
#include <QQuickItem>
#include <QScopeGuard>

#include "commands/social/league_commands.h"
#include "content/templates/components.h"
#include "platform/consent/desktop_consent_platform.h"
#include "platform/social_network/desktop_social_network.h"
#include "player/grant_context.h"
#include "player/player_surroundings.h"
#include "runtime/network/http_request_manager.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "services/social/profiles/player_profile.h"
#include "social/contest_test.h"
#include "social/leaderboards/game_leaderboard_manager.h"
#include "social/leagues/game_league_manager.h"
#include "social/leagues/league_booster_dialog.h"
#include "social/leagues/league_season_dialogs.h"
#include "ui/loading_screen.h"

namespace Zedoza::Game {
namespace {

using namespace std::chrono_literals;

// Adds league shortcuts to ContestTest. Points reads what the service already holds and fetches
// nothing, so a test that needs the backend's latest count refreshes the leaderboard first.
class LeagueTest : public ContestTest {
protected:
    static GameLeagueManager& Leagues() { return *ServiceLocator::Leagues; }
    static int Points() { return Leagues().Service().Me().leaguePoints; }

    // Sets both tutorial flags before registering, so the league button leads straight to the
    // league and no tutorial points blur the sums. The assertion inside ends this helper alone; a
    // test would still run on after a failed registration.
    void GivenAMember() {
        GivenAContestant([](Player& player) {
            for (const char* flag : {"LeaguesTutorial", "LeaguesTutorialAutoPrompt"})
                (*player.Record().mutable_flags())[flag] = 1;
        });
        ASSERT_TRUE(Finish(Leagues().RegisterIfRequired()));
    }

    // The slides share one button name, so waiting for an element of the next slide is what tells
    // that the page has turned.
    void Continue(std::string_view toSlide) {
        Tap("continueButton");
        WaitFor(toSlide);
    }
};

TEST_F(LeagueTest, CanBeLeftWhileItLoads) {
    GivenAMember();
    GoToVillage();
    Pass(2min);
    WaitFor("leagueButton");
    // The replies must still be on their way when the player presses back. The fixture therefore
    // stops waiting for them, and the 30 seconds of latency outlast the few steps below.
    WaitsForReplies = false;
    HttpRequestManager::AddedLatency = 30s;
    // The latency is static and would slow the tests that follow in the same process; the guard
    // resets it even when an assertion returns early.
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    Tap("leagueButton");
    WaitUntil([this] { return TopDialog() == "LeagueDialog"; });
    Step(1);
    EXPECT_FALSE(IsOnScreen("divisionsButton"));
    PressBack();
    EXPECT_TRUE(IsOnScreen("leagueButton"));
}

// Uses GivenAContestant and not GivenAMember, because the tutorial flags have to be unset for the
// first tap to bring up the tutorial.
TEST_F(LeagueTest, TheTutorialGatesTheFirstOpeningAndPaysOnce) {
    GivenAContestant();
    GoToVillage();
    Pass(15s);
    WaitFor("leagueButton");
    Picture("VillageOfContests");
    Tap("leagueButton");
    // Back must not get round the tutorial: it is still on top afterwards.
    PressBack();
    EXPECT_EQ(TopDialog(), "LeagueTutorialDialog");
    // Two pages forward, one back and one forward again end two pages from the start, where the
    // continue button can be tapped.
    for (const char* button : {"forwardButton", "forwardButton", "backButton", "forwardButton"}) {
        Step(0.5);
        Tap(button);
    }
    Picture("LeagueTutorial");
    Tap("continueButton");

    WaitUntil([&] { return IsOnScreen("standings") && CountRows("standings") > 0; });
    // These 10 points come from the tutorial alone, as no match or level has been played.
    EXPECT_EQ(Points(), 10);
    EXPECT_EQ(Read("tierName"), "Sprout League");
    EXPECT_EQ(Read("day"), "Day 4 of 7");
    EXPECT_EQ(Read("prize", Row("standings", 0)), "20");
    // Rows count from zero, so row 5 comes right after the five places that move up.
    EXPECT_TRUE(Shows("The first 5 move up", Row("standings", 5)));
    Picture("League");
    Tap(Row("standings", 1));
    EXPECT_EQ(TopDialog(), "PlayerDetailsDialog");
    PressBack();
    Step();

    Tap("divisionsButton");
    Picture("LeagueDivisions");
    EXPECT_EQ(Read("bonus", RowWith("divisions", "Acorn League")), "+60% on prizes");
    EXPECT_TRUE(IsOnScreen("myAvatar", Row("divisions", 5)));
    PressBack();
    Step();
    Tap("pointsButton");
    EXPECT_EQ(CountRows("actions"), 3);  // matches are hidden
    Picture("LeagueActions");
}

TEST_F(LeagueTest, TheFirstBoosterCostsCoinsWhereAdvertsAreRefused) {
    // The refusal is in place before the player is set up, so it already stands when the booster
    // dialog chooses between a video and a price.
    DesktopForm<DesktopConsentPlatform>().Answer = false;
    GivenAMember();
    ActivePlayer().SetResourceValue(KnownETs::Coins, 3000, GameTime::Now(), GrantContextType::League);
    LeagueBoosterDialog::Display();
    Tap("buyButton", Row("tiers", 0));
    WaitUntil([&] { return IsOnScreen("timeLeft"); });
    // The price is read from the content, so the check holds when the tier is rebalanced.
    const auto& tiers =
        ComponentsOf(ActivePlayer(), KnownETs::FeatureLeaguesBooster).league_booster().tiers();
    EXPECT_EQ(ActivePlayer().GetCoins(GameTime::Now()), 3000 - tiers[0].coin_cost());
}

// Keeps a running total in points and adds to it what each action should bring, first plain, then
// with the weekend and one booster, then with a stronger booster, and plain again once that has
// run out.
TEST_F(LeagueTest, BoostersAndLiveOperationsRaiseThePoints) {
    GivenAMember();
    const auto& tiers =
        ComponentsOf(ActivePlayer(), KnownETs::FeatureLeaguesBooster).league_booster().tiers();
    // Mirrors the game's rounding: nearbyint rounds halves to the even number in the default mode.
    // With a multiplier of 50 percent, 3 points would give 4.5 and so 4, while 205 would give
    // 307.5 and so 308.
    const auto raised = [&](int points, int tier) {
        return static_cast<int>(std::nearbyint(points * (100 + tiers[tier].multiplier_percent()) / 100.0));
    };
    int points = 20;
    Finish(Leagues().LogLeagueAction("WinMatch"));
    EXPECT_EQ(Points(), points);

    GoToVillage();
    Pass(48h + 1s);  // the weekend
    ActivePlayer().SetResourceValue(KnownETs::Coins, 3000, GameTime::Now(), GrantContextType::League);
    Tap("leagueButton");
    WaitUntil([&] { return IsOnScreen("standings") && CountRows("standings") > 0; });
    // Taken before the boosted actions, so that the end of the test can show a climb from a lower
    // place to the first.
    const int before = Leagues().Position();
    Tap("boosterButton");
    Tap("buyButton", Row("tiers", 0));  // a video
    WaitUntil([&] { return IsOnScreen("timeLeft"); });
    Picture("LeagueBooster");
    Finish(Leagues().LogLeagueAction("WinMatch"));
    // The weekend doubles the 20 of a won match before the booster is applied; the 10 of a
    // finished level below stay single. Adding to the total inside the macro works because
    // EXPECT_EQ evaluates its arguments once.
    EXPECT_EQ(Points(), points += raised(2 * 20, 0));
    Finish(Leagues().LogLeagueAction("FinishLevel"));
    EXPECT_EQ(Points(), points += raised(10, 0));

    // Bought while the first booster still runs. The sums below use tier 1 alone, so the new
    // booster replaces the old one and the two don't add up.
    Tap("buyButton", Row("tiers", 1));
    Finish(Leagues().LogLeagueAction("RepeatLevel"));
    EXPECT_EQ(Points(), points += raised(3, 1));
    Finish(Leagues().UpdateScore(205));
    EXPECT_EQ(Points(), points += raised(205, 1));
    // Just the second tier's price is gone from the 3000, which shows that the video booster took
    // no coins.
    EXPECT_EQ(ActivePlayer().GetCoins(GameTime::Now()), 3000 - tiers[1].coin_cost());

    // Exactly the booster's duration: at that moment it has already ended, the first tier is on
    // offer again and 5 points count as 5.
    Pass(std::chrono::seconds(tiers[1].duration_seconds()));
    EXPECT_TRUE(IsOnScreen("buyButton", Row("tiers", 0)));
    EXPECT_GT(before, 1);
    EXPECT_EQ(Leagues().Position(), 1);
    Finish(Leagues().UpdateScore(5));
    EXPECT_EQ(Points(), points + 5);
}

TEST_F(LeagueTest, TheWinnerIsPromotedAndOpensTheChestOnce) {
    GivenAMember();
    Sandbox::Peer bob(Backend(), "Bob");
    // Bob has to register before he can score. His 290 against the player's 300 put him second, in
    // row 1 of the final standings.
    bob.Post("League/Register");
    bob.Post("League/IncrementScore", {{"AdToken", "a"}, {"Amount", 290}});
    Finish(Leagues().UpdateScore(300));
    Finish(Leagues().RefreshLeaderboard());
    GoToVillage();
    Pass(96h + 1s);
    // Counted after the season has ended but before the chest is opened, so the difference is what
    // the chest pays.
    const int gems = Gems();
    Tap("leagueButton");

    WaitFor("intro");
    EXPECT_TRUE(Shows("You moved up!"));
    Picture("LeaguePromotion");
    Continue("standings");
    EXPECT_EQ(Read("name", Row("standings", 1)), "Bob");
    Picture("LeagueFinalStandings");
    Continue("chest");
    Picture("LeagueChest");
    Tap("chest");
    // One tap opens the chest; the second checks that an impatient player isn't paid again, as the
    // gems must have grown by exactly 20.
    Tap("chest");
    WaitFor("rewards");
    Picture("LeagueChestOpened");
    EXPECT_EQ(Gems(), gems + 20);
    Continue("nextSeason");
    Picture("LeagueNextSeason");
    Continue("tierName");
    EXPECT_EQ(Read("tierName"), "Acorn League");
    // The surroundings carry the tier's internal name, while the dialog shows its title; both must
    // have moved on to the new tier.
    EXPECT_EQ(PlayerSurroundings::Current().GetLeagueTierName(), "Beginner2");

    // The claim has to survive a reload: neither the manager nor the service beneath it may offer
    // the chest again, and the gems stay as they were.
    Restart();
    EXPECT_FALSE(Leagues().GetFirstUnclaimedReward());
    EXPECT_FALSE(Leagues().Service().GetFirstUnclaimedReward());
    EXPECT_EQ(Gems(), gems + 20);
}

TEST_F(LeagueTest, WhoeverReturnsOnAWeeksLastDaySeesTheEndOfTheirOwnSeason) {
    GivenAMember();
    Finish(Leagues().LogLeagueAction("WinMatch"));
    Close();
    // 17 days are two weeks and three days, so a player who joined on day 4 comes back on day 7 of
    // a later week.
    PassTime(std::chrono::days(17) + 12h);  // a Sunday
    Open();
    PressBack();  // the coins of the absence
    // Taps through the slides of the ended season, however many there are, until the league itself
    // is on top.
    Step(1);
    while (TopDialog() != "LeagueDialog") Tap("continueButton"), Step(1);
    EXPECT_EQ(Read("day"), "Day 1 of 7");
    // More than seven days can remain because the player is already placed in the season that
    // starts when this week is over.
    EXPECT_GT(Leagues().TimeTillNextLeague(), std::chrono::days(7));
    Picture("LeagueBeforeItsFirstDay");
}

TEST_F(LeagueTest, ASeasonThatEndsUnderAPageWaitsForIt) {
    GivenAMember();
    Finish(Leagues().UpdateScore(300));
    GoToVillage();
    // One minute of the season is left, so the two minutes spent on the divisions page cross its
    // end. The page must stay until the player closes it, and then the closing slides appear.
    Pass(96h - 1min);
    Tap("leagueButton");
    WaitFor("divisionsButton");
    Tap("divisionsButton");
    Pass(2min);
    EXPECT_EQ(TopDialog(), "LeagueDivisionsDialog");
    PressBack();
    WaitFor("intro");
    PressBack();
}

// The first attempt never reaches the backend. A later one reaches it but its reply is lost, so
// the game has to send the points again without knowing that they were counted. The total must
// still be 10 and not 20.
TEST_F(LeagueTest, TheTutorialsPointsArriveOnceThoughTheLineLosesThem) {
    AllowError("HttpRequestManager");
    GivenAContestant();
    ASSERT_TRUE(Finish(Leagues().RegisterIfRequired()));
    SetBackend({.losesRequestsOf = "/Social/League/IncrementScore"});
    Leagues().EarnTutorialPoints();
    Step(2);
    SetBackend({.losesRepliesOf = "/Social/League/IncrementScore"});
    Pass(1min);
    Step(2);
    // The debt is kept in the player's flags, so it outlives the restart and is paid by the next
    // session. The flag falls to 0 when the points are settled.
    Restart();
    SetBackend({});
    Pass(1min);
    WaitUntil([&] { return ActivePlayer().GetFlag("LeaguesTutorialPointsDue") == 0; });
    Finish(Leagues().RefreshLeaderboard());
    EXPECT_EQ(Points(), 10);
}

TEST_F(LeagueTest, AChestThatTheSaveLostIsOfferedAgain) {
    GivenAMember();
    Finish(Leagues().UpdateScore(300));
    Finish(Leagues().AdminFinishLeague());
    const LeagueReward won = Leagues().GetFirstUnclaimedReward().value();
    // Marking the reward as seen at the service doesn't settle it. The manager goes on offering it
    // until the claim command has run for the player, so a save that lost the chest can still get
    // it.
    EXPECT_TRUE(Finish(Leagues().MarkLeagueRewardSeen(won)));
    EXPECT_EQ(Leagues().GetFirstUnclaimedReward()->season, won.season);
    PlayerCommand::Enqueue(
        ClaimLeagueRewardsCommand::Create(won.season, won.position, won.note, won.reward->rewards));
    EXPECT_FALSE(Leagues().GetFirstUnclaimedReward());
}

TEST_F(LeagueTest, AChestPaysMoreKindsThanItHasRoomFor) {
    GivenAMember();
    Finish(Leagues().UpdateScore(300));
    Finish(Leagues().AdminFinishLeague());
    LeagueReward won = Leagues().GetFirstUnclaimedReward().value();
    const std::int32_t last = KnownETs::Powerup4;
    // Five grants of 3 join what the chest already holds. The one added last is the likeliest to
    // be dropped for lack of room, so its count is compared before and after.
    for (const std::int32_t kind :
         {KnownETs::Coins, KnownETs::Powerup1, KnownETs::Powerup2, KnownETs::Powerup3, last}) {
        schema::Grant& grant = *won.reward->rewards.Add();
        grant.set_grant_type(schema::ResourceGrant);
        grant.set_grant_subject_id(kind);
        grant.set_grant_amount(3);
    }
    const int held = Held(last);
    // The task is started and not waited for, since the taps below are what carry the dialog on.
    TaskExtensions::WrapErrors(LeagueRewardsDialog::Display(won));
    WaitFor("intro");
    Continue("standings");
    Continue("chest");
    Tap("chest");
    WaitFor("rewards");
    Step(0.5);
    Picture("LeagueFullChest");
    EXPECT_EQ(Held(last), held + 3);
}

TEST_F(LeagueTest, AChestThatWaitsIsOfferedOnceAtTheStartBehindTheClubsGift) {
    GivenAMember();
    Finish(Leagues().UpdateScore(300));
    Finish(Leagues().AdminFinishLeague());
    // Makes the club's gift due as well at the next start, so that two dialogs compete and their
    // order can be checked.
    ActivePlayer().Record().set_gratis_account(true);
    Close();
    Launch();
    WaitFor("collectButton");
    EXPECT_EQ(TopDialog(), "SubscriberRewardsDialog");
    Tap("collectButton");
    WaitFor("intro");
    EXPECT_TRUE(Shows("You came first!"));
    // Backing out of the chest leads to the league, and backing out of that must not bring the
    // chest up again in the same session.
    PressBack();
    WaitFor("divisionsButton");
    PressBack();
    Step(2);
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(LeagueTest, StandingsThatAnOutageHoldsBackComeWhenItIsOver) {
    GivenAMember();
    GoToVillage();
    SetBackend({.losesRequestsOf = "/Social/League/Refresh"});
    ExpectError("Failed to load");
    Tap("leagueButton");
    WaitUntil([&] { return Shows("can't be loaded"); });
    SetBackend({});
    // Nobody taps anything here: the open dialog has to ask again by itself once the backend
    // answers.
    Pass(1min);
    WaitUntil([&] { return CountRows("standings") > 0; });
    EXPECT_TRUE(Shows("Sprout League"));
    Tap("closeButton");
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(LeagueTest, NamesThatAnOutageHoldsBackComeWhereThePlayerReads) {
    GivenAMember();
    GoToVillage();
    Pass(15s);
    SetBackend({.losesRequestsOf = "/Social/ResolveProfiles"});
    ExpectError("Failed to load");
    Tap("leagueButton");
    WaitUntil([&] { return IsOnScreen("standings") && CountRows("standings") > 0; });
    Step(1);
    QQuickItem& list = *Find("standings");
    EXPECT_TRUE(Shows(Profiles().Me()->ScreenNameWithoutSuffix(), &list));
    // The list has opened further down, with the player's own row in view. Scrolling halfway back
    // up brings strangers into sight whose names are still unknown.
    const double readAt = list.property("contentY").toDouble() / 2;
    list.setProperty("contentY", readAt);
    ASSERT_TRUE(Shows("Unknown", &list));
    SetBackend({});
    // With a second of latency and no waiting by the fixture, the frames between request and reply
    // are seen too, and the predicate below checks in each poll that no loading screen covers the
    // page.
    WaitsForReplies = false;
    HttpRequestManager::AddedLatency = 1s;
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    Pass(1min);
    Pass(15s);
    WaitUntil([&] {
        EXPECT_FALSE(LoadingScreen::Shown()) << "it would take the page out of the player's hand";
        return !Shows("Unknown", &list);
    });
    // The arriving names must not reset the list: the scroll position has to be the very one set
    // above.
    EXPECT_EQ(list.property("contentY").toDouble(), readAt);
}

TEST_F(LeagueTest, TheBoardIsFetchedOnlyForWhoeverLooks) {
    GivenAMember();
    ASSERT_TRUE(Finish(Leagues().RefreshLeaderboard()));
    const auto loadedOn = [] { return Leagues().Service().LeagueLeaderboard->loadedOn; };
    const DateTime first = loadedOn();
    // Five single minutes and not one jump, so that whatever runs by the minute gets its chance to
    // fetch.
    for (int minutes = 0; minutes < 5; ++minutes) Pass(1min);
    EXPECT_EQ(loadedOn(), first) << "in a battle";
    GoToVillage();
    Pass(15s);
    EXPECT_GT(loadedOn(), first);
}

TEST_F(LeagueTest, TheLeaderboardRanksEverybodyAndThenFriends) {
    GivenAContestant([](Player& player) {
        player.SetResourceValue(KnownETs::ScoreCurrency, 25, GameTime::Now(), GrantContextType::LevelSyncing);
    });
    EXPECT_TRUE(Finish(ServiceLocator::GameLeaderboard->UpdateValidWordSubmittedAndProgressionScore()));
    GoToVillage();
    Tap("leaderboardButton");
    WaitUntil([&] { return IsOnScreen("everybody") && CountRows("everybody") == 25; });
    Picture("Leaderboard");

    Tap("FriendsTab");
    Picture("LeaderboardWithoutFriends");
    Tap("connectButton");
    WaitUntil([&] { return TopDialog() == "AlertDialog"; });
    PressBack();
    WaitFor("friends");
    Picture("LeaderboardOfFriends");
    // Four friends, the player and the row with the invite button. The player's 25 fall between 34
    // and 20, hence row 1, and the invitation is last, in row 5.
    EXPECT_EQ(CountRows("friends"), 4 + 1 + 1);
    EXPECT_TRUE(IsOnScreen("xpBar", Row("friends", 1)));  // between the bots of 34 and 20
    for (const char* everyday : {"PROMPT INVITE", "GOT RESULT", "TASK RESOLVED"}) AllowError(everyday);
    Tap("inviteButton", Row("friends", 5));
    WaitUntil([] { return !DesktopForm<DesktopSocialNetwork>().Invitations.empty(); });
}

TEST_F(LeagueTest, TheLeaderboardShowsHowFarFriendsAreNow) {
    AllowError("");  // the social network's stand-in says what it does
    GivenAContestant();
    Sandbox::Peer bob(Backend(), "Bob");
    // Links Bob to the social network before the player connects, so that he is found among the
    // friends.
    bob.Post("SocialNetwork", {{"Facebook", {{"AuthToken", "desktop4711"}, {"FacebookUserId", 4711}}}});
    GoToVillage();
    Tap("leaderboardButton");
    WaitFor("FriendsTab");
    Tap("FriendsTab");
    Tap("connectButton");
    WaitUntil([&] { return TopDialog() == "AlertDialog"; });
    PressBack();
    WaitFor("friends");
    PressBack();

    // Bob advances after the friends were first loaded, so the second opening has to fetch anew.
    // It also comes up on the friends' page without a tap on the tab.
    bob.Post("UpdateMeta", {{"Level", 50}, {"ProgressionScore", 5000}});
    Tap("leaderboardButton");
    WaitUntil([&] { return IsOnScreen("friends") && Shows("5,000", Row("friends", 0)); });
    EXPECT_TRUE(Shows("Bob", Row("friends", 0)));
}

TEST_F(LeagueTest, OthersStandOnTheMapAfterTheirHighestStage) {
    Open();
    Sandbox::Peer bob(Backend(), "Bob");
    for (const char* stage : {"3", "7", "5", "16"}) {
        const Json visit = {{"LeaderboardName", "recent_stage"},
                            {"LeaderboardScore", 0},
                            {"LeaderboardParams", {{"STAGE_NAME", stage}}}};
        bob.Post("RecordLeaderboard", {{"Scores", Json::array({visit})}});
    }
    const auto players = Finish(ServiceLocator::GameLeaderboard->FetchWorldMapAroundStage(5));
    ASSERT_EQ(players.size(), 1u);
    // Bob stands at 8, one past stage 7. The later visit to 5 doesn't pull him back, and the one
    // to 16 neither moves him nor adds a second entry around stage 5.
    EXPECT_EQ(players.at(8).at(0)->playerId, bob.Id());
}

TEST_F(LeagueTest, OfflineThereAreNoContestsAndAnEmptyLeaderboard) {
    UseSocialOffline();
    GivenAContestant();
    GoToVillage();
    // The same 15 seconds bring the league button up for a player who is online, so its absence
    // isn't a matter of waiting too briefly.
    Pass(15s);
    EXPECT_FALSE(IsOnScreen("leagueButton"));
    EXPECT_FALSE(IsOnScreen("eventButton"));
    Tap("leaderboardButton");
    WaitFor("FriendsTab");
    Tap("FriendsTab");
    EXPECT_FALSE(IsOnScreen("connectButton"));
    Tap("closeButton");
    EXPECT_EQ(TopDialog(), "");
}

}
}
