/*
 * Plays the tutorial's lessons in the running game: waits for their words, taps or drags where the
 * hand points, and checks which lesson, dialog and pause are left. Given arranges a player's
 * progress and belongings, and SetLearnt names the lessons that are still to come. Commands put on
 * the queue stand in for kills, wins and losses, while Step and the waiting helpers let time pass
 * for the game to respond.
 */
#include <qpa/qwindowsysteminterface.h>

#include "battle/board/game_board.h"
#include "battle/board/towers/tower_placement.h"
#include "battle/screen/battle_panel.h"
#include "battle/tutorial/tutorial_test.h"
#include "commands/battle/power_up_commands.h"
#include "commands/battle/tower_commands.h"
#include "commands/battle/wave_commands.h"
#include "content/templates/known_ets.h"
#include "platform/attribution/desktop_attribution_sdk.h"
#include "platform/consent/desktop_consent_platform.h"
#include "player/stage_chain.h"
#include "schema/content/stage.pb.h"
#include "ui/dialogs/alert_dialog.h"

namespace Zedoza::Game {

class Lessons : public TutorialTest {
protected:
    // The lesson about it comes next.
    void GivenAFirstUpgrade(int waves) {
        Given([waves](Player& player) {
            player.ProgressWaves(waves);
            // With no kills the wave counts as not yet begun. Other tests set one kill to hold a
            // lesson back until the wave's end.
            player.Record().set_wave_kill_count(0);
            GiveOneUpgrade(player, "e_acorn_popper");
            SetLearnt(player, {"upgrade"});
        });
    }
};

// Reports kills without a shot being fired, which takes a test into the middle of a fight, where
// some lessons begin and others have to wait.
static void KillAFew(int count = 3) {
    while (count-- > 0) PlayerCommand::Enqueue(EnemyKilledCommand::Create(1));
}

TEST_F(Lessons, LeadANewPlayerThroughTheFirstWave) {
    Launch();
    WaitForWords("Buy a tower");
    Picture("TutorialBuy");
    Step(3);
    // However long the first purchase takes, no enemy may come before it.
    EXPECT_TRUE(State().activeEnemyInfos.empty());
    Tap("settingsButton");
    PressBack();
    // Neither the tap on the settings nor the back key may leave a dialog open over the first
    // step.
    EXPECT_EQ(TopDialog(), "");

    TapWhereItPoints("Buy a tower");
    DragAsItDoes("Drag it");
    TapWhereItPoints("buy another");
    WaitForWords("onto the other");
    // The merge is what is wanted now, so none of the three places may invite the second tower to
    // itself.
    for (int place = 0; place < 3; ++place)
        EXPECT_FALSE(GameBoard::Instance()->GetTowerPlacement(place)->IsInviting()) << place;
    Picture("TutorialMerge");
    Step(0.7);  // until the hand sets out again
    DragAsItDoes("onto the other");
    WaitForWords("let nobody through");
    Picture("TutorialNote");
    Step(1);
    EXPECT_EQ(CountDrawings(1), 0) << "the field rests while they are read";
    Tap("tutorialContinueButton");
    EXPECT_EQ(Lesson(), "");
    ASSERT_EQ(ActivePlayer().Record().tower_states_size(), 1);
    // Two towers of level 1 have become one of level 2, and it stands where the first was put.
    EXPECT_EQ(ActivePlayer().Record().tower_states(0).merge_level(), 2);
    EXPECT_EQ(ActivePlayer().Record().tower_states(0).tower_placement_index(), 0);

    // The limit of twenty moves turns a wave that can't be won into a failed check below instead
    // of an endless loop.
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

TEST_F(Lessons, LetNobodyInWhileTheOnlyTowerIsBackOnTheShelf) {
    Open();
    TapWhereItPoints("Buy a tower");
    DragAsItDoes("Drag it");
    TapWhereItPoints("buy another");
    WaitForWords("onto the other");
    Step(0.6);  // a new tower can't be moved at once
    // This merges the wrong way round: the placed tower goes onto the one on the shelf, and the
    // field is left empty. The lesson has to go back to asking for a drag before it says that
    // nobody may get through.
    Drag(State().activeTowerInfos[0]->boardPosition, State().activeTowerInfos[1]->boardPosition);
    DragAsItDoes("Drag it");
    WaitForWords("let nobody through");
    EXPECT_EQ(ActivePlayer().Record().tower_states(0).tower_placement_index(), 0);
}

TEST_F(Lessons, BeginAgainAfterAnInterruptionAndNeverOnceLearnt) {
    Open();
    TapWhereItPoints("Buy a tower");
    WaitForWords("Drag it");
    Picture("TutorialPlace");
    // A copy, since the state goes on changing while the towers are dragged about.
    const auto placements = State().ActivePlayerInfo().towerPlacementInfos;
    // The lesson wants place 0, but the tower may be dropped on 2 and then on 1. The invitations
    // are checked before each drop, so the second round shows that a wrong place hasn't ended the
    // step.
    for (const int wrongPlace : {2, 1}) {
        for (int place = 0; place < 3; ++place)
            EXPECT_EQ(GameBoard::Instance()->GetTowerPlacement(place)->IsInviting(), place == 0) << place;
        Drag(State().activeTowerInfos[0]->boardPosition, placements[wrongPlace].position);
        Step(0.2);
        ASSERT_EQ(ActivePlayer().Record().tower_states(0).tower_placement_index(), wrongPlace);
    }

    // Neither the purse nor the towers can be lost meanwhile.
    WaitUntil([&] {
        // Buys until the coins no longer suffice, with a step after each tap so that the purchase
        // can take effect before CanBuy is asked.
        TapBuyButton();
        Step();
        return !BuyTowerCommand::CanBuy(ActivePlayer());
    });
    // One tap more than the purse allows calls up the bubble that is checked below.
    TapBuyButton();
    Step();
    const int towers = ActivePlayer().Record().tower_states_size();
    const auto& buyButton = State().ActivePlayerInfo().stage->buy_button_position();
    EXPECT_TRUE(IsOnScreen("infoBubble")) << "it tells that coins are short";
    Carry(State().activeTowerInfos[0]->boardPosition, {buyButton[0], buyButton[1]});
    EXPECT_FALSE(IsOnScreen("infoBubble")) << "it would hide where the tower belongs";
    Release({buyButton[0], buyButton[1]});
    Wait(0.1);
    // Letting go of a tower over the buy button takes none away, for the lesson still needs them.
    EXPECT_EQ(ActivePlayer().Record().tower_states_size(), towers);

    Restart();
    // The lesson starts over, but the towers were bought before the restart, so it goes on to the
    // drag without asking for a purchase.
    EXPECT_EQ(Lesson(), "first_wave");
    DragAsItDoes("Drag it");
    DragAsItDoes("onto the other");
    WaitFor("tutorialContinueButton");
    Tap("tutorialContinueButton");

    // Once finished, the lesson stays away after a restart and the waves get going without it.
    Restart();
    Step(2);
    EXPECT_EQ(Lesson(), "");
    EXPECT_NE(State().waveState, WaveState::Unassigned);
}

TEST_F(Lessons, GiveWayToADialog) {
    Open();
    WaitForWords("Buy a tower");
    AlertDialog::Display("Hear", "Something came up.");
    Step();
    // The hand makes room for the alert. When the alert has gone, the same step is still open and
    // its purchase can be made.
    EXPECT_FALSE(Find("tutorialHand"));
    TapText("Okay");
    Step();
    EXPECT_EQ(TopDialog(), "");
    TapWhereItPoints("Buy a tower");
    EXPECT_EQ(ActivePlayer().Record().tower_states_size(), 1);
}

TEST_F(Lessons, LetTheBackKeyCloseOnlyWhatWasOpenedOverThem) {
    Open();
    TapWhereItPoints("Buy a tower");
    WaitForWords("Drag it");
    Tap("settingsButton");
    EXPECT_EQ(TopDialog(), "SettingsDialog");
    // The first press closes the settings. The second meets the lesson alone and must not open
    // anything.
    for (const char* left : {"the settings", "the lesson"}) {
        PressBack();
        EXPECT_EQ(TopDialog(), "") << left;
        Step(0.5);
    }

    Given([](Player& player) {
        player.ProgressWaves(13);
        GiveOneUpgrade(player, "e_acorn_popper");
        SetLearnt(player, {"upgrade"});
    });
    for (const char* words : {"stronger for good", "enough cards"}) TapWhereItPoints(words);
    WaitForWords("upgrade it");
    AlertDialog::Display("Hear", "Something came up.");
    Step(0.5);
    // The first press takes away the alert. The next two meet the upgrade dialog, which has to
    // stay because the lesson's next target lies in it.
    for (int time = 0; time < 3; ++time) {
        PressBack();
        EXPECT_EQ(TopDialog(), "TowerUpgradeDialog") << "the lesson points into it";
        Step(0.5);
    }
}

TEST_F(Lessons, SayWhatToDoAfterALostWaveAndWithAFullBoard) {
    Given([](Player& player) {
        player.ProgressWaves(9);
        SetLearnt(player, {"wave_lost", "selling"});
    });
    WaitForWords("sell it");
    Tap("tutorialContinueButton");

    // The loss brings its lesson, and the game stands still until the player has read it.
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    WaitForWords("One got through");
    EXPECT_TRUE(IsPaused());
    Tap("tutorialContinueButton");
    EXPECT_FALSE(IsPaused());
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    // A second loss has nothing new to teach.
    EXPECT_EQ(Lesson(), "");
}

TEST_F(Lessons, ComeBetweenTwoFightsAndNeverIntoADrag) {
    Given([](Player& player) {
        player.ProgressWaves(14);
        SetLearnt(player, {"boosters", "ad_bags"});
    });
    // Which of the two lessons comes first is left open; the name is kept to see later that the
    // other one follows.
    const std::string first = Lesson();
    ASSERT_NE(first, "");
    Tap("tutorialContinueButton");
    KillAFew(5);
    EXPECT_EQ(Lesson(), "") << "nothing interrupts a fight";

    const Vector2 tower = State().activeTowerInfos[0]->boardPosition;
    Step(1);  // the lesson's underlay goes
    Carry(tower, tower + Vector2{0, 60});
    ASSERT_TRUE(State().curDraggingTower);
    // The wave ends while the tower is still in the hand. The second lesson is due from now on,
    // but it has to wait for the release, or it would break off the drag.
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    Step(0.3);
    Step(1);
    ASSERT_TRUE(State().curDraggingTower) << TopDialog();
    EXPECT_EQ(Lesson(), "");
    Release(tower);
    WaitUntil([&] { return !Lesson().empty(); });
    EXPECT_NE(Lesson(), first);
}

TEST_F(Lessons, LetWhatAWaveHasWonComeFirst) {
    Given([](Player& player) {
        // Counted from the end of a stage instead of by a fixed number, so the test moves along
        // when waves are added before it.
        player.ProgressWaves(EndOf(player, "e_hollow_path") + 2);
        SetAmount(player, KnownETs::UpgradeCurrency, 100);
        SetLearnt(player, {"workshop"});
    });
    const Vector2 tower = State().activeTowerInfos[0]->boardPosition;
    Step(1);
    // Clears the field, so that the drag below takes place with no enemies about.
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::ResetWave{});
    Carry(tower, tower + Vector2{0, 60});
    ASSERT_TRUE(State().curDraggingTower && State().activeEnemyInfos.empty());
    Release(tower);
    while (State().curDraggingTower) Step();
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());  // before anybody has seen it let go
    // The dialog with the winnings goes first. The lesson follows when its last page has been
    // tapped away.
    WaitUntil([&] { return TopDialog() == "WaveCompleteGrantsDialog"; });
    EXPECT_EQ(Lesson(), "");
    while (TopDialog() == "WaveCompleteGrantsDialog") Tap("continueButton"), Step(0.5);
    EXPECT_EQ(Lesson(), "workshop");
}

