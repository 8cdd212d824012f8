#include <QGuiApplication>
#include <QSocketNotifier>
#include <QStandardPaths>
#include <csignal>

#include <sys/socket.h>
#include <unistd.h>

#include "core/game_application.h"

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

    const QString data = QStandardPaths::writableLocation(QStandardPaths::AppLocalDataLocation);
    Zedoza::Game::GameApplication game(data.toStdString());
    game.Window().show();
    return QGuiApplication::exec();
}
