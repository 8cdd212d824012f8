/*
 * Checks the conversion between authored dates and moments in time, the refusal of impossible
 * dates, and the filling of empty parts from the game's clock.
 */
#include "content/date.h"

#include <gtest/gtest.h>

#include "runtime/clock/stepped_clock.h"
#include "schema/values.pb.h"

namespace Zedoza::Game {

namespace {

schema::Date Authored(int year, int month, int day, int hour = 0) {
    schema::Date date;
    date.set_year(year);
    date.set_month(month);
    date.set_day(day);
    date.set_hour(hour);
    return date;
}

}

TEST(Date, ConvertsBothWaysWithoutFractions) {
    const auto leapDay = DateTime::FromUnixSeconds(1'583'020'799);  // 29 February 2020, 23:59:59
    // The 0.9 seconds are cut off. Rounded up, they would turn the last second of 29 February into
    // 1 March.
    const schema::Date date = Date::FromDateTime(leapDay + FromSeconds(0.9), schema::DateType_Utc);
    EXPECT_EQ(date.ShortDebugString(), "year: 2020 month: 2 day: 29 hour: 23 minute: 59 second: 59");
    EXPECT_EQ(Date::ToDateTime(date), leapDay);
}

TEST(Date, RefusesWhatIsNoDate) {
    // 257 and 70,000 would look valid if they were squeezed into 8 and 16 bits, as month 1 and
    // year 4464.
    for (const schema::Date& date : {Authored(2021, 0, 1), Authored(2021, 2, 29), Authored(2021, 1, 1, 24),
                                     Authored(0, 1, 1), Authored(2021, 257, 1), Authored(70'000, 1, 1)})
        EXPECT_THROW(Date::ToDateTime(date), std::invalid_argument) << date.ShortDebugString();
}

TEST(Date, CompletesItselfFromTheGameClock) {
    const SteppedClock clock;  // 1 January 2026
    schema::Date christmasEve = Authored(0, 12, 24);
    // All three parts are asked for, but only the year is 0 and gets filled. The 12 and the 24
    // stay.
    Date::ConvertZerosToNow(christmasEve, {.year = true, .month = true, .day = true});
    EXPECT_EQ(Date::ToDateTime(christmasEve), Date::ToDateTime(Authored(2026, 12, 24)));

    EXPECT_TRUE(Date::IsFuture(christmasEve));
    // A date equal to the clock's start already counts as past, while one an hour later doesn't.
    EXPECT_TRUE(Date::IsPast(Authored(2026, 1, 1)));
    EXPECT_FALSE(Date::IsPast(Authored(2026, 1, 1, 1)));
}

}
