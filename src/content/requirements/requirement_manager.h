#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <optional>

#include "common/date_time.h"
#include "content/requirement_value.h"

namespace google::protobuf {
template <class Element>
class RepeatedPtrField;
}
namespace schema {
class RequirementSet;
enum RequirementCheckType : int;
}

namespace Zedoza::Game {

using RequirementList = google::protobuf::RepeatedPtrField<schema::Requirement>;

struct RequirementResult {
    bool successful = false;
    const schema::Requirement* firstFailedRequirement = nullptr;  // lives as long as the checked list

    explicit operator bool() const { return successful; }
};

// A message's own set, or null where it has none: CheckUnlock(GetRequirements(offer), player, time).
template <class Message>
    requires requires(const Message& message) {
        message.has_requirements();
        { message.requirements() } -> std::same_as<const schema::RequirementSet&>;
    }
const schema::RequirementSet* GetRequirements(const Message& message) {
    return message.has_requirements() ? &message.requirements() : nullptr;
}

// Decides whether requirements hold for whoever answers their values. It keeps no state.
class RequirementManager {
public:
    static RequirementResult CheckRequirements(const RequirementList& requirements,
                                               const IGetRequirementsValue& values, DateTime time);
    static bool CheckRequirement(const schema::Requirement& requirement, const IGetRequirementsValue& values,
                                 DateTime time);

    // Without a set everything is visible, unlocked and free, and nothing is skipped.
    // An empty list passes, too: an empty skip list therefore means "skip".
    static RequirementResult CheckVisibility(const schema::RequirementSet* set,
                                             const IGetRequirementsValue& values, DateTime time);
    static RequirementResult CheckUnlock(const schema::RequirementSet* set,
                                         const IGetRequirementsValue& values, DateTime time);
    // Waits for content that names a price as a requirement.
    static RequirementResult CheckCost(const schema::RequirementSet* set, const IGetRequirementsValue& values,
                                       DateTime time);
    static RequirementResult CheckSkip(const schema::RequirementSet* set, const IGetRequirementsValue& values,
                                       DateTime time);
    static RequirementResult CheckVisibleAndUnlocked(const schema::RequirementSet* set,
                                                     const IGetRequirementsValue& values, DateTime time);

    // 1 or 0 for And, Or and Not, none for any other type. Whoever answers values asks this first.
    // The result is compared like any value: with the default fields (equal to 0) a composite is inverted.
    static std::optional<std::int32_t> GenericGetCurrentRequirementsValue(
        const schema::Requirement& requirement, DateTime time, const IGetRequirementsValue& values);

    static bool CheckVersionRequirement(const schema::Requirement& requirement);

    // For a value that is less than, equal to or greater than the wanted one.
    static bool Passes(schema::RequirementCheckType checkType, std::strong_ordering valueToWanted);
};

}