TEST_F(Lessons, DoNotFollowToTheVillageNorDoOffersOfHelp) {
    for (const int wave : {3, 17}) {  // the stars, and a booster for whoever has lost
        SCOPED_TRACE(wave);
        Given([&](Player& player) {
            player.ProgressWaves(wave);
            player.Record().set_prestige_count(1);
            player.Record().set_wave_kill_count(1);  // too late for a lesson before this wave's end
            SetAmount(player, KnownETs::Scrolls, 1);
            SetLearnt(player, {"stars"});
        });
        // The loss makes the lesson or the offer due. The player leaves shortly afterwards, and
        // neither may turn up in the village.
        PlayerCommand::Enqueue(WaveLostCommand::Create());
        Step(1.2);
        GoToVillage();
        Step(1);
        EXPECT_EQ(Lesson(), "");
        EXPECT_EQ(TopDialog(), "");
    }
}

TEST_F(Lessons, DoNotBeginWithNothingToShow) {
    // Each case reaches a wave that would suit its lesson, but in a state that leaves the lesson
    // nothing to show.
    struct Case {
        const char* lesson;
        int wave, prestiges, kills;
    };
    for (const Case& c : {Case{"auto_merge", 20, 1, 0},        // towers merge by themselves for good
                          Case{"shop", 9, 0, 0},               // its first chest is open
                          Case{"fire_power_up", 12, 0, 5}}) {  // the game was closed in the middle of a fight
        SCOPED_TRACE(c.lesson);
        Given([&](Player& player) {
            player.ProgressWaves(c.wave);
            player.Record().set_prestige_count(c.prestiges);
            player.Record().set_wave_kill_count(c.kills);
            // With a power-up in the slot, the five kills are what keeps the third lesson away,
            // not a missing power-up.
            FillSlots(player, {"e_thunder_nut"});
            // This stamp is what marks the first chest as opened.
            player.SetTimestamp("first_wooden_chest", GameTime::Now());
            SetLearnt(player, {c.lesson});
        });
        Step(1);
        EXPECT_EQ(Lesson(), "");
    }
}

