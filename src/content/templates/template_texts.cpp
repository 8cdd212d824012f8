#include "common/texts/number_text.h"
#include "content/templates/entity_template_manager.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "schema/content/localization.pb.h"

// The texts of a template go by its name: "e_coins", "e_coins_plural", "e_coins_desc".
namespace Zedoza::Game {

static std::string TextKey(const schema::EntityTemplate& et) {
    return ServiceLocator::GlobalEntityTemplateManager->GetEntityTemplateName(&et);
}

std::string Loc::GetFriendlyName(const schema::EntityTemplate& et, int quantity) {
    const auto sheet = et.components().has_iap()        ? schema::IAPLocalizationSheet
                       : et.components().has_resource() ? schema::Resources
                                                        : schema::General;
    return alize(sheet, TextKey(et) + (quantity == 1 ? "" : "_plural"));
}

std::string Loc::GetDesc(const schema::EntityTemplate& et) {
    return alize(et.components().has_resource() ? schema::Resources : schema::General, TextKey(et) + "_desc");
}

std::string Loc::Resource(const schema::EntityTemplate& et, int quantity, bool forceQuantity) {
    const std::string name = GetFriendlyName(et, quantity);
    if (quantity == 1 && !forceQuantity) return name;
    return alize("resource_amount", {{"quantity", GroupedText(quantity)}, {"resourceName", name}});
}

}
