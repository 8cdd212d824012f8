/*
 * Evaluates requirements against an object that answers their values. The list checks go through
 * CheckRequirement, which settles a few types itself and asks that object about the others. For
 * And, Or and Not the object is expected to call GenericGetCurrentRequirementsValue, which checks
 * the operands with CheckRequirement again, so the recursion runs through the caller's object.
 * Passes does the comparing for values and versions alike.
 */
#include "content/requirements/requirement_manager.h"

#include <algorithm>

#include "content/member_name.h"
#include "runtime/configuration/application_version.h"
#include "runtime/configuration/environment.h"
#include "runtime/logging/logger.h"
#include "schema/content/requirement.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.RequirementManager");

// Newer content may ask for what nobody here can tell. That isn't met, nor is what denies it.
static bool IsKnown(const schema::Requirement& requirement) {
    // One unknown type at any depth makes the whole tree unknown.
    return schema::RequirementType_IsValid(requirement.requirement_type()) &&
           std::ranges::all_of(requirement.sub_requirements(), IsKnown);
}

// Then an operand that isn't met never opens it, and another one still may.
static bool WantsOperands(const schema::Requirement& requirement) {
    // Asks whether a composite value of 0 would fail. For EqualTo 1 it does, so an unmet operand
    // can do no harm. For EqualTo 0 it passes, so an unknown operand that merely counts as unmet
    // could open the gate.
    const schema::RequirementType type = requirement.requirement_type();
    return (type == schema::AndRequirement || type == schema::OrRequirement) &&
           !RequirementManager::Passes(requirement.check_type(), 0 <=> requirement.check_amount());
}

// The ordering is that of the value against the wanted amount: 3 against 5 arrives as less and
// passes LessThan, LessThanOrEqualTo and NotEqualTo. An unknown check type fails for each
// ordering.
bool RequirementManager::Passes(schema::RequirementCheckType checkType, std::strong_ordering valueToWanted) {
    switch (checkType) {
        case schema::EqualTo: return valueToWanted == 0;
        case schema::LessThan: return valueToWanted < 0;
        case schema::LessThanOrEqualTo: return valueToWanted <= 0;
        case schema::GreaterThan: return valueToWanted > 0;
        case schema::GreaterThanOrEqualTo: return valueToWanted >= 0;
        case schema::NotEqualTo: return valueToWanted != 0;
        default: log.Error("Unknown requirement type ", MemberName(checkType)); return false;
    }
}

RequirementResult RequirementManager::CheckRequirements(const RequirementList& requirements,
                                                        const IGetRequirementsValue& values, DateTime time) {
    // Stops at the first failure, so later requirements aren't evaluated and the one reported is
    // the earliest in the list.
    for (const schema::Requirement& requirement : requirements)
        if (!CheckRequirement(requirement, values, time)) return {.firstFailedRequirement = &requirement};
    return {.successful = true};
}

bool RequirementManager::CheckRequirement(const schema::Requirement& requirement,
                                          const IGetRequirementsValue& values, DateTime time) {
    // Refuses a tree with an unknown type before its value is asked for. Composites that want
    // their operands skip this, since each operand is judged here by itself: an Or with EqualTo 1
    // over one unknown and one met operand still passes.
    if (!WantsOperands(requirement) && !IsKnown(requirement)) return false;
    // The first two types ignore check type and amount. A version requirement compares with its
    // subject instead of the amount.
    switch (requirement.requirement_type()) {
        case schema::Unachieveable: return false;
        case schema::TrueRequirement: return true;
        case schema::ApplicationVersionRequirement: return CheckVersionRequirement(requirement);
        default:
            return Passes(requirement.check_type(), values.GetCurrentRequirementsValue(requirement, time) <=>
                                                        requirement.check_amount());
    }
}

RequirementResult RequirementManager::CheckVisibility(const schema::RequirementSet* set,
                                                      const IGetRequirementsValue& values, DateTime time) {
    if (!set) return {.successful = true};
    return CheckRequirements(set->visible(), values, time);
}

RequirementResult RequirementManager::CheckUnlock(const schema::RequirementSet* set,
                                                  const IGetRequirementsValue& values, DateTime time) {
    if (!set) return {.successful = true};
    return CheckRequirements(set->unlock(), values, time);
}

RequirementResult RequirementManager::CheckCost(const schema::RequirementSet* set,
                                                const IGetRequirementsValue& values, DateTime time) {
    if (!set) return {.successful = true};
    return CheckRequirements(set->cost(), values, time);
}

RequirementResult RequirementManager::CheckSkip(const schema::RequirementSet* set,
                                                const IGetRequirementsValue& values, DateTime time) {
    // Unlike in the other checks, a missing set fails here, and there is no firstFailedRequirement
    // to report.
    if (!set) return {};
    return CheckRequirements(set->skip(), values, time);
}

RequirementResult RequirementManager::CheckVisibleAndUnlocked(const schema::RequirementSet* set,
                                                              const IGetRequirementsValue& values,
                                                              DateTime time) {
    const RequirementResult visibility = CheckVisibility(set, values, time);
    // A failed visibility is returned as it is, so the caller sees which visible requirement
    // failed, and the unlock list isn't evaluated.
    return visibility ? CheckUnlock(set, values, time) : visibility;
}

std::optional<std::int32_t> RequirementManager::GenericGetCurrentRequirementsValue(
    const schema::Requirement& requirement, DateTime time, const IGetRequirementsValue& values) {
    const auto& operands = requirement.sub_requirements();
    const auto holds = [&](const schema::Requirement& operand) {
        return CheckRequirement(operand, values, time);
    };
    // The bools become 1 or 0. Not means that none of its operands holds, so with two operands one
    // that holds is enough to make it 0. Without operands And and Or give 1, but Not gives 0.
    switch (requirement.requirement_type()) {
        case schema::AndRequirement: return std::ranges::all_of(operands, holds);
        case schema::OrRequirement: return operands.empty() || std::ranges::any_of(operands, holds);
        case schema::NotRequirement: return !operands.empty() && std::ranges::none_of(operands, holds);
        // None differs from 0: it tells the caller to find the value itself.
        default: return {};
    }
}

bool RequirementManager::CheckVersionRequirement(const schema::Requirement& requirement) {
    const auto wanted = ApplicationVersion::Parse(requirement.check_subject());
    // Without a readable version there is nothing to compare, so even NotEqualTo fails.
    if (!wanted.isValid) return false;
    // Environment::Current has to be set before a version requirement is checked.
    const ApplicationVersion& running = Environment::Current->AppVersion;
    // IsAfter only answers yes or no, so equality has to be settled before a no can mean less.
    if (running.IsExactly(wanted)) return Passes(requirement.check_type(), std::strong_ordering::equal);
    return Passes(requirement.check_type(),
                  running.IsAfter(wanted) ? std::strong_ordering::greater : std::strong_ordering::less);
}

}
