/*
 * Turns a big number into a short text: below 1000 it is rounded to a whole number, from there on
 * it is scaled into its thousands group, rounded to two decimals and given that group's suffix.
 */
#include "player/idle_number_format.h"

#include <array>
#include <cmath>
#include <string_view>

#include "common/texts/number_text.h"

namespace Zedoza::Game::IdleNumberFormat {

constexpr std::array<std::string_view, 3> FirstSuffixes{"K", "M", "T"};

std::string Format(const BigDouble& number) {
    // Whole big numbers become exact doubles, so half of the doubled one is exact for halves, too.
    if (number < BigDouble(1000)) return LocalText(std::nearbyint((number * 2).ToDouble() / 2));
    const double inGroup = std::pow(10.0, static_cast<double>(number.Exponent() % 3)) * number.Mantissa();
    return LocalText(std::nearbyint(inGroup * 100) / 100) + GetSuffix(number);
}

std::string GetSuffix(const BigDouble& number) {
    if (number.Exponent() < 3) return {};
    // Exponents 3 to 5 give group 0, which is K; exponent 12 gives 3, the first one past the named
    // suffixes.
    std::uint64_t group = number.Exponent() / 3 - 1;
    if (group < FirstSuffixes.size()) return std::string(FirstSuffixes[group]);
    group -= FirstSuffixes.size();

    std::string letters;
    // Plain base 26 with A as zero, built from the last letter: exponent 12 leaves 0 and gives AA,
    // exponent 90 leaves 26 and gives ABA.
    do {
        letters.insert(letters.begin(), static_cast<char>('A' + group % 26));
        group /= 26;
    } while (group > 0);
    return "A" + letters;
}

}
