/*
 * Plays whole games from a new save through a Newcomer, who makes one move at a time until enough
 * waves are won. The same newcomer can drive either the running game or, through FingerInRules,
 * the bare rules, which lets one test compare the two outcomes. The other tests close the game
 * midway and open it again, and compare coins and towers from before with those after. Each test
 * keeps its save in a temporary folder of its own, declared before the game so that it is removed
 * last.
 */
#include <QTemporaryDir>
#include <gtest/gtest.h>

#include "battle/board/game_board.h"
#include "battle/board/swarm/swarm.h"
#include "battle/board/towers/tower_view.h"
#include "content/game_content.h"
#include "content/templates/known_ets.h"
#include "core/main_game.h"
#include "play/played_game.h"
#include "player/player.h"
#include "schema/content/battle_config.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/finger_in_rules.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

namespace {

// Which tower stands where, and what it has become.
std::string DescribeTowers(const Player& player) {
    std::string towers;
    for (const auto& tower : player.Record().tower_states()) towers += tower.ShortDebugString() + "\n";
    return towers;
}

double CountCoins(const Player& player) { return player.GetBigResourceValue(KnownETs::Coins).ToDouble(); }

// The goal is the all-time total, not a number of further waves: after PlayUntilWon(game, 5), a
// call with 10 plays five more. The limit of 600 moves starts afresh with each call. After each
// move the views are held against the state, so a stray tower or enemy shows up at the move that
// caused it.
void PlayUntilWon(PlayedGame& game, int waves) {
    Newcomer newcomer(game);
    constexpr int halfAnHour = 600;  // moves
    for (int moves = 0; game.ActivePlayer().Record().waves_completed_all_time() < waves; ++moves) {
        ASSERT_LT(moves, halfAnHour) << "stuck in wave " << game.ActivePlayer().CurWaveNumber();
        newcomer.Act();
        const auto towers = static_cast<qsizetype>(game.ActivePlayer().Record().tower_states_size());
        ASSERT_EQ(game.Board().findChildren<TowerView*>().size(), towers)
            << "a tower's view is lost or left behind";
        ASSERT_EQ(game.Board().findChild<Swarm*>()->EnemyCount(), game.State().activeEnemyInfos.size());
    }
}

}

TEST(Play, TheRulesAloneComeToTheSameOutcome) {
    const QTemporaryDir folder;
    schema::Player save;
    std::string outcome;
    {
        PlayedGame game(folder.path().toStdString());
        // Always the same towers: now and then a won wave's dialog would cut a drag short, of which the
        // rules alone know nothing.
        schema::Player& record = game.ActivePlayer().Record();
        record.set_global_rng_seed(1);
        record.clear_rng_state();
        // The copy is taken after the seed is set and before the first move, so both runs start
        // from the same save and draw the same random numbers.
        save = record;
        PlayUntilWon(game, 3);
        outcome = DescribeTowers(game.ActivePlayer());
    }

    // Declared before the rules so that it outlives them: the pointer to its templates comes with
    // an empty shared_ptr, which keeps nothing alive.
    const GameContent content;
    BattleGame rules;
    rules.player = std::make_shared<Player>(std::make_unique<schema::Player>(save));
    rules.player->Init({std::shared_ptr<void>(), &content.templates}, rules.Now());
    rules.Start();
    FingerInRules finger(rules);
    Newcomer newcomer(finger);
    while (rules.player->Record().waves_completed_all_time() < 3) newcomer.Act();
    EXPECT_EQ(DescribeTowers(*rules.player), outcome);
}

TEST(Play, TheHollowEarnsCoinsWhileThePlayerIsAway) {
    const QTemporaryDir folder;
    PlayedGame game(folder.path().toStdString());
    PlayUntilWon(game, 4);
    game.Step();
    const double coins = CountCoins(game.ActivePlayer());
    game.Close();

    game.Launch({.clockAhead = std::chrono::hours(4)});
    game.WaitUntil([&] { return game.IsOnScreen("collectButton"); });
    const float perHour = game.ActivePlayer().GeneralConfig().offline_coins_per_hour();
    // The coins are already in the balance before the collect button is tapped. Five coins of
    // slack are allowed: at 100 an hour, four hours must bring at least 395.
    EXPECT_GE(CountCoins(game.ActivePlayer()), coins + 4 * perHour - 5);
    game.Tap("collectButton");
    game.WaitForBattle();
    game.Wait(1);
}

// From the icon: buy, drag, merge and win, close the window, come back and go on.
TEST(Play, TenWavesWithARestartInTheMiddle) {
    const QTemporaryDir folder;
    const LogRecorder log;
    PlayedGame game(folder.path().toStdString());
    PlayUntilWon(game, 5);

    const std::string towers = DescribeTowers(game.ActivePlayer());
    const double coins = CountCoins(game.ActivePlayer());
    game.Close();
    game.Open();
    EXPECT_EQ(DescribeTowers(game.ActivePlayer()), towers);
    // No clockAhead is given here, unlike in the test above, so the balance must match to the
    // coin.
    EXPECT_EQ(CountCoins(game.ActivePlayer()), coins);

    PlayUntilWon(game, 10);
    for (const auto& line : log.lines)
        EXPECT_TRUE(line.level < LogLevel::Error || line.message == EverydayError) << line.message;
}

}
