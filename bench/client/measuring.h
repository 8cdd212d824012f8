#pragma once

#include <QFile>
#include <QTemporaryDir>
#include <algorithm>
#include <benchmark/benchmark.h>
#include <chrono>
#include <unistd.h>
#include <vector>

#include "common/texts/text.h"
#include "play/played_game.h"

namespace Zedoza::Game {

// The whole game on a new device, in the window that a player gets.
class MeasuredGame : private QTemporaryDir, public PlayedGame {
public:
    MeasuredGame() : PlayedGame(path().toStdString(), Closed{}) {
        Launch();
        Window().resize(GameWindow::DesignWidth / 2, GameWindow::DesignHeight / 2);
    }

    void Draw() {
        QExposeEvent exposed(QRect({}, Window().size()));
        QCoreApplication::sendEvent(&Window(), &exposed);
    }
    // From the step to the finished picture.
    void Frame() {
        Step();
        Draw();
    }
};

// In megabytes. With what is free but kept by the allocator.
inline double ResidentMemory() {
    QFile pages("/proc/self/statm");
    pages.open(QFile::ReadOnly);
    return pages.readAll().split(' ').at(1).toDouble() * getpagesize() / 1e6;
}

// By the clock on the wall.
double Milliseconds(const auto& work) {
    const auto begin = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
}

inline double Percentile(std::vector<double> values, std::size_t percent) {
    std::ranges::sort(values);
    return values.at(std::min(values.size() * percent / 100, values.size() - 1));
}

inline double Median(std::vector<double> values) { return Percentile(std::move(values), 50); }

}
