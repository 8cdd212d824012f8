#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

namespace Zedoza {

// The number of the battle's economy: mantissa x 10^exponent, far beyond a double, with 15 significant
// digits. Results are normalised: zero is (0, 0), any other finite mantissa lies in [1, 10), its sign aside.
// Nothing throws: what leaves the range becomes infinite or NaN, and an exponent beyond 64 bits wraps.
class BigDouble {
public:
    static const BigDouble Zero, One, NaN, PositiveInfinity, NegativeInfinity;

    constexpr BigDouble() = default;
    BigDouble(double value);
    // Takes a stored number as it is, normalised or not.
    constexpr BigDouble(double mantissa, std::int64_t exponent) : mantissa_(mantissa), exponent_(exponent) {}

    constexpr double Mantissa() const { return mantissa_; }
    constexpr std::int64_t Exponent() const { return exponent_; }

    double ToDouble() const;

    // "12345", "1.5E+25".
    std::string ToString() const;
    // "F2" fixed places, "E2" exponential, "G5" or "R" general. Throws std::invalid_argument for any other
    // format.
    std::string ToString(std::string_view format) const;

    BigDouble operator-() const { return {-mantissa_, exponent_}; }
    friend BigDouble operator+(const BigDouble& a, const BigDouble& b);
    friend BigDouble operator-(const BigDouble& a, const BigDouble& b) { return a + -b; }
    friend BigDouble operator*(const BigDouble& a, const BigDouble& b);
    friend BigDouble operator/(const BigDouble& a, const BigDouble& b);
    BigDouble& operator+=(const BigDouble& other) { return *this = *this + other; }
    BigDouble& operator-=(const BigDouble& other) { return *this = *this - other; }
    BigDouble& operator*=(const BigDouble& other) { return *this = *this * other; }
    BigDouble& operator/=(const BigDouble& other) { return *this = *this / other; }

    friend bool operator==(const BigDouble& a, const BigDouble& b);
    friend std::partial_ordering operator<=>(const BigDouble& a, const BigDouble& b);

private:
    double mantissa_ = 0;
    std::int64_t exponent_ = 0;
};

inline constexpr BigDouble BigDouble::Zero{0.0, 0};
inline constexpr BigDouble BigDouble::One{1.0, 0};
inline constexpr BigDouble BigDouble::NaN{std::numeric_limits<double>::quiet_NaN(),
                                          std::numeric_limits<std::int64_t>::min()};
inline constexpr BigDouble BigDouble::PositiveInfinity{std::numeric_limits<double>::infinity(), 0};
inline constexpr BigDouble BigDouble::NegativeInfinity{-std::numeric_limits<double>::infinity(), 0};

bool IsNaN(const BigDouble& value);
bool IsInfinity(const BigDouble& value);

// NaN when either is.
BigDouble Max(const BigDouble& a, const BigDouble& b);
BigDouble Min(const BigDouble& a, const BigDouble& b);

BigDouble Round(const BigDouble& value);  // halves to even
BigDouble Floor(const BigDouble& value);

BigDouble Pow(const BigDouble& value, std::int64_t power);
BigDouble Pow(const BigDouble& value, double power);
BigDouble Pow(const BigDouble& value, std::integral auto power) {
    return Pow(value, static_cast<std::int64_t>(power));
}
inline BigDouble Pow(const BigDouble& value, const BigDouble& power) { return Pow(value, power.ToDouble()); }

inline void AppendText(std::string& to, const BigDouble& value) { to += value.ToString(); }

}
