/*
 * Works out what the next upgrade of an item costs, takes the payment, raises levels and unlocks
 * items, all on the player's record. GetUpgradeCost feeds CanUpgrade, which compares the price
 * with the wallet, and SpendUpgradeCosts pays it. IncreaseUpgradeLevel is a separate step that the
 * caller makes after a successful payment. The cards that pay for an item are a resource under its
 * linked etid, not under its own, and the unlock checks use the same link to tell which items the
 * player holds cards for.
 */
#include <algorithm>

#include "common/texts/text.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/record_values.h"
#include "player/rules/upgrade_payments.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Player");

// An item without an entry stands at level 1, so its first upgrade stores 2.
std::int32_t Player::GetUpgradeLevel(std::int32_t etid) const {
    return ValueOr(record_->upgrade_levels(), etid, 1);
}

bool Player::IsMaxUpgradeLevel(std::int32_t etid) const {
    const schema::EntityTemplate* item = GetEntityTemplateById(etid);
    if (!item) return false;
    const std::int32_t maxLevel = item->components().upgrade_cost().max_level();
    // A last level of 0 or less means that there is none, so such an item never counts as
    // finished.
    return maxLevel > 0 && GetUpgradeLevel(etid) >= maxLevel;
}

// The answer refers into the given template, so it lives no longer than the content does.
const schema::UpgradeCostComponent& Player::GetExperimentUpgradeCost(
    const schema::EntityTemplate& item) const {
    const schema::UpgradeCostComponent& own = item.components().upgrade_cost();
    const std::string experiment =
        Text("cost_component_", GetEntityTemplateName(item.entity_template_id()), "_variant_01");
    const std::int32_t variant = LocalPlayer().GetExperimentVariant(experiment, 0);
    // The default 0 is itself an index: if it comes back and the item lists an experimental
    // component, the first one applies. The item's own cost remains for an empty list or a variant
    // out of range.
    const bool hasVariant = variant >= 0 && variant < own.experiment_cost_components_size();
    return hasVariant ? own.experiment_cost_components(variant) : own;
}

std::optional<UpgradeCost> Player::GetUpgradeCost(std::int32_t etid) const {
    const schema::EntityTemplate* item = GetEntityTemplateById(etid);
    if (!item || !item->components().has_upgrade_cost()) {
        log.Error("Entity does not have a UpgradeCost component set");
        return {};
    }
    const schema::UpgradeCostComponent& cost = GetExperimentUpgradeCost(*item);
    const std::int32_t level = GetUpgradeLevel(etid);
    // Both prices are those for leaving the current level, so they must be read before the level
    // is raised.
    return UpgradeCost{&cost, Progression::CalcCardCost(cost, level),
                       Progression::CalcUpgradeCurrencyCost(cost, level)};
}

bool Player::CanUpgrade(std::int32_t etid) const {
    const auto cost = GetUpgradeCost(etid);
    // Without a link this is -1. The wallet answers 0 for an etid that has no template, so a price
    // above 0 cards then fails.
    const std::int32_t card = GetLinkedEtid(etid);
    if (!cost) return false;
    const std::int32_t maxLevel = cost->costComponent->max_level();
    if (maxLevel > 0 && GetUpgradeLevel(etid) >= maxLevel) return false;
    const DateTime now = GameTime::Now();
    // Expiring units count towards both prices, as GrantResource can pay with them. Holding
    // exactly the price is enough.
    return GetResourceValue(card, now, true) >= cost->towerCards &&
           GetResourceValue(KnownETs::UpgradeCurrency, now, true) >= cost->upgradeCurrency;
}

