#pragma once

#include <optional>

#include "services/identity/local_user_account_state.h"

namespace Zedoza::Services::Identity {

// Where the device keeps its identity. What can't be written throws.
class IUserAccountStorageDriver {
public:
    virtual ~IUserAccountStorageDriver() = default;

    virtual std::optional<LocalUserAccountState> LoadUserAccount() = 0;  // nothing on a new install
    virtual void SaveUserAccount(const LocalUserAccountState& state) = 0;
    virtual void DeleteLocalState() = 0;
};

}
