/*
 * Runs the simulation manager against a temporary folder, a clock moved by hand and a cloud in
 * memory, to settle which save a player goes on with and what becomes of the others. Start makes a
 * manager for a device folder, initializes it and gives it its first update; Play adds purchases
 * and a suspend. Several folders that share one FakeCloud act as several devices of one player.
 * The tests change the cloud's flags between those calls, then read the outcome from the player's
 * record, the cloud's counters and the files.
 */
#include "commands/pipeline/local_simulation_manager.h"

#include <QTemporaryDir>
#include <algorithm>
#include <gtest/gtest.h>
#include <optional>

#include "commands/battle/tower_commands.h"
#include "commands/saves/save_state_manager.h"
#include "commands/saves/saved_copy.h"
#include "commands/social/event_reward_commands.h"
#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "common/files/save_cipher.h"
#include "content/templates/known_ets.h"
#include "player/model_events.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "player/sample_content.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/environment.h"
#include "runtime/configuration/settings.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/tasks/await.h"
#include "schema/player/player.pb.h"
#include "schema/services/storage.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

constexpr std::int64_t PlayerId = 7;

// Acts as the remote store. Its flags can change between calls, so a single run can meet a store
// that fails, recovers, or writes without saying so.
struct FakeCloud : ISaveStateManager {
    std::shared_ptr<schema::storage::SaveState> state;
    bool isReachable = true, takesSaves = true, findsNothing = false, givesVersions = true;
    bool losesReplies = false;  // after it has written
    int saves = 0, archives = 0, downloads = 0;
    std::vector<std::string> putAside;

    std::string Version() const {
        return state ? HashUtils::CreateMD5OfBytes(state->SerializeAsString()) : NothingSaved;
    }
    QCoro::Task<SaveStateFetchResult> Fetch(std::string, std::string knownVersion) override {
        // An unreachable store and one that finds nothing answer differently: the first is not
        // successful, the second succeeds without a state. A start fails on the first and goes on
        // after the second.
        SaveStateFetchResult result{.state = findsNothing ? nullptr : state, .successful = isReachable};
        result.version = !result.state ? NothingSaved : givesVersions ? Version() : "";
        // With givesVersions off the version is empty and no known version can match it, so the
        // whole state is sent and counted as a download each time.
        result.isUnchanged =
            isReachable && result.state && !knownVersion.empty() && knownVersion == result.version;
        if (result.isUnchanged) result.state = nullptr;
        else ++downloads;
        co_return result;
    }
    QCoro::Task<SaveStateWriteResult> Save(std::string, std::string payload, std::string replaced) override {
        if (!takesSaves) co_return {};
        // Compares with the state that is really there, even while findsNothing hides it from
        // Fetch. A writer who names another version is refused; one who names none overwrites the
        // state.
        if (givesVersions && !replaced.empty() && replaced != Version())
            co_return {SaveStateWriteResult::Overtaken};
        ++saves;
        // A fresh object for each save leaves those that a test has kept as they were, and lets it
        // tell by the pointer alone whether anything was written.
        state = std::make_shared<schema::storage::SaveState>();
        state->set_application_version("1.5.000");
        *state->mutable_last_modified() = ToTimestamp(GameTime::Now());
        state->set_pay_load(payload);
        if (losesReplies) co_return {};
        co_return {SaveStateWriteResult::Saved, givesVersions ? Version() : ""};
    }
    QCoro::Task<bool> Archive(std::string, std::string) override {
        ++archives;
        co_return true;
    }
    QCoro::Task<bool> PutAside(std::string, std::string bytes) override {
        if (takesSaves) putAside.push_back(bytes);
        co_return takesSaves;
    }
};

struct LocalSimulationManagerTest : testing::Test {
    LocalSimulationManagerTest() {
        Environment::Current = std::make_shared<Environment>("version=1.5.0", "prod");
    }
    ~LocalSimulationManagerTest() override { Environment::Current = nullptr; }

