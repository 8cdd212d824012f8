#pragma once

#include "common/date_time.h"

namespace schema {
class Date;
enum DateType : int;
}

// Dates as authors enter them, field by field, in UTC or in the player's local time.
namespace Zedoza::Game::Date {

schema::Date FromDateTime(DateTime dateTime, schema::DateType type);
// Throws std::invalid_argument unless the fields make a date; complete it first.
DateTime ToDateTime(const schema::Date& date);

// Fills the named fields from the game clock where they are 0.
struct Fields {
    bool year = false, month = false, day = false, hour = false, minute = false, second = false;
};
void ConvertZerosToNow(schema::Date& date, Fields fields);  // waits for dates that leave a part open

bool IsPast(const schema::Date& date);  // or now
// Waits for content that opens on a date.
inline bool IsFuture(const schema::Date& date) { return !IsPast(date); }

}
