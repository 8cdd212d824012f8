/*
 * Times the battle's rules without a window. BattleStep sets up a standing crowd and measures
 * single steps at 1, 4 and 16 times the load, while ThousandWaves plays a new game through in each
 * iteration. Both alter the stage and the templates first, then reload, add towers and start.
 */
#include <benchmark/benchmark.h>

#include "content/templates/known_ets.h"
#include "runtime/logging/logger.h"
#include "schema/player/player.pb.h"
#include "simulation/battle_game.h"

namespace Zedoza::Game {

// The busiest board: 300 enemies on the path, 40 towers that fire once a second, about 150 projectiles in
// flight.
void BattleStep(benchmark::State& state) {
    Logger::SetMinimumLevel(LogLevel::Error);
    const auto load = static_cast<int>(state.range(0));
    const int enemyCount = 300 * load, towerCount = 40 * load;
    BattleGame game;
    game.Stage().clear_tower_positions();
    for (int i = 0; i < towerCount; ++i) {
        // The first twenty run from (-400, 750) to (322, 750), the others from (250, 750) down to
        // (250, -200). Beyond 40 towers the places repeat, so a load of 4 puts four on each.
        const int place = i % 40;  // twenty along the path's first stretch, twenty along its second
        game.Stage().add_tower_positions(place < 20 ? -400 + 38 * place : 250);
        game.Stage().add_tower_positions(place < 20 ? 750 : 750 - 50 * (place - 20));
    }
    schema::EnemyComponent& enemy = *game.content->Components(SampleContent::Enemy).mutable_enemy();
    // Enemies that stand still and have two billion health keep the crowd the same size from step
    // to step.
    enemy.set_speed(0);
    enemy.set_health(2'000'000'000);
    game.content->Components(SampleContent::Projectile).mutable_projectile()->set_projectile_speed(80);
    game.Reload();
    for (int i = 0; i < towerCount; ++i) {
        // The record needs a placement state for index i before a tower can go there, and it may
        // hold fewer than the stage now has places.
        if (game.player->Record().tower_placement_states_size() <= i)
            game.player->Record().add_tower_placement_states();
        game.AddTower(KnownETs::FirstTowerEtid, 1, -1, i);
    }
    game.Start();
    // Only the enemies added below take part, so their number is the chosen load.
    game.loop.SendEvent(GameEvents::SetSpawnDisabled{true});
    const float pathLength = game.State().ActivePlayerInfo().pathInfo.pathLength;
    for (int i = 0; i < enemyCount; ++i)
        game.AddEnemy(SampleContent::Enemy, pathLength * static_cast<float>(i) / enemyCount);
    // Not timed: the towers need a while until as many projectiles land as are fired.
    game.Run(20);

    for (auto _ : state) game.Step();
    // Taken after the last step, so they show whether the load held.
    state.counters["enemies"] = static_cast<double>(game.State().activeEnemyInfos.size());
    state.counters["towers"] = static_cast<double>(game.State().activeTowerInfos.size());
    state.counters["projectiles"] = static_cast<double>(game.State().activeProjectileInfos.size());
}
BENCHMARK(BattleStep)->Arg(1)->Arg(4)->Arg(16)->Unit(benchmark::kMicrosecond);

// A thousand waves of ten enemies and more, in ten steps a second.
void ThousandWaves(benchmark::State& state) {
    Logger::SetMinimumLevel(LogLevel::Error);
    for (auto _ : state) {
        // Made anew each time, because the loop below stops at a total of 1000 waves and would end
        // at once with a used game. The setup is thus part of the time.
        BattleGame game;
        game.Stage().clear_next_stage_etid();  // whose last wave is played again and again
        game.Stage().mutable_waves()->RemoveLast();
        game.Stage().set_enemy_health_exp_mult(game.Stage().wave_pl_exp_mult());
        // Close to the largest float, about 3.4e38, so that the growing health of later waves
        // doesn't slow the game down.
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
