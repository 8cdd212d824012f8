/*
 * Drives the upgrade dialogs for towers, utilities, power-ups and classes, along with the reminder
 * of an unassigned power-up. The tower dialog pages through the towers of a class, and the
 * power-up dialog fills, empties or swaps slots. The class dialog works out its texts from the
 * player's stars and scrolls. Changes to the player go through enqueued commands, while the
 * dialogs keep only what they show and which item they are about.
 */
#include "battle/dialogs/upgrade_dialogs.h"

#include <cmath>

#include "battle/dialogs/card_upgrade_view.h"
#include "battle/dialogs/tower_class_display.h"
#include "commands/battle/power_up_commands.h"
#include "commands/battle/upgrade_commands.h"
#include "common/texts/number_text.h"
#include "content/templates/known_ets.h"
#include "content/templates/template_texts.h"
#include "player/idle_number_format.h"
#include "player/player.h"
#include "player/progression.h"
#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "schema/player/player.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<TowerUpgradeDialog> towerRegistered;
static const QmlType<UtilityUpgradeDialog> utilityRegistered;
static const QmlType<PowerUpUpgradeDialog> powerUpRegistered;
static const QmlType<ClassUpgradeDialog> classRegistered;
static const QmlType<UnassignedPowerUpDialog> unassignedRegistered;

// An id of 0 or less, as an empty slot has, gives an empty path without a lookup, and so does an
// unknown template.
static QString CardIconOf(std::int32_t etid) {
    const Player& player = *GameState::Player;
    const schema::EntityTemplate* et = etid > 0 ? player.GetEntityTemplateById(etid) : nullptr;
    return et ? ToQt(player.GetCardIconPath(*et)) : QString();
}

// --- Towers

QCoro::Task<> TowerUpgradeDialog::Display(schema::TowerClass towerClass, std::int32_t focusTowerEtid) {
    return ShowDialog<TowerUpgradeDialog>("UI/GameScene/TowerUpgradeDialog", towerClass, focusTowerEtid);
}

void TowerUpgradeDialog::Show(schema::TowerClass towerClass, std::int32_t focusTowerEtid) {
    const auto& towers = GameState::Player->GetTowersInClass(towerClass);
    towerEtids_ = {towers.begin(), towers.end()};
    // indexOf gives -1 for a tower outside the class; MoveToPanel ignores that, and the active
    // panel stays as it is.
    MoveToPanel(static_cast<int>(towerEtids_.indexOf(focusTowerEtid)));
}

void TowerUpgradeDialog::MoveToPanel(int index) {
    // Swipes rely on this check: a step past the first or the last tower simply does nothing.
    if (index < 0 || index >= towerEtids_.size()) return;
    activePanelIndex_ = index;
    emit activePanelChanged();
}

void TowerUpgradeDialog::OnDrag(double distance) {
    constexpr double SwipeThreshold = 120;
    if (!isDragging_ || std::abs(distance) < SwipeThreshold) return;
    // Ends the drag at its first step, so one long swipe moves a single panel however many more
    // distances arrive.
    isDragging_ = false;
    // A drag to the negative side goes forward: -130 on panel 1 leads to panel 2, and 130 to panel
    // 0.
    MoveToPanel(activePanelIndex_ + (distance < 0 ? 1 : -1));
}

// --- Utilities

QCoro::Task<> UtilityUpgradeDialog::Display(std::int32_t utilityEtid) {
    return ShowDialog<UtilityUpgradeDialog>("UI/GameScene/UtilityUpgradeDialog", utilityEtid);
}

// --- Power-ups

static QCoro::Task<> SetSlot(int slotIndex, std::int32_t powerUpEtid) {
    co_await PlayerCommand::Enqueue(SetPowerUpSlotCommand::Create(slotIndex, powerUpEtid));
}

QCoro::Task<> PowerUpUpgradeDialog::Display(std::int32_t powerUpEtid) {
    return ShowDialog<PowerUpUpgradeDialog>("UI/GameScene/PowerUpUpgradeDialog", powerUpEtid);
}

void PowerUpUpgradeDialog::OnActivateClicked() {
    const Player& player = *GameState::Player;
    if (!player.IsUnlocked(powerUpEtid_) || player.IsPowerUpActive(powerUpEtid_)) return;
    // Looking up power-up 0 finds an empty slot, since 0 is what a slot holds when nothing is in
    // it.
    if (player.HasEmptyPowerUpSlot())
        TaskExtensions::WrapErrors(SetSlot(player.GetPowerUpSlot(0), powerUpEtid_));
    else if (player.Record().power_up_slot_states_size() == 1) SwapPowerUps(0);
    else ShowSwapPowerUp();
}

