#pragma once

#include <cstdint>

#include "content/entity_template_provider.h"

namespace schema {
class ComponentSet;
class EntityTemplate;
enum EntityTag : int;
}

namespace Zedoza::Game {

// Empty where the content has no such template, so that one has_...() asks for both.
const schema::ComponentSet& ComponentsOf(const IEntityTemplateProvider& content, std::int32_t etid);

bool HasTag(const schema::EntityTemplate& et, schema::EntityTag tag);

}
