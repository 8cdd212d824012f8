#include "services/social/events/schedule.h"

#include "runtime/clock/time_manager.h"
#include "runtime/service_locator.h"
#include "services/social/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;

static DateTime ToDate(std::int64_t unixSeconds) {
    constexpr std::int64_t EndOfYear9999 = 253'402'300'799;  // later ones would overflow
    return DateTime::FromUnixSeconds(std::min(unixSeconds, EndOfYear9999));
}

std::optional<ScheduledInstance> ScheduledInstance::Parse(const Json& record, const Logger& log) {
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
    return {{id, ToDate(start), ToDate(end), name}};
}

TimeSpan ScheduledInstance::TimeRemainingToStart() const {
    return startsOn - Game::ServiceLocator::Time->GetGameTime();
}

TimeSpan ScheduledInstance::TimeRemainingToEnd() const {
    return endsOn - Game::ServiceLocator::Time->GetGameTime();
}

}
