#pragma once

#include <memory>
#include <string>

#include "common/date_time.h"

namespace schema {
class Player;
}

namespace Zedoza {
struct ApplicationVersion;
}

namespace Zedoza::Game {

// A player's record as saves hold it: enciphered JSON. Empty, and an error line, when it holds what JSON
// can't.
[[nodiscard]] std::string PackPlayer(const schema::Player& record);

// A save as it was found on the device or in the cloud.
struct SavedCopy {
    // No bytes stand for no save.
    SavedCopy(std::string bytes, const ApplicationVersion& running);
    SavedCopy& operator=(SavedCopy&&);
    ~SavedCopy();

    bool IsUnreadable() const { return !bytes.empty() && !record && !isFromNewerApplication; }
    bool HasMorePlayThan(const SavedCopy& other) const;  // both can be read

    std::string bytes;
    DateTime lastModified;
    bool isFromNewerApplication = false;     // only that one can read all of it
    std::unique_ptr<schema::Player> record;  // null when it can't be read
    std::string unknown;  // what this build has no name for and the record therefore lacks; empty for nothing

private:
    void ReadPlayer(const std::string& json);
};

}
