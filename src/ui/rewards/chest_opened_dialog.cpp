/*
 * Turns the event of an opened chest into a dialog that plays a short sequence and then shows the
 * rewards. Show reads the chest's template and appends a row for each grant it can render, while
 * phase_ decides what a tap does: it starts the sequence from Shut, closes from RewardsShown and
 * is ignored in between. With full automation the dialog does both steps itself. The player's
 * totals are read as already including the grants.
 */
#include "ui/rewards/chest_opened_dialog.h"

#include <algorithm>

#include "commands/rules/feature.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "content/templates/template_texts.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/model_event.pb.h"
#include "ui/texts/format.h"
#include "ui/widgets/icon.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.ChestOpenedDialog");
static const QmlType<ChestOpenedDialog> registered;

static ChestRewardListItem Render(const schema::Grant& grant, const schema::EntityTemplate& resource) {
    const Player& player = *GameState::Player;
    ChestRewardListItem row;
    row.amountText = Format::Amount(resource.entity_template_id(), grant.grant_amount());
    row.icon = ToQt(Icon::AssetOf(resource, false));
    const auto describe = [&](std::string_view name, std::string_view kind, schema::TowerRarity rarity) {
        row.displayNameText = ToQt(name);
        // The kind becomes a lower-case text key, so "PowerUp" looks up "card_kind_powerup". An
        // empty kind leaves the rarity text unset.
        if (!kind.empty()) row.rarityText = QLoc::alize("card_kind_" + ToQt(kind).toLower().toStdString());
        row.rarity = rarity;
        // Protobuf gives an empty name for an enum number it doesn't know, which would leave the
        // path without a file name. Such a number falls back to the badge of Common, though
        // row.rarity keeps it.
        row.rarityIcon =
            "UI/Icons/RarityBadges/" +
            ToQt(schema::TowerRarity_Name(schema::TowerRarity_IsValid(rarity) ? rarity : schema::Common));
    };

    // Leads from the cards to the item they belong to. An id of 0 or an unknown template ends in
    // an empty component set, so the checks below need no null test and fall through to the plain
    // branch.
    const std::int32_t itemEtid = resource.components().bidirectional_etid_link().etid();
    const schema::EntityTemplate* item = itemEtid ? player.GetEntityTemplateById(itemEtid) : nullptr;
    const schema::ComponentSet& parts = item ? item->components() : schema::ComponentSet::default_instance();
    if (parts.has_tower()) {
        const schema::TowerRarity rarity = parts.tower().tower_rarity();
        describe(TemplateTexts::Name(*item), schema::TowerRarity_Name(rarity), rarity);
    } else if (parts.has_power_up()) {
        // Power-ups and utilities get a fixed rarity here; only towers bring their own.
        describe(TemplateTexts::Name(*item), "PowerUp", schema::Rare);
    } else if (parts.has_tower_utilities()) {
        describe(TemplateTexts::Name(*item), "Utility", schema::Common);
    } else {
        describe(TemplateTexts::RewardName(resource), "", schema::Common);
        // A plain resource stops here, because the card total, upgrade cost and level below
        // concern an item that can be upgraded.
        return row;
    }
    row.cards = player.GetResourceValue(resource.entity_template_id(), GameTime::Now(), true);
    // Without an upgrade cost, towerCards keeps its initial value.
    if (const auto cost = player.GetUpgradeCost(itemEtid)) row.towerCards = cost->towerCards;
    row.isMaxLevel = player.IsMaxUpgradeLevel(itemEtid);
    return row;
}

