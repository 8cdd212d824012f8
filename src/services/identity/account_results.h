#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "services/transport/base_response.h"

namespace Zedoza::Services::Identity {

struct GameAccount;
struct UserAccount;

struct UserAccountErrorCodes : CommonErrorCodes {
    enum : std::int32_t {
        DuplicateEmailError = 1100,
        DuplicateDeviceKey = 1101,
        NoEmailProvided = 1102,
        NoEmailTemplateProvided = 1103,
        NoPasswordProvided = 1104,
        InvalidEmailProvided = 1105,
        CredentialTypeAlreadyAttached = 1106,
        DuplicateDeviceId = 1107,
        UnknownEmail = 1108,
        AccountBanned = 1109,
        AccountSuspended = 1110,
        AccountLocked = 1111,
        AccountNotFound = 1112,
        AccountRecoveryFailed = 1113,
        AccountDeleted = 1114,
    };
};

// The answer to everything that changes or confirms an account.
struct AccountResult : BaseResponse {
    std::shared_ptr<UserAccount> updatedUserAccount = nullptr;  // null if the service sent none
    std::shared_ptr<GameAccount> newGameAccount = nullptr;      // its player of this game, may be null
    bool didSwitchAccounts = false;                             // another account was in use before
    bool isNewAccount = false;                                  // made by this very login
    std::string playerOverrides = {};                           // JSON, only when refreshed
};

struct ResetPasswordResult : BaseResponse {
    std::string hash = {};
    std::string token = {};
};

enum class IdentifyUserResultCode { NewInstall, HasUserAccountButNoneActive, ActiveAccount, ErrorOccurred };

// Who the player turned out to be.
struct IdentifyUserResult {
    IdentifyUserResultCode resultCode = IdentifyUserResultCode::NewInstall;
    std::int32_t errorCode = UserAccountErrorCodes::OK;  // any other: there are no accounts
    std::shared_ptr<UserAccount> activeAccount;
    std::shared_ptr<GameAccount> activeGameAccount;
    std::string playerOverrides = {};  // JSON, may be empty
};

}
