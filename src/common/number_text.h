#pragma once

#include <cstdint>
#include <string>

namespace Zedoza {

// Number texts that are the same in every language. Infinite values read "Infinity", others "NaN".

// Up to that many significant digits: 0.1, 1E+20.
std::string GeneralText(double value, int digits = 15);

// Halves away from zero after rounding to 15 significant digits, so that 1.005 shows as 1.01.
std::string FixedText(double value, int places);
// mantissa x 10^exponent, for numbers beyond a double.
std::string FixedText(double mantissa, std::int64_t exponent, int places);

}
