/*
 * Plays the battle scene and checks what surrounds the board: when buttons appear, where they lie,
 * what their texts say, and how power-ups are armed, aimed and fired. The tests set up a Player
 * inside Given, or change it through ActivePlayer(), then act by touch or by an enqueued command.
 * They read the outcome from the screen, from State() or from the player's record. Game time
 * passes by Step and WaitUntil, so a change is given a moment before it is checked.
 */
#include "battle/screen/hud_test.h"

#include "battle/board/game_board.h"
#include "battle/board/viewport_manager.h"
#include "commands/battle/power_up_commands.h"
#include "commands/battle/wave_commands.h"
#include "core/game_window.h"
#include "runtime/device/player_preferences_manager.h"
#include "schema/player/booster.pb.h"
#include "simulation/state/game_loop_state.h"
#include "ui/scenes/safe_area.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

TEST_F(HudTest, ShowsAButtonOnlyOnceItsFeatureIsOpen) {
    Open();
    for (const char* name :
         {"towerMenuButton", "mapButton", "coin_booster", "powerUpButton", "hyperModeButton"})
        EXPECT_FALSE(IsOnScreen(name)) << name;

    Given([](Player& player) { player.ProgressWaves(15); });
    EXPECT_TRUE(IsOnScreen("towerMenuButton"));
    EXPECT_FALSE(IsOnScreen("mapButton"));
    // A booster's item can exist while the booster is still locked, so the two are told apart by
    // their locked property and not by being found.
    EXPECT_FALSE(Find("coin_booster")->property("locked").toBool());
    EXPECT_TRUE(Find("auto_merge_booster")->property("locked").toBool());
}

TEST_F(HudTest, KeepsOffThePathOnEveryScreenWithEverythingOpen) {
    Given([](Player& player) {
        player.ProgressWaves(42);
        // Three slots, two of them about to cool down, make the row of power-ups as full as this
        // test needs it.
        FillSlots(player, {"e_thunder_nut", "e_honey_pot", "e_firefly_jar"});
        player.Record().set_min_merge_level(3);
    });
    WaitFor("waveContinueButton");
    Player& player = ActivePlayer();
    player.SetHyperModeEnabled(true);
    // 3723.9 seconds are 1 hour, 2 minutes and 3.9 seconds. The .9 leaves room for the Step(0.6)
    // below: 3723.3 is still read as 01:02:03.
    player.SetCooldown(schema::BoosterCoins, 3723.9f);
    // The two slots lie on either side of a full hour. 3605.9 reads 1:00:05, without the booster's
    // leading zero, and 3599.9 drops the hours and reads 59:59.
    player.SetCooldown(Player::PowerUpSlotCooldownIdBegin, 3605.9f);
    player.SetCooldown(Player::PowerUpSlotCooldownIdBegin + 1, 3599.9f);
    Step(0.6);
    EXPECT_EQ(Read("coin_booster"), "01:02:03");
    EXPECT_EQ(Read("powerUpButton", Row("powerUpSlots", 0)), "1:00:05");
    EXPECT_EQ(Read("powerUpButton", Row("powerUpSlots", 1)), "59:59");
    Picture("BattleWithEverything");

    // Insets and banner height are in the window's own units. The banner takes its strip from the
    // bottom, on top of the bottom inset.
    struct Case {
        const char* name;
        QSize window;
        double top, bottom, banner;
    };
    for (const Case& c : {Case{"the design", {1242, 2688}, 0, 0, 0}, Case{"21:9", {1242, 2898}, 0, 0, 0},
                          Case{"a notch and a banner", {1242, 2688}, 140, 100, 150},
                          Case{"a tablet", {2016, 2688}, 0, 0, 150}}) {
        SCOPED_TRACE(c.name);
        Window().resize(c.window);
        WaitUntil([&] { return Window().contentItem()->size() == c.window; });  // a display answers later
        SafeArea::SetInsets(c.top, c.bottom);
        SafeArea::SetBannerHeight(c.banner);
        Step(0.1);
        const ViewportManager& viewport = *ServiceLocator::ViewportManager;
        constexpr float PathEdge = 78;  // from its middle line
        // The board's y grows upwards and the screen's downwards, so 724 + 78 = 802 is the upper
        // edge of the path and -116 - 78 = -194 the lower one. The strip spans the full width of
        // the window.
        const QRectF path(QPointF(0, viewport.ToScreen({0, 724 + PathEdge}).y()),
                          QPointF(c.window.width(), viewport.ToScreen({0, -116 - PathEdge}).y()));
        // With the notch and the banner this starts at y 140 and is 2688 - 140 - 100 - 150 = 2298
        // high, so it ends at 2438.
        const QRectF safe(0, c.top, c.window.width(), c.window.height() - c.top - c.bottom - c.banner);

        // Starts with the path, so that even the first button is held against it. Later buttons
        // are also held against those placed before them, which covers every pair once.
        std::vector<QRectF> taken{path};
        for (const char* name :
             {"settingsButton", "coin_booster", "auto_merge_booster", "offerButton", "powerUpRow",
              "waveContinueButton", "hyperModeButton", "villageButton", "mapButton", "towerMenuButton"}) {
            SCOPED_TRACE(name);
            const QQuickItem* button = Find(name);
            ASSERT_TRUE(button);
            const QRectF place = button->mapRectToScene(button->boundingRect());
            EXPECT_TRUE(safe.contains(place));
            EXPECT_TRUE(
                std::ranges::none_of(taken, [&](const QRectF& other) { return other.intersects(place); }));
            // Added after the check, because a button would otherwise intersect itself.
            taken.push_back(place);
        }
    }
    // SafeArea is set through static calls and not through this fixture, so the last case's banner
    // of 150 is taken back here.
    SafeArea::SetInsets(0, 0);
    SafeArea::SetBannerHeight(0);
}

