/*
 * Checks that share links can be created, marked as sent and clicked through the backend, and that
 * a link document lacking a needed member is refused. The session comes from an identified
 * account, so that step has to be first.
 */
#include "services/links/link_manager.h"

#include "runtime/logging/log_recorder.h"
#include "services/backend_test.h"

namespace Zedoza::Services::Link {

using ShareLinks = BackendTest;

TEST_F(ShareLinks, AreCreatedSentAndClicked) {
    const auto accounts = StartClient();
    Await(accounts->Identify());
    LinkManager links(accounts->Session(), "EN");

    const auto link = Await(links.CreateLink("https://localhost/join?team=Füchse", true));
    ASSERT_TRUE(link);
    EXPECT_EQ(link->URL, "https://localhost/join?team=Füchse");
    EXPECT_TRUE(link->IsAppLink);
    EXPECT_GT(link->ExpiresOn, link->CreatedOn);
    EXPECT_TRUE(Await(links.LogSend(link->UniqueID, "mail")));
    // Clicking returns a link equal to the created one, whereas an unknown id gives an empty
    // result, not an exception.
    EXPECT_EQ(Await(links.ClickLink(link->UniqueID)), link);

    EXPECT_FALSE(Await(links.ClickLink("unknown")));
    EXPECT_FALSE(Await(links.LogSend("unknown", "mail")));
}

TEST(StructuredLink, NeedsAllButItsKind) {
    const LogRecorder log;
    const Json whole =
        ParseJson(R"({"AppId": 65, "CreatedByPlayer": 5000000000, "CreatedOn": 0, "ExpiresOn": 9,
                                     "URL": "https://localhost/", "UniqueID": "a"})");
    EXPECT_EQ(StructuredLink::BaseParse(whole).value().CreatedByPlayer, 5'000'000'000);
    for (const auto& member : whole.items()) {
        // Removes one member at a time from a fresh copy, so each refusal is due to that member
        // alone.
        Json lacking = whole;
        lacking.erase(member.key());
        EXPECT_FALSE(StructuredLink::BaseParse(lacking)) << member.key();
    }
}

}
