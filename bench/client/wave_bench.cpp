#include "client/measuring.h"
#include "player/player.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

// The whole game in the wave that puts most on the screen, with every place taken by a tower that is not
// quite strong enough: healers keep its flyers alive, and a number rises from each hit and each cure. The
// figure is the middle frame of its slowest second.
static void BusiestWave(benchmark::State& state) {
    constexpr int FramesASecond = 60;
    MeasuredGame game;
    game.Given([](Player& player) {
        // The same towers each time. Other content deals others: PICTURE tells whether they still hold out.
        player.Record().set_global_rng_seed(2);
        player.Record().clear_rng_state();
        player.ProgressWaves(367);
        for (schema::TowerState& tower : *player.Record().mutable_tower_states()) tower.set_merge_level(32);
        const auto powerUps = player.GetEntityTemplatesByTag(schema::PowerUp);
        for (auto next = powerUps.rbegin(); auto& slot : *player.Record().mutable_power_up_slot_states())
            slot.set_power_up_etid((*next++)->entity_template_id());
    });
    game.Wait(4);
    game.TapContinueButton();
    game.Wait(22);
    for (int i = 0; i < 10; ++i) game.Frame();

    std::vector<double> frames;
    double slowestSecond = 0;
    std::size_t enemies = 0;
    for (auto _ : state) {
        frames.push_back(Milliseconds([&] { game.Frame(); }));
        enemies = std::max(enemies, game.State().activeEnemyInfos.size());
        if (frames.size() % FramesASecond == 0)
            slowestSecond = std::max(slowestSecond, Median({frames.end() - FramesASecond, frames.end()}));
    }
    state.counters["ms"] = slowestSecond;
    state.counters["p95_ms"] = Percentile(frames, 95);
    state.counters["enemies"] = static_cast<double>(enemies);
    state.counters["towers"] = static_cast<double>(game.State().activeTowerInfos.size());
    if (const char* picture = std::getenv("PICTURE")) game.Window().grabWindow().save(picture);
}
BENCHMARK(BusiestWave)->Iterations(720)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);

}
