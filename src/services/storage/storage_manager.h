#pragma once

#include <QCoroTask>
#include <memory>
#include <string>
#include <vector>

#include "services/storage/signed_urls.h"

namespace Zedoza {
class ITimeProvider;
}

namespace Zedoza::Services::Storage {

class SaveStateManager;

struct SingleSignedUrlResult : BaseResponse {
    StorageUrl storageUrl = {};
};

// The client of the storage service, for the player whose session it got.
class StorageManager {
public:
    explicit StorageManager(ServiceSession session);

    // False: no save can be reached.
    QCoro::Task<bool> InitializeSaveStateManager(std::shared_ptr<const ITimeProvider> timeProvider,
                                                 std::vector<std::string> saveNames);
    std::shared_ptr<Storage::SaveStateManager> SaveStateManager() const { return saveStateManager_; }

    QCoro::Task<SingleSignedUrlResult> GetSignedUrl(DesiredUrl url) const;

private:
    ServiceSession session_;
    std::shared_ptr<Storage::SaveStateManager> saveStateManager_;
};

}
