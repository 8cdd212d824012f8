/*
 * Checks how an account is read from a service's reply, including odd entries and fields that are
 * missing, and what its getters then answer.
 */
#include "services/identity/user_account.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using namespace Zedoza;
using namespace Zedoza::Services::Identity;

TEST(UserAccount, KeepsTheOrderOfTheReplyAndTheLaterOfTwoEqualIds) {
    const auto account = std::make_shared<UserAccount>(UserAccount::Parse(Json::parse(R"({
        "gameAccounts": [{"GameAccountId":9,"AppId":12}, 5, {"GameAccountId":3,"AppId":65,"sessionToken":"old"},
                         {"GameAccountId":4,"AppId":65}, {"GameAccountId":3,"AppId":65,"sessionToken":"new"}],
        "credentials": [{"credentialId":2,"credentialType":1}, {"credentialId":1,"credentialType":4}]})")));

    EXPECT_EQ(account->gameAccounts.size(), 3u);
    // The entry 5 is skipped and id 3 appears once, with the later token. It still stands before
    // id 4, or the lookup would find that one for AppId 65.
    EXPECT_EQ(GetGameAccountByAppId(account, 65)->sessionToken, "new");
    EXPECT_FALSE(GetGameAccountByAppId(account, 1));
    EXPECT_TRUE(account->TokenExpired());
    EXPECT_TRUE(account->HasActiveNonDeviceCredential());
    EXPECT_EQ(account->GetAccountCredentialsTypeForStats(), "google");
    EXPECT_EQ(account->Email(), "None");
}
