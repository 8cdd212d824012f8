/*
 * Turns a JSON text of grants into protobuf messages: the text is checked, template names are
 * replaced, and protobuf reads the result.
 */
#include "content/grants/parse_utils.h"

#include <google/protobuf/util/json_util.h>
#include <nlohmann/json.hpp>

#include "common/files/json.h"
#include "content/templates/entity_template_names.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

std::optional<google::protobuf::RepeatedPtrField<schema::Grant>> ParseUtils::ParseGrantList(
    std::string_view text, const IEntityTemplateProvider& templates) try {
    ParseJson(text);  // for its limits
    schema::GenericGrantList list;
    const auto status =
        google::protobuf::util::JsonStringToMessage(ReplaceEntityTemplateNames(text, templates), &list);
    // Rethrown as JsonError so that protobuf's failures reach the same handler, which logs the
    // reason and returns none. Exceptions of unrelated types pass on to the caller.
    if (!status.ok()) throw JsonError(status.ToString());
    return list.grants();
} catch (const JsonError& error) {
    Logger("Zedoza.Game.ParseUtils").Error("Failed to parse grant list: ", error.what());
    return {};
}

}
