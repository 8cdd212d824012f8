#pragma once

#include <concepts>
#include <limits>

namespace Zedoza {

// Truncates toward zero. NaN and whatever does not fit give the smallest integer on every machine.
template <std::signed_integral Integer>
constexpr Integer ToInteger(double value) {
    constexpr Integer smallest = std::numeric_limits<Integer>::min();
    constexpr double limit = -static_cast<double>(smallest);
    return value > -limit - 1 && value < limit ? static_cast<Integer>(value) : smallest;
}

}
