/*
 * Puts one daily bonus on the HUD: it can show while the bonus is open, calls while the bonus is
 * ready, and opens the dialog of its kind. QML sets the template id on which all of this depends.
 */
#include "progression/daily_bonus/daily_bonus_hud_button.h"

#include "content/templates/components.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "progression/daily_bonus/daily_bonus.h"
#include "progression/daily_bonus/daily_bonus_random_cards_dialog.h"
#include "progression/daily_bonus/daily_bonus_rv_ladder_dialog.h"
#include "runtime/game_state.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

static const QmlType<DailyBonusHUDButton> registered;

bool DailyBonusHUDButton::HasCards() const {
    return ComponentsOf(*GameState::Player, etid_).daily_bonus().has_random_cards();
}

bool DailyBonusHUDButton::CanShow() const { return DailyBonus::IsOpen(etid_); }

void DailyBonusHUDButton::Render() {
    isCalling_ = DailyBonus::IsReady(etid_);
    BaseHUDButton::Render();
}

// A bonus without random cards is taken for a ladder, so a further kind would need its own branch
// here.
void DailyBonusHUDButton::OnClicked() {
    TaskExtensions::WrapErrors(HasCards() ? DailyBonusRandomCardsDialog::Display(etid_)
                                          : DailyBonusRvLadderDialog::Display(etid_));
}

}

#include "moc_daily_bonus_hud_button.cpp"
