/*
 * Fills places of the heads-up display with buttons and decides which of them show.
 * HUDButtonLayout first adds the buttons of its folder, then starts a loop that calls Render again
 * and again. Render asks each button in the order of the holder's children and calls its Render or
 * Hide.
 */
#include "ui/widgets/hud_button_layout.h"

#include "commands/rules/feature.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "ui/items/ui_utils.h"
#include "ui/widgets/game_button.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<BaseHUDButton> buttonRegistered;
static const QmlType<HUDButtonLayout> layoutRegistered;

bool BaseHUDButton::IsFeatureOpen() const { return !featureEtid_ || Feature::IsUnlocked(featureEtid_); }

void BaseHUDButton::Render() {
    setVisible(true);
    emit changed();
}

void BaseHUDButton::componentComplete() {
    ScreenItem::componentComplete();
    // Null when the button has no child; it then keeps the implicit size it has.
    QQuickItem* look = childItems().value(0);
    if (!look) return;
    const auto fit = [this, look] { setImplicitSize(look->width(), look->height()); };
    connect(look, &QQuickItem::widthChanged, this, fit);
    connect(look, &QQuickItem::heightChanged, this, fit);
    fit();
}

void HUDButtonLayout::Render() {
    // With a capacity of 2 and four buttons of which the second can't show, the first and third
    // are rendered and the fourth is hidden.
    int room = capacity_;
    for (QQuickItem* item : holder_->childItems()) {
        auto* button = qobject_cast<BaseHUDButton*>(item);
        if (!button) continue;
        // Room is checked first, so once the place is full the remaining buttons aren't asked.
        if (room > 0 && button->IsFeatureOpen() && button->CanShow()) {
            button->Render();
            --room;
        } else {
            button->Hide();
        }
    }
}

// Searches depth first in child order. A hidden or disabled item rules out everything inside it,
// and the search doesn't look into a button it found.
static GameButton* FindUsableButton(QQuickItem& item) {
    if (!item.isVisible() || !item.isEnabled()) return nullptr;
    if (auto* button = qobject_cast<GameButton*>(&item)) return button;
    for (QQuickItem* child : item.childItems())
        if (GameButton* button = FindUsableButton(*child)) return button;
    return nullptr;
}

void HUDButtonLayout::Click() {
    if (GameButton* button = FindUsableButton(*holder_)) button->Click();
}

void HUDButtonLayout::componentComplete() {
    QQuickItem::componentComplete();
    // Comes before the loop, so that its first Render already covers these buttons.
    if (!folder_.isEmpty()) AddButtonsOfFolder();
    KeepRendering();
}

void HUDButtonLayout::AddButtonsOfFolder() {
    for (const std::string& layout : ListResources(folder_.toStdString(), ".qml"))
        if (auto* button = ServiceLocator::AssetManager->CreateAsset<QQuickItem>(layout))
            UIUtils::SetParent(*button, *holder_, false);
}

ScreenTask HUDButtonLayout::KeepRendering() {
    for (;;) {
        Render();
        co_await Delay(500ms);
    }
}

}

#include "moc_hud_button_layout.cpp"