void PowerUpUpgradeDialog::OnDeactivateClicked() {
    // A negative index means that the power-up is in no slot, and then nothing is sent.
    if (const int slotIndex = GameState::Player->GetPowerUpSlot(powerUpEtid_); slotIndex >= 0)
        TaskExtensions::WrapErrors(SetSlot(slotIndex, 0));
}

void PowerUpUpgradeDialog::ShowSwapPowerUp() {
    // Both lists are rebuilt together, one entry for each slot in the record's order, because the
    // position tapped is used as the slot index.
    powerUpSwapSlots_.clear();
    powerUpSwapNames_.clear();
    for (const auto& state : GameState::Player->Record().power_up_slot_states()) {
        const schema::EntityTemplate* powerUp =
            GameState::Player->GetEntityTemplateById(state.power_up_etid());
        powerUpSwapSlots_ << CardIconOf(state.power_up_etid());
        // A slot without a known power-up still gets a blank name, or the later entries would
        // shift against their slots.
        powerUpSwapNames_ << (powerUp ? ToQt(TemplateTexts::Name(*powerUp)) : QString());
    }
    emit changed();
}

void PowerUpUpgradeDialog::OnPowerUpSwapClicked(int slotIndex) {
    // Emptying the list also ends the choice, so the first tap finds entries and goes on, while
    // the next finds none and returns.
    if (std::exchange(powerUpSwapSlots_, {}).empty()) return;  // a second tap would fill a second slot
    SwapPowerUps(slotIndex);
    emit changed();
}

ScreenTask PowerUpUpgradeDialog::SwapPowerUps(int slotIndex) {
    // The slot is emptied first, and only when that command is done does the new power-up go in.
    // Both commands use the same slot index.
    co_await SetSlot(slotIndex, 0);
    co_await SetSlot(slotIndex, powerUpEtid_);
}

QCoro::Task<> UnassignedPowerUpDialog::Display() {
    return ShowDialog<UnassignedPowerUpDialog>("UI/GameScene/UnassignedPowerUpDialog");
}

// --- Classes

QCoro::Task<> ClassUpgradeDialog::Display(schema::TowerClass towerClass) {
    return ShowDialog<ClassUpgradeDialog>("UI/GameScene/ClassUpgradeDialog", towerClass);
}

void ClassUpgradeDialog::Show(schema::TowerClass towerClass) {
    towerClass_ = towerClass;
    // The name depends on the class alone, so it is set once and left out of the refresh.
    classNameText_ = ToQt(TemplateTexts::ClassName(towerClass, GetTowerClassDisplay(towerClass)));
    KeepFresh([this] { SetupUI(); });
}

void ClassUpgradeDialog::SetupUI() {
    const Player& player = *GameState::Player;
    stars_ = player.GetTowerClassStars(towerClass_);
    const BigDouble bonus = Progression::CalcPrestigeBonusDamage(player, towerClass_);
    // One set of substitutions serves all four texts, and each picks the names it needs. The next
    // multiplier is the present one times the power base: with a bonus of 4 and a base of 2 it
    // would be 8.
    const Substitutions numbers{
        {"stars", GroupedText(stars_)},
        {"cost", GroupedText(player.GetTowerClassUpgradeCost(towerClass_))},
        {"scrolls", GroupedText(player.GetResourceValue(KnownETs::Scrolls, GameTime::Now(), true))},
        {"mult", IdleNumberFormat::Format(bonus)},
        {"next", IdleNumberFormat::Format(bonus * Progression::GetScrollsMultiplierPowerBase(player))}};
    starsText_ = QLoc::alize("class_upgrade_stars", numbers);
    multiplierText_ = QLoc::alize("class_upgrade_multiplier", numbers);
    scrollsAmountText_ = QLoc::alize("class_upgrade_scrolls", numbers);
    upgradeButtonText_ = QLoc::alize("class_upgrade_button", numbers);
    // Asks the same rule as Upgrade does, so the button and the action agree.
    canUpgrade_ = UpgradeClassCommand::CanUpgrade(player, towerClass_, GameTime::Now());
    // A class that is still locked shows its common tower.
    towerIcon_ =
        CardIconOf(player.GetTowerEtid(towerClass_, std::max(0, player.GetActiveTowerIndex(towerClass_))));
}

ScreenTask ClassUpgradeDialog::Upgrade() {
    // Checked again with the present time, as the shown state may date from before the last
    // upgrade; a quick second tap without enough scrolls ends here.
    if (!UpgradeClassCommand::CanUpgrade(*GameState::Player, towerClass_, GameTime::Now())) co_return;
    co_await PlayerCommand::Enqueue(UpgradeClassCommand::Create(towerClass_));
    // Reached only after the command is done, so the sound and the signal stand for an upgrade
    // that has gone through the queue.
    PlayUpgradeSound();
    emit upgraded();
}

}

#include "moc_upgrade_dialogs.cpp"
