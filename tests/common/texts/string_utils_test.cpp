/*
 * Pins the exact results of free functions that format durations, shorten and clean texts, join
 * addresses and read mail addresses and Base64. The tests share no state, and the longer ones walk
 * a table of literal inputs and expected outputs. Texts are compared byte for byte, so the UTF-8
 * spelling of this source, invisible code points included, is part of the test.
 */
#include "common/texts/string_utils.h"

#include <gtest/gtest.h>

#include "common/texts/string_extensions.h"

using namespace Zedoza;
using namespace Zedoza::StringUtils;
using namespace Zedoza::StringExtensions;
using namespace std::chrono_literals;

TEST(StringUtils, WritesDurations) {
    struct Case {
        TimeSpan span;
        const char *twoParts, *digital, *brief, *briefWithSeconds;
    };
    // FormatTime leaves out units that are zero, so 24h + 5min gives "1d 5m" and half a second
    // gives nothing. The digital form drops fractions and lets hours run past a day: 123h is
    // 123:00:00. The short form rounds 59.5s up to 60s without carrying it into a minute.
    for (const Case& c : {
             Case{59s + 500ms, "59s", "00:00:59", "60s", "59.5s"},
             Case{4min + 5s, "4m 5s", "00:04:05", "4:05", "4:05"},
             Case{9h + 59min + 59s, "9h 59m", "09:59:59", "9hr, 59min", "9hr, 59min, 59s"},
             Case{24h + 5min, "1d 5m", "24:05:00", "1 day, 0 hours", "1 day, 0 hours"},
             Case{123h, "5d 3h", "123:00:00", "5 days, 3 hours", "5 days, 3 hours"},
             Case{500ms, "", "00:00:00", "1s", "0.5s"},
         }) {
        SCOPED_TRACE(c.digital);
        EXPECT_EQ(FormatTime(c.span, 2), c.twoParts);
        EXPECT_EQ(FormatTimeDigital(c.span), c.digital);
        EXPECT_EQ(FormatTimeShort(c.span), c.brief);
        EXPECT_EQ(FormatTimeShortLong(c.span), c.briefWithSeconds);
    }
}

TEST(StringUtils, TellsHowLongAgo) {
    struct Case {
        TimeSpan span;
        const char *key, *amount;
    };
    // 48h is still yesterday, while 49h counts as 2 days. Weeks stop at 2, so 99 days, which hold
    // 14 weeks, still give "2".
    for (const Case& c :
         {Case{90s, "ago_recent", ""}, Case{2min, "ago_minutes", "2"}, Case{1h, "ago_hour", ""},
          Case{2h + 1s, "ago_hours", "2"}, Case{48h, "ago_yesterday", ""}, Case{49h, "ago_days", "2"},
          Case{15 * 24h, "ago_weeks", "2"}, Case{99 * 24h, "ago_weeks", "2"}}) {
        const AgoText ago = FormatAgo(c.span);
        EXPECT_EQ(ago.key, c.key);
        EXPECT_EQ(ago.amount, c.amount) << c.key;
    }
}

TEST(StringUtils, CutsTextsToLength) {
    struct Case {
        const char* text;
        int length;
        const char *marker, *cut, *cutInTheMiddle;
    };
    // The length includes the marker: 5 with "..." leaves room for 2 characters. A marker longer
    // than the length is dropped. The middle cut gives both ends half the room, rounded down, so
    // 10 with "..." keeps 3 + 3 and not 7.
    for (const Case& c : {
             Case{"abcdefghij", 5, "...", "ab...", "a...j"},
             Case{"abcdefghij", 5, "......", "abcde", "abij"},
             Case{"abcdefghijklmnopqrstuvwxyz", 10, "...", "abcdefg...", "abc...xyz"},
             Case{"abcdefghij", 10, "...", "abcdefghij", "abcdefghij"},
             Case{"abcdefghij", 0, "...", "", ""},
             Case{"a🏮bcd🏮e", 5, "-", "a🏮b-", "a-e"},  // a lantern counts two and stays whole
             Case{"äöüß", 3, "…", "äö…", "ä…ß"},
         }) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(TruncateString(c.text, c.length, c.marker), c.cut);
        EXPECT_EQ(TruncateStringMiddle(c.text, c.length, c.marker), c.cutInTheMiddle);
    }
}

