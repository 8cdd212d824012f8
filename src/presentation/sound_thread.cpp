#include "presentation/sound_thread.h"

#include <QCoreApplication>
#include <QThread>
#include <atomic>
#include <cstdlib>

namespace Zedoza::Game {

namespace {

constexpr int MostWaiting = 16;
constexpr unsigned long EndPatience = 500;  // ms

struct Worker {
    Worker();

    QThread thread;
    QObject place;  // lives there
    std::atomic<int> waiting = 0;
};

// Never destroyed, as its thread may never end.
Worker& Current() {
    static Worker& worker = *new Worker;
    return worker;
}

// The last that the application does. Should a sound server hold the thread, so would Qt's own end, which
// therefore is left out.
void End() {
    SoundThread::Post([] { QThread::currentThread()->quit(); });
    if (!Current().thread.wait(EndPatience)) std::_Exit(EXIT_FAILURE);
}

Worker::Worker() {
    place.moveToThread(&thread);
    thread.setObjectName("Sounds");
    thread.start();
    qAddPostRoutine(End);
}

}

void SoundThread::Post(std::function<void()> task) {
    Worker& worker = Current();
    ++worker.waiting;
    QMetaObject::invokeMethod(&worker.place, [&worker, task = std::move(task)] {
        task();
        --worker.waiting;
    });
}

bool SoundThread::IsBehind() { return Current().waiting >= MostWaiting; }

}