TEST_F(Lessons, LeadToAnUpgradeAndToAPowerUp) {
    GivenAFirstUpgrade(13);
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
    // One press for the upgrade dialog and one for the menu beneath it. With the lesson over, the
    // back key works again and the game resumes.
    PressBack();
    PressBack();
    EXPECT_FALSE(IsPaused());

    // Empties the slot, since the next lesson is about filling it.
    FillSlots(ActivePlayer(), {nullptr});
    SetLearnt(ActivePlayer(), {"take_power_up", "fire_power_up"});
    WinWave();
    TapWhereItPoints("Thunder Nut");
    LeaveFor(30);  // time enough for the menu, but it gets no frames
    for (const char* words : {"Here it is", "Take it along"}) TapWhereItPoints(words);
    PressBack();
    PressBack();
    // The lesson on firing comes during a fight, after a few enemies have fallen.
    KillAFew(4);
    for (const char* words : {"Tap the Thunder Nut", "where they walk"}) TapWhereItPoints(words);
    Step(0.2);
    // The cooldown shows that the power-up was really fired and not just aimed.
    EXPECT_TRUE(ActivePlayer().IsCooldownActive(Player::PowerUpSlotCooldownIdBegin));
    EXPECT_EQ(Lesson(), "");
}

TEST_F(Lessons, AskNobodyToAimAPowerUpThatWentBack) {
    // Each round arms the power-up and then taps one of these instead of a target. Whichever it
    // is, the lesson must not go on asking where to aim.
    for (const char* button : {"towerMenuButton", "shopButton", "villageButton", "settingsButton",
                               "coin_booster", "tower_booster", "auto_merge_booster"}) {
        SCOPED_TRACE(button);
        Given([](Player& player) {
            player.ProgressWaves(18);
            player.Record().set_wave_kill_count(0);
            player.Record().clear_flags();  // one tells that the slot was tapped
            FillSlots(player, {"e_thunder_nut"});
            SetLearnt(player, {"fire_power_up"});
        });
        WaitFor("waveContinueButton");
        TapContinueButton();
        // The kills are reported once there are enemies on the field, so that they fall into a
        // fight under way.
        WaitUntil([&] { return !State().activeEnemyInfos.empty(); });
        KillAFew(4);
        TapWhereItPoints("Tap the Thunder Nut");
        WaitForWords("where they walk");
        // Without an armed power-up, the missing lesson at the end would prove nothing.
        ASSERT_TRUE(State().activePowerUp);
        Tap(button);
        Step(0.1);
        EXPECT_EQ(Lesson(), "");
    }
}

