/*
 * Keeps the list of callbacks that end the forms in use, and brings work to the game's thread
 * through Qt's event queue.
 */
#include "platform/sdk.h"

#include <QCoreApplication>
#include <QThread>
#include <vector>

namespace Zedoza::Game {

static std::vector<std::function<void()>> ends;

void AtEndOfSdks(std::function<void()> end) { ends.push_back(std::move(end)); }

void EndSdks() {
    while (!ends.empty()) {
        // Taken off the list before it runs, so an end that registers another one doesn't disturb
        // the loop, which runs the new one next.
        const auto end = std::move(ends.back());
        ends.pop_back();
        end();
    }
}

void OnGameThread(std::function<void()> happen) {
    QCoreApplication* const game = QCoreApplication::instance();
    if (!game || QThread::currentThread() == game->thread()) return happen();
    QMetaObject::invokeMethod(game, std::move(happen), Qt::QueuedConnection);
}

}
