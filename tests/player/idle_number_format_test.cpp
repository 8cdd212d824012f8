/*
 * Pins the texts that idle numbers are shortened to, from plain digits to letter suffixes.
 */
#include "player/idle_number_format.h"

#include <gtest/gtest.h>

using Zedoza::BigDouble;
using namespace Zedoza::Game;

TEST(IdleNumberFormat, ShortensByThousands) {
    struct Case {
        BigDouble number;
        const char* text;
    };
    // Rounding doesn't move a number up a suffix: 999'999 gives 1000K, not 1M. From 1e12 the
    // letters advance every three powers: AZ is the 26th, at 1e87, so 1.5e88 reads 15AZ, and ABA
    // follows at 1e90.
    for (const Case& c : {Case{0, "0"}, Case{999, "999"}, Case{999.5, "1000"}, Case{-2500, "-2500"},
                          Case{1500, "1.5K"}, Case{25'000, "25K"}, Case{999'999, "1000K"},
                          Case{7.25e6, "7.25M"}, Case{1e9, "1T"}, Case{3e12, "3AA"}, Case{1e15, "1AB"},
                          Case{1.5e88, "15AZ"}, Case{1e90, "1ABA"}, Case{BigDouble(1, 168), "1ACA"}})
        EXPECT_EQ(IdleNumberFormat::Format(c.number), c.text);
}
