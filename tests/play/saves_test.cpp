/*
 * Deletes, damages, swaps or blocks the copies of one player's save on the device and in the
 * cloud, then opens the game and counts towers to tell which copy it went on from. The fixture
 * begins with three towers in both places, so a fourth one marks a newer save. Where a file has to
 * stay as the test made it, the game is closed first, because closing saves as well. Starts that
 * are meant to fail end in a panic, whose button is the player's way on.
 */
#include <QTemporaryDir>
#include <algorithm>
#include <gtest/gtest.h>

#include "common/files/game_file.h"
#include "core/main_game.h"
#include "play/belongings.h"
#include "play/played_game.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "sandbox/cloud.h"
#include "schema/player/player.pb.h"
#include "schema/services/storage.pb.h"
#include "services/identity/user_account.h"

namespace Zedoza::Game {

namespace {

namespace fs = std::filesystem;

// A player with three towers, saved on the device and in the cloud.
class Saves : public testing::Test {
protected:
    Saves() : game(device) {
        for (int towers = 0; towers < 3; ++towers) BuyTower();
        BackUp();
    }
    // The behaviour is static and would reach into the next test. This body runs before the
    // members are destroyed, so the game already goes down with normal writes.
    ~Saves() override { GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::Normal; }

    void BuyTower() {
        game.TapBuyButton();
        game.Wait(1);
    }

    // For starts that are meant to fail, where Open would wait for a battle that doesn't come.
    void LaunchInVain() {
        game.Launch();
        game.WaitUntil([this] { return game.Game().IsPanicked(); });
    }

    void BackUp() {
        game.LeaveFor(1);
        game.WaitUntil([this] { return IsBackedUp(); });
    }
    // Compares the payloads alone, so a difference in the rest of the record doesn't matter. One
    // match among the cloud's saves is enough, as others may have been set aside there.
    bool IsBackedUp() {
        const std::string saved = ReadSave(DeviceFile()).pay_load();
        return std::ranges::any_of(Cloud(device).Saves(), [&](const std::string& bytes) {
            return ParseSave(bytes).pay_load() == saved;
        });
    }

    // The result of the parse is ignored, because the cloud may hold bytes that a test put there
    // and that are no save.
    static schema::storage::SaveState ParseSave(const std::string& bytes) {
        schema::storage::SaveState save;
        save.ParseFromString(bytes);
        return save;
    }
    static schema::storage::SaveState ReadSave(const fs::path& file) {
        return ParseSave(GameFile::ReadAllText(file));
    }
    fs::path DeviceFile() { return device / "SaveData-11" / Text(playerId, ".bytes"); }
    // Nothing in these tests removes the files set aside, so the count adds up within a test.
    int CountUnreadable() {
        return static_cast<int>(std::ranges::count(FileUtils::GatherFiles(device / "SaveData-11"),
                                                   ".unreadable",
                                                   [](const fs::path& file) { return file.extension(); }));
    }

