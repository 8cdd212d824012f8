#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "common/date_time.h"
#include "common/files/json.h"

namespace Zedoza::Services::Identity {

enum class UserAccountCredentialType {
    UnknownCredentialType,
    DeviceCredentials,
    EmailCredentials,
    AppleCredentials,
    GoogleCredentials,
    FacebookCredentials,
};

// One way to log in to an account.
struct UserAccountCredentials {
    std::int64_t credentialId = 0;
    UserAccountCredentialType credentialType = UserAccountCredentialType::UnknownCredentialType;
    std::string credentialKey;  // the device key, the e-mail address or the id with that platform
    bool isVerified = false;

    [[nodiscard]] static UserAccountCredentials Parse(const Json& credentials);
    Json Serialize() const;

    // Waits for a screen that lists sign-ins.
    std::string GetAccountDescriptionText() const;  // in the player's language
};

// A player of one game.
struct GameAccount {
    std::int64_t gameAccountId = 0;  // the player's id everywhere else
    std::int64_t appId = 0;
    std::string sessionToken;

    [[nodiscard]] static GameAccount Parse(const Json& account);
    Json Serialize() const;
};

// A person, with the ways to log in and an account for each game. Lists keep the order of the service's
// reply.
struct UserAccount {
    std::int64_t userAccountId = 0;
    std::string sessionToken;
    DateTime sessionTokenExpires;
    std::vector<GameAccount> gameAccounts;
    std::vector<UserAccountCredentials> accountCredentials;

    // Replies and the identity file hold accounts in the same form.
    [[nodiscard]] static UserAccount Parse(const Json& account);
    Json Serialize() const;

    // Takes what a reply has left out from the device's copy of the same account.
    void FillFrom(const UserAccount& known);

    std::string Email() const;                  // "None" without one
    bool TokenExpired() const;                  // by the device's clock
    bool HasActiveNonDeviceCredential() const;  // waits for a screen that lists sign-ins
    const UserAccountCredentials* GetFirstCredential(UserAccountCredentialType type) const;
    std::string_view GetAccountCredentialsTypeForStats() const;
};

// The account's player of a game, null if there is none. It keeps the whole account alive.
std::shared_ptr<GameAccount> GetGameAccountByAppId(const std::shared_ptr<UserAccount>& account,
                                                   std::int64_t appId);
std::shared_ptr<GameAccount> GetGameAccountById(const std::shared_ptr<UserAccount>& account,
                                                std::int64_t gameAccountId);

}