    std::filesystem::path Folder() const { return folder.path().toStdString(); }
    std::filesystem::path SaveFile() const { return Folder() / "SaveData-11" / "7.bytes"; }

    SimulationInitializationResult Start() { return Start(Folder()); }
    SimulationInitializationResult Start(const std::filesystem::path& device) {
        // Drops the fixture's manager without suspending it first. A test that wants to go on with
        // the old one must keep its own pointer.
        simulation = std::make_shared<LocalSimulationManager>(game.content, device);
        const SimulationInitializationResult result =
            Await(simulation->Init(PlayerId, "1.5.000", cloud, false));
        if (result.successful) simulation->Update();  // the game has loaded
        return result;
    }
    // Starts on the device, plays a while, and ends in order. Answers how many towers there are then.
    int Play(const std::filesystem::path& device, int newTowers) {
        const auto player = Start(device).playerState;
        for (int i = 0; i < newTowers; ++i) {
            simulation->Enqueue(BuyTowerCommand::Create());
            game.clock.Advance(10);
        }
        simulation->Suspend();
        game.clock.Advance(10);
        return player->Record().tower_states_size();
    }
    int CountFiles(std::string_view extension) const {
        return static_cast<int>(std::ranges::count(FileUtils::GatherFiles(Folder()), extension,
                                                   [](const auto& file) { return file.extension(); }));
    }

    SampleGame game;
    QTemporaryDir folder;
    std::shared_ptr<FakeCloud> cloud = std::make_shared<FakeCloud>();
    std::shared_ptr<LocalSimulationManager> simulation;
};

// Raises a counter by one, so that 1 shows a gift paid once, 0 a lost one and 2 one paid twice.
GrantList Gift() {
    GrantList gift;
    gift.Add()->set_grant_type(schema::CounterGrant);
    gift[0].set_grant_subject("gifts");
    gift[0].set_grant_amount(1);
    return gift;
}

// A save as a table row tells it.
struct Copy {
    enum Kind { None, Good, Damaged, Foreign, Newer } kind;
    int day = 1;      // on which it was written
    int version = 0;  // how many saves came before it
    int daysInTransit = 0;
};

// Takes the record as JSON text, so a test can use names that the schema doesn't know, and choose
// the passphrase.
std::string MakeSaveOf(const std::string& json, const std::string& passphrase) {
    schema::storage::SaveState state;
    state.set_application_version("1.4.000");
    state.set_pay_load(CryptUtil(passphrase, Settings::Current().saveCipherSalt).Encrypt(json));
    return state.SerializeAsString();
}

// The origin goes into the attribution label, by which a test recognizes the copy that the player
// came from. A damaged copy and one of a newer application have the same unreadable payload; the
// application version tells them apart.
std::optional<schema::storage::SaveState> MakeSave(Copy copy, const std::string& origin) {
    if (copy.kind == Copy::None) return {};
    schema::Player record;
    record.set_id(copy.kind == Copy::Foreign ? 8 : PlayerId);
    record.set_cur_stage_etid(KnownETs::FirstStageEtid);
    record.set_adjust_attribution_label(origin);
    record.set_save_version(copy.version);
    // The record carries the time of writing, the wrapper the time of arrival. Day 1 with 2 days
    // in transit gives days 1 and 3.
    const DateTime written = DateTime() + std::chrono::days(800'000 + copy.day);
    *record.mutable_last_save_date() = ToTimestamp(written);
    schema::storage::SaveState state;
    // Versions compare by number: 1.10 is newer than the running 1.5, though as text it would sort
    // before it.
    state.set_application_version(copy.kind == Copy::Newer ? "1.10.000" : "1.4.000");
    *state.mutable_last_modified() = ToTimestamp(written + std::chrono::days(copy.daysInTransit));
    state.set_pay_load(copy.kind == Copy::Good || copy.kind == Copy::Foreign ? PackPlayer(record)
                                                                             : "not a save");
    return state;
}

}

