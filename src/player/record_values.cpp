/*
 * Converts dates and big numbers into the protobuf messages that records store, and dates back
 * again.
 */
#include "player/record_values.h"

#include <chrono>

namespace Zedoza::Game {

DateTime ToDateTime(const google::protobuf::Timestamp& timestamp) {
    return DateTime::FromUnixSeconds(timestamp.seconds()) +
           std::chrono::duration_cast<TimeSpan>(std::chrono::nanoseconds(timestamp.nanos()));
}

google::protobuf::Timestamp ToTimestamp(DateTime time) {
    google::protobuf::Timestamp timestamp;
    timestamp.set_seconds(time.UnixSeconds());
    // Whole seconds are taken off first, so only the rest becomes nanoseconds: 12.25 s after the
    // epoch, with 12 as UnixSeconds, stores 12 and 250000000.
    const TimeSpan fraction = time - DateTime::FromUnixSeconds(time.UnixSeconds());
    timestamp.set_nanos(static_cast<std::int32_t>(std::chrono::nanoseconds(fraction).count()));
    return timestamp;
}

schema::BigDoubleValue ToBigDoubleValue(const BigDouble& value) {
    schema::BigDoubleValue stored;
    stored.set_mantissa(value.Mantissa());
    stored.set_exponent(value.Exponent());
    return stored;
}

}
