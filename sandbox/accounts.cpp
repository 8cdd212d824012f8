/*
 * Keeps the sandbox's accounts in a vector, read from a JSON file at construction and written as a
 * whole by Save. Changes stay in memory until then. The lookups return pointers into the vector,
 * or null, and Add may move its elements, so earlier pointers and references don't outlast an Add.
 */
#include "sandbox/accounts.h"

#include <algorithm>

#include "common/files/game_file.h"
#include "runtime/logging/logger.h"
#include "sandbox/reply.h"
#include "sandbox/secret.h"
#include "sandbox/write_file.h"

namespace Zedoza::Sandbox {

static const Logger log("Zedoza.Sandbox.Accounts");

// The member names are the JSON keys. A missing key throws on reading, and the constructor then
// puts the whole file aside.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(GameAccount, id, appId, sessionToken)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Account, id, deviceKey, sessionToken, sessionTokenExpires, gameAccounts,
                                   isDeleted)

std::optional<ErrorCode> CheckSession(const Account* account, DateTime now) {
    // The order decides the answer: a deleted account reports that even if its token has expired
    // too. A token expires at its very second, not after it.
    if (!account) return ErrorCode::InvalidSessionToken;
    if (account->isDeleted) return ErrorCode::AccountDeleted;
    if (account->sessionTokenExpires <= now.UnixSeconds()) return ErrorCode::ExpiredSessionToken;
    return std::nullopt;
}

Accounts::Accounts(std::filesystem::path file) : file_(std::move(file)) {
    if (!std::filesystem::exists(file_)) return;
    try {
        accounts_ = nlohmann::json::parse(GameFile::ReadAllText(file_)).get<std::vector<Account>>();
    } catch (const nlohmann::json::exception&) {
        // The list is still empty here, as the assignment didn't take place. Moving the file keeps
        // its content from being overwritten by the next Save.
        log.Error("The accounts are unreadable; they are put aside and new ones begin");
        GameFile::Move(file_, file_.string() + ".unreadable");
    }
}

Account& Accounts::Add(std::string deviceKey) {
    constexpr std::int64_t firstId = 1001;
    // The third account gets 1003. Ids stay unique only while accounts remain in the vector, so a
    // deleted one is marked by isDeleted rather than erased.
    return accounts_.emplace_back(Account{.id = firstId + std::ssize(accounts_),
                                          .deviceKey = std::move(deviceKey),
                                          .sessionToken = NewSecret()});
}

void Accounts::AddGameAccount(Account& account, std::int64_t appId) {
    // Counts over all accounts: if they hold three game accounts together, the next id is 5004.
    std::int64_t id = 5001;
    for (const Account& each : accounts_) id += std::ssize(each.gameAccounts);
    account.gameAccounts.push_back({.id = id, .appId = appId, .sessionToken = NewSecret()});
}

Account* Accounts::FindByToken(const std::string& sessionToken) {
    const auto found = std::ranges::find(accounts_, sessionToken, &Account::sessionToken);
    return found == accounts_.end() ? nullptr : &*found;
}

Account* Accounts::FindByDeviceKey(const std::string& deviceKey) {
    const auto found = std::ranges::find(accounts_, deviceKey, &Account::deviceKey);
    return found == accounts_.end() ? nullptr : &*found;
}

void Accounts::Save() const { WriteFile(file_, nlohmann::json(accounts_).dump()); }

}
