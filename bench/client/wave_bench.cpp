#include "client/measuring.h"
#include "player/player.h"
#include "schema/player/player.pb.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

// The whole game in its busiest wave, with every place taken by a tower too weak to thin it out.
static void BusiestWave(benchmark::State& state) {
    MeasuredGame game;
    game.Given([](Player& player) {
        player.ProgressWaves(79);
        for (schema::TowerState& tower : *player.Record().mutable_tower_states()) tower.set_merge_level(1);
    });
    game.Wait(4);
    game.TapContinueButton();
    game.Wait(10);
    for (int i = 0; i < 30; ++i) game.Frame();

    std::vector<double> frames;
    for (auto _ : state) frames.push_back(Milliseconds([&] { game.Frame(); }));
    state.counters["ms"] = Median(frames);
    state.counters["p95_ms"] = Percentile(frames, 95);
    state.counters["enemies"] = static_cast<double>(game.State().activeEnemyInfos.size());
    state.counters["towers"] = static_cast<double>(game.State().activeTowerInfos.size());
    if (const char* picture = std::getenv("PICTURE")) game.Window().grabWindow().save(picture);
}
BENCHMARK(BusiestWave)->Iterations(240)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

}
