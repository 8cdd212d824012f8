/*
 * Keeps one upgradable card in step with the player and carries out its upgrade. Refresh copies
 * costs, stock, level and texts from the player into the shown fields, then treats towers,
 * power-ups and utilities each in their own way. It runs through KeepFresh once the component is
 * complete, on a change of etid, and again just before an upgrade. The tower panel adds the choice
 * of the active tower in its class.
 */
#include "battle/dialogs/card_upgrade_view.h"

#include "commands/battle/tower_commands.h"
#include "commands/battle/upgrade_commands.h"
#include "content/templates/known_ets.h"
#include "content/templates/template_texts.h"
#include "player/player.h"
#include "player/progression.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.CardUpgradeView");
static const QmlType<CardUpgradeView> viewRegistered;
static const QmlType<TowerUpgradePanel> panelRegistered;

void PlayUpgradeSound() { ServiceLocator::Sound->PlayClip("LevelComplete"); }

void CardUpgradeView::componentComplete() {
    ScreenItem::componentComplete();
    // Starts only now, when the layout has set its properties; SetEtid merely stores an id that
    // arrives earlier.
    KeepFresh([this] { Refresh(); });
}

void CardUpgradeView::SetEtid(int etid) {
    // The exchange stores the new id and yields the old one, so setting the same id again neither
    // refreshes nor signals.
    if (std::exchange(etid_, etid) == etid || !isComponentComplete()) return;
    Refresh();
    emit changed();
}

void CardUpgradeView::Refresh() {
    // An id of 0 means no card yet. Here and where there is no upgrade cost, the fields keep their
    // previous values.
    if (!etid_) return;
    const Player& player = *GameState::Player;
    const auto cost = player.GetUpgradeCost(etid_);
    if (!cost) return;
    const schema::EntityTemplate& et = *player.GetEntityTemplateById(etid_);
    const auto owned = [&](std::int32_t resource) {
        return player.GetResourceValue(resource, GameTime::Now(), true);
    };

    templateName_ = ToQt(player.GetEntityTemplateName(etid_));
    const std::int32_t card = player.GetLinkedEtid(etid_);
    // Only logged: the refresh goes on with card 0.
    if (card == 0) log.Error("Card resource not set on: ", templateName_.toStdString());
    icon_ = ToQt(player.GetCardIconPath(et));
    level_ = player.GetUpgradeLevel(etid_);
    cards_ = owned(card);
    cardsCost_ = cost->towerCards;
    hammersCost_ = cost->upgradeCurrency;
    lacksHammers_ = owned(KnownETs::UpgradeCurrency) < hammersCost_;
    isMaxLevel_ = player.IsMaxUpgradeLevel(etid_);
    isUnlocked_ = player.IsUnlocked(etid_);
    canUpgrade_ = player.CanUpgrade(etid_);

    nameText_ = ToQt(TemplateTexts::Name(et));
    descText_ = ToQt(TemplateTexts::Description(et));
    if (const schema::ComponentSet& parts = et.components(); parts.has_tower()) {
        const schema::TowerComponent& tower = parts.tower();
        rarity_ = tower.tower_rarity();
        const QString rarity = ToQt(schema::TowerRarity_Name(tower.tower_rarity()));
        rarityText_ = QLoc::alize("card_kind_" + rarity.toLower().toStdString());
        powerText_ = Format::Short(Progression::CalcTowerDisplayPowerLevel(player, tower, level_));
        isActive_ = player.GetActiveTowerEtid(tower.tower_class()) == etid_;
        // For a tower, CanUpgrade alone isn't enough: a locked one must not offer the button, even
        // with the cards at hand.
        canUpgrade_ &= isUnlocked_;
    } else if (parts.has_power_up()) {
        isActive_ = player.IsPowerUpActive(etid_);
    } else {
        // A utility counts as unlocked whatever the player says, except for the power-up slot,
        // which keeps the player's answer. isActive_ isn't touched here.
        isUnlocked_ |= parts.tower_utilities().type() != schema::PowerUpSlot;
    }
}

ScreenTask CardUpgradeView::Upgrade() {
    Refresh();  // the tap before may have spent the last cards within this frame
    if (!canUpgrade_) co_return;
    // The sound and the signal wait for the command, so whoever listens to upgraded sees the
    // player after it.
    co_await PlayerCommand::Enqueue(UpgradeLevelCommand::Create(etid_));
    PlayUpgradeSound();
    emit upgraded();
}

void TowerUpgradePanel::OnSetActiveClicked() {
    const Player& player = *GameState::Player;
    const schema::TowerClass towerClass =
        player.GetEntityTemplateById(Etid())->components().tower().tower_class();
    const std::int32_t index = player.GetTowerIndexInClass(Etid());
    // Sends nothing for a locked tower or for the one that is already active.
    if (player.IsUnlocked(Etid()) && index != player.GetActiveTowerIndex(towerClass))
        TaskExtensions::WrapErrors(PlayerCommand::Enqueue(SetActiveTowerCommand::Create(towerClass, index)));
}

}

#include "moc_card_upgrade_view.cpp"
