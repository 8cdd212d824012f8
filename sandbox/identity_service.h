#pragma once

#include <cstdint>
#include <string>

#include "common/files/json.h"

namespace Zedoza::Sandbox {

class Accounts;
class StorageService;
struct Account;
struct Behaviour;

// Creates accounts, finds them again and hands out their session tokens. What it borrows must outlive it.
class IdentityService {
public:
    IdentityService(Accounts& accounts, StorageService& storage, const Behaviour& behaviour)
        : accounts_(accounts), storage_(storage), behaviour_(behaviour) {}

    Json Answer(const std::string& action, const Json& request);

private:
    Json CreateAccount(const Json& request);
    Json Login(const Json& request);
    Json RefreshAccount(const Json& request);
    Json BindAdvertisingId(const Json& request);
    Json DeleteAccount(const Json& request);

    // Lets the player in, with a game account for the application and a new expiry.
    Json Welcome(Account& account, std::int64_t appId);

    Accounts& accounts_;
    StorageService& storage_;
    const Behaviour& behaviour_;
};

}
