/*
 * Answers event requirements with a count of the live events, taken from a callback that the owner
 * sets, and checks a feature's requirements with itself as the source of values.
 */
#include "content/requirements/view_requirements_manager.h"

#include <algorithm>

#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/content/requirement.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ViewRequirementsManager");

std::int32_t ViewRequirementsManager::GetCurrentRequirementsValue(const schema::Requirement& requirement,
                                                                  DateTime) const {
    if (requirement.requirement_type() != schema::EventActiveRequirement) {
        log.Error("No view requirement: ", schema::RequirementType_Name(requirement.requirement_type()));
        return 0;
    }
    // Without a callback no event is live, so GreaterThanOrEqualTo 1 fails.
    if (!GetActiveEvents) return 0;
    const auto events = GetActiveEvents();
    const std::string& wanted = requirement.check_subject();
    // An empty subject counts all events. With "a", "b" and "a" live it gives 3, while "a" gives
    // 2.
    return static_cast<std::int32_t>(wanted.empty() ? events.size() : std::ranges::count(events, wanted));
}

RequirementResult ViewRequirementsManager::CheckFeature(const schema::EntityTemplate& feature,
                                                        DateTime time) const {
    // A feature without requirements yields a null set, which passes.
    return RequirementManager::CheckVisibleAndUnlocked(GetRequirements(feature.components().feature()), *this,
                                                       time);
}

}
