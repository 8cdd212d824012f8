/*
 * Checks a number kept as a double mantissa and a 64-bit exponent of ten, from construction
 * through arithmetic and comparison to text. Many expectations compare both parts exactly, so a
 * change in the order of roundings can fail them even when the value is nearly the same. Stored
 * values depend on these parts, which is why odd but established results are pinned as well.
 */
#include "common/numbers/big_double.h"

#include <cmath>
#include <gtest/gtest.h>
#include <limits>
#include <stdexcept>

#include "common/texts/text.h"

using namespace Zedoza;

namespace {

constexpr double Infinity = std::numeric_limits<double>::infinity();

// Exactly as stored, where == would also accept another infinity.
void ExpectParts(const BigDouble& value, double mantissa, std::int64_t exponent) {
    EXPECT_EQ(value.Mantissa(), mantissa);
    EXPECT_EQ(value.Exponent(), exponent);
}

}

TEST(BigDouble, NormalisesWhatItIsMadeOf) {
    struct Case {
        double value, mantissa;
        std::int64_t exponent;
    };
    // A single double is brought to one digit before the point, so 12345 becomes 1.2345 and 4.
    // Zero and infinity take the exponent 0.
    for (const Case& c : {Case{0.0, 0, 0}, Case{-0.0, 0, 0}, Case{12345, 1.2345, 4}, Case{-0.25, -2.5, -1},
                          Case{5e-324, 5, -324}, Case{1e308, 1, 308}, Case{Infinity, Infinity, 0},
                          // log10 rounds up to 15 here; saved games hold such mantissas
                          Case{999999999999999, 0.999999999999999, 15}}) {
        SCOPED_TRACE(c.value);
        ExpectParts(c.value, c.mantissa, c.exponent);
    }
    EXPECT_TRUE(IsNaN(std::nan("")));
}

TEST(BigDouble, Calculates) {
    using B = BigDouble;
    struct Case {
        const char* name;
        BigDouble result;
        double mantissa;
        std::int64_t exponent;
    };
    // A pair of mantissa and exponent is kept as given, so B(25, 3) stays 25 and 3 when zero is
    // added, while results of real calculation are normalised: -4 times 5 is -20, stored as -2
    // with the exponent raised from 600 to 601. In the case of both ends the distance between the
    // exponents does not fit into 64 bits, yet the larger number must win. Past the largest
    // exponent the product wraps round to the smallest.
    for (const Case& c : {
             Case{"sum", B(1.5, 3) + B(2.5, 3), 4, 3},
             Case{"carry", B(9) + B(1), 1, 1},
             Case{"decimal sum", B(0.1) + B(0.2), 3, -1},
             Case{"difference", B(1, 400) - B(9.99, 399), 1, 397},
             Case{"addend below the digits", B(1, 20) + B(1, 2), 1, 20},
             Case{"exponents at both ends", B(1, INT64_MAX - 1) + B(1, INT64_MIN + 2), 1, INT64_MAX - 1},
             Case{"zero leaves the other as stored", B(0) + B(25, 3), 25, 3},
             Case{"product", B(-4, 300) * B(5, 300), -2, 601},
             Case{"quotient", B(1, 1) / B(4, 500), 2.5, -500},
             Case{"division by zero", B(5) / B(0), Infinity, 0},
             Case{"exponent wraps", B(5, INT64_MAX) * B(4), 2, INT64_MIN},
             Case{"half to even", Round(B(5, -1)), 0, 0},
             Case{"half to even, up", Round(B(1.5)), 2, 0},
             Case{"whole already", Round(B(1.23456789, 17)), 1.23456789, 17},
             Case{"floor below zero", Floor(B(-5, -3)), -1, 0},
             Case{"floor above zero", Floor(B(5, -3)), 0, 0},
             Case{"floor", Floor(B(1.29, 1)), 1.2, 1},
             Case{"power of ten", Pow(B(10), 3), 1, 3},
             Case{"power", Pow(B(2), 10), 1.024, 3},
             Case{"negative base", Pow(B(-2), B(3)), -8, 0},
             Case{"power with a fraction", Pow(B(4, 2), 0.5), 2, 1},
             Case{"power of zero", Pow(B(0), 5), 0, 0},
         }) {
        SCOPED_TRACE(c.name);
        ExpectParts(c.result, c.mantissa, c.exponent);
    }
    // Not a number is unequal to itself, so ExpectParts could not check these.
    EXPECT_TRUE(IsNaN(B(0) / B(0)));
    EXPECT_TRUE(IsNaN(Pow(B(-2), 0.5)));
}

TEST(BigDouble, PowersReachBeyondADouble) {
    struct Case {
        double base;
        int power;
        double logarithm;
    };  // of the result, to base 10
    // The results are too large or small for a double, so their logarithms are compared: 400 times
    // log10(9.9) is about 398.254.
    for (const Case& c : {Case{9.9, 400, 398.254077839}, Case{9.9, -400, -398.254077839},
                          Case{1.07, 20000, 587.675553704}, Case{-9.9, 401, 399.249713034}}) {
        SCOPED_TRACE(c.power);
        // An integer power and a BigDouble power must agree.
        for (const BigDouble& result :
             {Pow(BigDouble(c.base), c.power), Pow(BigDouble(c.base), BigDouble(c.power))}) {
            EXPECT_NEAR(std::log10(std::abs(result.Mantissa())) + static_cast<double>(result.Exponent()),
                        c.logarithm, 1e-9);
            // The one negative base has an odd power, so the sign of the base carries over in each
            // case.
            EXPECT_EQ(result < 0, c.base < 0);
        }
    }
}

