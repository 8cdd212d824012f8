#pragma once

#include <concepts>
#include <cstdint>
#include <string>

namespace Zedoza {

// These number texts are the same in every language. What isn't finite reads "NaN", "Infinity" or
// "-Infinity".

// Up to that many significant digits: 0.1, 1E+20.
std::string GeneralText(double value, int digits = 15);

// Halves away from zero after rounding to 15 significant digits, so that 1.005 shows as 1.01.
std::string FixedText(double value, int places);
// mantissa x 10^exponent, for numbers beyond a double.
std::string FixedText(double mantissa, std::int64_t exponent, int places);

// The rest follows the player's language.

std::string GroupedText(std::int64_t value);            // 1,234,567
std::string GroupedText(double value, int places = 0);  // 1,234.50; halves away from zero
std::string GroupedText(std::integral auto value) { return GroupedText(static_cast<std::int64_t>(value)); }
std::string LocalText(double value);         // 1.5, without groups
std::string DollarText(std::int64_t cents);  // $2.25, or 2,25 $
}
