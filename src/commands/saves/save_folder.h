#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace schema {
class Player;
}

namespace Zedoza::Game {

// The players' saves on this device. What can't be written is logged.
class SaveFolder {
public:
    explicit SaveFolder(const std::filesystem::path& dataFolder);

    std::string Read(std::int64_t playerId) const;  // empty without a save
    [[nodiscard]] bool Write(std::int64_t playerId, std::string_view bytes) const;
    bool SetActivePlayer(std::int64_t playerId) const;

    // Keeps a save that can't be read, or not whole, under a name of its own. Throws a FileError when that
    // fails: the original may be all that is left of a player. Answers whether it lay there already.
    bool PutAside(std::int64_t playerId, std::string_view origin, std::string_view bytes) const;
    std::vector<std::string> ReadPutAside(std::int64_t playerId) const;
    // Keeps a save whose place another one takes; of these, the last few. Throws a FileError as well.
    void KeepReplaced(std::int64_t playerId, std::string_view bytes) const;

    // Notes which version in the cloud has no more play in it than the save here, which this run has written.
    // It is told only to a save that still has as much: a device may lose its latest one.
    void NoteCloudVersion(std::string version, const schema::Player& record, const std::string& run) const;
    std::string FindCloudVersion(const schema::Player& record) const;  // empty for none

    // Makes the save of a player whose account is gone the save of the one who takes over.
    void HandOver(std::int64_t lostId, std::int64_t heirId) const;

private:
    std::string ReadFile(const std::string& fileName) const;
    bool TryWrite(const std::string& fileName, std::string_view bytes) const;

    std::filesystem::path folder_;
};

}