TEST_F(Lessons, GiveWayWhileTheirTargetIsScrolledAway) {
    GivenAFirstUpgrade(11);
    TapWhereItPoints("stronger for good");
    WaitForWords("enough cards");
    Step(1);

    // Bringing this button into view scrolls the lesson's own target out of it.
    EXPECT_TRUE(Aim(*Find("btn_e_merge_board_slot")));
    Step();
    EXPECT_FALSE(Shows("enough cards"));
    // When the target is back the words return, so the step was hidden and not ended.
    EXPECT_TRUE(Aim(*Find("btn_e_acorn_popper")));
    TapWhereItPoints("enough cards");
    EXPECT_EQ(TopDialog(), "TowerUpgradeDialog");
}

TEST_F(Lessons, KeepThePageThatTheyPointInto) {
    GivenAFirstUpgrade(11);
    TapWhereItPoints("stronger for good");
    // The swipes go up and down for the first page and sideways for the second.
    for (const auto& [words, way] :
         {std::pair("enough cards", QPoint(0, 400)), {"upgrade it", QPoint(400, 0)}}) {
        WaitForWords(words);
        const QPoint target = Fingertip();
        // A swipe may begin on the target itself or at half the window's height. Neither the
        // movement there and back nor the wheel may take the page away.
        for (const QPoint from : {target, QPoint(target.x(), Window().height() / 2)}) {
            Swipe(from, way);
            Swipe(from, -way);
            QWindowSystemInterface::handleWheelEvent(&Window(), 1000, from, from, {}, {0, -1200});
            // Time for any movement that was set off to run its course before the words are looked
            // for.
            Step(2);
            EXPECT_TRUE(Shows(words)) << "from " << from.y();
        }
        TapWhereItPoints(words);
    }
    EXPECT_EQ(Lesson(), "");
}

