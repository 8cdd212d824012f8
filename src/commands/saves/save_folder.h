#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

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

    // Makes the save of a player whose account is gone the save of the one who takes over.
    void HandOver(std::int64_t lostId, std::int64_t heirId) const;

private:
    bool TryWrite(const std::string& fileName, std::string_view bytes) const;

    std::filesystem::path folder_;
};

}
