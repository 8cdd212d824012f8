/*
 * Holds the player's session and uses it to set up the save manager and to sign single addresses.
 */
#include "services/storage/storage_manager.h"

#include "services/storage/save_state_manager.h"

namespace Zedoza::Services::Storage {

StorageManager::StorageManager(ServiceSession session) : session_(std::move(session)) {}

QCoro::Task<bool> StorageManager::InitializeSaveStateManager(
    std::shared_ptr<const ITimeProvider> timeProvider, std::vector<std::string> saveNames) {
    // The save manager gets its own copy of the session, so a renewal there does not reach
    // session_ here.
    saveStateManager_ =
        std::make_shared<Storage::SaveStateManager>(session_, std::move(timeProvider), std::move(saveNames));
    // The manager stays in place even if this yields false.
    return saveStateManager_->RequestUrls();
}

QCoro::Task<SingleSignedUrlResult> StorageManager::GetSignedUrl(DesiredUrl url) const {
    GetSignedUrlResult result = co_await GetSignedUrls(session_, {std::move(url)});
    if (!result.successful) co_return SingleSignedUrlResult{result};
    // A success carries one address for each wish, so front() exists here.
    co_return SingleSignedUrlResult{result, std::move(result.storageUrls.front())};
}

}
