#include "commands/rules/costs.h"

#include <map>

#include "player/grant_context.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/content/requirement.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.RequirementManager");

static bool CanPay(const RequirementList& costs, const Player& player, DateTime now) {
    std::map<std::int32_t, std::int64_t> wanted;  // by resource, which several entries may name
    for (const schema::Requirement& cost : costs) {
        if (cost.requirement_type() != schema::ResourceRequirement) continue;
        const std::int32_t resource = cost.check_subject_id();
        const std::int32_t held = player.GetResourceValue(resource, now, true);
        wanted[resource] += cost.check_amount();
        if (held >= wanted[resource]) continue;
        log.Error("Failed to assess costs for ", resource, " wanted ", wanted[resource], " but only have ",
                  held);
        return false;
    }
    return true;
}

bool AssessCosts(const RequirementList& costs, Player& player, StatsProps properties) {
    const DateTime now = GameTime::Now();
    if (!CanPay(costs, player, now)) return false;
    const GrantContext context(GrantContextType::ResourceRequirement, std::move(properties));
    for (const schema::Requirement& cost : costs) {
        if (cost.requirement_type() == schema::ResourceRequirement)
            player.GrantResource(cost.check_subject_id(), -BigDouble(cost.check_amount()), now, context);
        else if (cost.requirement_type() == schema::TimestampRequirement)
            player.SetTimestamp(cost.check_subject(), now);
    }
    return true;
}

}
