#pragma once

#include <optional>
#include <string_view>

#include "schema/content/grant.pb.h"

namespace Zedoza::Game {

class IEntityTemplateProvider;

namespace ParseUtils {

// {"Grants": [...]} in protobuf's JSON, where a quoted name may stand for a template's id. None, and an error
// line, for any other text.
[[nodiscard]] std::optional<google::protobuf::RepeatedPtrField<schema::Grant>> ParseGrantList(
    std::string_view text, const IEntityTemplateProvider& templates);

}

}
