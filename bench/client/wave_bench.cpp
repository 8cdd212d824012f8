#include <QCoreApplication>
#include <QExposeEvent>
#include <QTemporaryDir>
#include <benchmark/benchmark.h>

#include "play/played_game.h"
#include "player/player.h"
#include "schema/player/player.pb.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

// The whole game in its busiest wave, against towers too weak to thin it out. Budget: 16 ms a frame without a
// graphics card.
void BusiestWave(benchmark::State& state) {
    const QTemporaryDir folder;
    PlayedGame game(folder.path().toStdString());
    game.Given([](Player& player) {
        player.ProgressWaves(79);
        for (schema::TowerState& tower : *player.Record().mutable_tower_states()) tower.set_merge_level(1);
    });
    game.Wait(4);
    game.TapContinueButton();
    game.Wait(10);

    const auto frame = [&] {
        game.Step();
        QExposeEvent draw(QRect({}, game.Window().size()));
        QCoreApplication::sendEvent(&game.Window(), &draw);
    };
    game.Window().resize(621, 1344);
    for (int i = 0; i < 30; ++i) frame();
    for (auto _ : state) frame();
    state.counters["enemies"] = static_cast<double>(game.State().activeEnemyInfos.size());
}
BENCHMARK(BusiestWave)->Iterations(240)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

}
