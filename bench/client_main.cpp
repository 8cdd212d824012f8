/*
 * Runs the registered client benchmarks inside one Qt application and turns an exception from them
 * into exit code 1.
 */
#include <QGuiApplication>
#include <benchmark/benchmark.h>
#include <iostream>

#include "presentation/sound_output.h"
#include "runtime/device/heap.h"

// Needs a display: xvfb-run gives one, where Mesa draws by software.
int main(int argc, char** argv) {
    Zedoza::PrepareHeap();
    // Set before the application exists, so that Qt finds both when it sets up its windows and
    // input.
    qputenv("QSG_RENDER_LOOP", "basic");
    qputenv("QML_NO_TOUCH_COMPRESSION", "1");
    Zedoza::Game::SoundOutput::Prepare();
    const QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    try {
        benchmark::RunSpecifiedBenchmarks();
    } catch (const std::exception& error) {
        std::cerr << error.what() << std::endl;
        return 1;
    }
}
