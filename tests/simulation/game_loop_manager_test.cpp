/*
 * Drives the game loop by hand, one step or a short run at a time, and reads the outcome from its
 * state and from a view that counts steps and records calls. Together the tests fix when a battle
 * stands still, what the view gets to see, which events reach listeners and how hyper mode
 * stretches a frame.
 */
#include <gtest/gtest.h>

#include "simulation/battle_game.h"

namespace Zedoza::Game {

TEST(GameLoopManager, StandsStillUntilEveryPauseOfThisBattleHasEnded) {
    BattleGame game;
    EXPECT_EQ(game.loop.PauseGamePlay(), 0);  // there is no battle yet
    game.Start();
    const int battle = game.loop.PauseGamePlay();
    game.loop.PauseGamePlay();
    game.view.calls.clear();

    const int steps = game.view.steps;
    // Two pauses are open, so the first resume mustn't set the battle going.
    game.loop.ResumeGamePlay(battle);
    game.Step();
    EXPECT_EQ(game.view.steps, steps);
    game.loop.ResumeGamePlay(battle);
    game.loop.ResumeGamePlay(battle);  // one too many
    game.Step();
    EXPECT_EQ(game.view.steps, steps + 1);
    // Two pauses and three resumes reach the view as one call each. The list was cleared after
    // pausing, so OnPaused comes with a later step and not from PauseGamePlay itself.
    EXPECT_EQ(game.view.calls, (std::vector<std::string>{"OnPaused", "OnResumed"}));

    game.loop.PauseGamePlay();
    // A new battle starts without the pauses of the old one, and the old number can't end a pause
    // of the new.
    game.loop.SetupForSinglePlayer();
    EXPECT_FALSE(game.loop.IsGamePaused());
    game.loop.PauseGamePlay();
    game.loop.ResumeGamePlay(battle);  // a dialog of the old battle closes
    EXPECT_TRUE(game.loop.IsGamePaused());
}

TEST(GameLoopManager, RestsWhileSuspended) {
    BattleGame game;
    game.Start();
    game.loop.SuspendGamePlay();
    const int steps = game.view.steps;
    game.Step();
    EXPECT_EQ(game.view.steps, steps);
    game.loop.SetupForSinglePlayer();
    game.Step();
    EXPECT_EQ(game.view.steps, steps + 2);  // one shows the new battle
}

TEST(GameLoopManager, ShowsARemovedThingOnce) {
    BattleGame game;
    game.Start();
    const auto enemy = game.AddEnemy(SampleContent::Enemy, 100);
    // The view has to know the enemy before it dies.
    game.Step();
    enemy->ApplyDamage(enemy->health, {});
    int seen = 0;
    game.view.onUpdate = [&](const GameLoopState& state) {
        for (const auto& info : state.activeEnemyInfos) seen += info->HasFlag(EnemyInfo::Remove);
    };
    game.Run(0.1f);
    // The run takes several steps, and the flag may be up in only one of the updates.
    EXPECT_EQ(seen, 1);
}

TEST(GameLoopManager, TellsListenersOnlyWhatTheBattleRaises) {
    BattleGame game;
    game.Start();
    int started = 0, reset = 0;
    const auto starts = game.loop.RegisterForGameEvent<GameEvents::WaveStart>(
        [&](const GameEvents::WaveStart&) { ++started; });
    const auto resets =
        game.loop.RegisterForGameEvent<GameEvents::ResetWave>([&](const GameEvents::ResetWave&) { ++reset; });
    game.loop.SendEvent(GameEvents::ResetWave{});
    // No step has run since the event was sent, so the wave starts anew within SendEvent. The
    // ResetWave that was sent isn't passed on to its listener.
    EXPECT_EQ(started, 1);
    EXPECT_EQ(reset, 0);
}

TEST(GameLoopManager, HyperModeMakesMoreOfAFrame) {
    BattleGame game;
    game.Start();
    game.player->SetHyperModeEnabled(true);
    game.player->SetHyperModeMultiplier(3);
    game.Step(0.016f);
    EXPECT_FLOAT_EQ(game.State().deltaTime, 0.048f);
}

}
