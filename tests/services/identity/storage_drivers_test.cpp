/*
 * Checks two ways of keeping the identity between runs: in a keychain, which a map in memory
 * replaces here, and in the files of a folder, where test identities can also be backed up and
 * restored.
 */
#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <map>

#include "common/files/game_file.h"
#include "services/identity/keychain_storage_driver.h"
#include "services/identity/persistent_data_path_storage_driver.h"

using namespace Zedoza;
using namespace Zedoza::Services::Identity;

namespace {

struct FakeKeychain : IKeychain {
    std::map<std::string, std::string> values;
    std::string Get(const std::string& key) const override {
        // A missing key reads as an empty string instead of an error, so the driver has to take
        // that for "no identity".
        return values.contains(key) ? values.at(key) : "";
    }
    void Set(const std::string& key, const std::string& value) override { values[key] = value; }
    void Delete(const std::string& key) override { values.erase(key); }
};

LocalUserAccountState StateOf(std::int64_t userAccountId) {
    return {.knownUserAccounts = {{.userAccountId = userAccountId}}, .activeUserAccount = userAccountId};
}

}

TEST(KeychainStorageDriver, KeepsTheIdentityAndRefusesADamagedOne) {
    const auto keychain = std::make_shared<FakeKeychain>();
    KeychainStorageDriver driver(keychain);
    EXPECT_FALSE(driver.LoadUserAccount());
    driver.SaveUserAccount(StateOf(7));
    EXPECT_EQ(driver.LoadUserAccount()->activeUserAccount, 7);

    // Spoils the stored entry behind the driver's back. Loading must then throw, since an empty
    // result would look like a device that never had an identity.
    keychain->values.begin()->second += "x";
    EXPECT_THROW(driver.LoadUserAccount(), std::exception);
    driver.DeleteLocalState();
    EXPECT_FALSE(driver.LoadUserAccount());
}

TEST(PersistentDataPathStorageDriver, BringsTestIdentitiesBack) {
    const QTemporaryDir folder;
    PersistentDataPathStorageDriver driver(folder.path().toStdString());
    EXPECT_TRUE(driver.GetAllTestIdentities().empty());
    for (const std::int64_t id : {7, 8}) {
        driver.SaveUserAccount(StateOf(id));
        driver.BackupTestIdentityFile();
    }
    const auto identities = driver.GetAllTestIdentities();
    ASSERT_EQ(identities.size(), 2u);
    EXPECT_EQ(identities[0].filename(), "__identity_8.bin");
    // State 8 was saved last, so loading 7 afterwards shows that the backup has taken its place.
    driver.RestoreTestIdentityFile(identities[1]);
    EXPECT_EQ(driver.LoadUserAccount()->activeUserAccount, 7);
}
