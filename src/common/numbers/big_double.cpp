#include "common/numbers/big_double.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <stdexcept>

#include "common/numbers/integer.h"
#include "common/texts/number_text.h"
#include "common/texts/text.h"

namespace Zedoza {

namespace {

// Exponents of the smallest and the largest double.
constexpr int DoubleExponentMin = -324;
constexpr int DoubleExponentMax = 308;
// From here on every number is whole: a mantissa has no more digits.
constexpr int MaxSignificantDigits = 17;

// Holds 10^-323 to 10^308 and does not check: callers keep the power within that range. The table
// is built on the first call.
double LookupPowerOf10(std::int64_t power) {
    constexpr int smallest = DoubleExponentMin + 1;
    static const auto powers = [] {
        std::array<double, DoubleExponentMax - smallest + 1> table;
        for (int i = 0; i < std::ssize(table); ++i) {
            // Reading the text gives the nearest double; computing it would not.
            table[i] = std::strtod(Text("1e", i + smallest).c_str(), nullptr);
        }
        return table;
    }();
    return powers[power - smallest];
}

// Exponents wrap as 64-bit numbers do; signed overflow would be undefined.
std::int64_t Add(std::int64_t a, std::int64_t b) {
    return static_cast<std::int64_t>(static_cast<std::uint64_t>(a) + static_cast<std::uint64_t>(b));
}

std::int64_t Multiply(std::int64_t a, std::int64_t b) {
    return static_cast<std::int64_t>(static_cast<std::uint64_t>(a) * static_cast<std::uint64_t>(b));
}

// The power of ten of the first digit. Right below the next power the logarithm rounds up to it, and saved
// numbers agree with that; elsewhere comparing gives the same answer ten times as fast.
std::int64_t FindExponent(double magnitude) {
    for (const int usual : {14, 1, -1, 15, 0}) {  // of sums, products, quotients and negative numbers
        const double power = LookupPowerOf10(usual);
        if (magnitude >= power && magnitude < 9.99 * power) return usual;
    }
    return static_cast<std::int64_t>(std::floor(std::log10(magnitude)));
}

// 250 x 10^3 has the shift 2 and becomes 2.5 x 10^5. Infinite and NaN mantissas pass unchanged,
// since no logarithm could place them.
BigDouble Normalize(double mantissa, std::int64_t exponent) {
    if (mantissa >= 1 && mantissa < 10) return {mantissa, exponent};
    if (!std::isfinite(mantissa)) return {mantissa, exponent};
    if (mantissa == 0) return BigDouble::Zero;

    const std::int64_t shift = FindExponent(std::abs(mantissa));
    // No double holds 10^-324.
    if (shift == DoubleExponentMin) mantissa = mantissa * 10 / LookupPowerOf10(shift + 1);
    else mantissa /= LookupPowerOf10(shift);
    return {mantissa, Add(exponent, shift)};
}

// 400 gives 0.25 x 10^-2, thus 2.5 x 10^-3. For zero it is infinite, which makes 5 / 0 Infinity
// and 0 / 0 NaN.
BigDouble Reciprocate(const BigDouble& value) {
    return Normalize(1 / value.Mantissa(), Multiply(value.Exponent(), -1));
}

bool IsWhole(double value) { return std::fmod(value, 1) == 0; }

bool IsTen(const BigDouble& value) { return value.Mantissa() == 1 && value.Exponent() == 1; }

BigDouble PowerOf10(double power) {
    if (IsWhole(power)) return {1.0, ToInteger<std::int64_t>(power)};
    // fmod keeps the sign and cuts toward zero, so the two parts add up to the power only if
    // ToInteger cuts the same way.
    return Normalize(std::pow(10, std::fmod(power, 1)), ToInteger<std::int64_t>(power));
}

// For powers whose mantissa alone leaves the range of a double.
BigDouble PowByLogarithm(const BigDouble& value, double power) {
    // 2 to the 2000th is too much for a double: 2000 x 0.30103 is 602.06, hence about 1.148 x
    // 10^602. The logarithm drops the sign, so an odd power of a negative number gets it back
    // below.
    const double logarithm = static_cast<double>(value.Exponent()) + std::log10(std::abs(value.Mantissa()));
    const BigDouble result = PowerOf10(power * logarithm);
    return value.Mantissa() < 0 && std::abs(std::fmod(power, 2)) == 1 ? -result : result;
}

// Whether the power of a mantissa stayed inside the range of a double.
bool IsInRange(double power, const BigDouble& base) {
    // isnormal refuses subnormal results too, which have lost digits. A zero or infinite base
    // rightly yields such values, so they need no other route.
    return std::isnormal(power) || base.Mantissa() == 0 || !std::isfinite(base.Mantissa());
}

std::string WithExponent(const std::string& mantissa, std::int64_t exponent) {
    return Text(mantissa, exponent < 0 ? "E" : "E+", exponent);
}

std::string FormatExponential(const BigDouble& value, int places) {
    if (places < 0) return WithExponent(GeneralText(value.Mantissa()), value.Exponent());
    const double unit = LookupPowerOf10(std::min(places, MaxSignificantDigits));
    // nearbyint sends halves to even before FixedText could round them away from zero: 1.125 with
    // 2 places is 112.5, then 112, and reads 1.12E+0.
    return WithExponent(FixedText(std::nearbyint(value.Mantissa() * unit) / unit, places), value.Exponent());
}

std::string FormatGeneral(const BigDouble& value, int digits) {
    if (value.Exponent() >= -6 && value.Exponent() <= 20) return GeneralText(value.ToDouble(), digits);
    return WithExponent(GeneralText(value.Mantissa(), digits), value.Exponent());
}

}

BigDouble::BigDouble(double value) {
    if (std::isnan(value)) *this = NaN;
    else *this = Normalize(value, 0);
}

double BigDouble::ToDouble() const {
    if (std::isnan(mantissa_)) return mantissa_;
    if (exponent_ > DoubleExponentMax)
        return std::copysign(std::numeric_limits<double>::infinity(), mantissa_);
    if (exponent_ < DoubleExponentMin) return 0;
    // The table has no 10^-324, so each mantissa there counts as the smallest double.
    if (exponent_ == DoubleExponentMin) {
        return std::copysign(std::numeric_limits<double>::denorm_min(), mantissa_);
    }
    const double result = mantissa_ * LookupPowerOf10(exponent_);
    if (!std::isfinite(result) || exponent_ < 0) return result;
    // 1.1 x 10 is 11.000000000000002 in doubles: whole numbers come back whole. The error of the
    // mantissa and of the product grows with the number.
    const double tolerance = std::max(1e-10, 2 * std::numeric_limits<double>::epsilon() * std::abs(result));
    const double whole = std::nearbyint(result);
    return std::abs(whole - result) < tolerance ? whole : result;
}

BigDouble operator+(const BigDouble& a, const BigDouble& b) {
    // Zero has the exponent 0 and would pass for the bigger one beside 10^-30, which would then be
    // dropped.
    if (a.mantissa_ == 0) return b;
    if (b.mantissa_ == 0) return a;
    if (!std::isfinite(a.mantissa_) || !std::isfinite(b.mantissa_)) return a.mantissa_ + b.mantissa_;

    const BigDouble& bigger = a.exponent_ >= b.exponent_ ? a : b;
    const BigDouble& smaller = a.exponent_ >= b.exponent_ ? b : a;
    // Unsigned, since the distance between exponents far apart may not fit a signed number.
    const std::uint64_t gap =
        static_cast<std::uint64_t>(bigger.exponent_) - static_cast<std::uint64_t>(smaller.exponent_);
    if (gap > MaxSignificantDigits) return bigger;

    // Summed as a whole number of the bigger one's 14th decimal place, so that 0.1 + 0.2 is 0.3.
    constexpr int places = 14;
    // 0.1 + 0.2: 1e14 + 2e14 is 3e14 with the exponent -15, which Normalize makes 3 x 10^-1.
    const double sum =
        std::nearbyint(1e14 * bigger.mantissa_ +
                       1e14 * smaller.mantissa_ * LookupPowerOf10(-static_cast<std::int64_t>(gap)));
    return Normalize(sum, Add(bigger.exponent_, -places));
}

BigDouble operator*(const BigDouble& a, const BigDouble& b) {
    return Normalize(a.mantissa_ * b.mantissa_, Add(a.exponent_, b.exponent_));
}

BigDouble operator/(const BigDouble& a, const BigDouble& b) { return a * Reciprocate(b); }

bool operator==(const BigDouble& a, const BigDouble& b) {
    // An infinite result keeps whatever exponent the calculation left, so that does not count.
    return a.mantissa_ == b.mantissa_ && (a.exponent_ == b.exponent_ || IsInfinity(a));
}

// Between numbers of one sign the exponent decides, in reverse for negative ones: -2 x 10^5 is
// less than -3 x 10^2. That holds only for normalised numbers; 50 stored as (50, 0) would count as
// less than 30 stored as (3, 1).
std::partial_ordering operator<=>(const BigDouble& a, const BigDouble& b) {
    const bool haveSameSign = (a.mantissa_ > 0 && b.mantissa_ > 0) || (a.mantissa_ < 0 && b.mantissa_ < 0);
    const bool isMantissaDecisive =
        !haveSameSign || a.exponent_ == b.exponent_ || IsInfinity(a) || IsInfinity(b);
    if (isMantissaDecisive) return a.mantissa_ <=> b.mantissa_;
    return a.mantissa_ > 0 ? a.exponent_ <=> b.exponent_ : b.exponent_ <=> a.exponent_;
}

bool IsNaN(const BigDouble& value) { return std::isnan(value.Mantissa()); }

bool IsInfinity(const BigDouble& value) { return std::isinf(value.Mantissa()); }

BigDouble Max(const BigDouble& a, const BigDouble& b) {
    // A comparison with NaN is false, so without this the answer would depend on the order of the
    // arguments.
    if (IsNaN(a) || IsNaN(b)) return BigDouble::NaN;
    return a > b ? a : b;
}

BigDouble Min(const BigDouble& a, const BigDouble& b) {
    if (IsNaN(a) || IsNaN(b)) return BigDouble::NaN;
    return a > b ? b : a;
}

BigDouble Round(const BigDouble& value) {
    if (IsNaN(value) || value.Exponent() >= MaxSignificantDigits) return value;
    if (value.Exponent() < -1) return BigDouble::Zero;
    return std::nearbyint(value.ToDouble());
}

BigDouble Floor(const BigDouble& value) {
    if (IsNaN(value) || value.Exponent() >= MaxSignificantDigits) return value;
    // -0.05 lies between -1 and 0, so its floor is -1.
    if (value.Exponent() < -1) return value.Mantissa() < 0 ? -BigDouble::One : BigDouble::Zero;
    return std::floor(value.ToDouble());
}

BigDouble Pow(const BigDouble& value, std::int64_t power) {
    if (IsTen(value)) return {1.0, power};
    // 300 to the 4th: 3^4 is 81 and 2 x 4 is 8, which gives 8.1 x 10^9.
    const double mantissa = std::pow(value.Mantissa(), static_cast<double>(power));
    if (!IsInRange(mantissa, value)) return PowByLogarithm(value, static_cast<double>(power));
    return Normalize(mantissa, Multiply(value.Exponent(), power));
}

BigDouble Pow(const BigDouble& value, double power) {
    if (value < BigDouble::Zero && !IsWhole(power)) return BigDouble::NaN;
    if (IsTen(value) && IsWhole(power)) return PowerOf10(power);

    const double exponent = static_cast<double>(value.Exponent()) * power;
    // 400 to the power 0.5: the exponent 2 x 0.5 is 1 and the mantissa 4^0.5 is 2, which gives 20.
    if (IsWhole(exponent)) {
        const double mantissa = std::pow(value.Mantissa(), power);
        if (IsInRange(mantissa, value)) return Normalize(mantissa, ToInteger<std::int64_t>(exponent));
    }
    // 1000 to the power 0.5 has the exponent 1.5, whose fraction goes into the mantissa as 10^0.5,
    // about 3.162. A negative base that comes this far gets NaN from log10 and so goes on to
    // PowByLogarithm, which sees to the sign.
    const double fraction = exponent - std::trunc(exponent);
    const double mantissa = std::pow(10, power * std::log10(value.Mantissa()) + fraction);
    if (IsInRange(mantissa, value)) return Normalize(mantissa, ToInteger<std::int64_t>(exponent));
    return PowByLogarithm(value, power);
}

std::string BigDouble::ToString() const { return ToString("R"); }

std::string BigDouble::ToString(std::string_view format) const {
    // The outermost exponents stand for what lies beyond them.
    constexpr std::int64_t limit = std::numeric_limits<std::int64_t>::max();
    // These answer before the format is looked at, so even an unknown one does not throw for them.
    if (IsNaN(*this) || IsInfinity(*this)) return GeneralText(mantissa_);
    if (exponent_ == limit) return mantissa_ > 0 ? "Infinity" : "-Infinity";
    const BigDouble value = exponent_ <= -limit || mantissa_ == 0 ? Zero : *this;

    const std::string count(format.substr(std::min<std::size_t>(format.size(), 1)));
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    // At most two digits, so stoi cannot overflow. "F2" gives F and 2; "F2x" is malformed, gets
    // the zero character as its letter and ends at the throw.
    const bool isWellFormed = count.size() <= 2 && std::ranges::all_of(count, isDigit);
    const char letter = format.empty() ? 'R' : isWellFormed ? format.front() : '\0';
    const int digits = count.empty() || !isWellFormed ? -1 : std::stoi(count);
    if (letter == 'F')
        return FixedText(value.mantissa_, value.exponent_, digits < 0 ? MaxSignificantDigits : digits);
    if (letter == 'E') return FormatExponential(value, digits);
    if (letter == 'G' || letter == 'R') return FormatGeneral(value, digits > 0 ? digits : 15);
    throw std::invalid_argument(Text("Unknown string format '", format, "'"));
}

}
