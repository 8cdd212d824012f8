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

    std::string Bytes() const;  // the save or what came in its place
};

// The saves in the cloud, by name. The storage service's client is one.
class ISaveStateManager {
public:
    virtual ~ISaveStateManager() = default;

    virtual QCoro::Task<SaveStateFetchResult> Fetch(std::string saveName) = 0;
    [[nodiscard]] virtual QCoro::Task<bool> Save(std::string saveName, std::string payload) = 0;
    virtual QCoro::Task<bool> Archive(std::string saveName,
                                      std::string payload) = 0;  // a copy dated by the day
};

}
