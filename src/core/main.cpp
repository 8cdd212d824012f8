#include <QGuiApplication>
#include <QScopeGuard>
#include <QSocketNotifier>
#include <QStandardPaths>
#include <csignal>
#include <sys/socket.h>
#include <unistd.h>

#include "core/game_application.h"
#include "platform/addresses/desktop_address_opener.h"
#include "runtime/game_constants.h"

#ifndef GORVIN_STORE_BUILD
#include "sandbox/built_in_backend.h"
#endif

using namespace Zedoza::Game;

// A signal's handler may do next to nothing, so it wakes the event loop, which quits.
static int quitSockets[2];

static void QuitOnSignals() {
    if (socketpair(AF_UNIX, SOCK_STREAM, 0, quitSockets) != 0) return;
    auto* notifier = new QSocketNotifier(quitSockets[1], QSocketNotifier::Read, qGuiApp);
    QObject::connect(notifier, &QSocketNotifier::activated, qGuiApp, &QGuiApplication::quit);
    for (const int signal : {SIGINT, SIGTERM})
        std::signal(signal, [](int) { (void)!write(quitSockets[0], "", 1); });
}

int main(int argc, char** argv) {
    qputenv("QSG_RENDER_LOOP", "basic");  // game and drawing share one thread
    QGuiApplication application(argc, argv);
    QGuiApplication::setApplicationName("gorvin-hollows");
    QuitOnSignals();
    DesktopForm<DesktopAddressOpener>().StartsApplications = true;
    const QScopeGuard endSdks(EndSdks);

    const QString data = QStandardPaths::writableLocation(QStandardPaths::AppLocalDataLocation);
#ifdef GORVIN_STORE_BUILD
    GameApplication game(data.toStdString());
#else
    GameConstants::SetDeveloperBuild(QGuiApplication::arguments().contains("--dev"));
    Zedoza::Sandbox::BuiltInBackend sandbox;
    GameApplication game(data.toStdString(), [&sandbox] { sandbox.Start(); });
#endif
    game.Window().show();
    return QGuiApplication::exec();
}