// The count of saves outranks the date: count 9 on day 1 beats count 5 on day 2. With equal counts
// the later date wins, and with equal dates too the cloud's copy. Arriving late doesn't help a
// save: count 5 from day 1 that arrived on day 3 loses to count 6 from day 2. A copy of a newer
// application stops the start, however old it is.
TEST_F(LocalSimulationManagerTest, StartsWithTheNewestSaveThatReads) {
    using enum Copy::Kind;
    struct Case {
        const char* name;
        Copy local, remote;
        const char* outcome;
        int putAside = 0;
        bool isBackedUp = true;
    };
    for (const Case& c :
         {Case{"first start", {None}, {None}, "new player"},
          Case{"newer here", {Good, 2}, {Good, 1}, "local"},
          Case{"newer in the cloud", {Good, 1}, {Good, 2}, "remote"},
          Case{"equally old", {Good, 1}, {Good, 1}, "remote"},
          Case{"saved again in the same moment", {Good, 1, 6}, {Good, 1, 5}, "local"},
          Case{"saved again before the upload began", {Good, 2, 6}, {Good, 1, 5, 2}, "local"},
          Case{"played longer here, but later elsewhere", {Good, 1, 9}, {Good, 2, 5}, "local"},
          Case{"new device", {None}, {Good, 1}, "remote"},
          Case{"never in the cloud", {Good, 1}, {None}, "local"},
          Case{"damaged here", {Damaged, 2}, {Good, 1}, "remote", 1},
          Case{"damaged in the cloud", {Good, 1}, {Damaged, 2}, "local", 1},
          Case{"damaged everywhere", {Damaged, 1}, {Damaged, 2}, "new player", 2, false},
          Case{"damaged and alone", {Damaged, 1}, {None}, "new player", 1},
          Case{"cloud of a newer application", {Good, 1}, {Newer, 2}, "upgrade required", 0, false},
          Case{"save of a newer application", {Newer, 2}, {Good, 1}, "upgrade required", 0, false},
          Case{"newer application long ago", {Good, 2}, {Newer, 1}, "upgrade required", 0, false},
          Case{"somebody else's", {Foreign, 1}, {None}, "Id Mismatch", 0, false}}) {
        SCOPED_TRACE(c.name);
        std::filesystem::remove_all(Folder() / "SaveData-11");
        std::filesystem::create_directories(Folder() / "SaveData-11");
        const auto local = MakeSave(c.local, "local");
        const std::string localBytes = local ? local->SerializeAsString() : "";
        if (local) GameFile::WriteAllText(SaveFile(), localBytes);
        cloud = std::make_shared<FakeCloud>();
        const auto remote = MakeSave(c.remote, "remote");
        if (remote) cloud->state = std::make_shared<schema::storage::SaveState>(*remote);

        // A cloud save that doesn't read fails the first start, and the next one goes on without
        // it. The outcome in the table is that of the second start.
        if (c.remote.kind == Damaged)
            EXPECT_EQ(Start().errorMessage, "Failed to fetch remote player data") << "it may come right";
        const SimulationInitializationResult result = Start();

        EXPECT_EQ(result.upgradeRequired      ? "upgrade required"
                  : !result.successful        ? result.errorMessage
                  : result.didCreateNewPlayer ? "new player"
                                              : result.playerState->Record().adjust_attribution_label(),
                  c.outcome);
        // The flag stands for a count: true expects exactly one upload and one archive, false
        // none. Damage on both sides gives false, as the new player mustn't replace what the cloud
        // still holds.
        EXPECT_EQ(cloud->saves, c.isBackedUp);
        EXPECT_EQ(cloud->archives, c.isBackedUp);
        EXPECT_EQ(CountFiles(".unreadable"), c.putAside);
        if (c.remote.kind == Damaged && c.isBackedUp)
            EXPECT_EQ(cloud->putAside, std::vector{remote->SerializeAsString()});
        if (!result.successful) EXPECT_EQ(GameFile::ReadAllText(SaveFile()), localBytes);
    }
}

