#pragma once

#include <optional>

#include "common/files/json.h"
#include "schema/content/requirement.pb.h"

namespace Zedoza::Game {

class IEntityTemplateProvider;

// Requirements as the backend writes them. What does not parse is logged and left out, so its gate stays
// open. Subjects that begin with "e_" name templates; without templates they are not looked up.
[[nodiscard]] std::optional<schema::Requirement> ParseRequirement(const Json& object,
                                                                  const IEntityTemplateProvider* templates);
google::protobuf::RepeatedPtrField<schema::Requirement> ParseRequirements(
    const Json& list, const IEntityTemplateProvider* templates);
[[nodiscard]] schema::RequirementSet ParseRequirementSet(const Json& object,
                                                         const IEntityTemplateProvider* templates);

}
