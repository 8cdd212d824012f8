/*
 * Works out all that the button shows from the game state and announces it with one shared signal.
 * UpdateState builds the full set of new values and compares it with the members, so an unchanged
 * state emits nothing.
 */
#include "battle/board/buy_tower_button.h"

#include <tuple>

#include "battle/board/next_step.h"
#include "commands/battle/tower_commands.h"
#include "common/texts/qt_text.h"
#include "player/idle_number_format.h"
#include "player/player.h"
#include "player/progression.h"
#include "presentation/qml/qml_type.h"
#include "simulation/state/game_loop_state.h"
#include "simulation/systems/drag_game_system.h"

namespace Zedoza::Game {

static const QmlType<BuyTowerButton> registered;

static QString ToText(const BigDouble& amount) { return ToQt(IdleNumberFormat::Format(amount)); }

// A carried tower that can't be sold falls through to the last line, so the button then looks as
// if nothing were carried.
static BuyTowerButton::Side FindSide(const GameLoopState& state) {
    if (state.curDraggingTower && DragGameSystem::CanSell(state))
        return DragGameSystem::IsOverSell(state, state.curDraggingTower->dragPosition)
                   ? BuyTowerButton::SellingNow
                   : BuyTowerButton::Selling;
    return state.ActivePlayer().IsMergeBoardFull() ? BuyTowerButton::ShelfFull : BuyTowerButton::Buying;
}

void BuyTowerButton::UpdateState(const GameLoopState& state) {
    const Player& player = state.ActivePlayer();
    const schema::StageComponent& stage = *state.ActivePlayerInfo().stage;
    const std::int32_t waveNumber = player.CurWaveNumber();
    auto next = std::tuple(ToText(Progression::CalcTowerCost(stage, waveNumber)),
                   ToText(Progression::CalcSellAmount(stage, waveNumber)), BuyTowerCommand::CanBuy(player),
                   state.curDraggingTower != nullptr, FindNextStep(player) == NextStep::Buy, FindSide(state));
    // Matched with next by position alone. Three bools stand side by side, so swapping two of them
    // would still compile.
    auto shown = std::tie(towerCostText_, sellText_, canBuy_, isCarrying_, isInviting_, side_);
    if (shown == next) return;
    // Assigned before the signal, so that its handlers read the new values.
    shown = std::move(next);
    emit changed();
}

}

#include "moc_buy_tower_button.cpp"
