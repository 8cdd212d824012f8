#pragma once

#include <QCoroTask>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "common/files/json.h"
#include "runtime/network/storage_url.h"
#include "services/transport/base_response.h"
#include "services/transport/service_session.h"

namespace Zedoza::Services::Storage {

struct StorageErrorCodes : CommonErrorCodes {
    enum : std::int32_t {
        UnknownSignedUrlInResponse = 2001,  // nobody asked for it
        MissingSignedUrl = 2002,
    };
};

// A blob that somebody wants to read or write.
struct DesiredUrl {
    SignedUrlAction action = SignedUrlAction::Get;
    std::string blobName;       // the kind of blob: "GameSave"
    std::string blobId;         // which of that kind; may be empty
    std::string subjectId;      // may be empty
    std::int64_t playerId = 0;  // whose blob; 0 for the player's own
    std::vector<std::pair<std::string, std::string>> metadata;
};

struct GetSignedUrlResult : BaseResponse {
    std::vector<StorageUrl> storageUrls = {};  // one for each wish, in the same order; empty on failure
    bool hasSessionEnded = false;              // the service wants a new login first
};

// Asks the storage service for the addresses of blobs.
QCoro::Task<GetSignedUrlResult> GetSignedUrls(ServiceSession session, std::vector<DesiredUrl> urls);

// Reads one address from a service's reply. Nothing for a record without an address that can be used.
[[nodiscard]] std::optional<StorageUrl> ParseStorageUrl(const Json& record, bool requireRequestId);

}