// What the device holds needn't come again. But then it must really be there.
TEST_F(LocalSimulationManagerTest, FetchesOnlyWhatTheDeviceLacks) {
    std::string older;
    struct Case {
        const char* name;
        std::function<void()> happens;
        int towers, downloads;
    };
    for (const Case& c :
         {Case{"nothing", [] {}, 2, 0},
          Case{"play that the cloud missed",
               [&] {
                   cloud->takesSaves = false;
                   Play(Folder(), 1);
                   cloud->takesSaves = true;
               },
               3, 0},
          Case{"an upload whose reply was lost",
               [&] {
                   // The cloud has the third tower, but the device never learned the version, so
                   // it must fetch its own upload once.
                   cloud->losesReplies = true;
                   Play(Folder(), 1);
                   cloud->losesReplies = false;
               },
               3, 1},
          Case{"play on another device", [&] { Play(Folder() / "tablet", 1); }, 3, 1},
          Case{"the save is damaged", [&] { GameFile::WriteAllText(SaveFile(), "noise"); }, 2, 1},
          Case{"the save is lost", [&] { std::filesystem::remove(SaveFile()); }, 2, 1},
          Case{"the disk brings back an older one", [&] { GameFile::WriteAllText(SaveFile(), older); }, 2, 1},
          Case{"the disk refuses the last one",
               [&] {
                   // The third tower reaches the cloud alone. The device still has its file with
                   // two and mustn't pass for up to date.
                   Start();
                   GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::OutOfDiskSpace;
                   simulation->Enqueue(BuyTowerCommand::Create());
                   simulation->Suspend();
                   GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::Normal;
               },
               3, 1},
          Case{"the store gives no versions any more",
               [&] {
                   // Without versions nothing can be recognized as unchanged, which costs one
                   // fetch at the start and another before the upload.
                   cloud->givesVersions = false;
                   Play(Folder(), 0);
               },
               2, 2}}) {  // also before it writes
        SCOPED_TRACE(c.name);
        std::filesystem::remove_all(Folder() / "SaveData-11");
        std::filesystem::remove_all(Folder() / "tablet");
        cloud = std::make_shared<FakeCloud>();
        Play(Folder(), 1);
        older = GameFile::ReadAllText(SaveFile());
        Play(Folder(), 1);
        c.happens();
        cloud->downloads = 0;
        EXPECT_EQ(Start().playerState->Record().tower_states_size(), c.towers);
        EXPECT_EQ(cloud->downloads, c.downloads);
        simulation->Suspend();
        // A device without files shows what the cloud holds, so a start that skipped the download
        // must also have left the right save there.
        EXPECT_EQ(Start(Folder() / "new phone").playerState->Record().tower_states_size(), c.towers);
        std::filesystem::remove_all(Folder() / "new phone");
    }
}

// Initializing alone uploads nothing, even with a command waiting. The first update does it, or a
// suspend if the player leaves before any update. Start would already call Update, so the test
// initializes by hand.
TEST_F(LocalSimulationManagerTest, LeavesTheLineToTheStartUntilOneCanPlay) {
    simulation = std::make_shared<LocalSimulationManager>(game.content, Folder());
    Await(simulation->Init(PlayerId, "1.5.000", cloud, false));
    simulation->Enqueue(BuyTowerCommand::Create());
    EXPECT_EQ(cloud->saves, 0);
    simulation->Update();
    EXPECT_EQ(cloud->saves, 1);

    simulation = std::make_shared<LocalSimulationManager>(game.content, Folder());
    Await(simulation->Init(PlayerId, "1.5.000", cloud, false));
    simulation->Suspend();
    EXPECT_EQ(cloud->saves, 2) << "the player has left meanwhile";
}

