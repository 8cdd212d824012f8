/*
 * Finds the asset for an icon and shows it as the item's single child. Setting a property to a new
 * value emits changed, which leads to Refresh; that removes the old child, asks FindAsset for a
 * path and builds a layout or a picture from it. The static AssetOf functions choose a template's
 * path and serve callers without an Icon, too.
 */
#include "ui/widgets/icon.h"

#include "content/entity_template_provider.h"
#include "content/templates/entity_template.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "ui/items/ui_utils.h"

namespace Zedoza::Game {

static const QmlType<Icon> registered;

Icon::Icon() {
    SetSize(96);
    connect(this, &Icon::changed, this, &Icon::Refresh);
}

void Icon::componentComplete() {
    QQuickItem::componentComplete();
    Refresh();
}

void Icon::Refresh() {
    // Properties set while the item is being created would each build a child; componentComplete
    // makes up for them with one Refresh.
    if (!isComponentComplete()) return;
    if (shown_) {
        // deleteLater leaves the old child alive until control is back in the event loop, so it is
        // hidden at once to not show beside the new one.
        shown_->setVisible(false);
        shown_->deleteLater();
        shown_ = nullptr;
    }
    const std::string path = FindAsset();
    if (path.empty()) return;
    const auto assets = ServiceLocator::AssetManager;
    QUrl picture;
    // A layout wins over a picture at the same path. It leaves the picture's address empty, which
    // is how the last step knows not to set a source.
    if (FindResource(path, ".qml")) shown_ = assets->CreateAsset<QQuickItem>(path);
    else if (picture = assets->FindSprite(path); !picture.isEmpty())
        shown_ = assets->CreateAsset<QQuickItem>("UI/Kit/Picture");
    if (!shown_) return;
    UIUtils::SetParent(*shown_, *this);
    if (!picture.isEmpty()) shown_->setProperty("source", picture);
}

std::string Icon::FindAsset() const {
    // A path wins over a template. As hero, "A" becomes "A_Large" if there is an svg of that name,
    // else it stays "A".
    if (!asset_.isEmpty() || !templateId_) {
        const std::string asset = asset_.toStdString(), large = asset + "_Large";
        return isHero_ && FindResource(large, ".svg") ? large : asset;
    }
    const schema::EntityTemplate* et = EntityTemplate::Get(templateId_);
    return et ? AssetOf(*et, isHero_) : std::string();
}

std::string Icon::AssetOf(const IEntityTemplateProvider& content, std::int32_t etid) {
    const schema::EntityTemplate* et = content.GetEntityTemplateById(etid);
    return et ? AssetOf(*et, false) : std::string();
}

std::string Icon::AssetOf(const schema::EntityTemplate& et, bool isHero) {
    const schema::ComponentSet& components = et.components();
    if (!isHero && components.chest().has_chest_closed_prefab())
        return components.chest().chest_closed_prefab().path();
    const schema::AssetComponent& asset = components.asset();
    // Each size falls back to the other. With neither set, protobuf's defaults give an empty path,
    // for which Refresh shows nothing.
    const bool isLarge = isHero ? asset.has_hero_icon() : asset.icon().path().empty();
    return (isLarge ? asset.hero_icon() : asset.icon()).path();
}

}

#include "moc_icon.cpp"
