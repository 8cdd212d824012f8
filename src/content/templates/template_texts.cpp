/*
 * Makes text keys out of template names and looks them up in two ways. The Loc functions choose a
 * sheet by the template's components and ask for the key directly; those of TemplateTexts use a
 * translation only if sheet General has the key, and otherwise return the authored text. Names
 * come from GlobalEntityTemplateManager, which must be set before the Loc functions are given a
 * template.
 */
#include "content/templates/template_texts.h"

#include "common/texts/number_text.h"
#include "content/templates/entity_template_manager.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "schema/content/battle_config.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/content/localization.pb.h"

// The texts of a template go by its name: "e_coins", "e_coins_plural", "e_coins_desc".
namespace Zedoza::Game {

static std::string TextKey(const schema::EntityTemplate& et) {
    return ServiceLocator::GlobalEntityTemplateManager->GetEntityTemplateName(&et);
}

std::string Loc::GetFriendlyName(const schema::EntityTemplate& et, int quantity) {
    // The order decides: a template with both parts is looked up as a purchase, not as a resource.
    const auto sheet = et.components().has_iap()        ? schema::IAPLocalizationSheet
                       : et.components().has_resource() ? schema::Resources
                                                        : schema::General;
    // Only exactly 1 is singular. For e_coins, 0 and 5 both ask for e_coins_plural.
    return alize(sheet, TextKey(et) + (quantity == 1 ? "" : "_plural"));
}

std::string Loc::GetDesc(const schema::EntityTemplate& et) {
    // Unlike the name, the description of a purchase is looked up in General, unless it is also a
    // resource.
    return alize(et.components().has_resource() ? schema::Resources : schema::General, TextKey(et) + "_desc");
}

std::string Loc::Resource(const schema::EntityTemplate& et, int quantity, bool forceQuantity) {
    const std::string name = GetFriendlyName(et, quantity);
    if (quantity == 1 && !forceQuantity) return name;
    return alize("resource_amount", {{"quantity", GroupedText(quantity)}, {"resourceName", name}});
}

static std::string Translate(const std::string& key, const std::string& authored) {
    return Loc::HasKey(schema::General, key) ? Loc::alize(key) : authored;
}

static std::string Translate(const schema::EntityTemplate& et, const char* ending,
                             const std::string& authored) {
    // Without the manager no key can be formed, so the authored text has to do.
    const bool hasNames = ServiceLocator::GlobalEntityTemplateManager != nullptr;
    return hasNames ? Translate(TextKey(et) + ending, authored) : authored;
}

std::string TemplateTexts::Name(const schema::EntityTemplate& et) {
    const schema::ComponentSet& parts = et.components();
    // The first part that is present wins. An unset part reads as protobuf's default message, so
    // the last case needs no check of its own.
    return Translate(et, "",
                     parts.has_tower()      ? parts.tower().tower_display_name()
                     : parts.has_power_up() ? parts.power_up().display_name()
                     : parts.has_chest()    ? parts.chest().display_name()
                                            : parts.tower_utilities().display_name());
}

std::string TemplateTexts::Description(const schema::EntityTemplate& et) {
    const schema::ComponentSet& parts = et.components();
    return Translate(et, "_desc",
                     parts.has_tower()      ? parts.tower().tower_description()
                     : parts.has_power_up() ? parts.power_up().description()
                                            : parts.tower_utilities().description());
}

std::string TemplateTexts::RewardName(const schema::EntityTemplate& resource) {
    return Translate(resource, "_reward", resource.components().chest_assets().reward_display_name());
}

std::string TemplateTexts::ClassName(int towerClass, const schema::TowerClassDisplay& display) {
    return Translate("tower_class_" + std::to_string(towerClass), display.display_name());
}

}
