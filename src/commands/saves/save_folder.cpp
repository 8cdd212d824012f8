/*
 * Keeps the players' saves as files in one folder, told apart by player id and extension. Saves
 * and cloud marks go through TryWrite, which turns a failure into false. PutAside, KeepReplaced
 * and HandOver let it through as an exception instead, so that nobody goes on as if a copy
 * existed. NoteCloudVersion and FindCloudVersion share the mark file, which ties a version in the
 * cloud to a run and its save count.
 */
#include "commands/saves/save_folder.h"

#include <algorithm>
#include <functional>

#include "commands/saves/save_lineage.h"
#include "commands/saves/saved_copy.h"
#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "common/texts/text.h"
#include "runtime/configuration/environment.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"
#include "schema/player/player.pb.h"
#include "schema/services/storage.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LocalSimulationManager");

// Each data version has a folder of its own, so raising it leaves earlier saves unseen here. The
// folder is created by the first write, not now.
SaveFolder::SaveFolder(const std::filesystem::path& dataFolder)
    : folder_(dataFolder / Text("SaveData-", GameConstants::GameDataVersion)) {}

// The dot belongs to it, as KeepReplaced compares it with path::extension(), which includes the
// dot.
constexpr std::string_view ReplacedExtension = ".replaced";

static std::string GetFileName(std::int64_t playerId) { return Text(playerId, ".bytes"); }

static std::string GetMarkName(std::int64_t playerId) { return Text(playerId, ".cloud"); }

std::string SaveFolder::Read(std::int64_t playerId) const { return ReadFile(GetFileName(playerId)); }

std::string SaveFolder::ReadFile(const std::string& fileName) const {
    const std::filesystem::path file = folder_ / fileName;
    return GameFile::ExistsWithLength(file) ? GameFile::ReadAllText(file) : std::string();
}

bool SaveFolder::Write(std::int64_t playerId, std::string_view bytes) const {
    return TryWrite(GetFileName(playerId), bytes);
}

bool SaveFolder::SetActivePlayer(std::int64_t playerId) const {
    return TryWrite("active_player.txt", std::to_string(playerId));
}

bool SaveFolder::TryWrite(const std::string& fileName, std::string_view bytes) const {
    // Errors of std::filesystem are runtime errors too, so a folder that can't be created also
    // ends in false.
    try {
        std::filesystem::create_directories(folder_);
        GameFile::WriteAllText(folder_ / fileName, bytes);
        return true;
    } catch (const std::runtime_error& error) {
        log.Error("Failed to write ", fileName, ": ", error.what());
        return false;
    }
}

bool SaveFolder::PutAside(std::int64_t playerId, std::string_view origin, std::string_view bytes) const {
    // Named by its contents, it neither replaces another one nor piles up at every start.
    const std::string name =
        Text(playerId, "-", origin, "-", HashUtils::CreateMD5OfBytes(bytes), ".unreadable");
    // Must be asked before the write, after which the file would be there in any case.
    const bool isKnown = GameFile::ExistsWithLength(folder_ / name);
    std::filesystem::create_directories(folder_);
    GameFile::WriteAllText(folder_ / name, bytes);
    log.Info("A save was put aside as ", name);
    return isKnown;
}

std::vector<std::string> SaveFolder::ReadPutAside(std::int64_t playerId) const {
    std::vector<std::string> saves;
    // The dash ends the id: without it, player 12 would also get the files of player 123.
    for (const std::filesystem::path& file : FileUtils::GatherFiles(folder_))
        if (file.extension() == ".unreadable" && file.filename().string().starts_with(Text(playerId, "-")))
            saves.push_back(GameFile::ReadAllText(file));
    return saves;
}

void SaveFolder::KeepReplaced(std::int64_t playerId, std::string_view bytes) const {
    constexpr std::size_t MostKept = 10;
    std::filesystem::create_directories(folder_);
    // Written before the old ones are cleared, so the new copy is among the latest and stays. The
    // same contents again only renew their file.
    GameFile::WriteAllText(
        folder_ / Text(playerId, "-", HashUtils::CreateMD5OfBytes(bytes), ReplacedExtension), bytes);

    std::vector<std::filesystem::path> kept = FileUtils::GatherFiles(folder_);
    // Filtered by extension alone, so the ten places are shared by all players in the folder.
    std::erase_if(kept, [](const auto& file) { return file.extension() != ReplacedExtension; });
    // Latest first, so the indices from MostKept on are the oldest: of 12 files, those at 10 and
    // 11 go.
    std::ranges::sort(kept, std::greater(), [](const auto& file) { return last_write_time(file); });
    for (std::size_t i = MostKept; i < kept.size(); ++i) std::filesystem::remove(kept[i]);
}

void SaveFolder::NoteCloudVersion(std::string version, const schema::Player& record,
                                  const std::string& run) const {
    schema::storage::CloudMark mark;
    mark.set_version(std::move(version));
    mark.set_run(run);
    mark.set_save_version(record.save_version());
    TryWrite(GetMarkName(record.id()), mark.SerializeAsString());
}

std::string SaveFolder::FindCloudVersion(const schema::Player& record) const {
    schema::storage::CloudMark mark;
    if (!mark.ParseFromString(ReadFile(GetMarkName(record.id())))) return {};
    const auto known = record.save_runs().find(mark.run());
    // If the mark names a run at save 7, a record that has this run at 9 gets the version. One
    // that has it at 5, or doesn't know the run, gets an empty answer, since the cloud may hold
    // play that it lacks.
    const bool isHeld = known != record.save_runs().end() && known->second >= mark.save_version();
    return isHeld ? mark.version() : std::string();
}

void SaveFolder::HandOver(std::int64_t lostId, std::int64_t heirId) const {
    const SavedCopy lost(Read(lostId), Environment::Current->AppVersion);
    // Without a readable record there is nothing to hand over. A save of a newer application stays
    // as it is, since packing it again here could drop fields that this one doesn't know.
    if (lostId == heirId || !lost.record || lost.isFromNewerApplication) return;
    // A service that lost its accounts gives their ids out again.
    const SavedCopy earlier(Read(heirId), Environment::Current->AppVersion);
    // The heir's earlier save is kept unless the lost one holds all of it; one that can't be read
    // is kept too. This has to come before its file is overwritten, and if it throws, that file is
    // untouched.
    if (!earlier.bytes.empty() && !(earlier.record && SaveLineage::Holds(*lost.record, *earlier.record)))
        KeepReplaced(heirId, earlier.bytes);

    lost.record->set_id(heirId);
    schema::storage::SaveState state;
    // The envelope is parsed again so that its date and application version carry over; only the
    // payload changes, for the new id inside it. The file of the lost player stays in place.
    state.ParseFromString(lost.bytes);
    state.set_pay_load(PackPlayer(*lost.record));
    GameFile::WriteAllText(folder_ / GetFileName(heirId), state.SerializeAsString());
}

}
