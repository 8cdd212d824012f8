#include <QGuiApplication>
#include <QStandardPaths>

#include "core/game_application.h"

int main(int argc, char** argv) {
    qputenv("QSG_RENDER_LOOP", "basic");  // game and drawing share one thread
    QGuiApplication application(argc, argv);
    QGuiApplication::setApplicationName("gorvin-hollows");

    const QString data = QStandardPaths::writableLocation(QStandardPaths::AppLocalDataLocation);
    Zedoza::Game::GameApplication game(data.toStdString());
    game.Window().show();
    return QGuiApplication::exec();
}