    // The order of these members matters: device comes from folder, game runs in device, and
    // playerId is asked of the open game. In reverse, the game is gone before its folder is
    // deleted.
    const QTemporaryDir folder;
    const fs::path device = folder.path().toStdString();
    PlayedGame game;
    const std::int64_t playerId = game.ActivePlayer().Id();
};

}

TEST_F(Saves, SurviveTheLossOfOneCopy) {
    const std::string noise = "\xff\x01 no save at all";
    const fs::path saved = DeviceFile();
    struct Case {
        const char* name;
        std::function<void()> damage;
        int unreadable;
        bool isInTheCloud = false;
    };
    // The expected numbers add up over the cases: a deleted copy leaves nothing to set aside, the
    // cut one makes 1, the noise on the device 2 and the noise from the cloud 3.
    for (const Case& c :
         {Case{"device's copy deleted", [&] { fs::remove(saved); }, 0},
          Case{"device's copy cut", [&] { fs::resize_file(saved, fs::file_size(saved) / 2); }, 1},
          Case{"device's copy overwritten", [&] { GameFile::WriteAllText(saved, noise); }, 2},
          Case{"cloud's copy overwritten", [&] { Cloud(device).Overwrite(noise); }, 3, true}}) {
        SCOPED_TRACE(c.name);
        game.Close();
        c.damage();
        // Noise in the cloud isn't passed over in silence, though the device's copy is sound: the
        // game goes on from that copy once the player has pressed the button.
        if (c.isInTheCloud) {
            LaunchInVain();
            game.Tap("panicButton");
            game.WaitForBattle();
        } else {
            game.Open();
        }
        EXPECT_EQ(Towers(), 3);
        EXPECT_EQ(CountUnreadable(), c.unreadable);
        BackUp();
        // The bool counts as 1 or 0, so the noise must be in the cloud exactly once in the last
        // case and not at all before.
        EXPECT_EQ(std::ranges::count(Cloud(device).Saves(), noise), c.isInTheCloud)
            << "kept under another name";
    }
}

TEST_F(Saves, AreInTheCloudBeforeAPhoneCanStopTheGameThatIsLeft) {
    BuyTower();
    game.Leave();
    // Asked once, without waiting: the upload has to be finished when Leave returns.
    EXPECT_TRUE(IsBackedUp());
}

TEST_F(Saves, AreKeptForHelpWhenNoneCanBeRead) {
    game.Close();
    Cloud(device).Overwrite("cloud");
    GameFile::WriteAllText(DeviceFile(), "device");
    LaunchInVain();
    game.Tap("panicButton");
    game.WaitForBattle();
    EXPECT_EQ(Towers(), 0);
    // One from the device and one from the cloud.
    EXPECT_EQ(CountUnreadable(), 2);
    BuyTower();
    game.LeaveFor(1);
    game.Wait(1);
    // The fresh game has a tower by now and has been left once, yet it must not write over the
    // bytes in the cloud.
    for (const std::string& save : Cloud(device).Saves()) EXPECT_EQ(save, "cloud");
}

TEST_F(Saves, AreWaitedForWhileAPageStandsInTheirPlace) {
    game.Close();
    const std::string sound = GameFile::ReadAllText(DeviceFile());
    Cloud(device).Overwrite("<html>We'll be back soon</html>");
    fs::remove(DeviceFile());
    LaunchInVain();
    game.Close();
    // The second start must panic too: the first may not leave a fresh save on the device that
    // this one would take for the player's.
    LaunchInVain();
    game.Close();
    Cloud(device).Overwrite(sound);
    game.Open();
    EXPECT_EQ(Towers(), 3);
}

TEST_F(Saves, BelongToTheAccount) {
    game.Close();
    game.Launch({.clockAhead = std::chrono::days(40)});  // the login has expired
    game.WaitForBattle();
    EXPECT_EQ(Towers(), 3);
    BackUp();

    game.Close();
    // Without both identity files the device gets a new account, which must not see the towers
    // although the first account's save still lies in SaveData-11.
    GameFile::Move(device / "__identity.bin", device / "identity");
    fs::remove(device / "__identity_spare.bin");
    game.Open();
    EXPECT_EQ(Towers(), 0);

    game.Close();
    GameFile::Move(device / "identity", device / "__identity.bin");
    // With the device's saves gone, the three towers have to come from the cloud, by way of the
    // identity put back.
    fs::remove_all(device / "SaveData-11");
    game.Open();
    EXPECT_EQ(Towers(), 3);
}

TEST_F(Saves, GoWithThePlayerWhileTheServiceHasLostTheAccountAndBack) {
    const auto reopen = [&](std::initializer_list<Sandbox::Sql> changes) {
        game.Close();
        for (const auto& change : changes) Sandbox::Database(device / "sandbox/sandbox.db").Run(change);
        game.Open();
    };
    reopen({"UPDATE accounts SET sessionToken = 'lost ' || sessionToken",
            "UPDATE credentials SET credentialKey = 'lost ' || credentialKey"});
    EXPECT_NE(game.ActivePlayer().Id(), playerId);
    EXPECT_EQ(Towers(), 3);
    BuyTower();
    // 'lost ' has five characters, so the text from the sixth on is the old value: 'lost abc'
    // becomes 'abc'. The condition spares the account made in between, whose values have no such
    // prefix to lose.
    reopen({"UPDATE accounts SET sessionToken = substr(sessionToken, 6) WHERE AccountId = 1001",
            "UPDATE credentials SET credentialKey = substr(credentialKey, 6) WHERE AccountId = 1001"});
    EXPECT_EQ(game.ActivePlayer().Id(), playerId);
    EXPECT_EQ(Towers(), 4);
}

TEST_F(Saves, OfANewerVersionAskForTheUpdate) {
    game.Close();
    auto save = ReadSave(DeviceFile());
    save.set_application_version("9.0.000");
    // A minute later than the real save, so that the cloud's older copy isn't preferred to it.
    save.mutable_last_modified()->set_seconds(save.last_modified().seconds() + 60);
    GameFile::WriteAllText(DeviceFile(), save.SerializeAsString());
    game.Launch();
    game.WaitUntil([this] { return game.Game().IsPanicked(); });
    EXPECT_EQ(game.Read("panicButton"), "Get the update");
    // Byte for byte as before, so that the updated game still finds it.
    EXPECT_EQ(GameFile::ReadAllText(DeviceFile()), save.SerializeAsString());
}

TEST_F(Saves, ReachTheCloudWhenTheWindowCloses) {
    BuyTower();
    game.Close();
    // Removed after closing, so the fourth tower can't come from the device.
    fs::remove(DeviceFile());
    game.Open();
    EXPECT_EQ(Towers(), 4);
}

TEST_F(Saves, ReachTheCloudThoughTheBackendHasEndedTheSession) {
    Sandbox::Database backend(device / "sandbox/sandbox.db");
    // The game still holds the old token and learns of the change from its next requests. The
    // upload has to get through with a new session and a new signed address.
    backend.Run("UPDATE accounts SET sessionToken = 'a new one'");
    backend.Run("DELETE FROM signed_urls");
    BuyTower();
    BackUp();
    EXPECT_EQ(game.ActivePlayer().Id(), playerId);
    EXPECT_EQ(GameState::UserAccount->sessionToken, backend.String("SELECT sessionToken FROM accounts"))
        << "reports go by the new session";
}

TEST_F(Saves, ThatTheDeviceRefusesAreToldOfAndGoToTheCloud) {
    const fs::path saves = device / "SaveData-11";
    // With a file of that name in the way, no save can be written below it, neither in this run
    // nor after the game is opened again.
    fs::remove_all(saves);
    GameFile::WriteAllText(saves, "a file in the folder's place");
    game.TapBuyButton();
    for (const char* when : {"in the midst of a run", "from its start"}) {
        SCOPED_TRACE(when);
        game.WaitUntil([this] { return game.TopDialog() == "AlertDialog"; });
        EXPECT_TRUE(game.Shows("For now we keep it in the cloud"));
        game.Picture("SaveRefused");
        game.PressBack();
        game.LeaveFor(60);
        game.Step(2);
        EXPECT_EQ(game.TopDialog(), "") << "the cloud had no time to answer";
        game.Close();
        game.Open();
        EXPECT_EQ(Towers(), 4);
    }
}

// Neither a full device nor a store that refuses to write stops the battle, and the next good moment saves
// all.
TEST_F(Saves, WaitForBetterTimes) {
    GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::OutOfDiskSpace;
    game.SetBackend({.refusesWrites = true});
    BuyTower();
    game.LeaveFor(1);
    game.WaitUntil([this] { return game.TopDialog() == "AlertDialog"; });
    EXPECT_TRUE(game.Shows("Neither this device nor the cloud"));
    game.Picture("SaveLost");
    game.PressBack();
    game.Wait(10);
    EXPECT_FALSE(game.Game().IsPanicked());
    EXPECT_EQ(Towers(), 4);

    // The full device has to be named as the cause whether or not the backend is down as well.
    for (const bool isOwnBackendDown : {true, false}) {
        game.Close();
        game.Launch({.isDown = isOwnBackendDown});
        game.WaitUntil([this] { return game.Game().IsPanicked(); });
        EXPECT_EQ(game.Read("panicHeader"), "Type:No room left");
    }

    GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::Normal;
    game.Tap("panicButton");
    game.WaitForBattle();
    // The fourth tower was bought while neither place took a save, so it went with the run that
    // was closed.
    EXPECT_EQ(Towers(), 3);
    BuyTower();
    BackUp();
    fs::remove(DeviceFile());
    game.Close();
    game.Open();
    EXPECT_EQ(Towers(), 4);
}

}
