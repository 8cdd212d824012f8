/*
 * Drives the developer panel as a user would and checks what its buttons do to the player, the
 * league, the dialogs and the account. Press opens the panel if it is not on top, types the
 * arguments and taps the button, so most tests are a series of presses with checks of the player
 * in between. What is answered later is awaited with WaitUntil, and errors that a press is meant
 * to log are announced beforehand with ExpectError. After a restart the player is a new object, so
 * it has to be asked for again through ActivePlayer.
 */
#include "ads/rewarded_play/rewarded_play_manager.h"
#include "content/templates/known_ets.h"
#include "devtools/developer_test.h"
#include "platform/notifications/desktop_notification_center.h"
#include "play/belongings.h"
#include "player/player.h"
#include "player/stage_chain.h"
#include "runtime/application.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "services/social/profiles/player_profile.h"
#include "services/social/profiles/profile_manager.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "social/leagues/game_league_manager.h"
#include "social/profile/shown_profile.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

class PanelTest : public DeveloperTest {
protected:
    // How much the player holds of the resource with this template name. The name has to exist,
    // since the template is used unchecked.
    std::int32_t Amount(std::string_view name) {
        return Held(ActivePlayer().GetEntityTemplateByNameThisIsExpensive(name)->entity_template_id());
    }
};

TEST_F(PanelTest, AReleaseShowsNoWayIn) {
    // Takes back what the constructor of DeveloperTest switched on, and has to come before Open.
    GameConstants::SetDeveloperBuild(false);
    Open();
    EXPECT_FALSE(IsOnScreen("developerButton"));
    Tap("settingsButton");
    EXPECT_FALSE(IsOnScreen("developerSettingsButton"));

    ExpectError("Panicking");
    Application::Panic("Test", "on purpose");
    // Even in a release the panic popup can be closed, but it must not offer the resets.
    EXPECT_TRUE(IsOnScreen("panicCloseButton"));
    EXPECT_FALSE(IsOnScreen("deleteUserBlobButton"));
    EXPECT_FALSE(IsOnScreen("resetButton"));
}

