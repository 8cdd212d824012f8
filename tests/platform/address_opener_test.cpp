/*
 * Runs a table of addresses through the current opener and compares the answer with what the
 * desktop's form recorded as opened. Web, mail and market addresses pass; local files, bare paths,
 * options, scripts and the empty string don't. An https address with a single slash is refused
 * too.
 */
#include <gtest/gtest.h>

#include "platform/addresses/desktop_address_opener.h"

using namespace Zedoza::Game;

TEST(AddressOpener, OpensWebPagesMailAndTheStoreAlone) {
    struct Case {
        const char* address;
        std::string opened;  // empty: refused
        bool isWebPage = false;
    };
    for (const Case& c : {
             Case{"https://localhost/terms?a=1", "https://localhost/terms?a=1", true},
             Case{"HTTP://localhost/a b\" `c`", "http://localhost/a%20b%22%20%60c%60", true},
             Case{"mailto:help@localhost?subject=Lost%20coins", "mailto:help@localhost?subject=Lost%20coins"},
             Case{"market://details?id=hollows", "market://details?id=hollows"},
             Case{"file:///etc/passwd", ""},
             Case{"/bin/sh", ""},
             Case{"--help", ""},
             Case{"javascript:alert(1)", ""},
             Case{"https:/etc/passwd", ""},
             Case{"", ""},
         }) {
        SCOPED_TRACE(c.address);
        auto& opened = DesktopForm<DesktopAddressOpener>().Opened;
        opened.clear();
        // Open's record is read before OpenWebPage is called, and cleared for each case, so back()
        // can only be this case's address.
        EXPECT_EQ(AddressOpener::Current().Open(c.address), !c.opened.empty());
        EXPECT_EQ(opened.empty() ? "" : opened.back(), c.opened);
        EXPECT_EQ(AddressOpener::Current().OpenWebPage(c.address), c.isWebPage);
    }
}
