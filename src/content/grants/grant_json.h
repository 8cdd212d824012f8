#pragma once

#include <optional>

#include "common/files/json.h"
#include "schema/content/grant.pb.h"

namespace Zedoza::Game {

class IEntityTemplateProvider;

// Grants and loot tables as the backend writes them. One bad grant refuses the table that it lies in; each
// refusal is logged.
[[nodiscard]] std::optional<schema::Grant> ParseGrant(const Json& object,
                                                      const IEntityTemplateProvider& templates);
[[nodiscard]] std::optional<schema::LootTableComponent> ParseLootTable(
    const Json& object, const IEntityTemplateProvider& templates);

// The JSON form names templates where the records may hold only ids.
Json ToJsonDictionary(const schema::Grant& grant, const IEntityTemplateProvider& templates);
Json ToJsonDictionary(const schema::LootTableComponent& table, const IEntityTemplateProvider& templates);

}
