#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

namespace Zedoza {

// Truncates toward zero. NaN and whatever does not fit give the smallest integer on every machine.
template <std::signed_integral Integer>
constexpr Integer ToInteger(double value) {
    constexpr Integer smallest = std::numeric_limits<Integer>::min();
    constexpr double limit = -static_cast<double>(smallest);
    return value > -limit - 1 && value < limit ? static_cast<Integer>(value) : smallest;
}

// Amounts stop at the ends of their 32 bits instead of wrapping around; fractions are cut off.
constexpr std::int32_t Saturate(std::integral auto value) {
    using Limits = std::numeric_limits<std::int32_t>;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(value, Limits::min(), Limits::max()));
}
constexpr std::int32_t Saturate(std::floating_point auto value) {
    using Limits = std::numeric_limits<std::int32_t>;
    return ToInteger<std::int32_t>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

// The nearest, halves to even.
inline std::int32_t RoundToInt(double value) { return Saturate(std::nearbyint(value)); }

}
