/*
 * Turns numbers and dates into text and back, both in fixed forms and in those of the player's
 * language. The language is Qt's default locale, a setting of the whole process, so the tests that
 * change it use a fixture that resets it. Reading answers with an empty optional when the text
 * doesn't fit, which keeps a failure apart from zero or the earliest date.
 */
#include "common/texts/number_text.h"

#include <QLocale>
#include <gtest/gtest.h>

#include "common/numbers/integer.h"
#include "common/texts/date_text.h"
#include "common/texts/parse.h"
#include "common/texts/qt_text.h"
#include "common/texts/text.h"

using namespace Zedoza;

namespace {

struct LocalTextTest : testing::Test {
    // Runs after a failed test too, so the next one starts with the C locale.
    ~LocalTextTest() override { QLocale::setDefault(QLocale::c()); }
};

constexpr DateTime Teatime = DateTime::FromUnixSeconds(1'772'636'645);  // 4 March 2026, 15:04:05

}

TEST(NumberText, RoundsFixedPlacesAwayFromZero) {
    struct Case {
        double value;
        int places;
        const char* text;
    };
    // The double nearest to 1.005 lies slightly below it, yet 1.01 is expected, so rounding has to
    // go by the decimal digits and not by the exact binary value. For the same reason 0.1 + 0.2
    // shows no 4 at its end. What rounds to zero loses its minus sign.
    for (const Case& c :
         {Case{2.5, 0, "3"}, Case{-2.5, 0, "-3"}, Case{1.005, 2, "1.01"}, Case{0.045, 2, "0.05"},
          Case{0.0049, 2, "0.00"}, Case{-0.004, 2, "0.00"}, Case{9.996, 2, "10.00"}, Case{0.5, 0, "1"},
          Case{1234567, 1, "1234567.0"}, Case{1e-300, 3, "0.000"}, Case{1e20, 0, "100000000000000000000"},
          Case{0.1 + 0.2, 17, "0.30000000000000000"}}) {
        EXPECT_EQ(FixedText(c.value, c.places), c.text);
    }
}

TEST_F(LocalTextTest, FollowsThePlayersLanguage) {
    struct Case {
        const char *language, *grouped, *amount, *general, *money, *date, *time;
    };
    for (const Case& c : {
             Case{"C", "1,234,567", "-1,234,567.50", "1.5", "$2.05", "3/4/2026", "3:04:05 PM"},
             Case{"de", "1.234.567", "-1.234.567,50", "1,5", "2,05\u00A0$", "04.03.2026", "15:04:05"},
             Case{"pl", "1\u00A0234\u00A0567", "-1\u00A0234\u00A0567,50", "1,5", "2,05\u00A0$", "4.03.2026",
                  "15:04:05"},
             Case{"hi-IN", "12,34,567", "-12,34,567.50", "1.5", "$2.05", "4/3/2026", "3:04:05 PM"},
         }) {
        SCOPED_TRACE(c.language);
        QLocale::setDefault(QLocale(QString(c.language)));
        EXPECT_EQ(GroupedText(1234567), c.grouped);
        // The half is rounded up to 1234567, so the text equals that of the integer.
        EXPECT_EQ(GroupedText(1234566.5), c.grouped);
        EXPECT_EQ(GroupedText(-1234567.495, 2), c.amount);
        EXPECT_EQ(LocalText(1.5), c.general);
        EXPECT_EQ(DollarText(205), c.money);
        EXPECT_EQ(ShortDateText(Teatime), c.date);
        // Newer locale data have a narrow space before "PM", and small letters in India.
        const QString time = ToQt(LongTimeText(Teatime)).replace(QChar(0x202F), ' ').toUpper();
        EXPECT_EQ(time.toStdString(), c.time);
        // Reads the date in the same language it was written in: 3/4/2026 under C and 4/3/2026
        // under hi-IN are both the fourth of March.
        EXPECT_EQ(ParseDateTime(Text(c.date, " ", c.time)), Teatime);
    }
}

TEST(DateText, ReadsDatesInUtc) {
    // 245 seconds are the 4 minutes and 5 seconds of 15:04:05.
    constexpr DateTime midnight = Teatime - std::chrono::hours(15) - std::chrono::seconds(245);
    struct Case {
        const char* text;
        std::optional<DateTime> date;
    };
    // An offset is taken off, so 17:04:05+02:00 is 15:04:05 in UTC; a text without one is read as
    // UTC. The year 1 gives a real date equal to DateTime{}, unlike "soon", which gives none.
    for (const Case& c : {
             Case{"2026-03-04T15:04:05Z", Teatime},
             Case{" 2026-03-04 15:04:05 ", Teatime},
             Case{"2026-03-04T17:04:05+02:00", Teatime},
             Case{"2026-03-04T15:04:05.25Z", Teatime + std::chrono::milliseconds(250)},
             Case{"Wed, 04 Mar 2026 15:04:05 GMT", Teatime},
             Case{"2026-03-04", midnight},
             Case{"3/4/2026", midnight},
             Case{"0001-01-01T00:00:00Z", DateTime{}},
             Case{"soon", {}},
             Case{"", {}},
         }) {
        EXPECT_EQ(ParseDateTime(c.text), c.date) << c.text;
    }
    EXPECT_EQ(Text(Teatime), "03/04/2026 15:04:05");
    // Midnight in UTC is 16:00 of the day before in Pacific winter time.
    EXPECT_EQ(IsoDateText(ToPacificTime(midnight)), "2026-03-03");
}

TEST(Parse, ReadsWholeTextsOnly) {
    struct Case {
        const char* text;
        std::optional<std::int32_t> number;
    };
    // Space around the number is allowed, but not inside it. 2147483648 is one more than 32 bits
    // hold and gives nothing instead of wrapping.
    for (const Case& c : {Case{" +7\n", 7}, Case{"-2147483648", INT32_MIN}, Case{"2147483648", {}},
                          Case{"+-1", {}}, Case{"1.0", {}}, Case{"1 2", {}}, Case{"", {}}}) {
        EXPECT_EQ(ParseInteger<std::int32_t>(c.text), c.number) << c.text;
    }
    EXPECT_EQ(ParseBool(" tRue "), true);
    EXPECT_EQ(ParseBool("False"), false);
    EXPECT_EQ(ParseBool("yes"), std::nullopt);
}

TEST(Integer, TakesTheSmallestForWhatDoesNotFit) {
    // The fraction is cut off before the range is checked, so 2147483647.9 still fits. One step
    // further, and also for NaN, the smallest integer is the answer; a plain cast would be
    // undefined there.
    EXPECT_EQ(ToInteger<std::int32_t>(-2147483648.9), INT32_MIN);
    EXPECT_EQ(ToInteger<std::int32_t>(2147483647.9), INT32_MAX);
    EXPECT_EQ(ToInteger<std::int32_t>(2147483648.0), INT32_MIN);
    EXPECT_EQ(ToInteger<std::int64_t>(1e300), INT64_MIN);
    EXPECT_EQ(ToInteger<std::int64_t>(std::numeric_limits<double>::quiet_NaN()), INT64_MIN);
    EXPECT_EQ(ToInteger<std::int64_t>(-1.9), -1);
}