bool Player::SpendUpgradeCosts(std::int32_t etid) {
    // Both prices are checked before either is paid, so a shortage of one never costs the player
    // the other. Success also means that the cost read next has a value.
    if (!CanUpgrade(etid)) return false;
    const UpgradeCost cost = *GetUpgradeCost(etid);
    const DateTime now = GameTime::Now();
    GrantResource(GetLinkedEtid(etid), -cost.towerCards, now, GrantContextType::UpgradeLevel);
    GrantResource(KnownETs::UpgradeCurrency, -cost.upgradeCurrency, now, GrantContextType::UpgradeLevel);
    // The level is still the old one here, and just the currency, not the cards, is passed on.
    UpgradePayments::Add(*this, etid, cost.upgradeCurrency);
    return true;
}

// The right side of the assignment is evaluated first, so a missing entry is read as level 1
// before the map inserts it as 0. Were the entry inserted first, a first upgrade would store 1
// instead of 2.
void Player::IncreaseUpgradeLevel(std::int32_t etid) {
    (*record_->mutable_upgrade_levels())[etid] = GetUpgradeLevel(etid) + 1;

    const schema::EntityTemplate* item = GetEntityTemplateById(etid);
    if (!item || !item->components().has_tower_utilities()) return;
    switch (item->components().tower_utilities().type()) {
        // Each level of a slot utility appends one empty state, so the number of states in the
        // record grows along with the level.
        case schema::PowerUpSlot: record_->add_power_up_slot_states(); break;
        case schema::MergeBoardSlot: record_->add_mb_cell_states(); break;
        case schema::MinMergeLevel: RaiseMinMergeLevel(); break;
        default: break;
    }
}

// The new minimum is stored first, and the towers are compared with that. When it goes from 3 to
// 4, a tower at 3 becomes 4 and is named in the event, while one at 4 is passed over.
void Player::RaiseMinMergeLevel() {
    record_->set_min_merge_level(record_->min_merge_level() + 1);
    schema::MinMergeLevelUpgradeModelEvent event;
    for (schema::TowerState& tower : *record_->mutable_tower_states()) {
        if (tower.merge_level() >= record_->min_merge_level()) continue;
        tower.set_merge_level(record_->min_merge_level());
        event.add_tower_ids(tower.tower_id());
    }
    // Raised once after the last tower has changed, even when no tower needed it.
    MinMergeLevelUpgradeModelEvent::Raise(*this, event);
}

std::int32_t Player::GetLinkedEtid(std::int32_t etid) const {
    const schema::EntityTemplate* et = GetEntityTemplateById(etid);
    if (et && et->components().has_bidirectional_etid_link())
        return et->components().bidirectional_etid_link().etid();
    log.Error("Entity does not have a linked etid");
    return -1;
}

// Follows the link from the item to its card and answers null if the link, the card, its asset or
// both icons are missing. The pointer belongs to the content.
const schema::AssetRef* Player::GetCardAssetRef(const schema::EntityTemplate& item) const {
    if (!item.components().has_bidirectional_etid_link()) return nullptr;
    const schema::EntityTemplate* linked =
        GetEntityTemplateById(item.components().bidirectional_etid_link().etid());
    if (!linked || !linked->components().has_asset()) return nullptr;
    const schema::AssetComponent& asset = linked->components().asset();
    return asset.has_icon() ? &asset.icon() : asset.has_hero_icon() ? &asset.hero_icon() : nullptr;
}

std::string Player::GetCardIconPath(const schema::EntityTemplate& item) const {
    const schema::AssetRef* icon = GetCardAssetRef(item);
    return icon ? icon->path() : "";
}

// Replaces the count rather than adding to it; SetResourceValue keeps it within the card's limits.
void Player::SetCardCount(std::int32_t etid, std::int32_t value, DateTime time, const GrantContext& context) {
    SetResourceValue(GetLinkedEtid(etid), value, time, context);
}

bool Player::IsUnlocked(std::int32_t etid) const { return ValueOr(record_->unlocked_items(), etid, false); }

