#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "common/date_time.h"

namespace Zedoza::Sandbox {

enum class ErrorCode;

struct GameAccount {
    std::int64_t id = 0;
    std::int64_t appId = 0;
    std::string sessionToken;
};

struct Account {
    std::int64_t id = 0;
    std::string deviceKey;  // its only credential
    std::string sessionToken;
    std::int64_t sessionTokenExpires = 0;  // Unix seconds
    std::vector<GameAccount> gameAccounts = {};
    bool isDeleted = false;  // stays known, so that its devices learn what happened
};

// Why nobody may act for the account (null: no such account); empty if its session is good.
std::optional<ErrorCode> CheckSession(const Account* account, DateTime now);

// The accounts of all players, in one file. Whoever changes one saves before answering.
class Accounts {
public:
    explicit Accounts(std::filesystem::path file);

    Account& Add(std::string deviceKey);
    void AddGameAccount(Account& account, std::int64_t appId);

    Account* FindByToken(const std::string& sessionToken);
    Account* FindByDeviceKey(const std::string& deviceKey);

    void Save() const;

private:
    std::filesystem::path file_;
    std::vector<Account> accounts_;
};

}
