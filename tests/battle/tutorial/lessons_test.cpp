#include "battle/tutorial/tutorial_test.h"
#include "commands/battle/tower_commands.h"
#include "commands/battle/wave_commands.h"
#include "content/templates/known_ets.h"
#include "platform/attribution/desktop_attribution_sdk.h"
#include "ui/dialogs/alert_dialog.h"

namespace Zedoza::Game {

using Lessons = TutorialTest;

static void KillAnEnemy() { PlayerCommand::Enqueue(EnemyKilledCommand::Create(1)); }

TEST_F(Lessons, LeadANewPlayerThroughTheFirstWave) {
    Launch();
    WaitForWords("Buy a tower");
    Picture("TutorialBuy");
    Step(3);
    EXPECT_TRUE(State().activeEnemyInfos.empty());
    Tap("settingsButton");
    PressBack();
    EXPECT_EQ(TopDialog(), "");

    TapWhereItPoints("Buy a tower");
    DragAsItDoes("Drag it");
    TapWhereItPoints("buy another");
    DragAsItDoes("onto the other");
    WaitForWords("let nobody through");
    Picture("TutorialNote");
    Tap("tutorialContinueButton");
    EXPECT_EQ(Lesson(), "");
    ASSERT_EQ(ActivePlayer().Record().tower_states_size(), 1);
    EXPECT_EQ(ActivePlayer().Record().tower_states(0).merge_level(), 2);
    EXPECT_EQ(ActivePlayer().Record().tower_states(0).tower_placement_index(), 0);

    WaitFor("collectButton");  // with the first enemy that falls
    EXPECT_EQ(Lesson(), "welcome_reward");
    EXPECT_EQ(DesktopForm<DesktopAttributionSdk>().Journal.Count("lg0015"), 1u);
    Tap("collectButton");
    EXPECT_EQ(ActivePlayer().GetCash(GameTime::Now()), 25);
    for (int moves = 0; moves < 20 && ActivePlayer().CurWaveNumber() == 1; ++moves) Newcomer(*this).Act();
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), 2);

    // Its cards and the least that the first chest holds pay for the upgrade that a later lesson shows.
    SetAmount(ActivePlayer(), KnownETs::UpgradeCurrency,
              ActivePlayer()
                  .GetEntityTemplateById(Etid("e_wooden_chest"))
                  ->components()
                  .chest()
                  .min_hammer_range());
    EXPECT_TRUE(ActivePlayer().CanUpgrade(KnownETs::FirstTowerEtid));
}

TEST_F(Lessons, BeginAgainAfterAnInterruptionAndNeverOnceLearnt) {
    Open();
    TapWhereItPoints("Buy a tower");
    WaitForWords("Drag it");
    Picture("TutorialPlace");

    // Neither the purse nor the towers can be lost meanwhile.
    for (int i = 0; i < 6; ++i) {
        TapBuyButton();
        Step();
    }
    EXPECT_FALSE(BuyTowerCommand::CanBuy(ActivePlayer()));
    const int towers = ActivePlayer().Record().tower_states_size();
    const auto& buyButton = State().ActivePlayerInfo().stage->buy_button_position();
    Drag(State().activeTowerInfos[0]->boardPosition, {buyButton[0], buyButton[1]});
    EXPECT_EQ(ActivePlayer().Record().tower_states_size(), towers);

    Restart();
    EXPECT_EQ(Lesson(), "first_wave");
    DragAsItDoes("Drag it");
    DragAsItDoes("onto the other");
    WaitFor("tutorialContinueButton");
    Tap("tutorialContinueButton");

    Given([](Player& player) { player.MarkSingleRewardClaimed(Etid(player, "e_welcome_gift")); });
    Step(2);
    EXPECT_EQ(Lesson(), "");
    EXPECT_NE(State().waveState, WaveState::Unassigned);
}

TEST_F(Lessons, GiveWayToADialog) {
    Open();
    WaitForWords("Buy a tower");
    AlertDialog::Display("Hear", "Something came up.");
    Step();
    EXPECT_FALSE(Find("tutorialHand"));
    TapText("Okay");
    Step();
    EXPECT_EQ(TopDialog(), "");
    TapWhereItPoints("Buy a tower");
    EXPECT_EQ(ActivePlayer().Record().tower_states_size(), 1);
}

