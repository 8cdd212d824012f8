#include "commands/saves/cloud_backup.h"

#include <QScopeGuard>

#include "runtime/device/real_time.h"
#include "runtime/logging/logger.h"
#include "runtime/tasks/tasks.h"
#include "schema/services/storage.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LocalSimulationManager");

constexpr double SecondsBetweenBackups = 300;
constexpr int MostTries = 3;  // two devices that are awake may get in each other's way

// Without the envelope, whose date tells one upload of a save from the next.
static std::string ContentsOf(const SaveStateFetchResult& held) {
    return held.state ? held.state->pay_load() : held.unreadable;
}

CloudBackup::CloudBackup(std::shared_ptr<ISaveStateManager> cloud, std::string saveName,
                         const SaveStateFetchResult& held, TakeOver takeOver)
    : cloud_(std::move(cloud)),
      saveName_(std::move(saveName)),
      takeOver_(std::move(takeOver)),
      known_(held.isUnchanged ? std::nullopt : std::optional(ContentsOf(held))),
      version_(held.version) {}

void CloudBackup::Offer(std::string payload, bool isForced) {
    const double now = RealTime();
    if (isWithdrawn_ || (!isForced && now < dueAt_)) return;
    dueAt_ = now + SecondsBetweenBackups;
    next_ = std::move(payload);
    if (hasBegun_ && !isSending_) TaskExtensions::WrapErrors(Send(shared_from_this()));
}

void CloudBackup::Begin() {
    if (!std::exchange(hasBegun_, true)) TaskExtensions::WrapErrors(Send(shared_from_this()));
}

void CloudBackup::Withdraw() {
    isWithdrawn_ = true;
    next_.clear();
}

QCoro::Task<> CloudBackup::Send(std::shared_ptr<CloudBackup> self) {
    self->isSending_ = true;
    const auto done = qScopeGuard([&] { self->isSending_ = false; });
    while (!self->next_.empty()) {
        const std::string payload = std::exchange(self->next_, {});
        if (!co_await self->Write(payload)) continue;
        self->takenAt_ = RealTime();
        self->OnTaken(self->version_);
        if (!self->hasArchived_)
            self->hasArchived_ = co_await self->cloud_->Archive(self->saveName_, payload);
    }
}

QCoro::Task<bool> CloudBackup::Write(std::string payload) {
    // The store itself replaces no other version than the one that was read. Where it knows no versions, or
    // may have mislaid the save, we look before each write.
    bool mustRead = version_.empty() || version_ == NothingSaved || !knowsVersions_;
    bool wasRefused = false;
    for (int tries = 0; tries < MostTries; ++tries) {
        if (mustRead) {
            const SaveStateFetchResult held = co_await cloud_->Fetch(saveName_, {});
            const std::string contents = ContentsOf(held);
            if (!held.successful && contents.empty()) co_return false;
            if (contents == known_ && wasRefused) {
                if (held.version == NothingSaved) {
                    log.Error("The cloud holds a save that it doesn't find");
                    co_return false;
                }
                knowsVersions_ = false;  // on its way to us, say, it is given another name
            }
            if (contents != known_ && contents != payload && !takeOver_(held)) co_return false;
            known_ = contents;
            version_ = held.version;
            if (contents == payload) co_return true;  // it had arrived, and only the reply was lost
        }
        if (isWithdrawn_ || !next_.empty()) co_return false;  // a newer one goes in its place

        const SaveStateWriteResult written =
            co_await cloud_->Save(saveName_, payload, knowsVersions_ ? version_ : std::string());
        version_ = written.version;
        switch (written.outcome) {
            case SaveStateWriteResult::Failed: co_return false;  // for all we know, it may have arrived
            case SaveStateWriteResult::Saved: known_ = payload; co_return true;
            case SaveStateWriteResult::Overtaken: wasRefused = true; break;
            case SaveStateWriteResult::KnowsNoVersions: knowsVersions_ = false; break;
        }
        mustRead = true;
    }
    co_return false;
}

}
