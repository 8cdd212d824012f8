#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

#include "common/date_time.h"
#include "common/files/json.h"

namespace Zedoza::Sandbox {

class Accounts;
struct Behaviour;
struct Reply;

// Keeps blobs for each game account. Bytes travel through signed addresses, each good for one blob, one use
// and one day. What it borrows must outlive it.
class StorageService {
public:
    StorageService(std::filesystem::path folder, std::string host, Accounts& accounts,
                   const Behaviour& behaviour)
        : folder_(std::move(folder)), host_(std::move(host)), accounts_(accounts), behaviour_(behaviour) {}

    Json Answer(const std::string& action, const Json& request);

    Reply Read(const std::string& key) const;
    Reply Write(const std::string& key, const std::string& bytes);

    void Forget(std::int64_t gameAccountId);

private:
    enum class Use { Get, Post };
    struct Grant {
        std::filesystem::path blob;
        Use use;
        DateTime expires;
    };

    // Grants one wanted address.
    Json Sign(const Json& wanted, std::int64_t gameAccountId, DateTime expires);
    // The blob that the key opens for this use; null when it opens none.
    const std::filesystem::path* Open(const std::string& key, Use use) const;
    std::filesystem::path FolderOf(std::int64_t gameAccountId) const;

    std::filesystem::path folder_;
    std::string host_;
    Accounts& accounts_;
    const Behaviour& behaviour_;
    std::map<std::string, Grant> grants_;  // by the key in the signed address
};

}