TEST(BigDouble, CostsGrowPastTheRangeOfADoubleAndBack) {
    BigDouble cost = 100;
    for (int level = 0; level < 5000; ++level) cost = cost * 1.15 + 7;
    ExpectParts(cost, 4.524110353466058, 305);
    // Undoes each step in reverse order, first the 7 and then the factor. Rounding leaves
    // 99.99999999990608 instead of 100, and this exact remainder is expected.
    for (int level = 0; level < 5000; ++level) cost = (cost - 7) / 1.15;
    ExpectParts(cost, 9.999999999990608, 1);
}

TEST(BigDouble, Compares) {
    // Strictly ascending, so the positions i and j tell what each comparison must answer. Among
    // negative numbers a larger exponent means a smaller value: -1E+400 comes before -2000.
    const BigDouble ascending[] = {BigDouble::NegativeInfinity,
                                   {-1, 400},
                                   {-2, 3},
                                   {-1, 3},
                                   {-1, -400},
                                   0,
                                   {1, -400},
                                   1,
                                   2,
                                   {1, 1},
                                   {1, 400},
                                   BigDouble::PositiveInfinity};
    for (std::size_t i = 0; i < std::size(ascending); ++i) {
        for (std::size_t j = 0; j < std::size(ascending); ++j) {
            SCOPED_TRACE(Text(ascending[i], " and ", ascending[j]));
            EXPECT_EQ(ascending[i] < ascending[j], i < j);
            EXPECT_EQ(ascending[i] >= ascending[j], i >= j);
            EXPECT_EQ(ascending[i] == ascending[j], i == j);
            EXPECT_EQ(Max(ascending[i], ascending[j]), ascending[std::max(i, j)]);
            EXPECT_EQ(Min(ascending[i], ascending[j]), ascending[std::min(i, j)]);
        }
        // Both comparisons with NaN are false, so one can't be derived by negating the opposite
        // one.
        EXPECT_FALSE(BigDouble::NaN <= ascending[i] || BigDouble::NaN >= ascending[i]);
        // NaN wins in either position of Max and Min.
        EXPECT_TRUE(IsNaN(Max(BigDouble::NaN, ascending[i])) && IsNaN(Min(ascending[i], BigDouble::NaN)));
    }
    EXPECT_NE(BigDouble::NaN, BigDouble::NaN);
}

TEST(BigDouble, ConvertsToADouble) {
    struct Case {
        BigDouble value;
        double result;
    };
    // The smallest double is about 4.94E-324. 3E-324 lies above half of it and rounds up to it;
    // 3E-325 lies below half and becomes 0.
    for (const Case& c : {Case{{1, 309}, Infinity}, Case{{-2, 400}, -Infinity}, Case{{3, -325}, 0},
                          Case{{3, -324}, 5e-324}, Case{{1.1, 1}, 11}, Case{{2.5, -3}, 0.0025}}) {
        EXPECT_EQ(c.value.ToDouble(), c.result) << c.value.ToString();
    }
}

TEST(BigDouble, HasATextInEachFormat) {
    struct Case {
        BigDouble value;
        const char* format;
        const char* text;
    };
    // Halves differ by format: F0 turns 2.5 into 3, while E1 turns 1.25 into 1.2. Exponents beyond
    // what can be written out give -Infinity, or 0.00 when they are far below zero. In F0 a
    // mantissa just under 10 carries into a further digit, so exponent 17 yields a 1 with 18
    // zeros.
    for (const Case& c : {
             Case{{1.5, 25}, "", "1.5E+25"},
             Case{{1.5, -7}, "", "1.5E-7"},
             Case{{1.5, -6}, "", "1.5E-06"},
             Case{{1, 17}, "", "1E+17"},
             Case{12345, "R", "12345"},
             Case{12345, "G3", "1.23E+04"},
             Case{0, "", "0"},
             Case{BigDouble::NaN, "", "NaN"},
             Case{BigDouble::NegativeInfinity, "", "-Infinity"},
             Case{{-3, INT64_MAX}, "", "-Infinity"},
             Case{{3, INT64_MIN}, "F2", "0.00"},
             Case{{1.23456789, 20}, "F0", "123456789000000000000"},
             Case{{-1.5, 17}, "F0", "-150000000000000000"},
             Case{{9.9999999999999991, 17}, "F0", "1000000000000000000"},
             Case{2.5, "F0", "3"},
             Case{0.125, "F12", "0.125000000000"},
             Case{{1.25, 30}, "E1", "1.2E+30"},
             Case{{1.25, -30}, "E", "1.25E-30"},
         }) {
        EXPECT_EQ(c.value.ToString(c.format), c.text);
    }
    // Refused are a small letter, an unknown letter, three digits, a letter in place of digits,
    // and a missing letter.
    for (const char* format : {"f0", "X", "F123", "Fx", "1"}) {
        EXPECT_THROW(BigDouble(1).ToString(format), std::invalid_argument) << format;
    }
}
