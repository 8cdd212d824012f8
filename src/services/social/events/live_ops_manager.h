#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "common/texts/named_enum.h"
#include "schema/content/requirement.pb.h"
#include "services/social/events/schedule.h"

namespace Zedoza::Services::Social {

NAMED_ENUM(LiveOpsEffectType, MOTD, LeaguePointsModifier)

struct LeaguePointsModifierLiveOpsEffect {
    std::vector<std::string> actions;  // "*" stands for all
    float multiplier = 1;
    schema::RequirementSet requirements;  // of the player

    bool Modifies(const std::string& action) const;
};

// Something that the operator has switched on for a while. Its messages of the day are not kept here: they
// went to their manager when the instance was read.
struct LiveOpsInstance : ScheduledInstance {
    std::vector<LeaguePointsModifierLiveOpsEffect> leaguePointsModifiers = {};

    // Null, and without any effect, if one of its effects can't be read.
    [[nodiscard]] static std::shared_ptr<LiveOpsInstance> Parse(const Json& record);
};

// The calendar of live operations, as it came at the start of the run.
class LiveOpsManager {
public:
    using List = Catalog<LiveOpsInstance>::List;

    // Disabled and empty until then.
    void Init(const Json& initReply);

    bool Enabled() const { return isEnabled_; }
    // Waits for links to an event.
    std::shared_ptr<LiveOpsInstance> GetLiveOpsInstanceById(std::int64_t id) const {
        return catalog_.Find(id);
    }
    List GetCurrentActiveEvents() const { return catalog_.Active(); }
    List GetEndedEvents() const { return catalog_.Ended(); }
    List GetUpcomingEvents() const { return catalog_.Upcoming(); }

private:
    bool isEnabled_ = false;
    Catalog<LiveOpsInstance> catalog_;
};

}
