/*
 * Hands out keyed addresses for the blobs of a game account, and serves the reads and writes made
 * through them. Answer checks the session and has Sign record a grant in grants_ for each wanted
 * address. Read and Write reach the disk only through Open, which looks the key up there. Grants
 * live in memory alone, so an address does not survive a restart, while the blobs stay on disk
 * until Forget removes them.
 */
#include "sandbox/storage_service.h"

#include <algorithm>
#include <optional>

#include "common/files/game_file.h"
#include "common/files/hash.h"
#include "sandbox/accounts.h"
#include "sandbox/behaviour.h"
#include "sandbox/reply.h"
#include "sandbox/secret.h"
#include "sandbox/write_file.h"

namespace Zedoza::Sandbox {

namespace fs = std::filesystem;
using namespace std::chrono_literals;

Json StorageService::Answer(const std::string& action, const Json& request) {
    if (action != "GenerateSignedUrl") return Failure(ErrorCode::UnreadableRequest);
    const Account* account = accounts_.FindByToken(request.at("UserSessionToken"));
    const DateTime now = behaviour_.Now();
    if (const auto refusal = CheckSession(account, now)) return Failure(*refusal);
    const auto gameAccount = std::ranges::find(
        account->gameAccounts, request.at("GameSessionToken").get<std::string>(), &GameAccount::sessionToken);
    if (gameAccount == account->gameAccounts.end()) return Failure(ErrorCode::InvalidSessionToken);

    // Only tidies the map: Open checks the expiry itself, so a grant that outstays its day here
    // opens nothing.
    std::erase_if(grants_, [&](const auto& entry) { return entry.second.expires <= now; });
    Json reply = Success();
    Json& urls = reply["Urls"] = Json::object();
    for (const Json& wanted : request.at("RequestedUrls")) {
        if (wanted.at("Action") != "Get" && wanted.at("Action") != "Post")
            return Failure(ErrorCode::UnreadableRequest);
        // The size before the insertion is the next name, so three wanted addresses are answered
        // under "0", "1" and "2".
        urls[std::to_string(urls.size())] = Sign(wanted, gameAccount->id, now + 24h);
    }
    return reply;
}

// The same name and ids give the same file, so a later Get address finds what a Post address
// wrote. They are hashed as a JSON array to keep their borders: "ab" and "c" differ from "a" and
// "bc".
Json StorageService::Sign(const Json& wanted, std::int64_t gameAccountId, DateTime expires) {
    Json url = {{"Action", wanted.at("Action")},
                {"UrlRequestId", wanted.at("UrlRequestId")},
                {"BlobName", wanted.at("BlobName")},
                {"BlobId", wanted.value("BlobId", "")},
                {"SubjectId", wanted.value("SubjectId", "")}};
    // The names come from outside, so they never become part of a path.
    const std::string file = HashUtils::SHA256(Json{url["BlobName"], url["BlobId"], url["SubjectId"]}.dump());
    const std::string key = NewSecret();
    grants_[key] = {FolderOf(gameAccountId) / file, url["Action"] == "Get" ? Use::Get : Use::Post, expires};
    url["FullUrl"] = "https://" + host_ + "/Blob?key=" + key;
    url["ExpiresOn"] = expires.UnixSeconds();
    return url;
}

// 403 is the client's sign that nothing was ever saved, so a key that opens nothing answers 401.
Reply StorageService::Read(const std::string& key) const {
    const fs::path* blob = Open(key, Use::Get);
    if (!blob) return {.status = 401};
    if (!fs::exists(*blob)) return {.status = 403};
    return {.body = GameFile::ReadAllText(*blob)};
}

Reply StorageService::Write(const std::string& key, const std::string& bytes) {
    const fs::path* blob = Open(key, Use::Post);
    if (!blob) return {.status = 401};
    if (behaviour_.refusesWrites) return {.status = 503};
    // Signing creates nothing on disk, so the first write has to make the account's folder.
    fs::create_directories(blob->parent_path());
    WriteFile(*blob, bytes);
    return {};
}

void StorageService::Forget(std::int64_t gameAccountId) {
    const fs::path folder = FolderOf(gameAccountId);
    // Drops the grants too, or an address handed out earlier could bring the folder back.
    std::erase_if(grants_, [&](const auto& entry) { return entry.second.blob.parent_path() == folder; });
    fs::remove_all(folder);
}

// The pointer leads into grants_ and holds only until that grant is erased.
const fs::path* StorageService::Open(const std::string& key, Use use) const {
    const auto grant = grants_.find(key);
    const bool isGood =
        grant != grants_.end() && grant->second.use == use && grant->second.expires > behaviour_.Now();
    return isGood ? &grant->second.blob : nullptr;
}

fs::path StorageService::FolderOf(std::int64_t gameAccountId) const {
    return folder_ / std::to_string(gameAccountId);
}

}
