/*
 * Times programs from their launch to their first output. The game's first start is reported by
 * itself; later ones alternate with an empty window, whose median shows how much of the time any
 * Qt window needs here. All starts share one home folder, so each finds what earlier ones left
 * there.
 */
#include <QProcess>
#include <QTemporaryDir>

#include "client/measuring.h"
#include "common/files/game_file.h"
#include "common/texts/qt_text.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

// From the start of a process until it writes its first line.
static double TimeProgram(const std::filesystem::path& program, const QTemporaryDir& home) {
    constexpr int Patience = 30'000;  // ms
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert("XDG_DATA_HOME", home.path());
    QProcess process;
    process.setProcessEnvironment(environment);
    const double ms = Milliseconds([&] {
        process.start(ToQt(program.string()), {"--time-start"});
        // This also fails when the program ends without a word, and the error then carries the
        // last 300 bytes of its error output.
        if (!process.waitForReadyRead(Patience))
            throw std::runtime_error(Text(program.filename().string(), " didn't get there: ",
                                          process.readAllStandardError().right(300).toStdString()));
    });
    // Outside the measured time. Without it the process would be killed on leaving the function,
    // or still be busy during the next start.
    process.waitForFinished(Patience);
    return ms;
}

// The real program, with the content that an earlier start downloaded, in turns with an empty window.
static void Start(benchmark::State& state) {
    const QTemporaryDir home;
    const auto data = std::filesystem::path(home.path().toStdString()) / "gorvin-hollows";
    std::filesystem::create_directories(data);
    GameFile::WriteAllText(data / "preferences.json", R"({"desktop_consent": 1})");
    const auto game = ProgramFolder() / "../src/gorvin-hollows";
    state.counters["first_ms"] = TimeProgram(game, home);

    std::vector<double> starts, emptyStarts;
    for (auto _ : state) {
        emptyStarts.push_back(TimeProgram(ProgramFolder() / "empty_window", home));
        starts.push_back(TimeProgram(game, home));
    }
    state.counters["ms"] = Median(starts);
    state.counters["empty_ms"] = Median(emptyStarts);
}
// An odd number, so the median is the true middle: index 10 of 21.
BENCHMARK(Start)->Iterations(21);

}
