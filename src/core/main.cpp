#include <QGuiApplication>
#include <QScopeGuard>
#include <QSocketNotifier>
#include <QStandardPaths>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <sys/socket.h>
#include <unistd.h>

#include "core/game_application.h"
#include "core/head_start.h"
#include "core/start_refused.h"
#include "platform/addresses/desktop_address_opener.h"
#include "platform/keyboard/ibus_echo.h"
#include "platform/links/desktop_deep_link_receiver.h"
#include "presentation/qml/qml_engine.h"
#include "presentation/sound_output.h"
#include "runtime/device/heap.h"
#include "runtime/game_constants.h"

#ifndef GORVIN_STORE_BUILD
#include <iostream>

#include "runtime/service_locator.h"
#include "sandbox/built_in_backend.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#endif

using namespace Zedoza::Game;

// A signal's handler may do next to nothing, so it wakes the event loop, which quits.
static int quitSockets[2];

static void QuitOnSignals() {
    if (socketpair(AF_UNIX, SOCK_STREAM, 0, quitSockets) != 0) return;
    auto* notifier = new QSocketNotifier(quitSockets[1], QSocketNotifier::Read, qGuiApp);
    QObject::connect(notifier, &QSocketNotifier::activated, qGuiApp, &QGuiApplication::quit);
    const auto quit = [](int) { (void)!write(quitSockets[0], "", 1); };
    std::signal(SIGINT, quit);
    std::signal(SIGTERM, quit);
    // The terminal is closed; under nohup the game outlives that.
    if (std::signal(SIGHUP, quit) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

#ifndef GORVIN_STORE_BUILD
// For whoever times the start from outside. Steps before the window shows anything don't count.
static void QuitOnceTheBattleSteps(GameWindow& window) {
    static bool hasShown = false;
    QObject::connect(&window, &QQuickWindow::frameSwapped, [] { hasShown = true; });
    window.OnFrame = [step = window.OnFrame](double frameTime) {
        step(frameTime);
        const auto battle =
            ServiceLocator::GameLoopManager ? ServiceLocator::GameLoopManager->State() : nullptr;
        if (!hasShown || !battle || battle->frameTime == 0) return;
        std::cout << "The battle steps" << std::endl;
        QGuiApplication::exit();
    };
}
#endif

static int Play(const std::filesystem::path& dataFolder) {
    HeadStart headStart;
#ifdef GORVIN_STORE_BUILD
    GameApplication game(dataFolder, [&] { headStart.Begin([] {}); });
#else
    GameConstants::SetDeveloperBuild(QGuiApplication::arguments().contains("--dev"));
    Zedoza::Sandbox::BuiltInBackend sandbox;
    GameApplication game(dataFolder, [&] { headStart.Begin([&] { sandbox.Start(); }); });
    if (QGuiApplication::arguments().contains("--time-start")) QuitOnceTheBattleSteps(game.Window());
#endif
    headStart.ShowOnceTheDriverIsLoaded(game.Window());
    return QGuiApplication::exec();
}

static int Run(int argc, char** argv) {
    Zedoza::PrepareHeap();
    // Before there is a thread that could read the environment meanwhile.
    qputenv("QSG_RENDER_LOOP", "basic");        // game and drawing share one thread
    qputenv("QT_OPENGL_NO_SANITY_CHECK", "1");  // so Qt need not try out whether a second one could draw
    PrepareQmlEngine();
    SoundOutput::Prepare();
    QGuiApplication application(argc, argv);
    QGuiApplication::setApplicationName("gorvin-hollows");
    IbusEcho ibusEcho;
    application.installEventFilter(&ibusEcho);
    QuitOnSignals();
    DesktopForm<DesktopAddressOpener>().StartsApplications = true;
    for (const QString& argument : QGuiApplication::arguments())
        DesktopForm<DesktopDeepLinkReceiver>().Receive(argument);
    const QScopeGuard endSdks(EndSdks);

    const QString data = QStandardPaths::writableLocation(QStandardPaths::AppLocalDataLocation);
    try {
        return Play(data.toStdString());
    } catch (const StartRefused& refusal) {
        refusal.TellPlayer();
        return 1;
    }
}

int main(int argc, char** argv) {
    const int exitCode = Run(argc, argv);
    // Without the libraries' farewells: a thread that a hanging sound server holds is still in one of them.
    std::fflush(nullptr);
    std::_Exit(exitCode);
}
