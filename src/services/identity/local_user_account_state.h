#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "services/identity/user_account.h"

namespace Zedoza::Services::Identity {

// What the device remembers between runs: the accounts that were used on it, and which one is in use.
struct LocalUserAccountState {
    std::vector<UserAccount> knownUserAccounts;
    std::int64_t activeUserAccount = -1;                      // its id, -1 for none
    std::map<std::int64_t, std::int64_t> activeGameAccounts;  // game account ids by application id

    // A known account that the service didn't know any more, with its player. Another one stands in for it.
    struct LostAccount {
        std::int64_t userAccountId = 0;
        std::int64_t gameAccountId = 0;
    };
    std::vector<LostAccount> lostAccounts;  // the first one lost first

    // Throws a std::exception for any other JSON text; what it says holds nothing of the text.
    [[nodiscard]] static LocalUserAccountState Parse(const std::string& text);
    std::string Serialize() const;

    const UserAccount* FindUserAccount(std::int64_t id) const;
    const UserAccount* FindActiveUserAccount() const { return FindUserAccount(activeUserAccount); }
    std::int64_t FindActiveGameAccount(std::int64_t appId) const;  // its id, 0 for none
    // Ends the search for this account, and for those that stood in for it.
    void Activate(const UserAccount& userAccount, const GameAccount& gameAccount);
};

}
