#include <QFile>
#include <QQmlEngine>
#include <malloc.h>

#include "client/measuring.h"
#include "play/screen_tour.h"
#include "presentation/qml/qml_engine.h"

namespace Zedoza::Game {

// From the call that opens a screen to its first picture, which is the first time in this process.
static void FirstOpenings(benchmark::State& state) {
    MeasuredGame game;
    ScreenTour tour(game);
    for (auto _ : state)
        for (const ScreenTour::Stop& stop : tour.Stops()) {
            if (stop.isScene) continue;  // they change behind a curtain
            stop.prepare();
            game.Frame();
            const double ms = Milliseconds([&] {
                stop.open();
                game.Frame();
            });
            state.counters[tour.NameOf(stop)] = ms;
            fprintf(stderr, "OPEN %6.1f %d %s\n", ms, int(&stop - tour.Stops().data()),
                    tour.NameOf(stop).c_str());
            tour.GoBack();
        }
}
BENCHMARK(FirstOpenings)->Iterations(1);

static void Drawings(benchmark::State& state) {
    MeasuredGame game;
    ScreenTour tour(game);
    for (auto _ : state) {
        tour.Stops().front().open();
        game.Step(3);
        state.counters["at_rest"] = game.CountDrawings(2);
        tour.GoBack();
        game.Wait(4);
        game.TapContinueButton();
        game.Wait(4);
        state.counters["in_battle"] = game.CountDrawings(1);
        game.Window().hide();
        state.counters["hidden"] = game.CountDrawings(2);
    }
}
static void Vain(benchmark::State& state) {
    MeasuredGame game;
    ScreenTour tour(game);
    for (auto _ : state)
        for (const ScreenTour::Stop& stop : tour.Stops()) {
            stop.prepare();
            stop.open();
            const std::string name = tour.NameOf(stop);
            game.Step(name.ends_with("PrestigeActivatedDialog") ? 0.5 : 4);
            game.Draw();
            const QImage before = game.Window().grabWindow();
            const int drawings = game.CountDrawings(0.15);
            fprintf(stderr, "VAIN %d %s %s\n", drawings,
                    before == game.Window().grabWindow() ? "still" : "moves", name.c_str());
            tour.GoBack();
        }
}
BENCHMARK(Vain)->Iterations(1);
BENCHMARK(Drawings)->Iterations(1);

// What the heap holds, and all that the process has in memory besides, in megabytes.
struct Memory {
    double heap, resident;
};

static Memory MemoryInUse(MeasuredGame& game) {
    game.Step(3);
    game.Frame();
    QmlEngine().collectGarbage();
    game.Frame();
    malloc_trim(0);
    QFile pages("/proc/self/statm");
    pages.open(QFile::ReadOnly);
    const auto heap = mallinfo2();
    return {(heap.uordblks + heap.hblkhd) / 1e6,
            pages.readAll().split(' ').at(1).toDouble() * getpagesize() / 1e6};
}

static void Repeat(benchmark::State& state, MeasuredGame& game, const std::function<void()>& round) {
    std::vector<Memory> after;
    for (auto _ : state) {
        round();
        after.push_back(MemoryInUse(game));
        state.SetLabel(Text(after.back().heap));
        fprintf(stderr, "heap %.2f rss %.2f\n", after.back().heap, after.back().resident);
    }
    state.counters["once_mb"] = after.front().resident;
    state.counters["mb"] = after.back().resident;
    state.counters["heap_once_mb"] = after.front().heap;
    state.counters["heap_mb"] = after.back().heap;
}

static void MemoryOfScreens(benchmark::State& state) {
    MeasuredGame game;
    ScreenTour tour(game);
    Repeat(state, game, [&] {
        for (const ScreenTour::Stop& stop : tour.Stops()) {
            stop.prepare();
            stop.open();
            game.Step(0.1);
            game.Draw();
            tour.GoBack();
        }
    });
}
BENCHMARK(MemoryOfScreens)->Iterations(10);

static void MemoryOfRestarts(benchmark::State& state) {
    MeasuredGame game;
    const ScreenTour veteran(game);
    Repeat(state, game, [&] { game.Restart(); });
}
BENCHMARK(MemoryOfRestarts)->Iterations(10);

}