TEST(StringUtils, KeepsEveryLetterOfAChat) {
    EXPECT_EQ(PreparePossibleEmojiText("Füße, Привет 🏮!"), "Füße, Привет 🏮!");
    // Both sides look alike, but the input has the invisible variation selector U+FE0F behind the
    // heart and the face, and the result has not.
    EXPECT_EQ(PreparePossibleEmojiText("I ❤️ towers ☺️"), "I ❤ towers ☺");
}

TEST(StringUtils, JoinsAddresses) {
    EXPECT_EQ(UriCombine({"a/", "/b/", "c"}), "a/b/c");
    EXPECT_EQ(UriCombine({"", "b", "//"}), "b/");
    EXPECT_EQ(UriCombine({"https://host/", "/Assets//x/"}), "https://host/Assets//x");
}

TEST(StringUtils, MeasuresEditDistance) {
    EXPECT_EQ(LevenshteinDistance("kitten", "sitting"), 3);
    EXPECT_EQ(LevenshteinDistance("", "tower"), 5);
    // Case counts, and ä is one character although UTF-8 spends two bytes on it; counting bytes
    // would give 3.
    EXPECT_EQ(LevenshteinDistance("Wäve", "wave"), 2);
}

TEST(StringUtils, ReplacesAuthoredMarks) {
    EXPECT_EQ(ApplyWildCards("<strong>%APP_NAME%</strong><br>is here", "Gorvin Hollows"),
              "<color=#FF2E65>Gorvin Hollows</color>\nis here");
    EXPECT_EQ(ReverseApplyWildCards("a\nb"), "a<br>b");
}

TEST(StringExtensions, ChecksMailAddresses) {
    struct Case {
        std::string address;
        bool isValid;
    };
    // Quotes allow spaces and an escaped quote before the @. A line break at the end is not
    // overlooked, and the million letters must be refused without exhausting the stack.
    for (const Case& c : {
             Case{"gorvin@hollows.example", true},
             Case{"G.o+r'v@mail.HOLLOWS.co.uk", true},
             Case{R"("a b@\"c"@hollows.example)", true},
             Case{".gorvin@hollows.example", false},
             Case{"gorvin.@hollows.example", false},
             Case{"gor..vin@hollows.example", false},
             Case{"gorvin@hollows", false},
             Case{"gorvin@-hollows.example", false},
             Case{"gorvin@hollows.example1", false},
             Case{"@hollows.example", false},
             Case{"gorvin@hollows.example\n", false},
             Case{"\"open@hollows.example", false},
             Case{"", false},
             Case{std::string(1'000'000, 'a'), false},
         }) {
        EXPECT_EQ(IsValidEmail(c.address), c.isValid) << c.address.substr(0, 50);
    }
}

TEST(StringExtensions, TreatsCharactersAsReadersDo) {
    // A letter with its combining accent and an emoji joined from several code points each move as
    // one unit.
    EXPECT_EQ(Reverse("ae\u0301👩‍🌾!"), "!👩‍🌾e\u0301a");
    EXPECT_EQ(FirstCharToUpper("élan vital"), "Élan vital");
    EXPECT_EQ(FirstCharToUpper(""), "");
    EXPECT_EQ(ReplaceSmartQuotes("“it’s”"), "\"it's\"");
}

TEST(StringExtensions, ReadsBase64) {
    // The explicit 3 is needed because the text starts with a zero byte, which would otherwise end
    // it.
    const std::string bytes("\0\xFF\x10", 3);
    EXPECT_EQ(Base64Encode(bytes + "a"), "AP8QYQ==");
    EXPECT_EQ(Base64Decode("AP8Q"), bytes);
    EXPECT_EQ(Base64Decode("A?8Q"), std::nullopt);
}
