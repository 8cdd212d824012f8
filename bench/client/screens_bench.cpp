#include <QElapsedTimer>
#include <QQmlEngine>
#include <malloc.h>
#include <private/qv4mm_p.h>

#include "client/measuring.h"
#include "core/main_game.h"
#include "play/screen_tour.h"
#include "presentation/qml/layout_compiler.h"
#include "presentation/qml/qml_engine.h"

namespace Zedoza::Game {

static std::string Figure(const std::string& screen) {
    if (screen.empty()) throw std::runtime_error("A stop of the tour opened nothing");
    return "screen:/" + screen;
}

// From the call that opens a screen to the end of the first drawing that has it. The window may draw by
// itself during the step, and the frame's own drawing is then the second.
static double UntilFirstFrame(MeasuredGame& game, const ScreenTour& tour, const ScreenTour::Stop& stop) {
    QElapsedTimer clock;
    clock.start();
    stop.open();
    std::optional<double> ms;
    const QObject listener;
    QObject::connect(&game.Window(), &QQuickWindow::frameSwapped, &listener, [&] {
        const double now = clock.nsecsElapsed() / 1e6;
        if (!ms && !tour.NameOf(stop).empty()) ms = now;
    });
    game.Frame();
    if (!ms) throw std::runtime_error("A stop of the tour drew nothing");
    return *ms;
}

// Each screen's first time in this process.
static void FirstOpenings(benchmark::State& state) {
    const LayoutCompiler layouts;  // as in the program
    MeasuredGame game;
    for (int i = 0; i < 120; ++i) game.Frame();  // a player sees the start
    ScreenTour tour(game);
    game.WaitUntil([&] { return layouts.IsDone(); });
    for (int i = 0; i < 30; ++i) game.Frame();
    for (auto _ : state)
        for (const ScreenTour::Stop& stop : tour.Stops()) {
            if (stop.isScene) continue;  // they change behind a curtain
            stop.prepare();
            game.Frame();
            game.WaitsForReplies = false;  // nor does a real frame
            const double ms = UntilFirstFrame(game, tour, stop);
            game.WaitsForReplies = true;
            state.counters[Figure(tour.NameOf(stop))] = ms;
            tour.GoBack();
        }
}
BENCHMARK(FirstOpenings)->Iterations(1);

// A drawing is in vain when the picture stays the same.
static std::optional<int> DrawingsOfStillSecond(MeasuredGame& game) {
    game.CountDrawings(0);
    const QImage before = game.Window().grabWindow();
    int drawings = 0;
    for (const double seconds : {0.1, 1.0}) {
        drawings = game.CountDrawings(seconds);
        if (before != game.Window().grabWindow()) return {};
    }
    return drawings;
}

static void DrawingsInVain(benchmark::State& state) {
    MeasuredGame game;
    ScreenTour tour(game);
    for (auto _ : state)
        for (const ScreenTour::Stop& stop : tour.Stops()) {
            stop.prepare();
            stop.open();
            const std::string name = tour.NameOf(stop);
            if (name.ends_with("PrestigeActivatedDialog")) game.Step(0.3);  // before it starts the game over
            else game.Step(3);
            std::optional<int> drawings = DrawingsOfStillSecond(game);
            // Perhaps a breath, which ends where it began. A longer rest follows it.
            if (drawings > 0) {
                game.Step(1);
                drawings = DrawingsOfStillSecond(game);
            }
            if (drawings) state.counters[Figure(name)] = *drawings;
            tour.GoBack();
        }
}
BENCHMARK(DrawingsInVain)->Iterations(1);

static void HiddenWindow(benchmark::State& state) {
    MeasuredGame game;
    game.WaitForBattle();
    game.TapBuyButton();
    game.Wait(4);
    for (auto _ : state) {
        state.counters["shown"] = game.CountDrawings(1);
        game.Window().hide();
        state.counters["hidden"] = game.CountDrawings(3);
    }
}
BENCHMARK(HiddenWindow)->Iterations(1);

// In megabytes, what the game, Qt, the driver and the sandbox hold: the heap's blocks and QML's living objects.
static double MemoryInUse(MeasuredGame& game) {
    QmlEngine().collectGarbage();
    game.Step(0.1);
    const auto heap = mallinfo2();
    const QV4::MemoryManager& objects = *QmlEngine().handle()->memoryManager;
    return (heap.uordblks + heap.hblkhd + objects.getUsedMem() + objects.getLargeItemsMem()) / 1e6;
}

// Else a round would by chance draw what none before it has, and load its shaders and letters.
struct NoDrawingUnasked : QObject {
    explicit NoDrawingUnasked(QWindow& window) { window.installEventFilter(this); }
    bool eventFilter(QObject*, QEvent* event) override { return event->type() == QEvent::UpdateRequest; }
};

// A cache that fills grows less with each round, a leak doesn't.
static void Repeat(benchmark::State& state, MeasuredGame& game, const std::function<void()>& round) {
    const LayoutCompiler layouts;  // as in the program
    game.WaitUntil([&] { return layouts.IsDone(); });
    const NoDrawingUnasked sameDrawings(game.Window());
    int rounds = 0;
    for (auto _ : state) {
        round();
        for (const double seconds : {0.5, 3.5}) {  // back in the battle
            game.Step(seconds);
            game.Draw();
        }
        state.counters[Text("resident_mb_", ++rounds)] = ResidentMemory();
        state.counters[Text("mb_", rounds)] = MemoryInUse(game);
    }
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
    Repeat(state, game, [&] {
        game.Game().Restart();
        game.WaitUntil([&] {
            game.Draw();  // a player sees the loading screen
            return game.Game().IsLoaded() && !game.Game().IsRestartWanted();
        });
        game.WaitForBattle();
    });
}
BENCHMARK(MemoryOfRestarts)->Iterations(10);

}