// Play decides, not the time or the number of saves: the phone's 4 towers beat the tablet's 2,
// though the tablet wrote later and was suspended twenty times more.
TEST_F(LocalSimulationManagerTest, KeepsTheLongerPlayOfTwoDevices) {
    const std::filesystem::path phone = Folder() / "phone", tablet = Folder() / "tablet";
    EXPECT_EQ(Play(phone, 1), 1);
    EXPECT_EQ(Play(tablet, 0), 1);
    EXPECT_EQ(CountFiles(".replaced"), 0);

    cloud->takesSaves = false;
    EXPECT_EQ(Play(phone, 3), 4);
    cloud->takesSaves = true;
    EXPECT_EQ(Play(tablet, 1), 2) << "later, but shorter";
    for (int saves = 0; saves < 20; ++saves) simulation->Suspend();  // it is left open all day

    EXPECT_EQ(Play(phone, 0), 4);
    EXPECT_EQ(CountFiles(".replaced"), 1) << "the tablet's";
    EXPECT_EQ(Play(tablet, 0), 4);
    EXPECT_EQ(CountFiles(".replaced"), 1) << "the phone's save stands for the tablet's";
}

TEST_F(LocalSimulationManagerTest, PrefersWavesThatWereWonToADeviceThatWasLeftOpen) {
    const std::filesystem::path phone = Folder() / "phone", tablet = Folder() / "tablet";
    Play(phone, 1);
    Play(tablet, 0);
    cloud->takesSaves = false;
    // The record is changed directly, without a command, so the completed waves are what sets the
    // phone's save apart.
    Start(phone).playerState->Record().set_waves_completed_all_time(2);
    simulation->Suspend();
    cloud->takesSaves = true;
    Start(tablet);
    for (int saves = 0; saves < 20; ++saves) simulation->Suspend();
    EXPECT_EQ(Start(phone).playerState->Record().waves_completed_all_time(), 2);
}

TEST_F(LocalSimulationManagerTest, PutsNoNewPlayerInTheOldOnesPlace) {
    EXPECT_EQ(Play(Folder() / "old phone", 3), 3);
    // Keeps the good state while the cloud holds one that doesn't read. The first start refuses
    // it, and the play after that goes on with a new player who buys one tower.
    const auto sound = std::exchange(cloud->state, std::make_shared<schema::storage::SaveState>());
    cloud->state->set_pay_load("damaged");
    EXPECT_FALSE(Start().successful);
    EXPECT_EQ(Play(Folder(), 1), 1);
    cloud->state = sound;
    EXPECT_EQ(Play(Folder(), 0), 3);

    // The same in the midst of a run.
    EXPECT_EQ(Play(Folder() / "old phone", 1), 4);
    const auto later = std::exchange(cloud->state, std::make_shared<schema::storage::SaveState>());
    cloud->state->set_pay_load("no save");
    Start();
    // The first start fails on the unreadable state, the second goes on with the device's own save
    // of three towers. The good state then returns while that run is still open.
    Start();
    cloud->state = later;
    simulation->Suspend();
    EXPECT_TRUE(cloud->state == later);

    // Unless somebody wants it so.
    Start();
    // The cloud can't take the reset, so it still holds the save with four towers. The next start
    // must go on with the emptied player all the same.
    cloud->takesSaves = false;
    Await(simulation->Reset());
    EXPECT_EQ(Play(Folder(), 0), 0);
}

