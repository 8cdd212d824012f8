/*
 * Counts the frames that the window draws while the battle runs, rests, is covered or is hidden,
 * and reads the opacity of the canvas's parent to tell whether the scene is drawn at all. Steps
 * and waits bring the game into a settled state before each count. Where drawing stops, the battle
 * and its saves are still expected to go on.
 */
#include "commands/economy/resource_commands.h"
#include "content/templates/known_ets.h"
#include "play/game_test.h"
#include "player/player.h"
#include "progression/achievements/achievements_dialog.h"
#include "schema/player/player.pb.h"
#include "simulation/state/game_loop_state.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/screen_guards.h"

namespace Zedoza::Game {

using RestTest = GameTest;

TEST_F(RestTest, TheWindowDrawsOnlyWhatMovesAndShows) {
    Given([](Player& player) {
        player.ProgressWaves(18);
        for (schema::TowerState& tower : *player.Record().mutable_tower_states()) tower.set_merge_level(1);
    });
    Window().resize(Window().size() / 3);
    Wait(4);
    TapContinueButton();
    Wait(5);
    ASSERT_FALSE(State().activeEnemyInfos.empty());
    EXPECT_GT(CountDrawings(0.2), 0);

    Tap("settingsButton");
    Step(3);
    EXPECT_EQ(CountDrawings(1.5), 0) << "the battle stands behind the dialog";
    PressBack();
    EXPECT_GT(CountDrawings(0.2), 0);

    Window().hide();
    const auto enemy = State().activeEnemyInfos.back();
    // Kept as a number, since enemy refers to the live object, whose distance goes on growing.
    const float walked = enemy->pathDistanceMoved;
    for (int i = 0; i < 2; ++i)  // the second waits for the next save
        PlayerCommand::Enqueue(GrantResourceCommand::Create(KnownETs::Coins, 1, "gift"));
    const int saves = ActivePlayer().Record().save_version();
    // Eleven seconds outlast the ten between two saves, so the command that waits must have been
    // saved by the end.
    EXPECT_EQ(CountDrawings(11), 0);
    EXPECT_GT(enemy->pathDistanceMoved, walked);
    EXPECT_GT(ActivePlayer().Record().save_version(), saves);
}

TEST_F(RestTest, WhatInvitesAndFliesRestsWithThePlayer) {
    Given([](Player& player) { player.ProgressWaves(18); });
    Window().resize(Window().size() / 3);
    for (const char* place : {"battle", "village"}) {
        if (place == std::string_view("village")) GoToVillage();
        EXPECT_GT(CountDrawings(1), 10) << place;
        Step(8);  // five after whatever came into sight last
        const int drawings = CountDrawings(8);
        // 80 drawings in eight seconds are ten a second on average; none at all would mean that
        // the invitations had stopped.
        EXPECT_TRUE(drawings > 0 && drawings <= 80) << drawings << " in the " << place;
    }

    // Without a touch, this must lift the rate above the ten a second allowed at rest.
    Window().hide();
    Window().show();
    EXPECT_GT(CountDrawings(1), 10) << "for whoever comes back to it";
}

TEST_F(RestTest, TheSceneIsNotDrawnUnderAPageAndIsBackBeforeTheNextFrame) {
    Given([](Player& player) { player.ProgressWaves(18); });
    const auto isSceneDrawn = [] {
        return SceneBindings::Instance()->SceneCanvas->parentItem()->opacity() > 0;
    };

    Tap("settingsButton");
    Step(0.5);
    EXPECT_TRUE(isSceneDrawn()) << "it shows around a card";
    PressBack();
    Tap("shopButton");
    Step(0.5);
    EXPECT_TRUE(isSceneDrawn()) << "this page is a part of it";

    AchievementsDialog::Display();
    Step();
    EXPECT_FALSE(isSceneDrawn());
    auto* page = SceneBindings::Instance()->findChild<AchievementsDialog*>();
    {
        // The guard uncovers the scene for as long as it lives, which is why it has a block of its
        // own.
        const HiddenDialog hidden(*page);
        EXPECT_TRUE(isSceneDrawn());
    }
    Step();
    EXPECT_FALSE(isSceneDrawn());
    page->Close();
    // Runs pending deferred deletions by hand, so that the scene must be back without a Step in
    // between.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_TRUE(isSceneDrawn());
}

}
