/*
 * Checks that the stored identity state comes back from Parse and Serialize character for
 * character, and that Parse throws on text that is no such state. The state holds session tokens,
 * so the exceptions must not repeat their input.
 */
#include "services/identity/local_user_account_state.h"

#include <gtest/gtest.h>

using namespace Zedoza::Services::Identity;

TEST(LocalUserAccountState, ReadsBackAsWritten) {
    const std::string empty = R"({"KnownUserAccounts":[],"ActiveUserAccount":-1,"ActiveGameAccounts":{}})";
    EXPECT_EQ(LocalUserAccountState{}.Serialize(), empty);

    const std::string used =
        R"({"KnownUserAccounts":[{"AccountId":9,"sessionToken":"t","sessionTokenExpires":1798761600,)"
        R"("gameAccounts":[{"GameAccountId":5002,"sessionToken":"g","AppId":65},)"
        R"({"GameAccountId":5001,"sessionToken":"h","AppId":12}],)"
        R"("credentials":[{"credentialId":1,"credentialKey":"k","verified":true,"credentialType":1}]}],)"
        R"("ActiveUserAccount":9,"ActiveGameAccounts":{"65":5002}})";
    // Comparing the text also pins what a comparison of fields might miss, such as game account
    // 5002 staying ahead of 5001.
    EXPECT_EQ(LocalUserAccountState::Parse(used).Serialize(), used);
}

TEST(LocalUserAccountState, RefusesWhatIsNoneWithoutQuotingIt) {
    for (const char* text : {
             "",
             R"("secret)",
             R"({"KnownUserAccounts":["secret"],"ActiveGameAccounts":{}})",
             R"({"KnownUserAccounts":[]})",
             R"({"KnownUserAccounts":[],"ActiveGameAccounts":{"secret":1}})",
             R"({"KnownUserAccounts":[],"ActiveGameAccounts":{"65":"secret"}})",
         }) {
        SCOPED_TRACE(text);
        try {
            (void)LocalUserAccountState::Parse(text);
            // Reached only if Parse returned. It records a failure without throwing, so the loop
            // goes on to the next text.
            ADD_FAILURE();
        } catch (const std::exception& error) {
            EXPECT_EQ(std::string(error.what()).find("secret"), std::string::npos);
        }
    }
}
