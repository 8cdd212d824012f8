/*
 * Measures what the game costs on a phone-sized screen: the time of a battle frame, the drawings
 * per second on screens that nobody touches, and the main thread's load under a still dialog. The
 * first two step a MeasuredGame themselves, while the third runs the application in a real event
 * loop. The results are in the counters.
 */
#include <QEventLoop>
#include <QTimer>
#include <ctime>

#include "client/measuring.h"
#include "common/texts/qt_text.h"
#include "core/main_game.h"
#include "platform/ads/desktop_ad_mediation.h"
#include "play/quiet_adverts.h"
#include "player/player.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/model_event.pb.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/rewards/chest_opened_dialog.h"

namespace Zedoza::Game {

// A battle with the advert banner in a window of 360 x 800. QT_SCALE_FACTOR makes that a phone's 1080 x 2400.
static void PhoneScreen(benchmark::State& state) {
    MeasuredGame game;
    // Done before the restart, so banner requests are no longer among the unanswered ones when the
    // game loads again.
    DesktopForm<DesktopAdMediation>().Unanswered.erase(AdKind::Banner);
    game.Window().resize(360, 800);
    game.Given([](Player& player) { player.ProgressWaves(18); });
    game.Game().Restart();
    // IsLoaded could still hold from before the restart, so the wait also asks that no restart is
    // pending and that the battle's button shows.
    game.WaitUntil([&] {
        game.Draw();  // a player sees the loading screen
        return game.Game().IsLoaded() && !game.Game().IsRestartWanted() && game.IsOnScreen("settingsButton");
    });
    std::vector<double> frames;
    for (auto _ : state) frames.push_back(Milliseconds([&] { game.Frame(); }));
    // Of 600 sorted frames this is the one at index 300. The slowest is given beside it, because a
    // median hides a single hitch.
    state.counters["ms"] = Median(frames);
    state.counters["slowest_ms"] = *std::ranges::max_element(frames);
    state.counters["resident_mb"] = ResidentMemory();
    if (const char* picture = std::getenv("PICTURE")) game.Window().grabWindow().save(picture);
}
BENCHMARK(PhoneScreen)->Iterations(600);

// In a second, while nobody touches them.
static void DrawingsLeftAlone(benchmark::State& state) {
    constexpr double Company = 8, Watched = 24;  // seconds
    const auto count = [&](MeasuredGame& game, const char* screen) {
        // These eight seconds aren't counted, which lets a screen's opening play out. After that,
        // 48 drawings in the 24 watched seconds give a figure of 2.
        game.Step(Company);
        state.counters[Text("screen:/", screen)] = game.CountDrawings(Watched) / Watched;
        if (const char* folder = std::getenv("PICTURE"))
            game.Window().grabWindow().save(ToQt(Text(folder, "/", screen, ".png")));
    };
    for (auto _ : state) {
        {
            // The inner block ends this game before the next one is made, so the two don't run
            // side by side.
            MeasuredGame game;
            game.PlaysTutorials = true;
            game.WaitForBattle();
            count(game, "lesson");
        }
        MeasuredGame game;
        game.Given([](Player& player) { player.ProgressWaves(18); });
        count(game, "battle");
        schema::ChestOpenedModelEvent opening;
        opening.set_chest_etid(
            game.ActivePlayer().GetEntityTemplateByNameThisIsExpensive("e_gold_chest")->entity_template_id());
        ChestOpenedDialog::Display(opening);
        count(game, "chest");
        game.PressBack();
        game.GoToVillage();
        count(game, "village");
    }
}
BENCHMARK(DrawingsLeftAlone)->Iterations(1);

// Processor time of the calling thread alone: sleeping adds nothing, and work on other threads
// doesn't show. With the basic render loop, drawing is on the main thread and counts.
static double MainThreadSeconds() {
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return used.tv_sec + used.tv_nsec / 1e9;
}

// By real time and at the game's own pace.
static void StillDialog(benchmark::State& state) {
    const auto play = [](int ms) {
        QEventLoop loop;
        QTimer::singleShot(ms, &loop, &QEventLoop::quit);
        loop.exec();
    };
    const QTemporaryDir home;
    // Declared before the application and so destroyed after it, since the application's callback
    // refers to it.
    Sandbox::BuiltInBackend sandbox;
    KeepAdvertsQuiet();
    GameApplication application(home.path().toStdString(), [&] { sandbox.Start(); });
    application.Window().show();
    while (!application.Game().IsLoaded()) play(100);
    play(3000);
    AlertDialog::Display("Still", "Nothing moves.");
    play(3000);
    for (auto _ : state) {
        constexpr int Seconds = 10;
        const double before = MainThreadSeconds();
        play(1000 * Seconds);
        // Half a second of work within the ten seconds gives 5 percent.
        state.counters["percent"] = 100 * (MainThreadSeconds() - before) / Seconds;
    }
}
BENCHMARK(StillDialog)->Iterations(1);

}
