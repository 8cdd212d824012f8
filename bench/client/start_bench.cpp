#include <QCoreApplication>
#include <QTemporaryDir>
#include <benchmark/benchmark.h>

#include "core/game_application.h"
#include "core/main_game.h"
#include "runtime/service_locator.h"
#include "sandbox/built_in_backend.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

static void StartUntilTheBattleSteps(const std::string& dataFolder) {
    Sandbox::BuiltInBackend sandbox;
    GameApplication game(dataFolder, [&sandbox] { sandbox.Start(); });
    game.Window().show();
    const auto isStepping = [&] {
        if (!game.Game().IsLoaded()) return false;
        const auto battle = ServiceLocator::GameLoopManager->State();
        return battle && battle->frameTime > 0;
    };
    while (!isStepping()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

// From an open program to a running battle, with the content that an earlier start downloaded. Budget: 1.5 s.
void Start(benchmark::State& state) {
    const QTemporaryDir folder;
    StartUntilTheBattleSteps(folder.path().toStdString());
    for (auto _ : state) StartUntilTheBattleSteps(folder.path().toStdString());
}
BENCHMARK(Start)->Unit(benchmark::kMillisecond)->UseRealTime();

}
