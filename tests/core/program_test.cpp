/*
 * Runs the built program as a process of its own, waits for certain words in its output, and
 * checks that it ends in good order. Every start uses a temporary data folder, so the player's own
 * files are not touched. A test calls Start, then Says to reach a point of the start, and finally
 * EndsWell.
 */
#include <QProcess>
#include <QTemporaryDir>
#include <csignal>
#include <gtest/gtest.h>

#include "common/files/game_file.h"
#include "common/texts/qt_text.h"
#include "runtime/resources.h"

namespace Zedoza::Game {

// The real program, with all the threads of its start.
class ProgramTest : public testing::Test {
protected:
    static constexpr int Patience = 120'000;  // ms

    ProgramTest() {
        std::filesystem::create_directories(data);
        GameFile::WriteAllText(data / "preferences.json", R"({"desktop_consent": 1})");
        auto environment = QProcessEnvironment::systemEnvironment();
        // Leads the program to the temporary folder, where the preferences were written just
        // before.
        environment.insert("XDG_DATA_HOME", home.path());
        program.setProcessEnvironment(environment);
        program.setProcessChannelMode(QProcess::MergedChannels);
        // Runs in the child before the program is loaded. A signal that the parent ignores stays
        // ignored in the new program, so under nohup the SIGHUP case would have no effect without
        // this.
        program.setChildProcessModifier([] { std::signal(SIGHUP, SIG_DFL); });  // also under nohup
    }

    void Start(const QStringList& arguments) {
        // Otherwise Says could find the words of the previous start.
        output.clear();
        program.start(ToQt((ProgramFolder() / "../src/gorvin-hollows").string()), arguments);
    }

    // Reads on until the words appear. It gives up when the process ends or stays silent for the
    // whole of Patience, which limits each wait and not their sum.
    bool Says(const char* words) {
        while (!output.contains(words) && program.waitForReadyRead(Patience)) output += program.readAll();
        return output.contains(words);
    }

    // A process that a signal kills counts as crashed, so a normal exit with code 0 shows that the
    // program handled the signal itself.
    bool EndsWell() {
        program.waitForFinished(Patience);
        output += program.readAll();
        return program.state() == QProcess::NotRunning && program.exitStatus() == QProcess::NormalExit &&
               program.exitCode() == 0;
    }

    // Declared before data, whose path is made from it; the folder is deleted with the fixture.
    const QTemporaryDir home;
    const std::filesystem::path data = home.filePath("gorvin-hollows").toStdString();
    QProcess program;
    QByteArray output;
};

TEST_F(ProgramTest, QuitsAtAnyPointOfItsStartAndThenReachesTheBattle) {
    // Three points of the start, each with another signal that asks a program to end.
    for (const auto& [point, signal] :
         {std::pair("Init deep link manager", SIGTERM), std::pair("Beginning identify", SIGINT),
          std::pair("Load sequence completed", SIGHUP)}) {
        Start({"--dev"});
        ASSERT_TRUE(Says(point)) << output.data();
        kill(static_cast<pid_t>(program.processId()), signal);
        ASSERT_TRUE(EndsWell()) << point << "\n" << output.data();
    }
    // Gets no signal: after the interrupted starts in the same folder, the program has to reach
    // the battle and then end by itself.
    Start({"--time-start"});
    EXPECT_TRUE(Says("The battle steps") && EndsWell()) << output.data();
}

}
