/*
 * Damages, hides and shares the data folder of a real game, and checks that the player survives.
 * The game is closed before its files are touched and opened again to see what it makes of them. A
 * second game on the same folder must be refused without changing anything there.
 */
#include <algorithm>
#include <random>

#include "common/files/game_file.h"
#include "core/main_game.h"
#include "core/start_refused.h"
#include "play/game_test.h"
#include "player/player.h"
#include "runtime/application.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace fs = std::filesystem;

using DataFolder = GameTest;

static std::string WhyRefused(const fs::path& folder) try {
    // Lives only until the return, so a start that succeeds is ended at once. Only a StartRefused
    // is turned into text; other exceptions go through to the test.
    const GameApplication another(folder);
    return "";
} catch (const StartRefused& refusal) {
    return refusal.what();
}

TEST_F(DataFolder, LosesNoProgressWhileOneCopySurvives) {
    AllowError("");
    Open();
    TapBuyButton();
    const fs::path folder = Application::DataFolder();
    const auto change = [](const fs::path& file, auto edit) {
        std::string bytes = GameFile::ReadAllText(file);
        edit(bytes);
        GameFile::WriteAllText(file, bytes);
    };
    const std::pair<const char*, std::function<void(const fs::path&)>> damages[] = {
        {"cut", [](const fs::path& file) { fs::resize_file(file, fs::file_size(file) * 3 / 4); }},
        {"emptied", [](const fs::path& file) { fs::resize_file(file, 0); }},
        {"scrambled",
         [&](const fs::path& file) {
             // The fixed seed gives the same disorder on each run. Length and bytes stay as they
             // were, so only a look at the content can tell the damage.
             change(file, [](auto& bytes) { std::ranges::shuffle(bytes, std::mt19937(1)); });
         }},
        {"missing", [](const fs::path& file) { fs::remove(file); }},
    };
    // Either all that the backend keeps, or all else; each time one of the identity's two copies.
    const auto isBackends = [&](const fs::path& file) {
        // The first part of the path below the folder decides: "sandbox/a/b" is the backend's,
        // however deep the file lies.
        return *file.lexically_relative(folder).begin() == "sandbox" ||
               file.filename() == "__identity_spare.bin";
    };
    // Nothing is put back between the eight rounds. The game must have made good the damaged side
    // from the other each time, or the rounds that hit the backend would find no sound copy left
    // on the device.
    for (const bool hitsBackend : {false, true})
        for (const auto& [name, damage] : damages) {
            SCOPED_TRACE(Text(hitsBackend ? "the backend's files " : "the device's files ", name));
            Close();
            for (const fs::path& file : FileUtils::GatherFiles(folder))
                if (isBackends(file) == hitsBackend) damage(file);
            Open();
            ASSERT_EQ(ActivePlayer().Record().tower_states_size(), 1);
        }
}

TEST_F(DataFolder, KeepsItsPlayerWhileTheIdentityCannotBeRead) {
    AllowError("");
    Open();
    const std::int64_t id = ActivePlayer().Id();
    Close();
    const fs::path identity = Application::DataFolder() / "__identity.bin";
    // Moved aside rather than deleted, so that it can return. With a folder in its place the
    // identity is there but unreadable, and the game must stop instead of starting a new player.
    fs::rename(identity, Application::DataFolder() / "sound");
    fs::create_directory(identity);  // not even root reads that
    Launch();
    WaitUntil([this] { return Game().IsPanicked(); });

    fs::remove(identity);
    fs::rename(Application::DataFolder() / "sound", identity);
    Restart();
    EXPECT_EQ(ActivePlayer().Id(), id);
}

TEST_F(DataFolder, ServesOneGameAtATime) {
    Open();
    const fs::path folder = Application::DataFolder();
    // Looks like a save that the first game is just writing, which a second one must not clear
    // away.
    const fs::path unfinished = folder / "SaveData-11/5001.bytes.unfinished";
    GameFile::WriteAllText(unfinished, "half a save");
    EXPECT_EQ(WhyRefused(folder), "Already running");
    // A folder can't be made below a plain file.
    EXPECT_EQ(WhyRefused(unfinished / "below a file"), "No data folder");
    EXPECT_TRUE(fs::exists(unfinished)) << "the second touches nothing";

    // Once the first game has closed, nobody is writing this any more, so the next start has to
    // remove it.
    const fs::path leftover = folder / "GameData.zip.unfinished";
    GameFile::WriteAllText(leftover, "half an archive");
    Close();
    Open();
    EXPECT_FALSE(fs::exists(leftover));
    EXPECT_EQ(fs::status(folder).permissions(), fs::perms::owner_all) << "it holds logs";
}

}
