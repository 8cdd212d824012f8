/*
 * Opens and closes a panel over the board, with the pause it holds as the only record of being
 * open.
 */
#include "battle/screen/battle_panel.h"

#include "presentation/qml/qml_type.h"
#include "runtime/service_locator.h"
#include "simulation/game_loop_manager.h"

namespace Zedoza::Game {

static const QmlType<BattlePanel> registered;

void BattlePanel::Show() {
    if (IsOpen()) return;
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::CancelPowerUp{});
    // From here on IsOpen is true, so OnShowing already runs in an open panel.
    pause_.emplace();
    OnShowing();
    setEnabled(true);
    emit changed();
    emit isOpenChanged();
}

void BattlePanel::Hide() {
    if (!IsOpen()) return;
    pause_.reset();
    setEnabled(false);  // while it slides away, fingers already reach the board
    emit isOpenChanged();
}

}

#include "moc_battle_panel.cpp"
