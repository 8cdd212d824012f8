#include "commands/saves/cloud_backup.h"

#include <QScopeGuard>

#include "commands/saves/save_state_manager.h"
#include "runtime/device/real_time.h"
#include "runtime/tasks/tasks.h"
#include "schema/services/storage.pb.h"

namespace Zedoza::Game {

constexpr double SecondsBetweenBackups = 300;

CloudBackup::CloudBackup(std::shared_ptr<ISaveStateManager> cloud, std::string saveName)
    : cloud_(std::move(cloud)), saveName_(std::move(saveName)) {}

void CloudBackup::Offer(std::string payload, bool isForced) {
    const double now = RealTime();
    if (!isForced && now < dueAt_) return;
    dueAt_ = now + SecondsBetweenBackups;
    next_ = std::move(payload);
    if (!isSending_) TaskExtensions::WrapErrors(Send(shared_from_this()));
}

QCoro::Task<bool> CloudBackup::MayOverwrite() {
    if (!heldAtStart_) co_return true;
    const SaveStateFetchResult held = co_await cloud_->Fetch(saveName_);
    const bool isKnown = held.successful || !held.unreadable.empty();
    if (isKnown && held.Bytes() == *heldAtStart_) co_return true;
    const bool isOurs = held.state && held.state->pay_load() == last_;
    if (isOurs) heldAtStart_.reset();
    co_return isOurs;
}

QCoro::Task<> CloudBackup::Send(std::shared_ptr<CloudBackup> self) {
    self->isSending_ = true;
    const auto done = qScopeGuard([&] { self->isSending_ = false; });
    while (!self->next_.empty()) {
        const std::string payload = std::exchange(self->next_, {});
        if (!co_await self->MayOverwrite()) co_return;
        self->last_ = payload;
        const bool isSaved = co_await self->cloud_->Save(self->saveName_, payload);
        if (isSaved && !self->hasArchived_)
            self->hasArchived_ = co_await self->cloud_->Archive(self->saveName_, payload);
    }
}

}