TEST_F(HudTest, TheFullShelfSaysSoAndItsBasketTakesOnlyWhatHangsRightOverIt) {
    Given([](Player& player) {
        player.ProgressWaves(42);
        player.Record().set_min_merge_level(3);
    });
    EXPECT_FALSE(IsOnScreen("minMergeLevel")) << "no tower is for sale";
    Tap("refusedBuyArea");
    EXPECT_TRUE(
        Shows("There is no room on the shelf. Put a tower on a stump, merge two alike, or drop one here to "
              "sell it."));

    Step(0.6);
    Picture("ShelfFull");
    Step(2);  // the wave's banner goes
    EXPECT_TRUE(IsOnScreen("infoBubble"));

    // Both places are in board coordinates. The cell is the first one on the shelf, and the drags
    // below start from it.
    const Vector2 basket{0, -1181}, cell = State().mbCellInfos[0].position;
    Carry(cell, basket);
    EXPECT_FALSE(IsOnScreen("infoBubble")) << "it would cover the shelf";
    Picture("TowerOverTheBasket");
    EXPECT_TRUE(IsOnScreen("sellPrice"));
    // Carry still holds the tower. Moving it back before letting go returns it to its own cell, so
    // it is there for the drags that follow.
    SendTouch(Touch::Move, InWindow(cell));
    Release(cell);
    Step(0.1);
    // Counts the towers in the player's record, not those on the screen, so a sale shows as one
    // fewer.
    const auto countAfterDropAt = [&](Vector2 place) {
        Drag(cell, place);
        Step(0.1);
        return ActivePlayer().Record().tower_states_size();
    };
    const int towers = ActivePlayer().Record().tower_states_size();
    // The miss has to come before the hit: the sale at (40, 40) takes away the tower that both
    // drags pick up.
    EXPECT_EQ(countAfterDropAt(basket + Vector2{0, 130}), towers) << "between the shelf and the basket";
    EXPECT_EQ(countAfterDropAt(basket + Vector2{40, 40}), towers - 1);
    // The sale has made room, so the label that was hidden at the start is back and shows the
    // merge level of 3 set above.
    Step(0.6);
    EXPECT_EQ(Read("minMergeLevel"), "3");
}

