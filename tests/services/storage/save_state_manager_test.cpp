/*
 * These tests save and fetch a player's state through a test backend, from identifying the account
 * to reading the stored bytes. Start() does what a launch of the game does, so calling it again
 * stands for a restart on the same device, with the identity files deciding whose saves are found.
 * Two clocks matter: the game's own, which a test sets directly, and the backend's, which runs
 * ahead by a chosen span so that addresses and sessions expire.
 */
#include "services/storage/save_state_manager.h"

#include "common/files/game_file.h"
#include "runtime/clock/time_manager.h"
#include "runtime/logging/log_recorder.h"
#include "schema/services/storage.pb.h"
#include "services/backend_test.h"
#include "services/storage/storage_manager.h"

using namespace Zedoza;
using namespace Zedoza::Services;
using namespace std::chrono_literals;
using namespace std::string_literals;

namespace {

// Time moves only when a test sets it. It begins at the present in whole seconds.
struct Clock : ITimeProvider {
    DateTime now = DateTime::FromUnixSeconds(std::time(nullptr));
    DateTime GetGameTime() const override { return now; }
};

const std::string SaveName = "PlayerState-11";
// The s suffix gives the string its full length. Without it the text would end at the zero byte,
// and the test would not show that payloads may hold arbitrary bytes.
const std::string Player = "a player\0with any bytes\xff"s;

class CloudSaves : public BackendTest {
protected:
    // Identifies the player and reaches for the saves, as every start does.
    std::shared_ptr<Storage::SaveStateManager> Start() {
        accounts = StartClient();
        EXPECT_EQ(Await(accounts->Identify()).errorCode, 0);
        // The storage manager lives only inside this method. The save manager it hands out is
        // shared and goes on working after it is gone.
        Storage::StorageManager storage(accounts->Session());
        EXPECT_TRUE(Await(storage.InitializeSaveStateManager(clock, {SaveName})));
        return storage.SaveStateManager();
    }

    // Having no save is a success without a state, which is told apart here from a failed fetch.
    std::string Fetch(Storage::SaveStateManager& saves) const {
        const Game::SaveStateFetchResult result = Await(saves.Fetch(SaveName));
        EXPECT_TRUE(result.successful);
        return result.state ? result.state->pay_load() : "nothing saved";
    }
    static bool Save(Storage::SaveStateManager& saves, const std::string& payload) {
        return Await(saves.Save(SaveName, payload)).outcome == Game::SaveStateWriteResult::Saved;
    }

    std::shared_ptr<Clock> clock = std::make_shared<Clock>();
    std::unique_ptr<Identity::UserAccountManager> accounts;
};

}

TEST_F(CloudSaves, BelongToTheAccount) {
    const auto saves = Start();
    EXPECT_EQ(Fetch(*saves), "nothing saved");
    EXPECT_TRUE(Save(*saves, Player));
    // Archiving under another name must leave the save itself in place, as the next fetch shows.
    EXPECT_TRUE(Await(saves->Archive(SaveName, "another")));
    EXPECT_EQ(Fetch(*Start()), Player);

    // With both identity files removed, the next start makes a new account, which finds no save.
    // Writing the old identity back leads to the first account and its save again.
    const std::string identity = GameFile::ReadAllText(identityFile);
    std::filesystem::remove(identityFile);
    std::filesystem::remove(spareIdentityFile);
    EXPECT_EQ(Fetch(*Start()), "nothing saved");
    GameFile::WriteAllText(identityFile, identity);
    EXPECT_EQ(Fetch(*Start()), Player);
}

TEST_F(CloudSaves, CarryTheTimeAndTheVersion) {
    // An uneven number of ticks is added to a whole second, so a save time rounded to seconds
    // would fail the comparison.
    clock->now = clock->now + 1234567 * Ticks(1);
    const auto saves = Start();
    EXPECT_TRUE(Save(*saves, Player));
    const auto state = Await(saves->Fetch(SaveName)).state;
    EXPECT_EQ(state->application_version(), "1.0.000");
    // The stored time is split into seconds and nanoseconds. Both parts are needed to get back the
    // exact tick.
    EXPECT_EQ(DateTime::FromUnixSeconds(state->last_modified().seconds()) +
                  std::chrono::duration_cast<Ticks>(std::chrono::nanoseconds(state->last_modified().nanos())),
              clock->now);
}

TEST_F(CloudSaves, OutliveAnOutageAndTheirAddresses) {
    const auto saves = Start();
    Backend().SetBehaviour({.refusesWrites = true});
    // A refused write is reported as false and not kept for later: "lost" never reappears, and the
    // same manager can save again once the service accepts writes.
    EXPECT_FALSE(Save(*saves, "lost"));
    Backend().SetBehaviour({});
    EXPECT_TRUE(Save(*saves, "first"));

    // The service withdraws the addresses before the game expects it, then after.
    Backend().SetBehaviour({.clockAhead = 25h});
    EXPECT_TRUE(Save(*saves, "second"));

    Backend().SetBehaviour({.clockAhead = 50h});
    // The game's clock now moves along with the service's, so the game too can see that its
    // addresses have run out.
    clock->now = clock->now + 50h;
    EXPECT_EQ(Fetch(*saves), "second");
}

