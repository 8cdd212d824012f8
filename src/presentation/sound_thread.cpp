#include "presentation/sound_thread.h"

#include <QCoreApplication>
#include <QThread>
#include <atomic>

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

// A thread that a sound server holds is left behind.
void End() {
    SoundThread::Post([] { QThread::currentThread()->quit(); });
    Current().thread.wait(EndPatience);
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