TEST_F(HudTest, ArmsAimsAndFiresAPowerUp) {
    Given([](Player& player) {
        player.ProgressWaves(12);
        FillSlots(player, {"e_thunder_nut", nullptr, nullptr});
    });
    QQuickItem* slot = Row("powerUpSlots", 0);
    // Steps first, so that a tap or a release has reached the game state before it is read.
    const auto isArmed = [&] {
        Step(0.1);
        return State().activePowerUp != nullptr;
    };
    const auto isCoolingDown = [&] {
        return ActivePlayer().IsCooldownActive(Player::PowerUpSlotCooldownIdBegin);
    };

    // Drag takes board coordinates, while the places to let go are given within a slot's item.
    // This goes from item to scene to board.
    const auto onBoard = [](const QQuickItem& item, QPointF place) {
        return ServiceLocator::ViewportManager->GetGameMousePosition(item.mapToScene(place));
    };

    Tap("powerUpButton", slot);
    EXPECT_TRUE(isArmed());
    EXPECT_EQ(Read("powerUpButton", slot), "Thunder Nut");
    for (const double y : {78, 160}) {
        // Whether letting go over the slots also disarms is left open here, so the slot is tapped
        // again only when it has to be. What counts is that no cooldown starts.
        if (!isArmed()) Tap("powerUpButton", slot);
        ASSERT_TRUE(isArmed());
        Drag({0, 300}, onBoard(*slot, {78, y}));
        EXPECT_FALSE(isCoolingDown()) << "letting go over the slots or their names fires nothing";
    }

    if (!isArmed()) Tap("powerUpButton", slot);
    ASSERT_TRUE(isArmed());
    // 30 units above the last slot's top edge is already board, so this release fires, in contrast
    // to the two inside the slot.
    Drag({0, 500}, onBoard(*Row("powerUpSlots", 2), {78, -30}));  // the path passes close above it
    EXPECT_FALSE(isArmed());
    EXPECT_TRUE(isCoolingDown());
    // A slot that is cooling down can't be armed again.
    Tap("powerUpButton", slot);
    EXPECT_FALSE(isArmed());

    Tap("powerUpButton", Row("powerUpSlots", 1));
    EXPECT_EQ(TopDialog(), "UnassignedPowerUpDialog");
    Picture("UnassignedPowerUp");
}

TEST_F(HudTest, TakesBackAPowerUpThatWasArmedInThePauseOfAWin) {
    Given([](Player& player) {
        player.ProgressWaves(14);
        FillSlots(player, {"e_thunder_nut"});
    });
    QQuickItem* slot = Row("powerUpSlots", 0);

    // Winning the wave pauses the game, and the tap has to fall within that pause. The assertion
    // makes sure that it does.
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    ASSERT_TRUE(ServiceLocator::GameLoopManager->IsGamePaused());
    Tap("powerUpButton", slot);
    WaitUntil([] { return !ServiceLocator::GameLoopManager->IsGamePaused(); });
    Step(0.1);
    EXPECT_FALSE(State().activePowerUp);
}

TEST_F(HudTest, ComesBackFromTheVillageWithNoPowerUpArmed) {
    Given([](Player& player) {
        player.ProgressWaves(12);
        FillSlots(player, {"e_thunder_nut"});
    });
    Tap("powerUpButton");
    WaitUntil([&] { return State().activePowerUp; });
    // The second button belongs to the other scene, so each tap waits until loading is over.
    for (const char* button : {"villageButton", "battleButton"}) {
        Tap(button);
        WaitUntil([] { return !ServiceLocator::UI->IsLoadingScene(); });
    }
    Step(0.1);
    EXPECT_FALSE(State().activePowerUp);
}

