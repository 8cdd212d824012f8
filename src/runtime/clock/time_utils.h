#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "common/date_time.h"
#include "common/texts/date_text.h"
#include "common/texts/text.h"
#include "runtime/device/device_clock.h"

namespace Zedoza {

namespace TimeUtils {

// Waits for events by the makers' own day.
inline DateTime GetPacificDate() { return ToPacificTime(DeviceClock::Current().UtcNow()); }

// Whole days, truncated toward zero.
constexpr std::int64_t GetDaysSince(DateTime startDate, DateTime endDate) {
    return std::chrono::duration_cast<std::chrono::days>(endDate - startDate).count();
}

}

namespace DateTimeExtensions {

// Waits for services that count seconds.
constexpr double ToUnixTime(DateTime date) { return ToSeconds(date - DateTime::FromUnixSeconds(0)); }

// For a time from outside: one after the year 9999 would overflow, and counts as that year's end.
constexpr DateTime FromUnixTime(std::int64_t unixSeconds) {
    constexpr std::int64_t EndOfYear9999 = 253'402'300'799;
    return DateTime::FromUnixSeconds(std::min(unixSeconds, EndOfYear9999));
}

constexpr std::chrono::year_month_day CalendarDay(DateTime date) {
    const TimeSpan sinceEpoch = date - DateTime::FromUnixSeconds(0);
    return std::chrono::sys_days(std::chrono::floor<std::chrono::days>(sinceEpoch));
}

// Waits for rules by a calendar day.
constexpr bool AreSameDay(DateTime a, DateTime b) { return CalendarDay(a) == CalendarDay(b); }

// Days since the Unix epoch.
constexpr std::int32_t DayIndex(DateTime date) {
    return static_cast<std::int32_t>(TimeUtils::GetDaysSince(DateTime::FromUnixSeconds(0), date));
}

// "2024_3" for March.
// Waits for rules by the month.
inline std::string MonthIndex(DateTime date) {
    const auto day = CalendarDay(date);
    return Text(static_cast<int>(day.year()), "_", static_cast<unsigned>(day.month()));
}

}

}
