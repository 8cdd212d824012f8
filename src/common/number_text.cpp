/*
 * Writes numbers by way of snprintf and rounds fixed places on the decimal digits, not on the
 * double. GeneralText takes its point from LC_NUMERIC, so that has to be "C"; FixedText skips the
 * point and sets its own.
 */
#include "common/number_text.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace Zedoza {

std::string GeneralText(double value, int digits) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    char text[128];
    const int length = std::snprintf(text, sizeof text, "%.*G", digits, value == 0 ? 0.0 : value);
    return {text, static_cast<std::size_t>(length)};
}

std::string FixedText(double value, int places) {
    return FixedText(value, 0, places);
}

std::string FixedText(double mantissa, std::int64_t exponent, int places) {
    if (!std::isfinite(mantissa)) return GeneralText(mantissa);

    // The 15 significant digits d.dddE+x, as a whole number and the place of its point.
    char scientific[32];
    std::snprintf(scientific, sizeof scientific, "%.14e", std::abs(mantissa));
    std::string digits = scientific[0] + std::string(scientific + 2, 14);
    // 1.005 with 2 places: the digits are 100500000000000 with one whole digit, 3 are kept, the
    // next is a 5, and 100 becomes 101, shown as 1.01.
    std::int64_t wholeDigits = mantissa == 0 ? 1 : exponent + std::atoi(scientific + 17) + 1;
    if (wholeDigits < 1) {
        // 0.05 turns into 005 and so on. The cap suffices: after places + 2 zeros the first digit
        // dropped is a zero.
        digits.insert(0, std::min<std::size_t>(1 - wholeDigits, places + 2), '0');
        wholeDigits = 1;
    }

    const std::size_t kept = wholeDigits + places;
    const bool roundsUp = kept < digits.size() && digits[kept] >= '5';
    digits.resize(kept, '0');
    if (roundsUp) {
        // 9.99 with 1 place: 99 turns into 00 and gets a new 1 in front, which gives 10.0.
        const auto last =
            std::find_if(digits.rbegin(), digits.rend(), [](char digit) { return digit != '9'; });
        std::fill(digits.rbegin(), last, '0');
        if (last != digits.rend())
            ++*last;
        else
            digits.insert(0, 1, '1'), ++wholeDigits;
    }

    // -0.001 with 2 places reads 0.00, without a sign.
    const bool isNegative = mantissa < 0 && digits.find_first_not_of('0') != std::string::npos;
    if (places > 0) digits.insert(wholeDigits, 1, '.');
    return isNegative ? "-" + digits : digits;
}

}
