#include <QGuiApplication>
#include <benchmark/benchmark.h>

// Needs a display: xvfb-run gives one, where Mesa draws by software.
int main(int argc, char** argv) {
    qputenv("QSG_RENDER_LOOP", "basic");
    const QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