TEST_F(PanelTest, OpensInPlaceOfTheSettingsAndCheats) {
    Open();
    Picture("DeveloperCorner");
    Tap("settingsButton");
    Tap("developerSettingsButton");
    WaitUntil([&] { return Shows(Text("Player: ", ActivePlayer().Id(), "\nSystem Language: ")); });
    EXPECT_TRUE(Shows("Carrier: Unknown"));
    Picture("DeveloperPanel");

    struct Case {
        const char *button, *args, *resource;
        std::int32_t amount;
    };
    // The cases build on each other and cannot be reordered: coins go from 0 to 10'000 and are
    // then doubled, and gems go from 0 by the 5 of the loot and another 10'000 to 10'005. The
    // spaces around the chest's name show that typed names are trimmed.
    for (const Case& c : {Case{"Zero Coins", "", "e_coins", 0},
                          {"Add Coins", "", "e_coins", 10'000},
                          {"Double Coins", "", "e_coins", 20'000},
                          {"Zero Gems", "", "e_premium_currency", 0},
                          {"Inline Loot", "", "e_premium_currency", 5},
                          {"Add Gems", "", "e_premium_currency", 10'005},
                          {"Zero Gears", "", "e_upgrade_currency", 0},
                          {"Add Gears", "", "e_upgrade_currency", 10'000},
                          {"Add Scrolls", "", "e_scrolls", 1000},
                          {"Grant Resource", "e_scrolls,7", "e_scrolls", 1001},
                          {"Grant Resource", " e_scrolls", "e_scrolls", 1001},
                          {"Zero Scrolls", "", "e_scrolls", 0},
                          {"Add Cards", "", "e_card_snapjaw", 100},
                          {"Zero Cards", "", "e_card_snapjaw", 0},
                          {"Open Chest", " e_wooden_chest ", "e_experience", 20}}) {
        Press(c.button, c.args);
        EXPECT_EQ(Amount(c.resource), c.amount) << c.button;
    }
}

TEST_F(PanelTest, TurnsItsSwitchesBothWays) {
    Given([](Player& player) { player.ProgressWaves(3); });
    // The first press switches the ads off and the second switches them on again; each one also
    // closes the panel.
    for (const int isDisabled : {1, 0}) {
        Press("Toggle Ads");
        EXPECT_EQ(ActivePlayer().GetCounterValue("admin_ads_disabled"), isDisabled);
        EXPECT_EQ(TopDialog(), "");
    }
    Press("Set Hyper Mode Multiplier", "2.5");
    Press("Toggle Hyper Mode Debug");
    // 2.5 can be stored exactly as a float, so comparing for equality is sound.
    EXPECT_EQ(ActivePlayer().GetHyperModeMultiplier(), 2.5f);
    EXPECT_TRUE(ActivePlayer().IsFullAutomationEnabled());
    // Switches the mode off again, so that the rest of the test runs at the usual pace.
    Press("Toggle Hyper Mode Debug");

    Press("Reset Powerup Cooldowns");
    EXPECT_TRUE(ActivePlayer().IsCooldownActive(105));
    Press("Clear Cooldowns");
    EXPECT_FALSE(ActivePlayer().IsCooldownActive(105));

    Press("Toggle Tower Debug Mode");
    // Closes the panel, so that the picture shows the board behind it.
    PressBack();
    EXPECT_TRUE(State().towerTestMode);
    Picture("TowerPresets");
    Press("Toggle Tower Debug Mode");
    // Leaving the mode takes its test towers off the board again.
    EXPECT_EQ(ActivePlayer().Record().tower_states_size(), 0);
}

TEST_F(PanelTest, DrivesTheLeague) {
    // Brings the player far enough into the game before the registration that follows.
    Given([](Player& player) { player.ProgressWaves(28); });
    GameLeagueManager& leagues = *ServiceLocator::Leagues;
    TaskExtensions::WrapErrors(leagues.RegisterIfRequired());
    WaitUntil([&] { return leagues.IsTakingPart(); });
    // Kept as a copy, because the tier is changed next and has to be recognized when it returns.
    const std::string firstTier = leagues.Service().CurrentLeague();

    Press("+League Tier");
    // The answer of the league service does not come with the press, and the way back may start
    // only from the new tier.
    WaitUntil([&] { return leagues.Service().CurrentLeague() != firstTier; });
    Press("-League Tier");
    WaitUntil([&] { return leagues.Service().CurrentLeague() == firstTier; });
    Press("Fill League");
    Press("+LeagueP");
    WaitUntil([&] { return leagues.Service().Me().leaguePoints == 100; });
    Press("End League");
    WaitUntil([&] { return leagues.GetFirstUnclaimedReward().has_value(); });
}

TEST_F(PanelTest, SendsItsTestSignals) {
    Open();
    // Gives the test a tower whose level is known before the buttons below raise it.
    const int towerLevel = ActivePlayer().CreateTower(1)->merge_level();
    for (const char* button :
         {"Bind Advertising ID", "Bind Adjust ID", "Report Picture", "+Team Event Score", "Bugsnag",
          "Command Test", "Unlock All Towers", "Inc Merge Level", "Unlock Free Chests",
          "Toggle Merge Level Rotation", "Rwrd Ltv Prog++", "Ex Rwrd Offer"})
        Press(button);
    // These three values are the outcome of the whole series above, so removing or repeating a
    // button there can change them.
    EXPECT_EQ(ActivePlayer().GetCounterValue("test_counter"), 2);
    EXPECT_EQ(ActivePlayer().GetNumUnlockedTowers(), std::ssize(ActivePlayer().GetAllTowers()));
    EXPECT_EQ(ActivePlayer().GetHighestTowerMergeLevel(), towerLevel + 2);

    const auto& reminders = DesktopForm<DesktopNotificationCenter>().Notifications;
    // The size is copied because reminders refers to the live list, which grows with the next
    // press.
    const std::size_t scheduled = reminders.size();
    Press("Send Local Notif");
    EXPECT_EQ(reminders.size(), scheduled + 1);

    const std::int32_t gems = Held(KnownETs::PremiumCurrency);
    Press("Test Promo Code");
    // The code is redeemed after the press has returned, so the 100 gems have to be awaited.
    WaitUntil([&] { return Held(KnownETs::PremiumCurrency) == gems + 100; });

    ExpectError("DeveloperSettingsDialog");  // the Ltv log
    for (const auto& [button, dialog] : {std::pair("Rwrd Ltv Logs", "AlertDialog"),
                                         {"Sample Popup", "AlertDialog"},
                                         {"Rate App", "RateAppSoftPromptDialog"},
                                         {"Scratch Card", "ScratchCardDialog"}}) {
        Press(button);
        EXPECT_EQ(TopDialog(), dialog);
        // Closes the dialog, or the next press would find it on top instead of the panel.
        PressBack();
        Step();
    }

    // A weak pointer does not keep the old player alive. That it has expired after the restart
    // shows that nothing else still holds that player.
    const std::weak_ptr<Player> before = GameState::Player;
    Press("Restart App");
    WaitForRestart();
    EXPECT_TRUE(before.expired());
}

TEST_F(PanelTest, LeadsToTheScreensThatTheGameDoesNot) {
    Open();
    const std::int32_t coins = Held(KnownETs::Coins);
    // Each button comes with the dialog that it opens and the button that leads out of it again.
    for (const auto& [button, dialog, wayOut] :
         {std::tuple("Confirm Spend", "ConfirmSpendDialog", "confirmButton"),
          {"Chest Reveal", "ChestOpenedDialogEC", "collectButton"},
          {"Video Prompt", "W2EPromptDialog", "watchButton"},
          {"Tracking Prompt", "ATTSoftPromptDialog", "cancelButton"},
          {"Reminder Prompt", "PushNotificationPromptDialog", "okButton"},
          {"Wave Start", "WaveStartDialog", "startButton"},
          {"Wave Failed", "WaveFailedDialog", "closeButton"},
          {"Subscription Terms", "SubscriptionInformationDialog", "closeButton"},
          {"Screen Name", "EditScreenNameDialog", "closeButton"},
          {"Profile Picture", "SetCustomProfilePictureDialog", "closeButton"}}) {
        Press(button);
        Step(2);
        EXPECT_EQ(TopDialog(), dialog);
        Tap(wayOut);
        // Leaving has to end at the panel and not at the board, and the next press relies on it.
        WaitUntil([&] { return TopDialog() == "DeveloperSettingsDialog"; });
    }
    // Confirming the spending and collecting the chest were only for show, so the coins are as
    // before.
    EXPECT_EQ(Held(KnownETs::Coins), coins);

    Press("Noise Picture");
    Tap("cropButton");
    WaitUntil([] { return SocialProfiles().Me()->IsUsingUploadedProfilePicture(); });
}

TEST_F(PanelTest, CompletesTheExampleOffer) {
    // Comes before the player is prepared, so that the setting is there when the game asks for it.
    SetBackend({.remoteConfig = R"({"rewarded_app": {"intVal": 1}})"});
    Given([](Player& player) { player.ProgressWaves(34); });
    // The offer can be completed only for a user, who appears some time after the start.
    WaitUntil([] { return RewardedPlayManager::CurrentUser() != nullptr; });
    Press("Ex Rwrd Offer");
    WaitUntil([&] { return TopDialog() == "RewardedAppOfferCelebrateDialog"; });
    EXPECT_EQ(ServiceLocator::RewardedPlay->Balance(), 75);
}

TEST_F(PanelTest, NothingTypedStopsTheGame) {
    Open();
    // Each of these texts belongs to an error that the inputs below provoke; rejected input has to
    // be reported and not just ignored.
    for (const char* complaint : {"Set Wave", "out of range", "Open Chest", "OpenChest", "no chest",
                                  "Progress Waves", "Set resource etid", "Set Hyper Mode Multiplier"})
        ExpectError(complaint);
    AllowError("esource");
    AllowError("entity template by id 0");  // the loot of a stage
    // Nothing at all, a missing name, zero, both ends of the 32-bit range, a number too large for
    // a float (1e39 against about 3.4e38), no number, a name that may be of the wrong kind, and
    // markup with a placeholder. Every button gets every one of them.
    for (const char* args : {"", ",3", "0", "-2147483648", "2147483647", "1e39", "nan", "e_mirefen", "<b>%1"})
        for (const char* button :
             {"Set Wave", "Open Chest", "Progress Waves", "Grant Resource", "Set Hyper Mode Multiplier"})
            Press(button, args);

    EXPECT_EQ(TopDialog(), "DeveloperSettingsDialog");
    // None of the inputs may have had an effect: the player is still at the first wave and at the
    // normal pace.
    EXPECT_EQ(ActivePlayer().Record().cur_wave_index(), 0);
    EXPECT_EQ(ActivePlayer().GetHyperModeMultiplier(), 1);
}

TEST_F(PanelTest, JumpsToAWave) {
    Open();
    Press("Progress Waves", "13");
    WaitForScene("GameScene");
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), 13);
    // The running battle has to follow the player into the new stage, not only the record.
    EXPECT_EQ(State().ActivePlayerInfo().stage, ActivePlayer().CurStage());
    EXPECT_FALSE(ServiceLocator::GameLoopManager->IsGamePaused());

    const auto [etid, start, end] = *ActivePlayer().Stages().FindByWave(13);
    // The error for a wave outside the stage names its bounds, so the expected text is made from
    // the stage just found.
    ExpectError(Text("(start = ", start, ", end = ", end, ")"));
    // Typing the start leaves the player at wave 13, and one past the end leaves them at the end,
    // where the case before had put them. Only the number before the comma counts, so ",12"
    // changes nothing.
    for (const auto& [typed, wave] : {std::pair(Text(start), 13),
                                      {Text(end), end},
                                      {Text(end + 1), end},
                                      {Text(start + 1, ",12"), start + 1}}) {
        Press("Set Wave", typed);
        EXPECT_EQ(ActivePlayer().CurWaveNumber(), wave) << typed;
        // The battle stands still as long as the panel is open and goes on once it is closed.
        EXPECT_TRUE(ServiceLocator::GameLoopManager->IsGamePaused());
    }
    PressBack();
    EXPECT_FALSE(ServiceLocator::GameLoopManager->IsGamePaused());
}

TEST_F(PanelTest, AJumpEndsTheLessonThatHoldsTheEnemiesBack) {
    // Has to be set before Open, so that the lesson runs from the start.
    PlaysTutorials = true;
    Open();
    WaitUntil([] { return UXScriptManager::IsScriptRunning(); });
    Step(1);
    Tap("buyTowerButton");
    Step(1);
    Press("Progress Waves", "2");
    WaitForScene("GameScene");
    // Part of the lesson's text, which must be gone after the jump.
    EXPECT_FALSE(Shows("onto the first stump"));
    // While the lesson runs it holds the enemies back, so an active wave shows that it has really
    // ended.
    WaitUntil([&] { return State().waveState == WaveState::Active; });
}

TEST_F(PanelTest, TheDuelLeavesThePlayerAsTheyWere) {
    Open();
    const std::int32_t coins = Held(KnownETs::Coins);
    Press("MP Test");
    WaitForScene("SimulationScene");
    Tap("buyTowerButton");
    // Long enough for the opponent to place a tower as well, which is checked below.
    Step(6);
    Picture("DuelFromPanel");
    EXPECT_EQ(GameState::GetPlayer(1)->Record().tower_states_size(), 1);
    EXPECT_GT(GameState::GetPlayer(2)->Record().tower_states_size(), 0);

    Tap("leaveButton");
    WaitForScene("GameScene");
    EXPECT_EQ(State().playerInfos.size(), 1u);
    // The tower in the duel was paid for there, so the coins of the real player have not changed.
    EXPECT_EQ(GameState::Player->GetCoins(GameTime::Now()), coins);
}

TEST_F(PanelTest, StartsOverOrForgetsOnlyWhenConfirmed) {
    // The counter serves as a mark: starting over wipes it but keeps the id, whereas being
    // forgotten changes the id as well.
    Given([](Player& player) { player.SetCounter("mark", 1); });
    const std::int64_t id = ActivePlayer().Id();
    Press("Start Over");
    Tap("cancelButton");
    EXPECT_EQ(TopDialog(), "DeveloperSettingsDialog");
    // Cancelling leads back to the panel and leaves the player untouched.
    EXPECT_EQ(ActivePlayer().GetCounterValue("mark"), 1);

    ExpectError("Resetting player account!");
    Press("Start Over");
    Tap("confirmButton");
    WaitForRestart();
    EXPECT_EQ(ActivePlayer().GetCounterValue("mark"), 0);
    EXPECT_EQ(ActivePlayer().Id(), id);

    ExpectError("Forgetting Player");
    Press("Forget Me");
    Tap("confirmButton");
    WaitForRestart();
    EXPECT_NE(ActivePlayer().Id(), id);
}

TEST_F(PanelTest, ThePanicPopupOffersBothResets) {
    Given([](Player& player) { player.SetCounter("mark", 1); });
    const std::int64_t id = ActivePlayer().Id();
    ExpectError("debug panic message");
    Press("Panic");
    Picture("DeveloperPanic");
    // In a developer build this popup offers the two resets and no way to close it, the reverse of
    // a release.
    EXPECT_FALSE(IsOnScreen("panicCloseButton"));
    // Works without a question and keeps the account: the progress is gone, the id stays.
    Tap("deleteUserBlobButton");
    WaitForRestart();
    EXPECT_EQ(ActivePlayer().GetCounterValue("mark"), 0);
    EXPECT_EQ(ActivePlayer().Id(), id);

    Press("Panic");
    Tap("resetButton");
    // This reset asks first. Cancelling returns to the popup, where it can be tapped again, and
    // confirming gives the player a new id.
    Tap("cancelButton");
    Tap("resetButton");
    Tap("confirmButton");
    WaitForRestart();
    EXPECT_NE(ActivePlayer().Id(), id);
}

}
