#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/date_time.h"
#include "common/files/json.h"

namespace Zedoza {
class Logger;
}

// What events and live operations share: the operator's calendar. It follows the server's time, and no
// developer's offset.
namespace Zedoza::Services::Social {

struct ScheduledInstance {
    std::int64_t uniqueId = 0;
    DateTime startsOn;
    DateTime endsOn;
    std::string templateName;

    // Refuses a record without a "Configuration" too, which is the caller's to read.
    [[nodiscard]] static std::optional<ScheduledInstance> Parse(const Json& record, const Logger& log);

    TimeSpan TimeRemainingToStart() const;
    TimeSpan TimeRemainingToEnd() const;
    bool HasStarted() const { return TimeRemainingToStart() <= TimeSpan::zero(); }
    bool HasEnded() const { return TimeRemainingToEnd() <= TimeSpan::zero(); }
    bool IsRunning() const { return HasStarted() && !HasEnded(); }
};

// Instances in the order in which the service first named them.
template <class Instance>
class Catalog {
public:
    using List = std::vector<std::shared_ptr<Instance>>;

    void Add(std::shared_ptr<Instance> instance) {
        const auto earlier = std::ranges::find(all_, instance->uniqueId, &Instance::uniqueId);
        if (earlier == all_.end()) all_.push_back(std::move(instance));
        else *earlier = std::move(instance);
    }

    // Or null.
    std::shared_ptr<Instance> Find(std::int64_t uniqueId) const {
        const auto found = std::ranges::find(all_, uniqueId, &Instance::uniqueId);
        return found == all_.end() ? nullptr : *found;
    }

    List Active() const { return Where(&Instance::IsRunning, true); }
    List Ended() const { return Where(&Instance::HasEnded, true); }
    List Upcoming() const { return Where(&Instance::HasStarted, false); }

private:
    List Where(bool (ScheduledInstance::*question)() const, bool answer) const {
        List list = all_;
        std::erase_if(list, [&](const auto& instance) { return (*instance.*question)() != answer; });
        return list;
    }

    List all_;
};

}
