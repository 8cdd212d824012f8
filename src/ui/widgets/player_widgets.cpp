/*
 * Shows or hides items by the player's state. Each widget, once complete, hands KeepFresh a
 * function that sets its visibility, so all decisions are made there and not by the layouts.
 */
#include "ui/widgets/player_widgets.h"

#include "commands/session/flag_commands.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.PrestigeUI");

static const QmlType<NewBadgeWidget> badgeRegistered;
static const QmlType<PrestigeUI> prestigeRegistered;

void NewBadgeWidget::componentComplete() {
    ScreenItem::componentComplete();
    // The flag's name can change after completion, and the answer for the old name would no longer
    // fit.
    connect(this, &NewBadgeWidget::flagChanged, this, &NewBadgeWidget::Setup);
    KeepFresh([this] { Setup(); });
}

void NewBadgeWidget::Setup() { setVisible(!GameState::Player->CheckFlag(flag_.toStdString())); }

// Only sends the command; visibility follows when Setup runs next.
void NewBadgeWidget::SetFlag(std::int32_t value) { SetFlagCommand::Send(flag_.toStdString(), value); }

void PrestigeUI::componentComplete() {
    ScreenItem::componentComplete();
    KeepFresh([this] {
        const auto player = GameState::Player;
        if (!player) log.Error("Prestige UI player is null, not showing prestige");
        // Without a player the check stops at the first operand and the item is hidden.
        setVisible(player && player->IsFeatureUnlocked(KnownETs::PrestigeFeature));
    });
}

}

#include "moc_player_widgets.cpp"