TEST_F(CloudSaves, ReplaceOnlyTheVersionThatWasRead) {
    using enum Game::SaveStateWriteResult::Outcome;
    const auto saves = Start();
    // Even the absence of a save has a version. Saving against it succeeds only as long as nothing
    // has been stored, so the second attempt with it is Overtaken.
    const std::string nothing = Await(saves->Fetch(SaveName)).version;
    const Game::SaveStateWriteResult first = Await(saves->Save(SaveName, "first", nothing));
    EXPECT_EQ(first.outcome, Saved);
    EXPECT_EQ(first.version, Await(saves->Fetch(SaveName)).version);
    EXPECT_EQ(Await(saves->Save(SaveName, "lost", nothing)).outcome, Overtaken);

    // A version is good for one replacement. "second" takes the place of first.version, after
    // which another save based on it is turned away and "second" remains.
    EXPECT_EQ(Await(saves->Save(SaveName, "second", first.version)).outcome, Saved);
    EXPECT_EQ(Await(saves->Save(SaveName, "lost", first.version)).outcome, Overtaken);
    EXPECT_EQ(Fetch(*saves), "second");
}

TEST_F(CloudSaves, ComeOnlyIfTheyAreNew) {
    const auto saves = Start();
    const std::string known = Await(saves->Save(SaveName, "first")).version;
    // Fetching with the version already known returns no state, only the note that it is
    // unchanged. The version is still filled in, so the next save can build on it.
    const Game::SaveStateFetchResult same = Await(saves->Fetch(SaveName, known));
    EXPECT_TRUE(same.successful && same.isUnchanged && !same.state);
    EXPECT_EQ(Await(saves->Save(SaveName, "second", same.version)).outcome,
              Game::SaveStateWriteResult::Saved);
    const Game::SaveStateFetchResult other = Await(saves->Fetch(SaveName, known));
    EXPECT_FALSE(other.isUnchanged);
    EXPECT_EQ(other.state->pay_load(), "second");
}

TEST_F(CloudSaves, OutliveTheSessionButGoToNoOtherPlayer) {
    // A second account with a directory of its own, so that its identity does not mix with the
    // first one's. It is identified now because its credentials are needed later.
    std::filesystem::create_directories(device / "another");
    Identity::UserAccountManager another(
        std::make_unique<Identity::PersistentDataPathStorageDriver>(device / "another"),
        Game::GameConstants::AppId, "1.0.000", "{}");
    Await(another.Identify());

    const auto saves = Start();
    // The save manager cannot renew a session by itself and calls back into the accounts for it.
    saves->RenewSession = [this] { return accounts->RenewSession(); };
    Backend().SetBehaviour({.clockAhead = 24h * 40});  // the addresses have expired as well
    EXPECT_TRUE(Save(*saves, Player));
    EXPECT_EQ(Fetch(*saves), Player);

    // As support does it for a new phone.
    const auto player = accounts->ActiveGameAccount();
    // From here on the first account's credentials belong to the other player. Once the service's
    // clock moves on to 80 days, a renewal would lead to that player, so the save must fail and
    // the active game account must stay as it was.
    accounts->ActiveAccount()->accountCredentials = another.ActiveAccount()->accountCredentials;
    Backend().SetBehaviour({.clockAhead = 24h * 80});
    EXPECT_FALSE(Save(*saves, Player));
    EXPECT_EQ(accounts->ActiveGameAccount(), player);
}

TEST_F(CloudSaves, AreTakenForNothingElse) {
    const auto saves = Start();
    Storage::StorageManager storage(accounts->Session());
    // A signed address for the very blob that holds the save lets the test put arbitrary content
    // there, past the save manager.
    const auto blob = Await(storage.GetSignedUrl(
        {.action = Storage::SignedUrlAction::Post, .blobName = "GameSave", .blobId = SaveName}));
    // A web page or a JSON error in place of a save is a failed fetch with nothing to hand on.
    // Other bytes that cannot be read also fail, but are returned in unreadable so that the caller
    // still has them.
    for (const auto& [reply, unreadable] :
         {std::pair("\n<!DOCTYPE html><p>Back soon", ""), std::pair(R"({"error": "maintenance"})", ""),
          std::pair("\xff\x01 damaged", "\xff\x01 damaged")}) {
        SCOPED_TRACE(reply);
        Await(Game::ServiceLocator::Requests->Execute(blob.storageUrl, reply));
        const Game::SaveStateFetchResult result = Await(saves->Fetch(SaveName));
        EXPECT_FALSE(result.successful);
        EXPECT_FALSE(result.state);
        EXPECT_EQ(result.unreadable, unreadable);
    }
}

TEST_F(CloudSaves, LeaveNoSecretsInTheLog) {
    LogRecorder log;
    std::vector<std::string> secrets{"key="};  // part of every signed address
    // Notes the secrets of each start, since a later one may be given other tokens. The whole log
    // is searched for all of them at the end.
    const auto start = [&] {
        const auto saves = Start();
        const auto account = accounts->ActiveAccount();
        secrets.push_back(account->accountCredentials.at(0).credentialKey);
        secrets.push_back(account->sessionToken);
        secrets.push_back(accounts->ActiveGameAccount()->sessionToken);
        return saves;
    };
    const auto saves = start();
    Backend().SetBehaviour({.refusesWrites = true});
    EXPECT_FALSE(Save(*saves, Player));
    Backend().SetBehaviour({.clockAhead = 24h * 40});
    // RenewSession is not set here, and 40 days on the fetch fails. The failures are wanted,
    // because they are logged too.
    EXPECT_FALSE(Await(saves->Fetch(SaveName)).successful);
    start();

    // An empty log would pass the search below without proving anything.
    EXPECT_FALSE(log.lines.empty());
    for (const auto& line : log.lines)
        for (const std::string& secret : secrets)
            EXPECT_EQ(line.message.find(secret), std::string::npos) << line.message;
}
