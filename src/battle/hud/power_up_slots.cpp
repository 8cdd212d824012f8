/*
 * Runs the row of power-up slots and lets a slot arm its power-up in the battle. A slot takes its
 * content from the player's record through KeepFresh and Setup, while FollowBattle polls what
 * changes by itself: the cooldown and the armed power-up. A click only sends an event to the game
 * loop, and the armed look follows from the loop's state. The row sets the number of slots and
 * answers whether a position on the board lies over one.
 */
#include "battle/hud/power_up_slots.h"

#include <cmath>

#include "battle/board/game_board.h"
#include "battle/board/viewport_manager.h"
#include "battle/dialogs/upgrade_dialogs.h"
#include "content/templates/known_ets.h"
#include "content/templates/template_texts.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<PowerUpSlot> slotRegistered;
static const QmlType<PowerUpSlots> rowRegistered;

// A chest from the village's shop brings them, too, but an empty slot leads to the towers' menu.
static bool HasPowerUpSlots(const Player& player) {
    const schema::EntityTemplate* utility = player.GetUtilityByType(schema::PowerUpSlot);
    return utility && player.IsUnlocked(utility->entity_template_id()) &&
           player.IsFeatureUnlocked(KnownETs::TowerMenuFeature);
}

// 0:07, 59:59, 1:00:05
static QString ShortClock(TimeSpan left) {
    // Hours don't wrap at a day, so 90000 seconds read 25:00:00. hh_mm_ss drops a minus sign from
    // its parts, but FollowBattle asks only while a cooldown is active.
    const std::chrono::hh_mm_ss time(left);
    const int hours = time.hours().count(), minutes = time.minutes().count(),
              seconds = time.seconds().count();
    return hours ? QString::asprintf("%d:%02d:%02d", hours, minutes, seconds)
                 : QString::asprintf("%d:%02d", minutes, seconds);
}

// The id comes from the slot's place, not from the power-up in it: index 2 has the first id plus
// 2.
std::int32_t PowerUpSlot::GetCooldownId() const { return Player::PowerUpSlotCooldownIdBegin + index_; }

void PowerUpSlot::componentComplete() {
    ScreenItem::componentComplete();
    KeepFresh([this] {
        const Player& player = *GameState::Player;
        const auto& states = player.Record().power_up_slot_states();
        // An index beyond the record counts as empty, as with the single slot that
        // UpdatePowerUpSlots shows to a player who has none yet.
        Setup(index_ < states.size() && HasPowerUpSlots(player) ? states[index_].power_up_etid() : 0);
    });
    FollowBattle();
}

void PowerUpSlot::Setup(std::int32_t powerUpEtid) {
    const schema::EntityTemplate* et =
        powerUpEtid ? GameState::Player->GetEntityTemplateById(powerUpEtid) : nullptr;
    // An id without a template is stored as 0, so OnSelected treats the slot as empty and sends no
    // unknown id to the battle.
    powerUpEtid_ = et ? powerUpEtid : 0;
    displayNameText_ = et ? ToQt(TemplateTexts::Name(*et)) : QLoc::alize("power_up_unassigned");
    icon_ = et ? ToQt(et->components().power_up().button_prefab()) : "";
}

ScreenTask PowerUpSlot::FollowBattle() {
    for (;; co_await NextFrame()) {
        const Player& player = *GameState::Player;
        const schema::EntityTemplate* armed = ServiceLocator::GameLoopManager->State()->activePowerUp;
        const auto before = std::tuple(isArmed_, cooldownTimerText_);
        isArmed_ = armed && armed->entity_template_id() == powerUpEtid_;
        cooldownTimerText_ = player.IsCooldownActive(GetCooldownId())
                                 ? ShortClock(player.GetCooldown(GetCooldownId()) - GameTime::Now())
                                 : "";
        if (before != std::tie(isArmed_, cooldownTimerText_)) emit changed();
    }
}

void PowerUpSlot::OnSelected() {
    // While a filled slot cools down, neither branch applies and the click is ignored.
    if (!powerUpEtid_) TaskExtensions::WrapErrors(UnassignedPowerUpDialog::Display());
    else if (!GameState::Player->IsCooldownActive(GetCooldownId()))
        ServiceLocator::GameLoopManager->SendEvent(GameEvents::TogglePowerUp{powerUpEtid_});
}

void PowerUpSlots::UpdatePowerUpSlots(bool showPopup) {
    constexpr int FirstWaveWithSlot = 10;
    const Player& player = *GameState::Player;
    if (HasPowerUpSlots(player)) {
        count_ = player.Record().power_up_slot_states_size();
    } else if (count_ == 0 && player.HighestWaveNumber() >= FirstWaveWithSlot) {
        // The count of 1 closes this branch to later calls, so the dialog comes up once at most
        // for this row. A first call without the popup, as in GameScene::Setup, uses that chance
        // up silently.
        count_ = 1;
        if (showPopup) TaskExtensions::WrapErrors(UnassignedPowerUpDialog::Display());
    }
    emit changed();
}

bool PowerUpSlots::IsOverPowerupButtons(Vector2 onBoard) const {
    // Beside the path a finger may let go a little way off, but on it the player aims.
    const float reach = GameBoard::Instance()->IsOnPath(onBoard) ? 78 : 125;
    // The container may hold other items than slots, such as a Repeater, and these are passed
    // over.
    return std::ranges::any_of(powerUpSlotContainer_->childItems(), [&](const QQuickItem* item) {
        if (!qobject_cast<const PowerUpSlot*>(item)) return false;
        // The middle goes from the slot to the board's item and then into game coordinates, so
        // that it can be compared with onBoard.
        const Vector2 middle = ServiceLocator::ViewportManager->GetGameMousePosition(
            item->mapToItem(GameBoard::Instance(), item->boundingRect().center()));
        // At a distance of 100 a point beside the path is over the slot (reach 125), but one on
        // the path isn't (78).
        return std::hypot(middle.x - onBoard.x, middle.y - onBoard.y) <= reach;
    });
}

}

#include "moc_power_up_slots.cpp"
