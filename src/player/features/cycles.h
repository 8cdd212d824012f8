#pragma once

#include <cstdint>

namespace Zedoza::Game {

// Of cycles that repeat forwards and backwards from a first one, the start of the one that holds the moment.
// All in seconds; the period is above 0.
constexpr std::int64_t GetCycleStart(std::int64_t moment, std::int64_t firstStart, std::int64_t period) {
    const std::int64_t remainder = (moment - firstStart) % period;
    return moment - (remainder < 0 ? remainder + period : remainder);
}

}
