#include <benchmark/benchmark.h>

#include "commands/battle/wave_commands.h"
#include "common/numbers/big_double.h"
#include "core/startup/meta_game_managers.h"
#include "player/meta_game.h"
#include "runtime/clock/update_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

// An enemy pays its coins while every manager listens and has its tick, a frame apart; nothing is saved.
void EnemyDeath(benchmark::State& state) {
    Logger::SetMinimumLevel(LogLevel::Error);
    MetaGame game;
    game.Hold(MetaGame::Energy, 0);
    CreateMetaGameManagers();
    StartMetaGame();
    GameState::LoadComplete = true;
    for (auto _ : state) {
        PlayerCommand::Enqueue(EnemyKilledCommand::Create(1));
        game.clock.Advance(1 / 60.0);
        UpdateManager::Update();
    }
    GameState::LoadComplete = false;
}
BENCHMARK(EnemyDeath)->Unit(benchmark::kMicrosecond);

}