TEST_F(HudTest, FiresEveryKindOfPowerUpAtThePath) {
    Given([](Player& player) {
        // One wave past the stage's end puts the player into the stage after it. The towers are
        // cleared, so the board has only power-ups to fire.
        player.ProgressWaves(EndOf(player, "e_hollow_path") + 1);
        player.ClearTowers();
    });
    WaitUntil([&] { return !State().activeEnemyInfos.empty(); });
    for (const schema::EntityTemplate* powerUp : ActivePlayer().GetEntityTemplatesByTag(schema::PowerUp)) {
        SCOPED_TRACE(powerUp->components().power_up().display_name());
        PlayerCommand::Enqueue(SetPowerUpSlotCommand::Create(0, powerUp->entity_template_id()));
        // All kinds go through slot 0 one after another. Without this reset the cooldown of the
        // previous one would keep the slot from arming.
        ActivePlayer().SetCooldown(Player::PowerUpSlotCooldownIdBegin, 0);
        Step(0.1);
        Tap("powerUpButton");
        Step(0.1);
        Drag({0, 0}, State().ActivePlayerInfo().pathInfo.GetPathPosition(900));
        Step(0.1);
        EXPECT_TRUE(ActivePlayer().IsCooldownActive(Player::PowerUpSlotCooldownIdBegin));
    }
}

TEST_F(HudTest, IntroducesTheFirstSlotAsTheTenthWaveComes) {
    Given([](Player& player) {
        player.ProgressWaves(9);
        // Takes the slot out of the unlocked items, so that the row starts empty and the win below
        // has to bring it.
        player.Record().mutable_unlocked_items()->erase(Etid(player, "e_power_up_slot"));
    });
    EXPECT_EQ(CountRows("powerUpSlots"), 0);
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    EXPECT_EQ(TopDialog(), "UnassignedPowerUpDialog");
    EXPECT_EQ(Read("powerUpButton"), "Un-Assigned");
}

TEST_F(HudTest, ShowsNoEmptySlotBeforeTheMenuThatFillsIt) {
    Given([](Player& player) {
        player.ProgressWaves(5);
        player.UnlockItem(Etid(player, "e_power_up_slot"));  // as any chest from the village does
    });
    EXPECT_EQ(CountRows("powerUpSlots"), 0);
    EXPECT_FALSE(IsOnScreen("towerMenuButton"));
    // Completing the wave opens the tower menu. The slot was owned all along but is counted only
    // from here on.
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    Step(0.1);
    EXPECT_EQ(CountRows("powerUpSlots"), 1);
    EXPECT_TRUE(IsOnScreen("towerMenuButton"));
}

TEST_F(HudTest, SpeedsUpInStepsWhileHyperModeIsOn) {
    Open();
    ActivePlayer().SetHyperModeEnabled(true);
    WaitFor("hyperModeButton");
    // Five presses give six texts with the one before them: five speeds, then back to the first.
    std::vector<std::string> texts{Read("hyperModeButton")};
    for (int press = 0; press < 5; ++press) {
        Tap("hyperModeButton");
        texts.push_back(Read("hyperModeButton"));
    }
    EXPECT_EQ(texts, (std::vector<std::string>{">", ">>", ">>>", ">>>>", ">>>>>", ">"}));
}

TEST_F(HudTest, StepsThroughTheTowersInTestMode) {
    UseDeveloperBuild();
    Open();
    EXPECT_FALSE(IsOnScreen("nextPresetButton"));
    ServiceLocator::Preferences->SetDebugTestModeEnabled(true);
    Tap("prevPresetButton");
    EXPECT_EQ(Read("leftTowerText"), "AntiAir\nEpic");
    Tap("nextPresetButton");
    EXPECT_EQ(Read("leftTowerText"), "Normal\nCommon");
    // The step also changes the player's record: its last tower state holds the tower that the
    // text names.
    EXPECT_EQ(ActivePlayer().Record().tower_states().rbegin()->tower_etid(),
              ActivePlayer().GetTowerEtid(schema::Normal, 1));
}

}
