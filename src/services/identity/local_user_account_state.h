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

    // Throws a std::exception for any other JSON text; what it says holds nothing of the text.
    static LocalUserAccountState Parse(const std::string& text);
    std::string Serialize() const;

    const UserAccount* FindActiveUserAccount() const;
    void Activate(const UserAccount& userAccount, const GameAccount& gameAccount);
};

}
