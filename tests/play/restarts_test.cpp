/*
 * Checks what is left of a run of the game that is ended by a restart in the midst of something,
 * by a long absence or by the kill of its process. Tower counts, log lines, session ids, weak
 * pointers and the save files serve as evidence. For the kill, the test starts its own executable
 * again and compares the time that the child last printed with that of its newest save.
 */
#include <QGuiApplication>
#include <QProcess>
#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <iostream>

#include "battle/screen/stage_complete_dialog.h"
#include "common/files/game_file.h"
#include "core/main_game.h"
#include "play/game_test.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "schema/services/storage.pb.h"
#include "simulation/state/game_loop_state.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

namespace {

// Files that can't be parsed are passed over. With none left the answer is 0, which lies so far
// before the time of a real move that the caller's comparison fails.
std::int64_t ReadLastSaveTime(const std::filesystem::path& device) {  // Unix seconds
    std::int64_t last = 0;
    for (const auto& file : FileUtils::GatherFiles(device / "SaveData-11")) {
        schema::storage::SaveState save;
        if (save.ParseFromString(GameFile::ReadAllText(file)))
            last = std::max(last, save.last_modified().seconds());
    }
    return last;
}

// Tells the game's time after each move.
[[noreturn]] void PlayUntilKilled(const std::filesystem::path& device) {
    PlayedGame game(device);
    // The first line comes before the first move. std::endl flushes each one, since the parent
    // waits for it and a kill would discard what is still buffered.
    for (Newcomer newcomer(game);; newcomer.Act())
        std::cout << "At " << GameTime::Now().UnixSeconds() << std::endl;
}

void ExpectNoErrors(const LogRecorder& log) {
    for (const auto& line : log.lines)
        EXPECT_TRUE(line.level < LogLevel::Error || line.message == EverydayError) << line.message;
}

}

TEST(Restarts, LeaveNothingBehindWhateverTheyInterrupt) {
    const QTemporaryDir folder;
    const LogRecorder log;
    PlayedGame game(folder.path().toStdString());
    game.TapBuyButton();
    game.Wait(1);

    // Each entry begins something and returns without waiting for its end, so that the restart
    // falls into the middle of it. The empty one is a plain restart.
    const std::function<void()> interrupted[] = {
        [] {},
        [&] {
            TaskExtensions::WrapErrors(StageCompleteDialog::Display());
            game.Step();
        },
        [&] {
            game.Tap("settingsButton");
            game.Step();
        },
        [] { TaskExtensions::WrapErrors(ServiceLocator::UI->LoadScene("GameScene")); },
        [&] { game.Carry(game.State().activeTowerInfos[0]->boardPosition, {0, 0}); },
    };
    for (const auto& begin : interrupted) {
        begin();
        game.Restart();
    }
    // Lifts the finger that the last entry's Carry has left down, now over the board of a later
    // run.
    game.Release({0, 0});
    game.WaitsForReplies = false;
    // Frames now go on while requests are under way, so each restart cuts off the one before it at
    // another depth, from 1 frame up to 40.
    for (const int frames : {1, 2, 5, 10, 20, 40}) {
        game.Game().Restart();
        for (int frame = 0; frame < frames; ++frame) game.Step();
    }
    game.Restart();
    EXPECT_EQ(game.ActivePlayer().Record().tower_states_size(), 1);
    ExpectNoErrors(log);
}

TEST_F(GameTest, NoServiceAndNoPlayerOutlivesItsRun) {
    Open();
    TapBuyButton();
    Wait(5);
    Tap("settingsButton");
    LeaveFor(1);
    // These are weak references, so the list itself keeps no service alive.
    const auto oldRun = FilledSlots::Services();
    const std::weak_ptr<Player> oldPlayer = GameState::Player;
    ASSERT_GT(oldRun.size(), 20);

    // The start that follows ends in a panic, so a service that lives on until a successor
    // replaces it would be found here.
    SetBackend({.maintenanceMessage = "No new run takes their places"});
    AllowError("No new run");
    Game().Restart();
    WaitFor("panicButton");

    EXPECT_TRUE(oldPlayer.expired());
    for (const auto& [name, service] : oldRun) EXPECT_TRUE(service.expired()) << name;
}

TEST(Restarts, FollowALongAbsenceAlone) {
    const QTemporaryDir folder;
    PlayedGame game(folder.path().toStdString());
    const std::string session = GameState::SessionId;
    // The border is 900 seconds, a quarter of an hour: 899 keep the session and 901 end it.
    game.LeaveFor(899);
    // These seconds pass with the game in front, so the short inactivity after them must not count
    // them as absence.
    game.Clock().Advance(1000);
    emit qGuiApp->applicationStateChanged(Qt::ApplicationInactive);  // a notification is read
    emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);
    game.Step();
    EXPECT_EQ(GameState::SessionId, session);

    game.LeaveFor(901);
    game.WaitForBattle();
    EXPECT_NE(GameState::SessionId, session);
}

TEST(Restarts, AfterAKillLoseSecondsOnly) {
    // The game to kill is this test in a process of its own.
    if (qEnvironmentVariableIsSet("PLAYED_FOLDER"))
        PlayUntilKilled(qEnvironmentVariable("PLAYED_FOLDER").toStdString());

    const QTemporaryDir folder;
    const LogRecorder log;
    // The rounds share one folder, so each starts from what the kill before it has left.
    for (const int moves : {0, 1, 20, 60}) {  // 0: while the game starts
        QProcess game;
        auto environment = QProcessEnvironment::systemEnvironment();
        environment.insert("PLAYED_FOLDER", folder.path());
        game.setProcessEnvironment(environment);
        game.start(QCoreApplication::applicationFilePath(),
                   {"--gtest_filter=Restarts.AfterAKillLoseSecondsOnly"});
        std::int64_t lastMove = 0;
        // The wait stands before the comparison, so the loop goes on to the output after the last
        // counted move. With 0 moves that is the child's first output, whatever it says.
        for (int move = 0; game.waitForReadyRead() && move < moves;)
            while (game.canReadLine())
                if (const QByteArray line = game.readLine().trimmed(); line.startsWith("At ")) {
                    lastMove = line.mid(3).toLongLong();
                    ++move;
                }
        game.kill();
        game.waitForFinished();
        // A save is due every ten seconds and made with the next command, at most a move later.
        if (moves > 0) EXPECT_LE(lastMove - ReadLastSaveTime(folder.path().toStdString()), 10 + 4);

        // A check in itself: the constructor has to reach a battle from the files that the kill
        // left behind.
        PlayedGame again(folder.path().toStdString());
    }
    ExpectNoErrors(log);
}

}