TEST_F(LocalSimulationManagerTest, PaysTheSaveThatIsKeptWhatTheOtherHad) {
    const std::filesystem::path phone = Folder() / "phone", tablet = Folder() / "tablet";
    Play(tablet, 1);
    Start(tablet);
    const auto awake = simulation;
    Start(phone);
    // This command is urgent and saves at once, so the gift is in the cloud before the tablet
    // saves again.
    simulation->Enqueue(MarkMOTDRewardedCommand::Create(5, Gift()));
    for (int towers = 2; towers <= 3; ++towers) {
        awake->Enqueue(BuyTowerCommand::Create());
        for (int pauses = 0; pauses < 3; ++pauses) {  // more play than the phone sees meanwhile
            game.clock.Advance(10);
            awake->Suspend();
        }
        // The tablet's line is kept both times, with 2 and then 3 towers, while the gift stays at
        // 1: it is carried over in the first round and not again in the second.
        EXPECT_EQ(Play(phone, 0), towers);
        EXPECT_EQ(Start(phone).playerState->GetCounterValue("gifts"), 1);
    }
}

// The phone lay in a drawer since, and the tablet's saves no longer name all runs that went into them.
TEST_F(LocalSimulationManagerTest, PaysWhatOneDeviceAloneHasHadHoweverLongAgo) {
    const std::filesystem::path phone = Folder() / "phone", tablet = Folder() / "tablet";
    Play(tablet, 1);
    cloud->takesSaves = false;
    Start(phone);
    simulation->Enqueue(MarkMOTDRewardedCommand::Create(5, Gift()));
    cloud->takesSaves = true;
    for (int starts = 0; starts < 150; ++starts) Play(tablet, 0);
    // The phone's start joins the gift to the save that is kept and uploads the result, which is
    // where the tablet gets it.
    EXPECT_EQ(Start(phone).playerState->GetCounterValue("gifts"), 1);
    EXPECT_EQ(Start(tablet).playerState->GetCounterValue("gifts"), 1);
    EXPECT_EQ(CountFiles(".replaced"), 1);
}

// The phone is wiped before any device has read its save at a start.
TEST_F(LocalSimulationManagerTest, PaysWhatAnotherDeviceHadBeforeItsSaveIsReplaced) {
    const GrantList cards = MakeResourceGrants(SampleContent::RareTowerCard, 3);
    const auto countCards = [&](const Player& player) {
        return player.GetResourceValue(SampleContent::RareTowerCard, game.Now(), false);
    };
    // Without versions the cloud refuses no outdated save, so the manager must look for the other
    // device's payment itself before it writes.
    for (const bool givesVersions : {true, false}) {
        SCOPED_TRACE(givesVersions ? "with versions" : "without versions");
        const std::filesystem::path device = Folder() / (givesVersions ? "1" : "2");
        cloud = std::make_shared<FakeCloud>();
        cloud->givesVersions = givesVersions;
        Play(device / "tablet", 1);
        const auto player = Start(device / "tablet").playerState;
        int told = 0;
        const Subscription listener =
            ResourceChangedModelEvent::Subscribe(*player, [&](const auto&) { ++told; });
        const auto awake = simulation;
        Start(device / "phone");
        simulation->Enqueue(MarkMOTDRewardedCommand::Create(5, cards));

        // The tablet takes over the phone's three cards and uploads them, but doesn't learn that
        // its save arrived. Its next upload meets that save and mustn't take the cards in it for
        // another payment: 3, not 6.
        cloud->losesReplies = true;
        awake->Suspend();
        EXPECT_EQ(countCards(*player), 3);
        EXPECT_EQ(told, 1);
        cloud->losesReplies = false;
        awake->Enqueue(BuyTowerCommand::Create());
        awake->Suspend();
        EXPECT_EQ(countCards(*player), 3);

        const auto found = Start(device / "new phone").playerState;
        EXPECT_EQ(countCards(*found), 3);
        EXPECT_EQ(found->Record().tower_states_size(), 2);
    }
}

