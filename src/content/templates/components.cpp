/*
 * Reads components and tags of templates.
 */
#include "content/templates/components.h"

#include <algorithm>

#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

const schema::ComponentSet& ComponentsOf(const IEntityTemplateProvider& content, std::int32_t etid) {
    const schema::EntityTemplate* et = content.GetEntityTemplateById(etid);
    // The default instance is shared and lives as long as the program, so a reference to it can be
    // returned.
    return et ? et->components() : schema::ComponentSet::default_instance();
}

bool HasTag(const schema::EntityTemplate& et, schema::EntityTag tag) {
    return std::ranges::find(et.tags(), tag) != et.tags().end();
}

}
