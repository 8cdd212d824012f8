#pragma once

#include <QCoroTask>
#include <memory>
#include <string>

namespace schema::storage {
class SaveState;
}

namespace Zedoza::Game {

struct SaveStateFetchResult {
    std::shared_ptr<const schema::storage::SaveState> state;  // null when nothing was ever saved
    bool successful = false;
    std::string unreadable = {};  // what came in place of a save, unless it is plain that it is none
    std::string version = {};     // the store's name for just this; empty if it gives none
    bool isUnchanged = false;     // still the version that the caller knows, which doesn't come again

    std::string Bytes() const;  // the save or what came in its place
};

struct SaveStateWriteResult {
    enum Outcome {
        Failed,
        Saved,
        Overtaken,       // the store holds another version than the one that was to be replaced
        KnowsNoVersions  // it can replace anything or nothing
    } outcome = Failed;
    std::string version = {};  // of what was written
};

// The version where nothing was ever saved.
constexpr char NothingSaved[] = "nothing";

// The saves in the cloud, by name. The storage service's client is one.
class ISaveStateManager {
public:
    virtual ~ISaveStateManager() = default;

    virtual QCoro::Task<SaveStateFetchResult> Fetch(std::string saveName, std::string knownVersion) = 0;
    // Writes only in place of the version that is named, if one is.
    [[nodiscard]] virtual QCoro::Task<SaveStateWriteResult> Save(std::string saveName, std::string payload,
                                                                 std::string replaced) = 0;
    virtual QCoro::Task<bool> Archive(std::string saveName,
                                      std::string payload) = 0;  // a copy dated by the day
    // Keeps what couldn't be read, byte by byte, under a name of its own.
    [[nodiscard]] virtual QCoro::Task<bool> PutAside(std::string saveName, std::string bytes) = 0;
};

}
