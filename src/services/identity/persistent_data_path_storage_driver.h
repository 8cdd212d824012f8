#pragma once

#include <filesystem>
#include <vector>

#include "services/identity/user_account_storage_driver.h"

namespace Zedoza::Services::Identity {

// Keeps the identity in a file that only its owner may read.
class PersistentDataPathStorageDriver : public IUserAccountStorageDriver {
public:
    explicit PersistentDataPathStorageDriver(std::filesystem::path persistentDataFolder);

    // An unreadable file may hold the only login of an account, so it is put aside under another name.
    std::optional<LocalUserAccountState> LoadUserAccount() override;
    void SaveUserAccount(const LocalUserAccountState& state) override;
    void DeleteLocalState() override;

    // Developers keep identities to come back to, each named after its account.
    void BackupTestIdentityFile() const;  // waits for developers who play as several, like the next two
    void RestoreTestIdentityFile(const std::filesystem::path& file) const;
    std::vector<std::filesystem::path> GetAllTestIdentities() const;  // the last saved one first

private:
    std::filesystem::path folder_;
    std::filesystem::path identityFile_;
    std::filesystem::path spareFile_;  // the same once more: without its identity a device loses its player
    std::filesystem::path testIdentitiesFolder_;
};

}
