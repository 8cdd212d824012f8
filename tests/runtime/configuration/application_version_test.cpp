/*
 * Checks how version texts are read, written back and compared.
 */
#include "runtime/configuration/application_version.h"

#include <gtest/gtest.h>

using namespace Zedoza;

TEST(ApplicationVersion, ReadsAndWritesItsText) {
    struct Case {
        const char *line, *text;
        bool isValid;
    };
    // Missing parts count as 0, a fourth is ignored, and the last is padded to three digits but
    // not cut. 2147483648 is one more than an int holds, so that whole text is invalid and reads
    // as 0.0.0.
    for (const Case& c : {Case{"1.4.7", "1.4.007", true}, Case{"1.4.42.9", "1.4.042", true},
                          Case{"1.4.1234", "1.4.1234", true}, Case{"1.4", "1.4.000", true},
                          Case{"v9", "9.0.000", true}, Case{"", "0.0.000", false},
                          Case{"1.x.7", "0.0.000", false}, Case{"1.4.2147483648", "0.0.000", false}}) {
        SCOPED_TRACE(c.line);
        const ApplicationVersion version = ApplicationVersion::Parse(c.line);
        EXPECT_EQ(version.ToVersionString(), c.text);
        EXPECT_EQ(version.isValid, c.isValid);
    }
}

TEST(ApplicationVersion, ComparesPartByPart) {
    const ApplicationVersion version{1, 4, 7};
    EXPECT_TRUE(version.IsAtleast("1.4.7"));
    EXPECT_FALSE(version.IsAfter({1, 4, 7}));
    EXPECT_FALSE(version.IsAtleast("1.5.0"));
    // The first part that differs decides: 2 beats 1, whatever 9 and 999 say.
    EXPECT_TRUE(ApplicationVersion({2, 0, 0}).IsAfter({1, 9, 999}));
    EXPECT_TRUE(version.IsAtleast("abc"));  // reads as 0.0.0
}
