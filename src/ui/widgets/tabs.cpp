/*
 * Switches between pages by a row of buttons. Init collects the buttons into a map by tab name,
 * hides their pages and activates a first tab. From then on a click goes from OnClicked to
 * SetTabActive, which hides the old page, marks the buttons and shows the new page. Pages that are
 * TabContent get Display and Hide calls, while other items just have their visibility set.
 */
#include "ui/widgets/tabs.h"

#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "ui/items/ui_utils.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.TabContainer");

static const QmlType<TabContent> contentRegistered;
static const QmlType<TabButton> buttonRegistered;
static const QmlType<TabContainer> containerRegistered;

void TabContent::Init(TabButton& button) { Button = &button; }

void TabContent::Display() {
    emit displayed();
    setVisible(true);
}

void TabContent::Hide() {
    emit hidden();
    setVisible(false);
}

void BaseHomeTabContent::Display() {
    TabContent::Display();
    Subscribe();
}

void BaseHomeTabContent::Hide() {
    TabContent::Hide();
    Unsubscribe();
}

void TabButton::SetLabel(const QString& label) {
    label_ = label;
    emit changed();
}

void TabButton::OnClicked() {
    if (ClickOverrideHandler) return ClickOverrideHandler(*this);
    // Init sets container_, so a button that has not been taken in yet ignores clicks.
    if (isActive_ || !container_) return;
    log.Info("Setting ", TabName.toStdString(), " active");
    container_->SetTabActive(TabName);
}

void TabButton::SetContentsShown(bool isShown) {
    if (auto* page = qobject_cast<TabContent*>(Contents)) isShown ? page->Display() : page->Hide();
    else if (Contents) Contents->setVisible(isShown);
}

void TabContainer::componentComplete() {
    QQuickItem::componentComplete();
    if (initsItself_ && !TabButtons().empty()) Init();
}

QList<TabButton*> TabContainer::TabButtons() const {
    QList<TabButton*> buttons;
    for (QQuickItem* item : tabButtonContainer_->childItems())
        if (auto* button = qobject_cast<TabButton*>(item)) buttons.append(button);
    return buttons;
}

void TabContainer::Init(const QString& initialTabName) {
    // Else the tab that is active already would stay hidden.
    if (const QPointer old = std::exchange(activeTab_, nullptr)) old->SetContentsShown(false);
    tabNameToTabs_.clear();
    const QList<TabButton*> buttons = TabButtons();
    for (TabButton* button : buttons) {
        // Of two buttons with one name the later gets the map entry; a click on the earlier one
        // then activates the later.
        if (!tabNameToTabs_.insert_or_assign(button->TabName, button).second)
            log.Error("Duplicate tab name ", button->TabName.toStdString());
        button->container_ = this;
        if (auto* page = qobject_cast<TabContent*>(button->Contents)) page->Init(*button);
        if (button->Contents) button->Contents->setVisible(false);
    }
    const QString named = initialTabName.isEmpty() ? defaultTab_ : initialTabName;
    // The order of choice is the argument, defaultTab_, then the first button. With no name and no
    // buttons the empty name reaches SetTabActive, which logs it as unknown.
    SetTabActive(named.isEmpty() && !buttons.empty() ? buttons.front()->TabName : named);
}

void TabContainer::SetTabActive(const QString& tabName) {
    const auto found = tabNameToTabs_.find(tabName);
    // The map holds guarded pointers, so a button destroyed since Init reads as null and counts as
    // unknown.
    if (found == tabNameToTabs_.end() || !found->second)
        return log.Error("Unknown tab name ", tabName.toStdString());
    if (found->second == activeTab_) return;
    if (activeTab_) activeTab_->SetContentsShown(false);
    activeTab_ = found->second;
    for (TabButton* button : TabButtons()) {
        button->isActive_ = button == activeTab_;
        emit button->isActiveChanged();
    }
    // Comes after the flags are set, so that a page asking its button in Display finds it active.
    activeTab_->SetContentsShown(true);
    emit activeTabChanged();
}

TabButton* TabContainer::AddTab(const QString& tabName, const QString& label, QQuickItem* contents,
                                std::string_view buttonAsset) {
    auto* button = ServiceLocator::AssetManager->CreateAsset<TabButton>(buttonAsset);
    if (!button) return nullptr;
    UIUtils::SetParent(*button, *tabButtonContainer_, false);
    button->TabName = tabName;
    button->Contents = contents;
    button->SetLabel(label);
    return button;
}

}

#include "moc_tabs.cpp"
