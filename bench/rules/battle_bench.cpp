#include <benchmark/benchmark.h>

#include "battle/simulation/battle_game.h"
#include "content/templates/known_ets.h"
#include "runtime/logging/logger.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

constexpr int EnemyCount = 300;
constexpr int TowerCount = 40;

// The busiest board: 300 enemies on the path, 40 towers that fire once a second, about 150 projectiles in
// flight. Budget: 0.3 ms a step.
void BattleStep(benchmark::State& state) {
    Logger::SetMinimumLevel(LogLevel::Error);
    BattleGame game;
    game.Stage().clear_tower_positions();
    for (int i = 0; i < TowerCount; ++i) {
        game.Stage().add_tower_positions(i < TowerCount / 2 ? -400 + 38 * i : 250);
        game.Stage().add_tower_positions(i < TowerCount / 2 ? 750 : 750 - 50 * (i - TowerCount / 2));
    }
    schema::EnemyComponent& enemy = *game.content->Components(SampleContent::Enemy).mutable_enemy();
    enemy.set_speed(0);
    enemy.set_health(2'000'000'000);
    game.content->Components(SampleContent::Projectile).mutable_projectile()->set_projectile_speed(80);
    game.Reload();
    for (int i = 0; i < TowerCount; ++i) {
        if (game.player->Record().tower_placement_states_size() <= i)
            game.player->Record().add_tower_placement_states();
        game.AddTower(KnownETs::FirstTowerEtid, 1, -1, i);
    }
    game.Start();
    game.loop.SendEvent(GameEvents::SetSpawnDisabled{true});
    const float pathLength = game.State().ActivePlayerInfo().pathInfo.pathLength;
    for (int i = 0; i < EnemyCount; ++i)
        game.AddEnemy(SampleContent::Enemy, pathLength * static_cast<float>(i) / EnemyCount);
    game.Run(20);

    for (auto _ : state) game.Step();
    state.counters["enemies"] = static_cast<double>(game.State().activeEnemyInfos.size());
    state.counters["towers"] = static_cast<double>(game.State().activeTowerInfos.size());
    state.counters["projectiles"] = static_cast<double>(game.State().activeProjectileInfos.size());
}
BENCHMARK(BattleStep)->Unit(benchmark::kMicrosecond);

// A thousand waves of ten enemies and more, in ten steps a second. Budget: half a second.
void ThousandWaves(benchmark::State& state) {
    Logger::SetMinimumLevel(LogLevel::Error);
    for (auto _ : state) {
        BattleGame game;
        game.Stage().clear_next_stage_etid();  // whose last wave is played again and again
        game.Stage().mutable_waves()->RemoveLast();
        game.Stage().set_enemy_health_exp_mult(game.Stage().wave_pl_exp_mult());
        game.content->Components(SampleContent::Projectile).mutable_projectile()->set_impact_damage(1e38f);
        game.Reload();
        game.player->InitializeExperiments();
        for (const int placement : {0, 1}) game.AddTower(KnownETs::FirstTowerEtid, 1, -1, placement);
        game.Start();
        while (game.player->Record().waves_completed_all_time() < 1000) game.Step(0.1f);
    }
}
BENCHMARK(ThousandWaves)->Unit(benchmark::kMillisecond);

}