// Whether they are the first of a tower, which stays idle until it is chosen. The player has them by now:
// earlier ones would lie among them, or an upgrade would have used them up.
static bool BringsNewTower(const schema::Grant& cards) {
    const Player& player = *GameState::Player;
    const std::int32_t resource = cards.grant_subject_id();
    const std::int32_t etid = ComponentsOf(player, resource).bidirectional_etid_link().etid();
    if (!etid) return false;
    const schema::TowerComponent& tower = ComponentsOf(player, etid).tower();
    // All four conditions must hold. The last compares the total with this grant alone: 5 cards
    // granted and 5 owned means a new tower, while 8 owned means that 3 were there before.
    return tower.tower_rarity() != schema::Common && player.GetActiveTowerEtid(tower.tower_class()) != etid &&
           player.GetUpgradeLevel(etid) == 1 &&
           player.GetResourceValue(resource, GameTime::Now(), true) == cards.grant_amount();
}

QCoro::Task<> ChestOpenedDialog::Display(const schema::ChestOpenedModelEvent& opening) {
    return ShowDialog<ChestOpenedDialog>("UI/GameScene/ChestOpenedDialog", opening);
}

void ChestOpenedDialog::Show(const schema::ChestOpenedModelEvent& opening) {
    const Player& player = *GameState::Player;
    const schema::EntityTemplate& et = *player.GetEntityTemplateById(opening.chest_etid());
    const auto& chest = et.components().chest();
    chestNameText_ = ToQt(TemplateTexts::Name(et));
    closedChest_ = ToQt(chest.chest_closed_prefab().path());
    openChest_ = ToQt(chest.chest_open_prefab().path());
    hasSubscriberBonus_ = player.IsSubscriptionActive();
    // While the tower menu is locked the grants aren't examined at all, and the flag stays false.
    hasNewTower_ = Feature::IsUnlocked(KnownETs::TowerMenuFeature) &&
                   std::ranges::any_of(opening.resource_grants(), BringsNewTower);
    Stats::Count(StatsAction::open_chest, StatsProp::grant_context, opening.context(), StatsProp::chest_name,
                 player.GetEntityTemplateName(opening.chest_etid()));
    // The rows are added before the automatic tap below, so the list is complete when the sequence
    // starts.
    for (const schema::Grant& grant : opening.resource_grants()) SetupReward(grant);
    if (player.IsFullAutomationEnabled()) OnScreenTapped();
}

void ChestOpenedDialog::SetupReward(const schema::Grant& grant) {
    const schema::EntityTemplate* resource =
        GameState::Player->GetEntityTemplateById(grant.grant_subject_id());
    // A grant with an unknown template or one without chest_assets gets an error line instead of a
    // row; the remaining grants are still shown.
    if (resource && resource->components().has_chest_assets()) rewards_.Append(Render(grant, *resource));
    else log.Error("Resource does not have a chest_assets component defined");
}

void ChestOpenedDialog::OnScreenTapped() {
    // Once the transition has entered Rattling, further taps match neither branch, so the sequence
    // can't be started twice or closed halfway.
    if (phase_ == Shut) TransitionToRewards();
    else if (phase_ == RewardsShown) Close();
}

ScreenTask ChestOpenedDialog::TransitionToRewards() {
    // The rewards come about 1200 ms after the tap: 300 ms of Rattling, then 900 ms of Open. Each
    // phase is entered before its wait, so the layout can show it for that time.
    Enter(Rattling);
    co_await Delay(300ms);
    ServiceLocator::Sound->PlayClip("ChestOpen");
    Enter(Open);
    co_await Delay(900ms);
    Enter(RewardsShown);
    // As if it had only just come up: a finger that hasn't seen what was in the chest puts nothing away.
    setEnabled(false);
    setEnabled(true);
    // Read again after the waits, so automation that was switched on during the sequence closes
    // the dialog, and automation that was switched off leaves it open for a tap.
    if (GameState::Player->IsFullAutomationEnabled()) Close();
}

void ChestOpenedDialog::Enter(Phase phase) {
    phase_ = phase;
    // Emitted after the assignment, so bindings that react to the signal read the new phase.
    emit changed();
}

}

#include "moc_chest_opened_dialog.cpp"
