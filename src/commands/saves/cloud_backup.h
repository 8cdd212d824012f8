#pragma once

#include <QCoroTask>
#include <memory>
#include <optional>
#include <string>

namespace Zedoza::Game {

class ISaveStateManager;

// Copies saves to the cloud: now and then, one at a time, and never an older one after a newer.
class CloudBackup : public std::enable_shared_from_this<CloudBackup> {
public:
    CloudBackup(std::shared_ptr<ISaveStateManager> cloud, std::string saveName);

    // Takes the save when the last one is old enough, or with force.
    void Offer(std::string payload, bool isForced);
    // The cloud answered this, or nothing, in place of a save. Should it have one after all, that is left for
    // the next start.
    void OverwriteOnly(std::string heldAtStart) { heldAtStart_ = std::move(heldAtStart); }
    void Withdraw() { next_.clear(); }  // what is not on its way yet

private:
    static QCoro::Task<> Send(std::shared_ptr<CloudBackup> self);
    QCoro::Task<bool> MayOverwrite();

    std::shared_ptr<ISaveStateManager> cloud_;
    std::string saveName_;
    std::string next_;                        // what is to be sent
    std::string last_;                        // what was sent
    std::optional<std::string> heldAtStart_;  // if set, only this and our own saves may be overwritten
    double dueAt_ = 0;                        // seconds since start
    bool isSending_ = false;
    bool hasArchived_ = false;  // the first save of a run is also kept as a dated copy
};

}
