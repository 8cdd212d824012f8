/*
 * Builds requirement messages from JSON. ParseRequirementSet reads five lists by key,
 * ParseRequirements walks one list, and ParseRequirement reads one object, going back to
 * ParseRequirements for its operands. A requirement needs both of its types to be kept.
 */
#include "content/requirements/requirement_json.h"

#include <nlohmann/json.hpp>

#include "content/entity_template_provider.h"
#include "content/member_name.h"
#include "runtime/configuration/dictionary_extensions.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

using namespace DictionaryExtensions;

namespace {

const Logger log("Zedoza.Game.Requirement");

// 0 stands for no id. It is the answer without templates, for a subject without the prefix and,
// after an error line, for a name that isn't found. The requirement is kept in each case, with its
// subject as text.
std::int32_t FindSubjectId(const std::string& subject, const IEntityTemplateProvider* templates) {
    if (!templates || !subject.starts_with("e_")) return 0;
    if (const auto* found = templates->GetEntityTemplateByNameThisIsExpensive(subject))
        return found->entity_template_id();
    log.Error("Failed to find entity template by name ", subject);
    return 0;
}

}

std::optional<schema::Requirement> ParseRequirement(const Json& object,
                                                    const IEntityTemplateProvider* templates) {
    const std::string typeText = SafeGetString(object, "requirementType");
    if (typeText.empty()) {
        log.Error("Failed to parse requirement - missing requirement type");
        return {};
    }
    // Digits are accepted too, so a number without an enumerator gets through. RequirementManager
    // turns it down later, when the requirement is checked.
    const auto type = ParseMember<schema::RequirementType>(typeText);
    if (!type) {
        log.Error("Failed to parse req type - unknown ", typeText);
        return {};
    }
    const std::string checkTypeText = SafeGetString(object, "checkType");
    if (checkTypeText.empty()) {
        log.Error("Failed to parse requirement - missing check type");
        return {};
    }
    const auto checkType = ParseMember<schema::RequirementCheckType>(checkTypeText);
    if (!checkType) {
        log.Error("Failed to parse check type - unknown ", checkTypeText);
        return {};
    }

    schema::Requirement requirement;
    requirement.set_requirement_type(*type);
    requirement.set_check_type(*checkType);
    requirement.set_check_subject(SafeGetString(object, "checkSubject"));
    // Has to follow set_check_subject, because the subject is read back from the message.
    requirement.set_check_subject_id(FindSubjectId(requirement.check_subject(), templates));
    requirement.set_check_amount(SafeGetInt(object, "checkAmount"));
    // Operands that don't parse are dropped while their parent stays. An And or Or that loses all
    // of them counts as 1, a Not as 0.
    if (const Json* operands = SafeGetList(object, "subRequirements"))
        *requirement.mutable_sub_requirements() = ParseRequirements(*operands, templates);
    return requirement;
}

google::protobuf::RepeatedPtrField<schema::Requirement> ParseRequirements(
    const Json& list, const IEntityTemplateProvider* templates) {
    google::protobuf::RepeatedPtrField<schema::Requirement> requirements;
    // One bad item doesn't stop the others, and order is kept: of three items with a string in the
    // middle, the first and third are returned.
    for (const Json& item : list) {
        if (!item.is_object()) log.Error("Requirement was not an object");
        else if (auto requirement = ParseRequirement(item, templates))
            requirements.Add(std::move(*requirement));
    }
    return requirements;
}

schema::RequirementSet ParseRequirementSet(const Json& object, const IEntityTemplateProvider* templates) {
    schema::RequirementSet set;
    // A key without a list leaves its field empty, and RequirementManager lets an empty list pass.
    const auto parse = [&](std::string_view key, auto* requirements) {
        if (const Json* list = SafeGetList(object, key)) *requirements = ParseRequirements(*list, templates);
    };
    parse("Advance", set.mutable_advance());
    parse("Unlock", set.mutable_unlock());
    parse("Visible", set.mutable_visible());
    parse("Skip", set.mutable_skip());
    parse("Cost", set.mutable_cost());
    return set;
}

}
