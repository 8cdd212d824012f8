/*
 * Gives the game one type for dates and one for time spans, both counted in whole ticks, and
 * converts them to and from Unix time and seconds. Conversions add or subtract a fixed distance
 * between year 1 and 1970.
 */
#pragma once

#include <chrono>
#include <compare>
#include <cstdint>

namespace Zedoza {

// 100 ns, the resolution of every date and time span in the game.
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
using TimeSpan = Ticks;

constexpr double ToSeconds(TimeSpan span) { return std::chrono::duration<double>(span).count(); }
// The cast cuts toward zero, so parts below one tick are lost: 1.5 seconds become 15,000,000
// ticks.
constexpr TimeSpan FromSeconds(double seconds) {
    return std::chrono::duration_cast<TimeSpan>(std::chrono::duration<double>(seconds));
}

// A point in UTC, counted from the first day of year 1: the smallest date means "never".
struct DateTime {
    TimeSpan sinceYearOne{};

    // The 719,162 days from the start of year 1 to the start of 1970, times 86,400 seconds.
    static constexpr std::int64_t UnixEpochSeconds = 62'135'596'800;

    static constexpr DateTime FromUnixSeconds(std::int64_t seconds) {
        return {std::chrono::seconds(seconds + UnixEpochSeconds)};
    }
    // Rounds down to ticks for positive input: 250 ns become 2 ticks.
    static constexpr DateTime FromUnixNanoseconds(std::int64_t nanoseconds) {
        return FromUnixSeconds(0) +
               std::chrono::duration_cast<TimeSpan>(std::chrono::nanoseconds(nanoseconds));
    }

    // Floors before the epoch is subtracted, so half a second before 1970 gives -1 and not 0.
    constexpr std::int64_t UnixSeconds() const {
        return std::chrono::floor<std::chrono::seconds>(sinceYearOne).count() - UnixEpochSeconds;
    }

    friend constexpr DateTime operator+(DateTime date, TimeSpan span) { return {date.sinceYearOne + span}; }
    friend constexpr DateTime operator-(DateTime date, TimeSpan span) { return {date.sinceYearOne - span}; }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return a.sinceYearOne - b.sinceYearOne; }
    constexpr auto operator<=>(const DateTime&) const = default;
};

}
