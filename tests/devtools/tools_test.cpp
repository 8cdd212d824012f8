/*
 * Drives the developer tools through the names and texts of their controls, then checks both the
 * labels shown and the player, clock or service behind them. A test prepares the backend or player
 * where it needs to, opens a tool with Press, taps in it and reads back. Results that come later
 * are awaited with WaitUntil or WaitFor, and a changed experiment takes hold after a restart. The
 * last test needs no window and checks the values made up for an achievement's requirements.
 */
#include <set>

#include "ads/rewarded_play/rewarded_play_manager.h"
#include "content/experiments/experiment_names.h"
#include "content/templates/known_ets.h"
#include "devtools/developer_test.h"
#include "devtools/game/debug_achievements_dialog.h"
#include "devtools/game/enemy_preview.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "progression/villager_test.h"
#include "runtime/clock/game_time.h"
#include "runtime/diagnostics/log_spooler.h"
#include "runtime/texts/loc.h"
#include "sandbox/peer.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;
using ToolsTest = DeveloperTest;

TEST_F(ToolsTest, TheClockIsShiftedInParts) {
    Open();
    const DateTime before = GameTime::Now();
    Press("Time Override");
    // One outer tap moves the clock by 6 hours, so four make the 24 that the label shows as a day.
    for (int i = 0; i < 4; ++i) Tap("outerRight", Find("hours"));
    EXPECT_EQ(Read("timeOffset"), "Time offset: 1.00:00:00");
    // The tolerance leaves room for the real seconds that pass during the taps.
    EXPECT_NEAR(ToSeconds(GameTime::Now() - before), 86'400, 5);
    Picture("TimeOverride");

    Tap("resetOffsetButton");
    // The offset is one sum that is split into parts for display: a day back and an hour on is -24
    // + 1, so the hours box reads -23 and not 1.
    Tap("innerLeft", Find("days"));
    Tap("innerRight", Find("hours"));
    EXPECT_EQ(Read("timeOffset"), "Time offset: -23:00:00");
    EXPECT_EQ(Read("hoursInput"), "-23");
    Type("hoursInput", "-");
    EXPECT_EQ(Read("hoursInput"), "0") << "emptied, and a sign alone is put back";

    // The largest 32-bit number is held to 3650 days instead of being taken as typed or
    // overflowing.
    Type("daysInput", "2147483647");
    EXPECT_TRUE(Read("timeOffset").starts_with("Time offset: 3650.")) << Read("timeOffset");
    Step(1);
}

using VillageToolsTest = VillagerTest;

TEST_F(VillageToolsTest, ADayOnTheClockBringsTheDailyBonus) {
    UseDeveloperBuild();
    GivenWave(13);
    EnterVillage();
    // Opens the cards and leaves them open whatever the answer, so the caller goes on from there,
    // by picking a card or pressing back. A card that is already face up counts as a pick made.
    const auto canPickFirstCard = [&] {
        Step(0.6);
        Tap("dailyCardsButton");
        Step(0.3);
        return IsOnScreen("pickSection") && !IsOnScreen("face", Row("cards", 3));
    };
    ASSERT_TRUE(canPickFirstCard());
    Tap(Row("cards", 3));
    WaitFor("playAgainButton");
    PressBack();
    ASSERT_FALSE(canPickFirstCard());
    PressBack();

    Step();
    for (const char* button : {"settingsButton", "developerSettingsButton", "Time Override"}) Tap(button);
    // This shift is not undone, so the reset further down is tried on the same shifted day, after
    // its bonus has been taken too. Without the reset the last check would find the card face up.
    Tap("innerRight", Find("days"));
    PressBack();
    ASSERT_TRUE(canPickFirstCard());
    Tap(Row("cards", 3));
    WaitFor("playAgainButton");
    PressBack();

    Step();
    for (const char* button : {"settingsButton", "developerSettingsButton", "Reset Daily Bonus"}) Tap(button);
    PressBack();
    EXPECT_TRUE(canPickFirstCard());
}

TEST_F(ToolsTest, ScoresAndClaimsAnAchievement) {
    Given([](Player& player) { player.ProgressWaves(16); });
    Press("Achievements");
    WaitUntil([&] { return Shows("Is Achievements Unlocked: True"); });
    Tap("incScoreButton", RowWith("achievements", "e_old_oak"));
    Step(0.3);
    EXPECT_TRUE(Shows("Score: 2", RowWith("achievements", "e_old_oak"))) << "today was the first";
    Picture("DebugAchievements");
    // One claim takes the achievement to tier index 1, so the waves given above must already have
    // made its first tier claimable.
    Tap("claimButton", RowWith("achievements", "e_housewarming"));
    Step(0.3);
    EXPECT_TRUE(Shows("Tier Index: 1", RowWith("achievements", "e_housewarming")));
}

TEST_F(ToolsTest, TheInventorySetsAmounts) {
    Given([](Player& player) {
        // Starts the coins at the largest amount they can hold, so that a single +1 at the end
        // would overflow.
        player.GrantResource(KnownETs::Coins, INT32_MAX, GameTime::Now(), GrantContextType::Admin);
    });
    Press("Inventory");
    Picture("Inventory");
    // Finds the row again for each use, so no pointer is kept while the amounts change.
    const auto gems = [&] { return RowWith("resources", "e_premium_currency"); };
    Tap("set", gems());
    EnterNumber("30");
    Tap("+10", gems());
    Tap("-1", gems());
    // The amount is 30 + 10 - 1 = 39 by now. 9999999999 does not fit in 32 bits, and such an entry
    // leaves the amount alone instead of being cut down to fit.
    Tap("set", gems());
    EnterNumber("9999999999");
    EXPECT_EQ(Read("resourceLabel", gems()), "e_premium_currency: 39");
    // 39 - 100 stops at 0, as an amount may not go negative.
    Tap("-100", gems());
    Step();
    EXPECT_EQ(Read("resourceLabel", gems()), "e_premium_currency: 0");

    Tap("+1", RowWith("resources", "e_coins"));
    EXPECT_EQ(ActivePlayer().GetCoins(GameTime::Now()), INT32_MAX) << "and does not wrap round";
}

TEST_F(ToolsTest, AnOverriddenExperimentHoldsAfterTheRestart) {
    SetBackend({.remoteConfig = R"({"rc_test_int": {"intVal": 4}})"});
    Open();
    // Asks for the active player on each call, because the test goes through restarts. The 0 is
    // the fallback, which differs from both the remote 4 and the override 2, so a lost value would
    // show.
    const auto variant = [&] {
        return ActivePlayer().GetExperimentVariant(ExperimentNames::RCIntExperiment, 0);
    };
    Press("Experiments");
    // Done without a change only goes back to the settings; the restart comes when an override was
    // set.
    Tap("doneButton");
    EXPECT_EQ(TopDialog(), "DeveloperSettingsDialog");

    Press("Experiments");
    Tap("set", RowWith("experiments", "rc_test_int"));
    EnterNumber("2");
    EXPECT_EQ(Read("variants", RowWith("experiments", "rc_test_int")),
              "Quarvane: 4   Firebase: 0\nRestricted: -   Override: 2");
    Picture("Experiments");
    Tap("doneButton");
    WaitForRestart();
    EXPECT_EQ(variant(), 2);

    // With the override cleared, the remote value counts again, which shows that it was covered
    // and not replaced.
    Press("Experiments");
    Tap("clearAllButton");
    WaitForRestart();
    EXPECT_EQ(variant(), 4);
}

TEST_F(ToolsTest, OverridesOfRewardedPlayAreKeptByItsService) {
    SetBackend({.remoteConfig = R"({"rewarded_app": {"intVal": 1}})"});
    Open();
    // The user arrives some time after Open, and the override below is kept by this service, so
    // the test waits for it first.
    WaitUntil([] { return RewardedPlayManager::CurrentUser() != nullptr; });
    Press("Experiments");
    Tap("set", RowWith("experiments", "progressive_ltv"));
    EnterNumber("1");
    Tap("doneButton");
    WaitForRestart();
    EXPECT_TRUE(ServiceLocator::RewardedPlay->IsProgressiveLtv());
    // The override must not be stored with the player as well; clearing has to reach the service,
    // as the last check shows.
    EXPECT_TRUE(ActivePlayer().Record().experiment_overrides().empty());

    Press("Experiments");
    Tap("clearAllButton");
    WaitForRestart();
    EXPECT_FALSE(ServiceLocator::RewardedPlay->IsProgressiveLtv());
}

TEST_F(ToolsTest, BrowsesEveryEnemySoundAndPhrase) {
    Open();
    // What a stepper shows until it has come round.
    const auto goRound = [&](std::string_view button, QQuickItem* stepper = nullptr) {
        // insert reports false for a text seen before, which ends the round. Two entries with the
        // same text would end it early, so comparing the size with the number of templates also
        // shows that the names differ.
        std::set<std::string> seen;
        while (seen.insert(Read("current", stepper)).second) Tap(button, stepper);
        return seen;
    };

    Press("Test Enemies");
    EXPECT_EQ(goRound("previous").size(), ActivePlayer().GetEntityTemplatesByTag(schema::Enemy).size());
    EXPECT_EQ(static_cast<EnemyPreview*>(Find("enemyLeft"))->Shown()->Facing(), Enemy::Direction::Left);
    Picture("TestEnemies");
    PressBack();

    Press("Tower Pictures");
    EXPECT_EQ(CountRows("towers"), std::ssize(ActivePlayer().GetAllTowers()));
    Picture("TowerPictures");
    PressBack();

    Press("Sound Debug");
    EXPECT_TRUE(goRound("next").contains("TowerMerge"));
    Tap("playGroupButton");
    Tap("playVariationButton");
    Picture("SoundDebug");
    PressBack();

    AllowError("OpenType support missing");  // the signs of the currencies are there to show that
    Press("Locale Debug");
    Picture("LocaleDebug");
    Tap("testModeSwitch");
    // A full round ends where it began, so the stepper is walked to the wanted entry afterwards.
    // The ASSERT guards that loop, which would never end if the entry were missing. Sheets are
    // walked backwards and keys forwards, so both buttons are used.
    ASSERT_TRUE(goRound("next", Find("sheets")).contains("System"));
    while (Read("current", Find("sheets")) != "System") Tap("previous", Find("sheets"));
    ASSERT_TRUE(goRound("next", Find("keys")).contains("panic_restart"));
    while (Read("current", Find("keys")) != "panic_restart") Tap("next", Find("keys"));
    EXPECT_EQ(Read("localizedLabel"), "Try again");
    Picture("Phrases");
    Tap("debugSwitch");
    // Each of the nine characters of "Try again" becomes a star, the space included. The switch
    // acts on Loc itself and not just on this dialog, so it is turned off again below.
    EXPECT_EQ(Loc::alize(schema::System, "panic_restart"), "*********");
    Tap("debugSwitch");
}

TEST_F(ToolsTest, ReadsFiltersAndUploadsTheLog) {
    Open();
    for (int i = 0; i < 60; ++i)
        LogSpooler::Log(LogLevel::Error, Text("Lantern ", i, " went out in the hollow"));
    Press("Logs");
    WaitUntil([&] { return Shows("Lantern 59"); });
    Tap("uploadButton");
    WaitFor("logUrlText");
    EXPECT_TRUE(Read("logUrlText").starts_with(Text("65/", ActivePlayer().Id(), "/Logs-")));
    Picture("Logs");

    Tap("maxLogLevel");
    Tap("option3");
    EXPECT_EQ(CountRows("logs"), 0);
    // The choice reaches the spooler's own level, which is shared beyond this dialog.
    EXPECT_EQ(LogSpooler::MaxLogLevel(), LogLevel::Info);

    AllowError("");
    StopBackend();
    Tap("uploadButton");
    WaitFor("errorMessage");
    EXPECT_EQ(Read("errorMessage"), "Failed to load storage link");
    // The link from the earlier upload must go when a later one fails, or it would pass for the
    // new one.
    EXPECT_FALSE(IsOnScreen("logUrlText"));
}

TEST_F(ToolsTest, SendsTestPushesAndFollowsBack) {
    Open();
    Press("Push Notifs");
    Tap("registerButton");
    WaitUntil([&] { return Shows("Successful? True"); });
    Tap("testSendButton");
    WaitUntil([&] { return Shows("Send Test"); });
    EXPECT_EQ(Read("debugLabel"),
              "1 Device Token(s) Registered\n\nSend Test 60s - True\nSend Test 90s - True\n"
              "Send Test 180s - True");
    Picture("PushNotifs");
    PressBack();

    const Sandbox::Peer bob(Backend(), "Bob");
    Press("Follows");
    Tap("addFollowingButton");
    EnterNumber(Text(bob.Id()));
    WaitUntil([&] { return Shows("Bob"); });
    // Bob is followed but does not follow, so the follower tab counts 0. The test returns to the
    // following tab before it waits for 0 there, as that total would otherwise prove nothing about
    // the removal.
    EXPECT_TRUE(Shows("player does not follow you back"));
    Picture("Follows");
    Tap("followerTab");
    EXPECT_EQ(Read("total"), "Total: 0");
    Tap("followingTab");
    Tap("unFollowButton");
    WaitUntil([&] { return Read("total") == "Total: 0"; });
}

TEST_F(ToolsTest, PlaysAnAdvertAndPokesTheConsent) {
    Open();
    Press("Test Ads");
    TapText("Disable simulated ads");
    // Both are awaited, since the button's new text does not yet mean that a video is ready to
    // play.
    WaitUntil([&] { return Shows("Enable simulated ads") && Shows("Is RV ready?: True"); });
    TapText("Play rewarded video");
    WaitUntil([&] { return Shows("ShouldReward=True"); });
    Picture("TestAds");
    TapText("Mediation debugger");
    WaitFor("closeReportButton");
    Tap("closeReportButton");
    Step();
    PressBack();

    Press("Test Compliance");
    TapText("GDPR applies");
    WaitUntil([&] { return Shows("GDPR_APPLIES: 1"); });
    Picture("TestCompliance");
    TapText("GDPR doesn't apply");
    WaitUntil([&] { return Shows("GDPR_APPLIES: 0"); });
}

TEST_F(ToolsTest, TheSocialToolsOpenWhileThePlayerIsAlone) {
    UseSocialOffline();
    Open();
    AllowError("disabled");
    // Nothing is checked after these presses: they only have to get by without an error other than
    // the allowed one.
    for (const char* button : {"Report Picture", "+LeagueP", "End League", "+Team Event Score"})
        Press(button);
    Press("Follows");
    Tap("addFollowingButton");
    EnterNumber("7");
    // With the social side offline the follow cannot go through, so the list must stay empty.
    EXPECT_EQ(Read("total"), "Total: 0");
    PressBack();
    Press("Push Notifs");
    Tap("testSendButton");
    WaitUntil([&] { return Shows("Send Test 180s - False"); });
}

TEST(MadeUpScoreValues, MeetEveryKindOfCheck) {
    // Each value meets its check against 5 as closely as a whole number can: below 5 gives 4,
    // above 5 gives 6, and where 5 itself is allowed it is used.
    for (const auto& [check, value] : {std::pair(schema::EqualTo, 5),
                                       {schema::LessThan, 4},
                                       {schema::GreaterThan, 6},
                                       {schema::NotEqualTo, 6},
                                       {schema::LessThanOrEqualTo, 5}}) {
        schema::AchievementScoreAction action;
        auto& requirement = *action.add_all_requirements()->mutable_int_req();
        requirement.set_value(5);
        requirement.set_check_type(check);
        // Any one of these three would do, so they yield a single value between them. With the one
        // from the requirement that must be met, that makes two.
        for (int i = 0; i < 3; ++i) action.add_any_requirements()->mutable_string_req()->set_value("owl");

        const std::vector<AchievementScoreValue> values = MakeUpScoreValues(action);
        ASSERT_EQ(values.size(), 2u);
        EXPECT_EQ(std::get<std::int32_t>(values[0].value), value);
        EXPECT_EQ(std::get<std::string>(values[1].value), "owl");
    }
}

}
