#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "common/date_time.h"

namespace Zedoza {

// Dates as texts show them. A date in local time is a DateTime whose clock reads as the device's does.
DateTime ToLocalTime(DateTime utc);
DateTime ToUniversalTime(DateTime local);
// The whole year seven hours behind UTC.
constexpr DateTime ToPacificTime(DateTime utc) { return utc - std::chrono::hours(7); }

// In the player's language.
std::string ShortDateText(DateTime date);  // 12/18/2026
std::string ShortTimeText(DateTime date);  // 3:04 PM
std::string LongTimeText(DateTime date);   // 3:04:05 PM

// The same in every language.
std::string IsoDateText(DateTime date);           // 2026-12-18
void AppendText(std::string& to, DateTime date);  // 12/18/2026 15:04:05

// An ISO or mail date, or a short date in the player's language, with or without a time.
// UTC where no zone is given.
[[nodiscard]] std::optional<DateTime> ParseDateTime(std::string_view text);

}
