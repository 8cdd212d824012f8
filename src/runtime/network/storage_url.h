#pragma once

#include <string>
#include <utility>
#include <vector>

#include "common/date_time.h"

namespace Zedoza::Services::Storage {

enum class SignedUrlAction { Get, Post };  // read with a GET, write with a PUT

// An address handed out by the storage service. Until it expires it is a credential for its blob.
struct StorageUrl {
    SignedUrlAction action = SignedUrlAction::Get;
    std::string blobName;
    std::string blobId;
    std::string subjectId;
    std::string fullUrl;
    DateTime expiresOn;
    std::string urlRequestId;
    std::vector<std::pair<std::string, std::string>> metaData;  // sent as headers
};

}

namespace Zedoza {

// An address as a log may hold it: signatures and tokens travel in its query.
inline std::string WithoutQuery(const std::string& url) { return url.substr(0, url.find('?')); }

}
