/*
 * Answers requirements from a map of names to numbers. Composites go to RequirementManager, which
 * comes back here for the values of their operands.
 */
#include "content/requirements/dictionary_requirements_value_provider.h"

#include "content/member_name.h"
#include "content/requirements/requirement_manager.h"
#include "runtime/logging/logger.h"
#include "schema/content/requirement.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.DictionaryRequirementsValueProvider");

std::int32_t DictionaryRequirementsValueProvider::GetCurrentRequirementsValue(
    const schema::Requirement& requirement, DateTime time) const {
    // Has to come first: And, Or and Not would otherwise be logged as unknown types and count as
    // 0.
    if (const auto composite =
            RequirementManager::GenericGetCurrentRequirementsValue(requirement, time, *this))
        return *composite;

    if (requirement.requirement_type() != schema::DictionaryCheckRequirement) {
        log.Error("Unknown requirement type ", MemberName(requirement.requirement_type()));
        return 0;
    }
    const auto found = values_.find(requirement.check_subject());
    if (found != values_.end()) return found->second;
    log.Error("Dictionary missing requirement check subject ", requirement.check_subject());
    // A missing name counts as 0, so LessThan 5 still passes for it.
    return 0;
}

}
