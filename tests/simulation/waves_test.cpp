/*
 * Builds a BattleGame for a scenario, changes its stage or the player's record, lets the wave
 * begin and compares the resulting queue, coins, health and wave state. Changes that shape a wave
 * come before StartWave, because the queue is already filled when it returns. Events and
 * preferences go to a running battle instead, to see how it reacts.
 */
#include <gtest/gtest.h>
#include <map>

#include "runtime/device/player_preferences_manager.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "simulation/battle_game.h"

namespace Zedoza::Game {

// Runs until the wave's enemies wait in the queue.
static void StartWave(BattleGame& game) {
    // The limit of 1000 steps keeps a wave that never becomes active from hanging the run. A
    // failed ASSERT leaves this helper alone; the calling test goes on.
    game.Start();
    for (int i = 0; i < 1000 && game.State().waveState != WaveState::Active; ++i) game.Step();
    ASSERT_EQ(game.State().waveState, WaveState::Active);
}

TEST(Waves, FillTheirPowerByShares) {
    constexpr std::int32_t powerless = 61000, missing = 61001;
    // With isFixed, value is a number of enemies, cut to a whole one (4.9 brings 4); otherwise it
    // is a share in the wave's power.
    struct Entry {
        std::int32_t etid;
        bool isFixed;
        float value;
    };
    // Two halves: a pair costs 100 + 50, six pairs make 900, and a seventh enemy fills the 1000.
    // Fixed numbers are served first: 4 bosses use 200, which leaves 800 for 8 enemies. A lone
    // half brings one enemy, not five.
    struct Case {
        const char* name;
        std::vector<Entry> entries;
        std::map<std::int32_t, int> expected;
    };
    // The wave has a power of 1000, an enemy takes 100 of it, a boss 50.
    for (const Case& c :
         {Case{"all of it", {{SampleContent::Enemy, false, 1}}, {{SampleContent::Enemy, 10}}},
          Case{"half a share alone", {{SampleContent::Enemy, false, 0.5f}}, {{SampleContent::Enemy, 1}}},
          Case{"two halves take turns",
               {{SampleContent::Enemy, false, 0.5f}, {SampleContent::Boss, false, 0.5f}},
               {{SampleContent::Enemy, 7}, {SampleContent::Boss, 6}}},
          Case{"a fixed number first",
               {{SampleContent::Enemy, false, 1}, {SampleContent::Boss, true, 4.9f}},
               {{SampleContent::Enemy, 8}, {SampleContent::Boss, 4}}},
          Case{"nobody has power", {{powerless, false, 1}}, {{powerless, 1}}},
          Case{"unknown kinds stay away",
               {{missing, true, 3}, {SampleContent::Enemy, true, 2}},
               {{SampleContent::Enemy, 2}}}}) {
        SCOPED_TRACE(c.name);
        BattleGame game;
        // The text names no power, so this kind can't use up the wave's, and the filling must
        // still stop after one. The missing kind is never added to the content.
        game.content->Add(powerless, "e_powerless", "enemy { health: 10 speed: 100 }");
        schema::WaveConfig& wave = *game.Stage().mutable_waves(0);
        wave.clear_enemies();
        for (const Entry& entry : c.entries) {
            auto& config = *wave.add_enemies();
            config.set_etid(entry.etid);
            config.set_fixed_number(entry.isFixed);
            config.set_value(entry.value);
        }
        StartWave(game);

        std::map<std::int32_t, int> came;
        for (const auto& enemy : game.State().spawnQueueEnemyInfos) ++came[enemy->etid];
        EXPECT_EQ(came, c.expected);
    }
}

TEST(Waves, SpreadTheirEnemiesAndCoins) {
    BattleGame game;
    StartWave(game);
    for (const auto& enemy : game.State().spawnQueueEnemyInfos) {
        EXPECT_NEAR(enemy->spawnCooldown, 1, 0.02f);  // 10 enemies in 10 seconds
        EXPECT_EQ(enemy->coinReward, 3);              // of 30
    }
    // With a second between them, enemies come at 1, 2, 3 and 4; the half second keeps the check
    // away from the fifth.
    game.Run(4.5f);
    EXPECT_EQ(game.State().activeEnemyInfos.size(), 4u);
    EXPECT_EQ(game.State().spawnQueueEnemyInfos.size(), 6u);
    // The six in the queue count as health left, too.
    EXPECT_EQ(game.State().enemyHealthLeft, game.State().totalEnemyHealth);
}

TEST(Waves, AreLostWithOneEscapeTooMany) {
    BattleGame game;
    game.Stage().set_allowed_escapes(1);
    StartWave(game);
    // Both escape in the very next step, which makes 2 against 1 allowed. The wave is judged one
    // step later, so it is still active in between.
    for (int i = 0; i < 2; ++i) game.AddEnemy(SampleContent::Enemy, 1999);
    game.Step();
    EXPECT_EQ(game.State().waveState, WaveState::Active);
    EXPECT_EQ(game.State().numEnemiesEscaped, 2);

    game.Step();
    EXPECT_EQ(game.State().waveState, WaveState::Cooldown);
    EXPECT_TRUE(game.State().spawnQueueEnemyInfos.empty());
    EXPECT_EQ(game.player->Record().waves_completed_all_time(), 0);
}

TEST(Waves, WaitForThePlayerAfterTheFirstFive) {
    for (const std::int32_t waveIndex : {4, 5}) {
        SCOPED_TRACE(waveIndex);
        BattleGame game;
        while (game.Stage().waves_size() < 7) *game.Stage().add_waves() = game.Stage().waves(0);
        // Index 4 is the fifth wave and begins by itself; index 5 is the sixth and waits for
        // input. The stage has been filled up to 7 waves so that both exist.
        game.player->Record().set_cur_wave_index(waveIndex);
        game.Start();
        game.Run(3.1f);
        const bool waits = game.State().waveState == WaveState::PendingPlayerInput;
        EXPECT_EQ(waits, waveIndex == 5);
        game.loop.SendEvent(GameEvents::PlayerInputReceived{});
        game.Step();
        EXPECT_EQ(game.State().waveState, WaveState::Active);
    }
}

TEST(Waves, BringOneBossWhoSharesTheCoinsWithHisCompany) {
    BattleGame game;
    game.player->Record().set_cur_wave_index(2);
    game.player->Record().set_boss_booster_activated(true);  // half its health
    StartWave(game);
    const auto& queue = game.State().spawnQueueEnemyInfos;
    ASSERT_EQ(queue.size(), 1u);
    EXPECT_EQ(queue[0]->etid, SampleContent::Boss);
    EXPECT_EQ(queue[0]->coinReward, 30);

    BattleGame unaided;
    unaided.player->Record().set_cur_wave_index(2);
    StartWave(unaided);
    EXPECT_EQ(unaided.State().totalEnemyHealth * 0.5, game.State().totalEnemyHealth);

    BattleGame accompanied;
    accompanied.player->Record().set_cur_wave_index(2);
    auto& company = *accompanied.Stage().mutable_waves(2)->add_enemies();
    company.set_etid(SampleContent::Enemy);
    company.set_fixed_number(true);
    company.set_value(2);
    StartWave(accompanied);
    int coins = 0, bosses = 0;
    for (const auto& enemy : accompanied.State().spawnQueueEnemyInfos) {
        // Each reward is cut to a whole number, so the sum stays at 30 only if the shares lose no
        // fractions.
        coins += static_cast<int>(enemy->coinReward.ToDouble());
        bosses += enemy->etid == SampleContent::Boss;
    }
    EXPECT_EQ(accompanied.State().spawnQueueEnemyInfos.size(), 3u);
    EXPECT_EQ(bosses, 1);
    EXPECT_EQ(coins, 30);
}

TEST(Waves, AStageWithoutWavesWinsNothing) {
    BattleGame game;
    game.Stage().clear_waves();
    game.Start();
    game.Run(20);
    EXPECT_EQ(game.State().waveState, WaveState::Cooldown);
    EXPECT_EQ(game.player->Record().waves_completed_all_time(), 0);
}

TEST(Waves, NeverEndInTheDevelopersTestMode) {
    BattleGame game;
    game.Start();
    ServiceLocator::Preferences->SetDebugTestModeEnabled(true);
    game.Run(120, 0.1f);
    EXPECT_EQ(game.State().waveState, WaveState::Active);
    EXPECT_GT(game.State().numEnemiesEscaped, game.Stage().allowed_escapes());
    // The wave ends within this call, as no step follows before the check. The call also resets a
    // preference that lives outside this battle.
    ServiceLocator::Preferences->SetDebugTestModeEnabled(false);
    EXPECT_EQ(game.State().waveState, WaveState::Cooldown);
}

TEST(Waves, StandStillWhileSpawningIsDisabled) {
    BattleGame game;
    StartWave(game);
    game.loop.SendEvent(GameEvents::SetSpawnDisabled{true});
    game.Run(5);
    EXPECT_EQ(game.State().spawnQueueEnemyInfos.size(), 10u);
    game.loop.SendEvent(GameEvents::SetSpawnDisabled{false});
    // The cooldown stood still as well: after 5 blocked seconds one enemy comes within 1.1
    // seconds, not six at once.
    game.Run(1.1f);
    EXPECT_EQ(game.State().spawnQueueEnemyInfos.size(), 9u);
}

}