// The player looks at the towers first, and spends there what the lesson's upgrade would have cost.
TEST_F(Lessons, GiveWayWhenTheirButtonCannotBeUsed) {
    Given([](Player& player) {
        player.ProgressWaves(13);
        GiveOneUpgrade(player, "e_merge_board_slot");
        SetLearnt(player, {"workshop"});
    });
    TapWhereItPoints("The workshop");
    WaitForWords("below the towers");
    SetAmount(ActivePlayer(), Etid("e_upgrade_currency"), 0);
    TapWhereItPoints("below the towers");
    Step(1);
    EXPECT_EQ(TopDialog(), "UtilityUpgradeDialog");
    EXPECT_FALSE(IsEnabled("upgradeButton"));
    // The lesson can't be followed with its button disabled, so it lets go and the player can
    // close the dialog.
    Tap("closeButton");
    Step(1);
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(Lessons, PointNoFurtherWhenTheWaveEndsBeforeTheirButtonIsTapped) {
    Given([](Player& player) {
        player.ProgressWaves(11);
        GiveOneUpgrade(player, "e_acorn_popper");
        SetLearnt(player, {"upgrade"});
    });
    WaitForWords("stronger for good");
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    Step(1);
    // A lesson that is cut short by the end of the wave may leave neither its hand nor its pause
    // behind.
    EXPECT_EQ(Lesson(), "");
    EXPECT_FALSE(IsPaused());
}

TEST_F(Lessons, KeepTheMenuOpenWhileTheyWaitForItsSections) {
    // Each row holds a lesson, the words of its first step and those of the step inside the menu.
    for (const auto& [lesson, first, second] : {std::tuple("take_power_up", "Thunder Nut", "Here it is"),
                                                {"workshop", "The workshop", "below the towers"}}) {
        SCOPED_TRACE(lesson);
        Given([&](Player& player) {
            player.ProgressWaves(13);
            FillSlots(player, {nullptr});
            GiveOneUpgrade(player, "e_merge_board_slot");
            SetLearnt(player, {lesson});
        });
        TapWhereItPoints(first);
        // The tap on the close button falls between two steps, while the menu is still opening. If
        // it closed the menu, the second step would have nothing to point to.
        Step(0.3);
        Tap("closeButton");
        Step(1);
        ASSERT_TRUE(IsOnScreen("closeButton"));

        // Once the lesson is over, the same button is the way out.
        TapWhereItPoints(second);
        TapWhereItPoints("");
        Step(1);
        EXPECT_EQ(Lesson(), "");
        // One or two layers may be open, depending on the lesson. The step stands in the loop's
        // last part, so each tap has taken effect before the pause is asked about again.
        for (int layer = 0; layer < 2 && IsPaused(); ++layer, Step(1)) Tap("closeButton");
        EXPECT_FALSE(IsPaused());
    }
}

TEST_F(Lessons, LeadDownToTheWorkshop) {
    Given([](Player& player) {
        player.ProgressWaves(13);
        GiveOneUpgrade(player, "e_merge_board_slot");
        SetLearnt(player, {"workshop"});
    });
    const int cells = ActivePlayer().Record().mb_cell_states_size();
    for (const char* words : {"The workshop", "below the towers", "one more place"}) TapWhereItPoints(words);
    // The upgrade adds a cell to the merge board, so one cell more proves that it was bought.
    EXPECT_EQ(ActivePlayer().Record().mb_cell_states_size(), cells + 1);
    EXPECT_EQ(Lesson(), "");
}

TEST_F(Lessons, PayForTheChestThatTheyPointTo) {
    for (const char* chest : {"first_wooden_chest", "silver_chest"}) {
        // Purchases write lines that count as errors, so they are announced before anything is
        // bought.
        ExpectError(Text("Beginning purchase of ", chest));
        ExpectError(Text("Buying ", chest));
    }
    Given([](Player& player) {
        player.ProgressWaves(8);
        SetLearnt(player, {"welcome_reward", "shop"});
    });
    WaitFor("collectButton");
    EXPECT_EQ(Lesson(), "welcome_reward");
    EXPECT_EQ(DesktopForm<DesktopAttributionSdk>().Journal.Count("lg0015"), 1u);
    Tap("collectButton");
    Step(1);
    EXPECT_EQ(Lesson(), "") << "never two in a row";
    // The shop's lesson needs another pause between waves, because the last one has had its
    // lesson.
    WinWave();
    TapWhereItPoints("the shop has");
    WaitFor("shopMenu");
    Step(1);  // it slides in
    for (const char* chest : {"first_wooden_chest", "silver_chest"}) {
        // The chest is passed along to tell its buy button from those of the other chests.
        Tap("buyButton", Find(chest));
        Step();
        EXPECT_EQ(TopDialog(), "ChestOpenedDialog") << chest;
        PressBack();
        Step(1);
        // Closing the chest leads either back to the shop or on to the towers. In the second case
        // the shop has to be opened anew for the next chest.
        if (IsOnScreen("shopMenu")) continue;
        PressBack();  // the towers, which its cards upgrade
        Tap("shopButton");
        Step(1);
    }
    // The first chest can be had once; afterwards the ordinary one stands in the shop.
    EXPECT_FALSE(Find("first_wooden_chest"));
    EXPECT_TRUE(Find("wooden_chest"));
}

TEST_F(Lessons, PointToTheVillageWithoutForcingAVisit) {
    Given([](Player& player) {
        player.ProgressWaves(31);
        SetLearnt(player, {"ad_ladder", "decoration"});
    });
    WaitFor("tutorialContinueButton");
    Picture("TutorialVillage");

    // A panel that was opened in the lesson's first moment takes only the hand away.
    BattlePanel& panel = *ServiceLocator::UI->ActiveScene->findChild<BattlePanel*>();
    panel.Show();
    Step(0.5);
    EXPECT_FALSE(Find("tutorialHand"));
    EXPECT_TRUE(IsOnScreen("tutorialContinueButton"));
    panel.Hide();
    Step(0.5);
    EXPECT_TRUE(Find("tutorialHand"));

    // The first lesson ends here without a visit. The way to the village is pointed out after the
    // next win.
    Tap("tutorialContinueButton");
    WinWave();
    TapWhereItPoints("village");
    WaitUntil([] { return ServiceLocator::UI->IsSceneActive("HomeScene"); });
    EXPECT_EQ(Lesson(), "");
}

TEST_F(Lessons, LeadToWhatTheyPromise) {
    // The last field names what has to be on the screen once the hand has been followed.
    struct Case {
        const char* lesson;
        int wave;
        const char* words;
        const char* promised;
    };
    for (const Case& c : {Case{"daily_bonus", 17, "a gift for you", "dailyCardsButton"},
                          Case{"achievements", 25, "Your deeds", "achievementsButton"},
                          Case{"teams", 23, "There is company", "teamButton"},
                          Case{"events", 30, "every wave that you win", "eventButtons"},
                          Case{"decoration", 32, "pays gems and hammers", "decorationButton"}}) {
        SCOPED_TRACE(c.lesson);
        Given([&](Player& player) {
            player.ProgressWaves(c.wave);
            SetLearnt(player, {c.lesson});
        });
        WaitUntil([&] { return Lesson() == c.lesson; });
        TapWhereItPoints(c.words);
        // The way may lead through another scene, so loading has to be over before the promised
        // thing is looked for.
        WaitUntil([&] { return !ServiceLocator::UI->IsLoadingScene() && IsOnScreen(c.promised); });
        EXPECT_EQ(Lesson(), "");
        PressBack();
        // Back to a running game, so that the next case doesn't begin inside the page just
        // visited.
        WaitUntil([&] { return IsOnScreen("settingsButton") && !IsPaused(); });
    }
}

TEST_F(Lessons, TeachNobodyWhatTheyHaveFoundAlone) {
    Given([](Player& player) {
        player.ProgressWaves(23);
        player.Record().set_wave_kill_count(1);  // too late for a lesson before this wave's end
        SetLearnt(player, {"teams"});
    });
    GoToVillage();
    // At wave 23 this lesson is due, as the table in the test before shows. Opening the page alone
    // counts as having learnt it, so the win below brings no lesson.
    Tap("teamButton");
    PressBack();
    Tap("battleButton");
    WaitUntil([&] { return !ServiceLocator::UI->IsLoadingScene() && IsOnScreen("settingsButton"); });
    WinWave();
    EXPECT_EQ(Lesson(), "");
}

TEST_F(Lessons, LeaveAloneWhoeverHasFiredAPowerUpButNotWhoeverTappedAnEmptySlot) {
    for (const bool hasFired : {false, true}) {
        SCOPED_TRACE(hasFired);
        Given([](Player& player) {
            player.ProgressWaves(12);
            FillSlots(player, {nullptr});
            SetLearnt(player, {"fire_power_up"});
        });
        // A tap on the empty slot must not be taken for firing, so the lesson still has to come in
        // the first round.
        Tap("powerUpButton");
        PressBack();
        PlayerCommand::Enqueue(SetPowerUpSlotCommand::Create(0, Etid("e_thunder_nut")));
        WaitUntil([&] { return !State().activeEnemyInfos.empty(); });
        if (hasFired) {
            Tap("powerUpButton");
            Step(0.1);
            // The tap has armed the power-up; the drag over the field aims and fires it.
            Drag({0, 500}, {0, 300});
            Step(0.1);
            ASSERT_TRUE(ActivePlayer().IsCooldownActive(Player::PowerUpSlotCooldownIdBegin));
            // With the cooldown gone the power-up is ready again, so what keeps the lesson away is
            // that one has been fired before.
            ActivePlayer().SetCooldown(Player::PowerUpSlotCooldownIdBegin, 0);
        }
        KillAFew(5);
        EXPECT_EQ(Lesson(), hasFired ? "" : "fire_power_up");
    }
}

TEST_F(Lessons, PromiseNoVideosToWhoeverHasSaidNoToAdverts) {
    // The refusal stands before the player is arranged, so the lesson finds it in force.
    DesktopForm<DesktopConsentPlatform>().Answer = false;
    Given([](Player& player) {
        player.ProgressWaves(14);
        SetLearnt(player, {"ad_bags"});
    });
    Step(1);
    EXPECT_EQ(Lesson(), "");
    EXPECT_FALSE(ActivePlayer().IsFeatureUnlocked(KnownETs::AdBagFeature)) << "no other way opens a bag";
}

// The lesson knows that wave by its number, which moves with any wave that is put in before it.
TEST_F(Lessons, ExplainShieldsBeforeTheFirstWaveThatBringsThemOrInALaterPause) {
    for (const int missed : {1, 0}) {
        SCOPED_TRACE(missed);
        Given([&](Player& player) {
            const auto bringsShields = [](const schema::WaveConfig* wave) {
                // One enemy with a resistance other than zero is enough.
                return std::ranges::any_of(wave->enemies(), &schema::WaveConfig::Enemy::resistance);
            };
            const auto waves = player.Stages().FirstWaves(100);
            // Adding one turns the position into a wave number: a find at index 20 gives 21, and
            // the two rounds then ask for 22 and 21.
            const auto first = std::ranges::find_if(waves, bringsShields) - waves.begin() + 1;
            player.ProgressWaves(first + missed);
            SetLearnt(player, {"ad_bags", "boosters", "shields"});
        });
        WaitForWords("carry a shield");  // the others can wait
    }
    Picture("TutorialShields");
    Tap("tutorialContinueButton");
    EXPECT_FALSE(IsPaused());
}

TEST_F(Lessons, AreOverBeforeHelpIsOffered) {
    Given([](Player& player) {
        player.ProgressWaves(24);
        player.Record().set_wave_kill_count(1);
        SetLearnt(player, {"teams"});
    });
    const Vector2 tower = State().activeTowerInfos[0]->boardPosition;
    Step(1);
    Carry(tower, tower + Vector2{0, 60});
    // The wave is lost with a tower in the hand, so the lesson and the offer of help both have to
    // wait for the release.
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::ResetWave{});
    Step(0.3);
    Release(tower);
    WaitUntil([&] { return Lesson() == "teams"; });
    // Time enough for the offer to open, which it must not do over the lesson.
    Step(2);
    EXPECT_EQ(TopDialog(), "");
    Tap("tutorialContinueButton");
    // Which help is offered is left open, so the start of the dialog's name has to do.
    WaitUntil([&] { return TopDialog().starts_with("Activate"); });
}

TEST_F(Lessons, ShowTheMapThePrestigeAndTheStars) {
    Given([](Player& player) {
        player.ProgressWaves(37);
        SetLearnt(player, {"map", "prestige", "stars"});
    });
    TapWhereItPoints("how far you have come");
    EXPECT_TRUE(IsOnScreen("worldButton"));

    Given([](Player& player) { player.ProgressWaves(100); });
    for (const char* words : {"grow much stronger", "begin anew"}) TapWhereItPoints(words);
    // The prestige is carried out with plain taps, and the lesson on the stars follows from it.
    Tap("prestigeSelectButton");
    Tap("confirmButton");
    TapWhereItPoints("a star");
    EXPECT_EQ(Lesson(), "");
    PressBack();
    EXPECT_FALSE(IsPaused());
}

}
