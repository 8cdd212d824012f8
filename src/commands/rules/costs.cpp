/*
 * Tests whether a player can pay a list of requirements, and takes the payment. Both functions
 * rely on one search for the first resource that falls short. AssessCosts finishes that search
 * before it takes anything, so a failed payment leaves the player unchanged.
 */
#include "commands/rules/costs.h"

#include <map>
#include <optional>

#include "player/grant_context.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/content/requirement.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.RequirementManager");

namespace {

struct Shortfall {
    std::int32_t resource;
    std::int64_t wanted;
    std::int32_t held;
};

// Adds up the entries for each resource as it goes. With 100 held and two entries of 60, the first
// passes at 60 and the second fails at 120, though each alone could be paid. The sums are 64 bits
// wide so that they can outgrow a single amount.
std::optional<Shortfall> FindShortfall(const RequirementList& costs, const Player& player, DateTime now) {
    std::map<std::int32_t, std::int64_t> wanted;  // by resource, which several entries may name
    for (const schema::Requirement& cost : costs) {
        if (cost.requirement_type() != schema::ResourceRequirement) continue;
        const std::int32_t resource = cost.check_subject_id();
        const std::int32_t held = player.GetResourceValue(resource, now, true);
        wanted[resource] += cost.check_amount();
        if (held < wanted[resource]) return Shortfall{resource, wanted[resource], held};
    }
    return {};
}

}

bool CanAfford(const RequirementList& costs, const Player& player) {
    return !FindShortfall(costs, player, GameTime::Now());
}

bool AssessCosts(const RequirementList& costs, Player& player, StatsProps properties) {
    const DateTime now = GameTime::Now();
    if (const auto shortfall = FindShortfall(costs, player, now)) {
        log.Error("Failed to assess costs for ", shortfall->resource, " wanted ", shortfall->wanted,
                  " but only have ", shortfall->held);
        return false;
    }

    // Timestamp requirements never cause a shortfall; paying them means setting their time to now.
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