// A store whose keys are wrong for a while answers as if nothing had ever been saved.
TEST_F(LocalSimulationManagerTest, LeavesASaveThatTheCloudHadOnlyMislaid) {
    const std::filesystem::path tablet = Folder() / "tablet";
    Play(Folder(), 1);
    Play(tablet, 3);
    for (const bool findsItDuringTheRun : {true, false})
        for (const auto& device : {Folder(), Folder() / "new phone"}) {
            cloud->findsNothing = true;
            Start(device);
            // The save turns up again either before the upload or not until the next start.
            cloud->findsNothing = !findsItDuringTheRun;
            simulation->Enqueue(BuyTowerCommand::Create());
            simulation->Suspend();
            cloud->findsNothing = false;
            EXPECT_EQ(Play(device, 0), 4);
            std::filesystem::remove_all(device / "SaveData-11");
        }
}

// A start that can't keep its new player fails instead of letting play begin that no file would
// hold. The write behaviour is global, so it is set back for the tests that follow.
TEST_F(LocalSimulationManagerTest, RefusesANewPlayerWhoCannotBeSaved) {
    GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::OutOfDiskSpace;
    EXPECT_EQ(Start().errorMessage, "Failed to save back new player state");
    GameFile::DefaultWriteBehaviour = GameFile::WriteBehaviour::Normal;
}

// A cloud that can't be reached isn't an empty one. A new player written here could later stand
// beside the real save.
TEST_F(LocalSimulationManagerTest, StartsOnlyOnceItKnowsWhatTheCloudHolds) {
    cloud->isReachable = false;
    EXPECT_EQ(Start().errorMessage, "Failed to fetch remote player data");
    EXPECT_FALSE(std::filesystem::exists(SaveFile()));
}

// Counted from the start, the purchase at 0 isn't in the file yet, the one at 10 writes both
// towers, and the one at 300 also brings the second upload. A suspend uploads without waiting,
// after only 10 more.
TEST_F(LocalSimulationManagerTest, SavesNowAndThenAndBeforeItEnds) {
    const auto buy = [&] { simulation->Enqueue(BuyTowerCommand::Create()); };
    const auto savedTowers = [&] {
        const SavedCopy copy(GameFile::ReadAllText(SaveFile()), {1, 5, 0});
        return copy.record->tower_states_size();
    };
    Start();
    EXPECT_EQ(GameFile::ReadAllText(Folder() / "SaveData-11" / "active_player.txt"), "7");

    buy();
    EXPECT_EQ(savedTowers(), 0);
    game.clock.Advance(10);
    buy();
    EXPECT_EQ(savedTowers(), 2);
    EXPECT_EQ(cloud->saves, 1);
    game.clock.Advance(290);
    buy();
    EXPECT_EQ(cloud->saves, 2);

    buy();
    game.clock.Advance(10);
    simulation->Update();
    EXPECT_EQ(savedTowers(), 4) << "without a further command";
    simulation->Suspend();
    EXPECT_EQ(cloud->saves, 3);
    EXPECT_EQ(cloud->archives, 1);

    simulation->PersistenceEnabled = false;
    Await(simulation->Reset());
    EXPECT_EQ(savedTowers(), 4);
    simulation->PersistenceEnabled = true;
    Await(simulation->Reset());
    EXPECT_EQ(savedTowers(), 0);
}

