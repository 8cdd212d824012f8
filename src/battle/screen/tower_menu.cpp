/*
 * Fills the upgrade menu and scrolls it to a wanted entry. The entry can be asked for before the
 * page has been built, so ShowAt and SetPageComplete both call ScrollToWanted, and whichever comes
 * last does the scrolling. Clicks on utilities and power-ups open their upgrade dialogs.
 */
#include "battle/screen/tower_menu.h"

#include "battle/dialogs/upgrade_dialogs.h"
#include "battle/hud/upgradable_items.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "ui/items/ui_utils.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const QmlType<TowerMenu> registered;

QList<int> TowerMenu::TowerClasses() const { return GetTowerClasses(); }

void TowerMenu::OnShowing() {
    utilityEtids_ = GetUtilityEtids();
    powerUpEtids_ = GetPowerUpEtids();
}

void TowerMenu::ShowFirstUpgradable() {
    // A lesson scrolls by itself, and its hand would vanish when the page moves under it.
    ShowAt(UXScriptManager::IsScriptRunning() ? 0 : FindFirstUpgradable().value_or(0));
}

void TowerMenu::ShowAt(std::int32_t etid) {
    Show();
    wantedEtid_ = etid;
    ScrollToWanted();
}

void TowerMenu::SetPageComplete(bool isComplete) {
    isPageComplete_ = isComplete;
    ScrollToWanted();
}

void TowerMenu::ScrollToWanted() {
    // Until the page is complete the wish is kept in wantedEtid_; 0 means there is none.
    if (!isPageComplete_ || !wantedEtid_) return;
    // The exchange clears the wish as it is used, so a later change of isPageComplete doesn't
    // scroll again.
    TaskExtensions::WrapErrors(UIUtils::ScrollToMiddle(ServiceLocator::UI->Elements.GetGestureElement(
        "btn_" + GameState::Player->GetEntityTemplateName(std::exchange(wantedEtid_, 0)))));
}

void TowerMenu::OnUtilitiesListItemClicked(int etid) {
    TaskExtensions::WrapErrors(UtilityUpgradeDialog::Display(etid));
}

void TowerMenu::OnPowerUpListItemClicked(int etid) {
    TaskExtensions::WrapErrors(PowerUpUpgradeDialog::Display(etid));
}

}

#include "moc_tower_menu.cpp"
