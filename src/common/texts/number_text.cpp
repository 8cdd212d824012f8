/*
 * Writes numbers as texts in two layers. GeneralText and FixedText settle digits and rounding with
 * a plain point, whatever the language; the grouped and local texts then put the player's
 * separators into that result. DollarText stands apart and splits whole cents.
 */
#include "common/texts/number_text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "common/texts/player_locale.h"
#include "common/texts/qt_text.h"

namespace Zedoza {

namespace {

// Qt's own grouping leaves out a separator of 1 234 567 in Spanish and Polish.
std::string InsertGroups(const std::string& number) {
    const QLocale locale = PlayerLocale();
    const QString separator = locale.groupSeparator();
    // Indian languages group by two beyond the thousands: 1,23,45,678.
    const int groupSize = locale.toString(12'345'678).indexOf(separator) == 1 ? 2 : 3;

    QString text = ToQt(number);
    qsizetype group = text.indexOf('.');
    if (group < 0) group = text.size();
    else text.replace(group, 1, locale.decimalPoint());
    const qsizetype firstDigit = text.startsWith('-') ? 1 : 0;
    // Works from right to left, so the places still to come don't move: 1234567.50 has its point
    // at 7 and gets separators at 4 and 1. In -123 the first place would be 1, right behind the
    // sign, so none goes in.
    for (group -= 3; group > firstDigit; group -= groupSize) text.insert(group, separator);
    return text.toStdString();
}

}

std::string GeneralText(double value, int digits) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    char text[128];
    // Unlike printf, this writes a point whatever language the process runs in.
    const auto end = std::to_chars(std::begin(text), std::end(text), value == 0 ? 0.0 : value,
                                   std::chars_format::general, digits);
    std::replace(text, end.ptr, 'e', 'E');
    return {text, end.ptr};
}

std::string FixedText(double value, int places) { return FixedText(value, 0, places); }

std::string FixedText(double mantissa, std::int64_t exponent, int places) {
    if (!std::isfinite(mantissa)) return GeneralText(mantissa);

    // The 15 significant digits d.dddE+x, as a whole number and the place of its point.
    char scientific[32];
    std::snprintf(scientific, sizeof scientific, "%.14e", std::abs(mantissa));
    std::string digits = scientific[0] + std::string(scientific + 2, 14);
    // The exponent starts at index 17, behind d.dd and the e: 1234.5 has +03 there and so 4 whole
    // digits. Zero ignores the exponent passed in, which would otherwise give it a row of zeros.
    std::int64_t wholeDigits = mantissa == 0 ? 1 : exponent + std::atoi(scientific + 17) + 1;
    if (wholeDigits < 1) {
        // 0.05 has -1 whole digits and gets two zeros in front. For tiny numbers places + 2 zeros
        // are enough, as they fill all the kept digits and the one that decides the rounding.
        digits.insert(0, std::min<std::size_t>(1 - wholeDigits, places + 2), '0');
        wholeDigits = 1;
    }

    const std::size_t kept = wholeDigits + places;
    const bool roundsUp = kept < digits.size() && digits[kept] >= '5';
    digits.resize(kept, '0');
    if (roundsUp) {
        // Nines at the end turn to 0 and the digit before them goes up. 9.99 with one place keeps
        // 99, which is all nines, so a 1 goes in front: 10.0.
        const auto last =
            std::find_if(digits.rbegin(), digits.rend(), [](char digit) { return digit != '9'; });
        std::fill(digits.rbegin(), last, '0');
        if (last != digits.rend()) ++*last;
        else digits.insert(0, 1, '1'), ++wholeDigits;
    }

    // What rounds to zero has no sign: -0.001 with two places reads 0.00.
    const bool isNegative = mantissa < 0 && digits.find_first_not_of('0') != std::string::npos;
    if (places > 0) digits.insert(wholeDigits, 1, '.');
    return isNegative ? "-" + digits : digits;
}

std::string GroupedText(std::int64_t value) { return InsertGroups(std::to_string(value)); }

std::string GroupedText(double value, int places) {
    return std::isfinite(value) ? InsertGroups(FixedText(value, places)) : GeneralText(value);
}

std::string LocalText(double value) {
    return ToQt(GeneralText(value)).replace('.', PlayerLocale().decimalPoint()).toStdString();
}

std::string DollarText(std::int64_t cents) {
    const QLocale locale = PlayerLocale();
    // The sign is put back at the end, since -225 % 100 would be -25.
    const std::int64_t amount = std::abs(cents);
    const QString number =
        QString("%1%2%3").arg(amount / 100).arg(locale.decimalPoint()).arg(amount % 100, 2, 10, QChar('0'));
    const bool isSignBehind = locale.toCurrencyString(1.0, "$").endsWith('$');
    const QString text = isSignBehind ? number + QChar(QChar::Nbsp) + QChar(u'$') : "$" + number;
    return (cents < 0 ? "-" + text : text).toStdString();
}
}