void Player::UnlockItem(std::int32_t etid) {
    const schema::EntityTemplate* item = GetEntityTemplateById(etid);
    if (!item) {
        log.Error("UnlockItem: There is no item with the given etid: ", etid);
        return;
    }
    (*record_->mutable_unlocked_items())[etid] = true;
    // The unlock is already recorded here, so it stands whatever happens to the active tower
    // below.
    if (!item->components().has_tower()) return;

    const schema::TowerClass towerClass = item->components().tower().tower_class();
    // A class that has an active tower keeps it, so later unlocks don't undo the player's choice.
    if (record_->active_towers().contains(towerClass)) return;
    if (GetTowerIndexInClass(etid) != -1)
        SetActiveTower(towerClass, 0);  // the common one, whichever was unlocked
    else
        log.Error(
            "UnlockItem: Could not set active tower because there is no tower with the given etid in the "
            "allTowers list, etid: ",
            etid);
}

void Player::UnlockClass(schema::TowerClass towerClass) {
    // An etid of 0 stands for no tower and unlocks nothing.
    if (const std::int32_t common = GetTowerEtid(towerClass, 0)) UnlockItem(common);
}

// The tower at index 0 decides alone: a class whose other towers are unlocked still counts as
// locked without it.
bool Player::IsTowerClassUnlocked(schema::TowerClass towerClass) const {
    return IsUnlocked(GetTowerEtid(towerClass, 0));
}

std::int32_t Player::GetNumUnlockedTowers() const {
    std::int32_t count = 0;
    for (const auto& [towerClass, towers] : allTowers_)
        count += std::ranges::count_if(towers, [&](std::int32_t etid) { return IsUnlocked(etid); });
    return count;
}

// Goes from the cards held to the tower that links to each, and unlocks that tower if it is still
// locked. Expiring cards count, too.
void Player::CheckForUnlockedTowers() {
    const DateTime now = GameTime::Now();
    const auto towers = GetAllTowers();
    for (const schema::EntityTemplate* card : GetEntityTemplatesByTag(schema::TowerCardResource)) {
        if (GetResourceValue(card->entity_template_id(), now, true) <= 0) continue;
        const auto tower = std::ranges::find_if(towers, [&](const schema::EntityTemplate* candidate) {
            // An unset link reads as etid 0, so it matches no card with another etid.
            return candidate->components().has_upgrade_cost() &&
                   candidate->components().bidirectional_etid_link().etid() == card->entity_template_id();
        });
        if (tower != towers.end() && !IsUnlocked((*tower)->entity_template_id()))
            UnlockItem((*tower)->entity_template_id());
    }
}

void Player::CheckForUnlockedPowerUps() {
    const DateTime now = GameTime::Now();
    for (const schema::EntityTemplate* powerUp : GetEntityTemplatesByTag(schema::PowerUp)) {
        const std::int32_t etid = powerUp->entity_template_id();
        // Here the way is from the power-up to its card. Testing the lock first spares the wallet
        // lookup for those already open.
        if (!IsUnlocked(etid) && GetResourceValue(GetLinkedEtid(etid), now, true) > 0) UnlockItem(etid);
    }
    const schema::EntityTemplate* utility = GetUtilityByType(schema::PowerUpSlot);
    // The slot utility needs no cards: it is unlocked on the first call that finds it in the
    // content.
    if (utility && !IsUnlocked(utility->entity_template_id())) UnlockItem(utility->entity_template_id());
}

std::int32_t Player::GetTowerClassStars(schema::TowerClass towerClass) const {
    return ValueOr(record_->tower_stars(), towerClass, 0);
}

std::int32_t Player::GetTowerClassUpgradeCost(schema::TowerClass towerClass) const {
    const schema::GeneralConfigComponent& config = GeneralConfig();
    // Grows by a fixed step for each star: with a base of 10 and a step of 5, a class with 3 stars
    // costs 10 + 5 * 3 = 25.
    return config.scrolls_base_cost() + config.scrolls_inc_cost() * GetTowerClassStars(towerClass);
}

// Answers the new count, which is 1 for a class that had no entry.
std::int32_t Player::IncTowerClassStars(schema::TowerClass towerClass) {
    return (*record_->mutable_tower_stars())[towerClass] = GetTowerClassStars(towerClass) + 1;
}

}