TEST_F(Lessons, SayWhatToDoAfterALostWaveAndWithAFullBoard) {
    Given([](Player& player) {
        player.ProgressWaves(4);
        SetLearnt(player, {"wave_lost", "selling"});
    });
    WaitForWords("sell it");
    Tap("tutorialContinueButton");

    PlayerCommand::Enqueue(WaveLostCommand::Create());
    WaitForWords("One got through");
    EXPECT_TRUE(IsPaused());
    Tap("tutorialContinueButton");
    EXPECT_FALSE(IsPaused());
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    EXPECT_EQ(Lesson(), "");
}

TEST_F(Lessons, LeadToAnUpgradeAndToAPowerUp) {
    Given([](Player& player) {
        player.ProgressWaves(11);
        player.Record().set_wave_kill_count(0);
        GiveOneUpgrade(player, "e_acorn_popper");
        SetLearnt(player, {"upgrade"});
    });
    const int level = ActivePlayer().GetUpgradeLevel(KnownETs::FirstTowerEtid);
    WaitForWords("stronger for good");
    Picture("TutorialTowerMenu");
    TapWhereItPoints("stronger for good");
    WaitForWords("enough cards");
    Picture("TutorialPickTower");
    TapWhereItPoints("enough cards");
    WaitForWords("upgrade it");
    Picture("TutorialUpgrade");
    TapWhereItPoints("upgrade it");
    EXPECT_EQ(ActivePlayer().GetUpgradeLevel(KnownETs::FirstTowerEtid), level + 1);
    PressBack();
    PressBack();
    EXPECT_FALSE(IsPaused());

    FillSlots(ActivePlayer(), {nullptr});
    SetLearnt(ActivePlayer(), {"take_power_up", "fire_power_up"});
    KillAnEnemy();
    for (const char* words : {"Thunder Nut", "Here it is", "Take it along"}) TapWhereItPoints(words);
    PressBack();
    PressBack();
    KillAnEnemy();
    for (const char* words : {"Tap your nut", "where they walk"}) TapWhereItPoints(words);
    Step(0.2);
    EXPECT_TRUE(ActivePlayer().IsCooldownActive(Player::PowerUpSlotCooldownIdBegin));
    EXPECT_EQ(Lesson(), "");
}

TEST_F(Lessons, PointToTheVillageWithoutForcingAVisit) {
    Given([](Player& player) {
        player.ProgressWaves(29);
        SetLearnt(player, {"ad_ladder", "scratch_card"});
    });
    WaitFor("tutorialContinueButton");
    Picture("TutorialVillage");
    Tap("tutorialContinueButton");
    KillAnEnemy();
    TapWhereItPoints("village");
    WaitUntil([] { return ServiceLocator::UI->IsSceneActive("HomeScene"); });
    EXPECT_EQ(Lesson(), "");
}

TEST_F(Lessons, LeadToWhatTheyPromiseOnTheWaveThatOpensIt) {
    struct Case {
        const char* lesson;
        int wave;
        const char* words;
        const char* promised;
    };
    for (const Case& c :
         {Case{"shop", 8, "The shop has", "shopMenu"},
          Case{"daily_bonus", 13, "a gift for you", "dailyCardsButton"},
          Case{"achievements", 14, "Your deeds", "achievementsButton"},
          Case{"teams", 19, "join a team", "teamButton"}, Case{"events", 23, "An event", "eventButtons"},
          Case{"decoration", 28, "make beautiful", "decorationButton"}}) {
        SCOPED_TRACE(c.lesson);
        Given([&](Player& player) {
            player.ProgressWaves(c.wave);
            SetLearnt(player, {c.lesson});
        });
        WaitUntil([&] {
            if (Lesson().empty()) KillAnEnemy();  // events come a little later, from the backend
            return Lesson() == c.lesson;
        });
        TapWhereItPoints(c.words);
        WaitUntil([&] { return !ServiceLocator::UI->IsLoadingScene() && IsOnScreen(c.promised); });
        EXPECT_EQ(Lesson(), "");
        PressBack();
        WaitUntil([&] { return IsOnScreen("settingsButton") && !IsPaused(); });
    }
}

TEST_F(Lessons, ShowTheMapThePrestigeAndTheStars) {
    Given([](Player& player) {
        player.ProgressWaves(36);
        SetLearnt(player, {"map", "prestige", "stars"});
    });
    TapWhereItPoints("how far you have come");
    EXPECT_TRUE(IsOnScreen("worldButton"));

    Given([](Player& player) { player.ProgressWaves(52); });
    for (const char* words : {"grow much stronger", "begin anew"}) TapWhereItPoints(words);
    Tap("prestigeSelectButton");
    Tap("confirmButton");
    TapWhereItPoints("a star");
    EXPECT_EQ(Lesson(), "");
    PressBack();
    EXPECT_FALSE(IsPaused());
}

}
