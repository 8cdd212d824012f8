#pragma once

#include <QCoroTask>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>

#include "commands/saves/save_state_manager.h"

namespace Zedoza::Game {

// Copies saves to the cloud: now and then, one at a time, and never an older one after a newer. Another
// device may save there, too, so nothing is overwritten that this one hasn't read.
class CloudBackup : public std::enable_shared_from_this<CloudBackup> {
public:
    // Told of a save that has appeared since the last reading. Takes over what would be lost with it, and may
    // offer a newer save for that; or answers false, and leaves it for the next start.
    using TakeOver = std::function<bool(const SaveStateFetchResult& other)>;

    CloudBackup(std::shared_ptr<ISaveStateManager> cloud, std::string saveName,
                const SaveStateFetchResult& held, TakeOver takeOver);

    // Hears the store's name for each save that it has taken.
    std::function<void(const std::string& version)> OnTaken = [](const std::string&) {};

    // Takes the save when the last one is old enough, or with force.
    void Offer(std::string payload, bool isForced);
    void Begin();     // to send. A start that waits for a slow line needs it for other things
    void Withdraw();  // what is not on its way yet; nothing more is sent
    double TakenAt() const { return takenAt_; }  // the last save, in seconds since start

private:
    static QCoro::Task<> Send(std::shared_ptr<CloudBackup> self);
    QCoro::Task<bool> Write(std::string payload);

    std::shared_ptr<ISaveStateManager> cloud_;
    std::string saveName_;
    TakeOver takeOver_;
    std::string next_;                  // what is to be sent
    std::optional<std::string> known_;  // what the cloud held when it was last read or written, unless unread
    std::string version_;               // of that; empty if the store gave none
    bool knowsVersions_ = true;         // the store, when it writes
    double dueAt_ = 0;                  // seconds since start
    double takenAt_ = std::numeric_limits<double>::lowest();
    bool hasBegun_ = false;
    bool isSending_ = false;
    bool isWithdrawn_ = false;
    bool hasArchived_ = false;  // the first save of a run is also kept as a dated copy
};

}
