/*
 * Keeps the saves as files in a folder named after the game data version, so each version reads
 * and writes only its own. Read and Write work on one file per player id, and SetActivePlayer
 * notes an id beside them. PutAside stores bytes that could not be used under another name.
 */
#include "commands/pipeline/save_folder.h"

#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "common/text.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LocalSimulationManager");

SaveFolder::SaveFolder(const std::filesystem::path& dataFolder)
    : folder_(dataFolder / Text("SaveData-", GameConstants::GameDataVersion)) {}

static std::string GetFileName(std::int64_t playerId) { return Text(playerId, ".bytes"); }

std::string SaveFolder::Read(std::int64_t playerId) const {
    const std::filesystem::path file = folder_ / GetFileName(playerId);
    // A missing file gives an empty string, so the caller sees no save rather than an exception.
    return GameFile::ExistsWithLength(file) ? GameFile::ReadAllText(file) : std::string();
}

bool SaveFolder::Write(std::int64_t playerId, std::string_view bytes) const {
    return TryWrite(GetFileName(playerId), bytes);
}

bool SaveFolder::SetActivePlayer(std::int64_t playerId) const {
    return TryWrite("active_player.txt", std::to_string(playerId));
}

bool SaveFolder::TryWrite(const std::string& fileName, std::string_view bytes) const {
    // File system errors derive from runtime_error, so they end here as a log line and false.
    try {
        std::filesystem::create_directories(folder_);
        GameFile::WriteAllText(folder_ / fileName, bytes);
        return true;
    } catch (const std::runtime_error& error) {
        log.Error("Failed to write ", fileName, ": ", error.what());
        return false;
    }
}

void SaveFolder::PutAside(std::int64_t playerId, std::string_view origin, std::string_view bytes) const {
    // Named by its contents, it neither replaces another one nor piles up at every start.
    const std::string name =
        Text(playerId, "-", origin, "-", HashUtils::CreateMD5OfBytes(bytes), ".unreadable");
    // Unlike TryWrite, this lets a failure through to the caller, and the log line below appears
    // only after the file was written.
    std::filesystem::create_directories(folder_);
    GameFile::WriteAllText(folder_ / name, bytes);
    log.Error("An unreadable save was put aside as ", name);
}

}
