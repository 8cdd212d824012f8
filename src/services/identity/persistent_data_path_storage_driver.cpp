/*
 * Keeps the identity as JSON in a main file and a spare one, and loads the spare only if the main
 * one is missing or can't be parsed. A file that can't be parsed is renamed, so the next load no
 * longer finds it. The methods for test identities copy raw text between the main file and a
 * folder of their own, and don't touch the spare.
 */
#include "services/identity/persistent_data_path_storage_driver.h"

#include <algorithm>

#include "common/files/game_file.h"
#include "common/texts/text.h"
#include "runtime/device/device_clock.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Services::Identity {

namespace fs = std::filesystem;

static const Logger log("Zedoza.Services.Identity.PersistentDataPathStorageDriver");

PersistentDataPathStorageDriver::PersistentDataPathStorageDriver(fs::path persistentDataFolder)
    : folder_(std::move(persistentDataFolder)),
      identityFile_(folder_ / "__identity.bin"),
      spareFile_(folder_ / "__identity_spare.bin"),
      testIdentitiesFolder_(folder_ / "TestIdentities") {}

// A file that can't be opened may well be sound: that error fails the start and replaces nobody.
static std::optional<LocalUserAccountState> Read(const fs::path& file) {
    if (!fs::exists(file)) {
        log.Info("No identity file existed");
        return {};
    }
    const std::string text = GameFile::ReadAllText(file);
    try {
        return LocalUserAccountState::Parse(text);
    } catch (const std::exception& error) {
        log.Error("Failed to parse identity file ", error.what());
    }
    // The time in the name keeps files put aside earlier, as in __identity_1700000000.unreadable.
    // The stem tells the main file from the spare.
    const auto now = DeviceClock::Current().UtcNow().UnixSeconds();
    GameFile::Move(file, file.parent_path() / Text(file.stem().string(), "_", now, ".unreadable"));
    return {};
}

std::optional<LocalUserAccountState> PersistentDataPathStorageDriver::LoadUserAccount() {
    const auto state = Read(identityFile_);
    // On a new installation both reads find nothing, so the log says twice that no file existed.
    return state ? state : Read(spareFile_);
}

void PersistentDataPathStorageDriver::SaveUserAccount(const LocalUserAccountState& state) {
    // Some full disks take a file and keep nothing of it.
    const fs::path probe = folder_ / "__identity_probe.bin";
    // The order protects the last good identity. A failure up to the check leaves the main and the
    // spare file as they were, and one while writing the spare comes when the main file is already
    // new.
    GameFile::WriteAllText(probe, state.Serialize());
    if (!GameFile::ExistsWithLength(probe)) {
        log.Error("Failed to write enough bytes when saving a player's identity - 0");
        throw FileError(Text("Disk full. Path ", probe.string()));
    }
    GameFile::Move(probe, identityFile_);
    GameFile::WriteAllText(spareFile_, state.Serialize());
}

void PersistentDataPathStorageDriver::DeleteLocalState() {
    // Both files have to go, since LoadUserAccount would bring the identity back from either.
    // Removing one that doesn't exist is no error.
    fs::remove(spareFile_);
    fs::remove(identityFile_);
}

void PersistentDataPathStorageDriver::BackupTestIdentityFile() const {
    const std::string identity = GameFile::ReadAllText(identityFile_);
    // Parsing serves only to find the name. The text is copied as it was read, so an identity that
    // can't be parsed is kept too, under UNKNOWN.
    std::string name = "UNKNOWN";
    try {
        name = Text(LocalUserAccountState::Parse(identity).activeUserAccount);
    } catch (const std::exception&) {  // worth keeping all the same
    }
    fs::create_directories(testIdentitiesFolder_);
    GameFile::WriteAllText(testIdentitiesFolder_ / Text("__identity_", name, ".bin"), identity);
}

void PersistentDataPathStorageDriver::RestoreTestIdentityFile(const fs::path& file) const {
    // The text isn't parsed here, and the spare file follows only with the next SaveUserAccount. A
    // state already loaded doesn't change.
    GameFile::WriteAllText(identityFile_, GameFile::ReadAllText(file));
}

std::vector<fs::path> PersistentDataPathStorageDriver::GetAllTestIdentities() const {
    if (!fs::exists(testIdentitiesFolder_)) return {};
    std::vector<fs::path> files = FileUtils::GatherFiles(testIdentitiesFolder_);
    std::ranges::sort(files, std::greater(), [](const fs::path& file) { return fs::last_write_time(file); });
    return files;
}

}