// A release may have renamed it.
TEST_F(LocalSimulationManagerTest, LosesOnlyWhatASaveCallsByAnUnknownName) {
    // The names "castle", "CastleGrant", "Sometimes" and "CastleRequirement" stand for unknown
    // ones, at various depths and as fields as well as enum values. What stands beside them must
    // survive.
    const std::string save = MakeSaveOf(R"({
        "id": "7", "curStageEtid": 1, "castle": {"towers": [1, 2]}, "wallet": {"3": 40},
        "dailyBonus": {"9": {"streak": 6, "randomCards": {
            "firstCard": {"grantType": "CastleGrant", "grantAmount": 5},
            "secondCard": {"grantType": "LootGrant", "height": 3, "loot": {"rolls": [{
                "rollType": "Sometimes", "outcomes": [{"weight": 2}]}]}},
            "missedCards": [{"requirements": [{"requirementType": "CastleRequirement", "checkAmount": 1}]}]
        }}}, "receipts": [{"payment": "AAAA", "castle": true}]
    })",
                                        Settings::Current().savePassphrase);
    ASSERT_TRUE(SaveFolder(Folder()).Write(PlayerId, save));
    // The first start reports the loss once and the second not at all. After both, the original
    // save is put aside exactly once, byte for byte.
    for (const int errors : {1, 0}) {
        const LogRecorder log;
        const schema::Player& record = Start().playerState->Record();
        EXPECT_EQ(record.wallet().at(3), 40);
        EXPECT_EQ(record.receipts(0).payment().size(), 3);
        const schema::DailyBonusState& bonus = record.daily_bonus().at(9);
        EXPECT_EQ(bonus.streak(), 6);
        EXPECT_EQ(bonus.random_cards().first_card().grant_amount(), 5);
        EXPECT_EQ(bonus.random_cards().second_card().loot().rolls(0).outcomes(0).weight(), 2);
        EXPECT_EQ(bonus.random_cards().missed_cards(0).requirements(0).check_amount(), 1);

        EXPECT_EQ(std::ranges::count(log.lines, LogLevel::Error, &LogRecorder::Line::level), errors);
        const std::vector<std::string> putAside = SaveFolder(Folder()).ReadPutAside(PlayerId);
        EXPECT_EQ(putAside, std::vector{save});
    }
}

TEST_F(LocalSimulationManagerTest, ReadsSavesAfterRequestsAreSignedWithAnotherText) {
    const Settings before = Settings::Current();
    // The save is encrypted once with the save passphrase and once with the text that also signs
    // requests, and both must open. After the first start it may no longer depend on the signing
    // text, as the second start runs with a different one.
    for (const std::string& passphrase :
         {before.savePassphrase, std::string("an operator's own signing text")}) {
        cloud = std::make_shared<FakeCloud>();
        ASSERT_TRUE(SaveFolder(Folder()).Write(PlayerId,
                                               MakeSaveOf(R"({"id": "7", "prestigeCount": 5})", passphrase)));
        Settings::Current().signingText = "an operator's own signing text";
        EXPECT_EQ(Start().playerState->Record().prestige_count(), 5) << passphrase;
        Settings::Current().signingText = "another, since that one leaked";
        EXPECT_EQ(Start().playerState->Record().prestige_count(), 5) << passphrase;
    }
    Settings::Current() = before;
}

TEST_F(LocalSimulationManagerTest, TakesBackASaveThatWasPutAsideForAWrongKey) {
    // The dates rank the copies: the one put aside is of day 2 and the cloud's of day 1, while day
    // 3 doesn't help the damaged file, which can't be read.
    const auto sound = MakeSave({Copy::Good, 2}, "put aside");
    SaveFolder(Folder()).PutAside(PlayerId, "device", sound->SerializeAsString());
    GameFile::WriteAllText(SaveFile(), MakeSave({Copy::Damaged, 3}, "")->SerializeAsString());
    cloud->state = std::make_shared<schema::storage::SaveState>(*MakeSave({Copy::Good, 1}, "remote"));
    EXPECT_EQ(Start().playerState->Record().adjust_attribution_label(), "put aside");
}

TEST_F(LocalSimulationManagerTest, HandsALostPlayersSaveToTheNewAccount) {
    const SaveFolder saves(Folder());
    ASSERT_TRUE(saves.Write(8, MakeSave({Copy::Foreign}, "lost")->SerializeAsString()));
    // The record was packed for player 8, and a start for player 7 refuses such a save as an Id
    // Mismatch. The handover must therefore do more than move the file.
    saves.HandOver(8, PlayerId);
    const auto heir = Start().playerState;
    ASSERT_TRUE(heir);
    EXPECT_EQ(heir->Record().adjust_attribution_label(), "lost");
}
