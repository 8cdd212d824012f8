/*
 * Shortcuts to the global template manager, which must be set before Get or Name is called.
 */
#include "content/templates/entity_template.h"

#include "content/templates/entity_template_manager.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game::EntityTemplate {

const schema::EntityTemplate* Get(std::int32_t etid) {
    return ServiceLocator::GlobalEntityTemplateManager->GetEntityTemplateById(etid);
}

std::string Name(std::int32_t etid) {
    return ServiceLocator::GlobalEntityTemplateManager->GetEntityTemplateName(etid);
}

// Needs no has_ checks, because protobuf returns a default message for an unset one.
bool Abstract(const schema::EntityTemplate& et) { return et.components().derived().is_abstract(); }

}
