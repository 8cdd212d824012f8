/*
 * Writes, moves and lists files in a temporary folder and checks that a failed write keeps the old
 * contents. Failures are provoked in two ways: through the write behaviour that GameFile offers,
 * and through a real size limit set on the process. Both of these outlive a single call, so the
 * tests put them back before going on.
 */
#include "common/files/game_file.h"

#include <QTemporaryDir>
#include <csignal>
#include <gtest/gtest.h>
#include <sys/resource.h>

using namespace Zedoza;

namespace {

// The order of the members matters: folder is built from temporary and save from folder. The
// folder on disk is removed when temporary is destroyed.
struct GameFileTest : testing::Test {
    QTemporaryDir temporary;
    const std::filesystem::path folder = temporary.path().toStdString();
    const std::filesystem::path save = folder / "identity.json";
};

// An empty answer means that no FileError was thrown. Other exceptions pass through and fail the
// test.
std::string MessageOf(auto action) {
    try {
        action();
    } catch (const FileError& error) {
        return error.what();
    }
    return {};
}

}

TEST_F(GameFileTest, AFailedWriteLeavesTheOldFile) {
    // The length keeps the zero byte in the string: Z, o, two bytes for ë, the zero and the line
    // break make 6.
    const std::string contents("Zoë\0\n", 6);
    GameFile::WriteAllText(save, contents);
    EXPECT_EQ(GameFile::ReadAllText(save), contents);
    EXPECT_EQ(std::filesystem::status(save).permissions(), std::filesystem::perms(0600));

    // This default is shared by all writes that name no behaviour, so it must go back to Normal
    // before the next test.
    GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::OutOfDiskSpace;
    EXPECT_EQ(MessageOf([&] { GameFile::WriteAllText(save, "new"); }), "Disk full. Path " + save.string());
    GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::Normal;
    EXPECT_EQ(GameFile::ReadAllText(save), contents);

    GameFile::WriteAllText(save, "new", GameFile::WriteBehaviour::Empty);
    EXPECT_TRUE(exists(save));
    EXPECT_FALSE(GameFile::ExistsWithLength(save));
    EXPECT_EQ(FileUtils::GatherFiles(folder), std::vector{save});  // and nothing half-written beside it
}

TEST_F(GameFileTest, ADiskThatFillsUpLeavesTheOldFile) {
    GameFile::WriteAllText(save, "old");
    // The system then refuses whatever goes beyond, as it does on a full disk.
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // Exceeding the limit raises SIGXFSZ, which ends the process by default. When it is ignored,
    // the write fails with an error instead.
    const auto usualHandler = std::signal(SIGXFSZ, SIG_IGN);
    const rlimit tight{.rlim_cur = 4, .rlim_max = usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &tight);
    const std::string message = MessageOf([&] { GameFile::WriteAllText(save, "a longer text"); });
    // The limit holds for the whole process, so it is lifted before anything else is written.
    setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, usualHandler);

    EXPECT_NE(message, "");
    EXPECT_EQ(GameFile::ReadAllText(save), "old");
}

TEST_F(GameFileTest, NamesThePathOfWhatCannotBeDone) {
    const auto missing = folder / "missing" / "file";
    // The move has no source either, as save is not written here, yet its message must name the
    // target.
    for (const std::string& message : {MessageOf([&] { GameFile::WriteAllText(missing, ""); }),
                                       MessageOf([&] { GameFile::ReadAllText(missing); }),
                                       MessageOf([&] { GameFile::Move(save, missing); })}) {
        EXPECT_TRUE(message.ends_with(". Path " + missing.string())) << message;
    }
}

TEST_F(GameFileTest, MovesOntoAnExistingFile) {
    GameFile::WriteAllText(save, "old");
    GameFile::WriteAllText(folder / "probe", "new");
    GameFile::Move(folder / "probe", save);
    EXPECT_EQ(GameFile::ReadAllText(save), "new");
    // A file that is gone has length 0 rather than raising an error.
    EXPECT_EQ(GameFile::FileLength(folder / "probe"), 0u);
}

TEST_F(GameFileTest, GathersFilesFolderByFolder) {
    std::filesystem::create_directories(folder / "a/inner");
    for (const char* name : {"z", "x.meta", "x.META", "x.meta.json", ".meta", "a/b", "a/inner/c"}) {
        GameFile::WriteAllText(folder / name, "");
    }
    std::vector<std::string> names;
    for (const auto& file : FileUtils::GatherFiles(folder)) names.push_back(relative(file, folder).string());
    // "x.meta" and ".meta" are left out, while "x.META" and "x.meta.json" stay. Files of a folder
    // come before those of its subfolders, and capitals sort before small letters. With true, all
    // seven are listed.
    EXPECT_EQ(names, (std::vector<std::string>{"x.META", "x.meta.json", "z", "a/b", "a/inner/c"}));
    EXPECT_EQ(FileUtils::GatherFiles(folder, true).size(), 7u);
}
