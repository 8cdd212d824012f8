#include <benchmark/benchmark.h>

#include "commands/battle/tower_commands.h"
#include "content/templates/known_ets.h"
#include "runtime/logging/logger.h"
#include "simulation/battle_game.h"

namespace Zedoza::Game {

// A tower moves to and fro, and the running battle hears of it; nothing is saved.
void MoveTower(benchmark::State& state) {
    Logger::SetMinimumLevel(LogLevel::Error);
    BattleGame game;
    const std::string tower = game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    game.Start();

    std::int32_t cell = 0;
    for (auto _ : state) PlayerCommand::Enqueue(MoveTowerCommand::Create(tower, cell = 1 - cell, true));
}
BENCHMARK(MoveTower)->Unit(benchmark::kMicrosecond);

}
