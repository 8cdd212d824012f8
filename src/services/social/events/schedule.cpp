/*
 * Reads the part of a calendar record that events and live operations share, and measures the time
 * left to its start and end. Both times are worked out anew from the game clock at each call, and
 * the header's HasStarted, HasEnded and IsRunning rest on them, so ServiceLocator::Time must be
 * set before they are asked.
 */
#include "services/social/events/schedule.h"

#include "runtime/clock/time_manager.h"
#include "runtime/clock/time_utils.h"
#include "runtime/service_locator.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

std::optional<ScheduledInstance> ScheduledInstance::Parse(const Json& record, const Logger& log) {
    // -1 stands for a missing number, so 0 passes as an id or a time.
    const std::int64_t id = SafeGetLong(record, "UniqueId", -1);
    const std::int64_t start = SafeGetLong(record, "StartsOn", -1);
    const std::int64_t end = SafeGetLong(record, "EndsOn", -1);
    const std::string name = SafeGetString(record, "TemplateName");
    if (id < 0) return Refuse(log, "No unique id for event");
    if (start < 0) return Refuse(log, "No start time for event");
    if (end < 0) return Refuse(log, "No end time for event");
    if (name.empty()) return Refuse(log, "No template name for event id ", id);
    if (!SafeGetDict(record, "Configuration"))
        return Refuse(log, "Couldn't find configuration for event ", name, " ", id);
    return {{id, DateTimeExtensions::FromUnixTime(start), DateTimeExtensions::FromUnixTime(end), name}};
}

// Zero or negative once the start has come: 30 seconds after it, this is -30 seconds.
TimeSpan ScheduledInstance::TimeRemainingToStart() const {
    return startsOn - Game::ServiceLocator::Time->GetGameTime();
}

TimeSpan ScheduledInstance::TimeRemainingToEnd() const {
    return endsOn - Game::ServiceLocator::Time->GetGameTime();
}

}
