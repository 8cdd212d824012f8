/*
 * Converts between calendar fields and a point in time, and compares dates with the present. A
 * date's type picks the clock, UTC or local, that supplies the present; the conversions themselves
 * shift nothing between zones.
 */
#include "content/date.h"

#include <chrono>
#include <stdexcept>

#include "common/texts/text.h"
#include "runtime/clock/game_time.h"
#include "schema/values.pb.h"

namespace Zedoza::Game::Date {

using namespace std::chrono;

namespace {

DateTime Now(schema::DateType type) {
    return type == schema::DateType_Utc ? GameTime::Now() : GameTime::NowLocal();
}

bool IsWithin(int first, int value, int last) { return value >= first && value <= last; }

}

schema::Date FromDateTime(DateTime dateTime, schema::DateType type) {
    const sys_seconds time{seconds(dateTime.UnixSeconds())};
    // floor rounds down before 1970 too: second -1 becomes 23:59:59 on 31 December 1969, where
    // cutting off would give a negative clock time.
    const auto midnight = floor<days>(time);
    const year_month_day day(midnight);
    const hh_mm_ss clock(time - midnight);

    schema::Date date;
    date.set_year(int(day.year()));
    date.set_month(int(unsigned(day.month())));
    date.set_day(int(unsigned(day.day())));
    date.set_hour(int(clock.hours().count()));
    date.set_minute(int(clock.minutes().count()));
    date.set_second(int(clock.seconds().count()));
    date.set_type(type);
    return date;
}

DateTime ToDateTime(const schema::Date& date) {
    const year_month_day day(year(date.year()), month(date.month()), std::chrono::day(date.day()));
    // The ranges are tested on the raw numbers, because chrono doesn't promise to keep a month or
    // day that is too large. ok() then refuses what only the calendar rules out, such as 31 April.
    const bool isDate = IsWithin(1, date.year(), 9999) && IsWithin(1, date.month(), 12) &&
                        IsWithin(1, date.day(), 31) && day.ok();
    if (!isDate || !IsWithin(0, date.hour(), 23) || !IsWithin(0, date.minute(), 59) ||
        !IsWithin(0, date.second(), 59))
        throw std::invalid_argument(Text("No such date: ", date.ShortDebugString()));
    const auto time = sys_days(day) + hours(date.hour()) + minutes(date.minute()) + seconds(date.second());
    return DateTime::FromUnixSeconds(time.time_since_epoch().count());
}

void ConvertZerosToNow(schema::Date& date, Fields fields) {
    // Read once, so that all filled fields belong to the same moment. The result isn't checked
    // here; ToDateTime does that.
    const schema::Date now = FromDateTime(Now(date.type()), date.type());
    if (fields.year && date.year() == 0) date.set_year(now.year());
    if (fields.month && date.month() == 0) date.set_month(now.month());
    if (fields.day && date.day() == 0) date.set_day(now.day());
    if (fields.hour && date.hour() == 0) date.set_hour(now.hour());
    if (fields.minute && date.minute() == 0) date.set_minute(now.minute());
    if (fields.second && date.second() == 0) date.set_second(now.second());
}

// The present second already counts as past. A year, month or day still at zero makes ToDateTime
// throw.
bool IsPast(const schema::Date& date) { return ToDateTime(date) <= Now(date.type()); }

}
