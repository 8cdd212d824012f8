#pragma once

#include <memory>
#include <string>

#include "services/identity/user_account_storage_driver.h"

namespace Zedoza::Services::Identity {

// The platform's own store of secrets.
class IKeychain {
public:
    virtual ~IKeychain() = default;

    virtual std::string Get(const std::string& key) const = 0;  // empty for an unknown key
    virtual void Set(const std::string& key, const std::string& value) = 0;
    virtual void Delete(const std::string& key) = 0;
};

// Keeps the identity in the keychain, which outlives the installation. Throws for one that can't be read.
class KeychainStorageDriver : public IUserAccountStorageDriver {
public:
    explicit KeychainStorageDriver(std::shared_ptr<IKeychain> keychain) : keychain_(std::move(keychain)) {}

    std::optional<LocalUserAccountState> LoadUserAccount() override;
    void SaveUserAccount(const LocalUserAccountState& state) override;
    void DeleteLocalState() override;

private:
    std::shared_ptr<IKeychain> keychain_;
};

}
