/*
 * Compares what the won waves should have opened with what the player has, and adds only the
 * difference. The grants of those waves are first collected and filtered by their requirements,
 * then measured against tower classes, placements, shelf and belt places, power-ups and utility
 * cards. Two counts of waves matter: those won since the last new beginning, and those ever won.
 * Which one applies depends on whether a new beginning takes the thing away again.
 */
#include "player/rules/missed_unlocks.h"

#include <algorithm>

#include "content/requirements/requirement_manager.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/rules/grant_manager.h"
#include "player/stage_chain.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// Some waves pay only before the first new beginning. Whoever has begun anew has won them then.
class FirstBeginning final : public IGetRequirementsValue {
public:
    explicit FirstBeginning(const Player& player) : player_(player) {}

    // Composite requirements are worked out with this object as the source, so a HasPrestiged
    // nested inside one is also answered with 0. Passing the player there would let the real
    // answer through.
    std::int32_t GetCurrentRequirementsValue(const schema::Requirement& requirement,
                                             DateTime time) const override {
        if (requirement.requirement_type() == schema::HasPrestiged) return 0;
        const auto composite =
            RequirementManager::GenericGetCurrentRequirementsValue(requirement, time, *this);
        return composite ? *composite : player_.GetCurrentRequirementsValue(requirement, time);
    }

private:
    const Player& player_;
};

// Takes the first wonWaves waves of the chain and keeps the grants whose requirements hold by the
// given values. The same waves can thus yield different grants for FirstBeginning and for the
// player.
GrantList CollectGrants(const Player& player, const IGetRequirementsValue& values, std::int32_t wonWaves) {
    GrantList grants;
    for (const schema::WaveConfig* wave : player.Stages().FirstWaves(wonWaves))
        for (const schema::Grant& grant : wave->wave_complete_grants())
            if (RequirementManager::CheckRequirements(grant.requirements(), values, player.CommandTime))
                *grants.Add() = grant;
    return grants;
}

std::int32_t CountCards(const Player& player, const schema::EntityTemplate& item) {
    return player.GetResourceValue(player.GetLinkedEtid(item.entity_template_id()), player.CommandTime, true);
}

// For a bigger shelf or a longer belt, to which nothing but the waves brings cards.
std::int32_t CountMissingCards(const Player& player, const schema::EntityTemplate& utility,
                               std::int32_t brought) {
    // Cards brought but not yet spent should still be held, though no more than the remaining
    // levels cost. With costs 2, 3 and 4 up to level 4, a player at level 2 has spent 2 and can
    // spend 7. If 10 were brought and 5 are held, min(8, 7) - 5 = 2 are missing.
    const schema::UpgradeCostComponent& cost = player.GetExperimentUpgradeCost(utility);
    std::int32_t spent = 0, toSpend = 0;
    for (std::int32_t level = 1; level < cost.max_level(); ++level) {
        const bool isReached = level < player.GetUpgradeLevel(utility.entity_template_id());
        (isReached ? spent : toSpend) += Progression::CalcCardCost(cost, level);
    }
    return std::max(std::min(brought - spent, toSpend) - CountCards(player, utility), 0);
}

// Of a utility that is made of places: everybody begins with some, and each upgrade has added one.
std::int32_t CountDuePlaces(const Player& player, schema::TowerUtilityType type) {
    const schema::EntityTemplate* utility = player.GetUtilityByType(type);
    // Levels count from 1, so a starting value of 3 at level 2 makes 3 + 2 - 1 = 4 places. Without
    // such a utility the answer is 0 and nothing is added.
    return utility ? utility->components().tower_utilities().starting_value() +
                         player.GetUpgradeLevel(utility->entity_template_id()) - 1
                   : 0;
}

}

void GrantMissedUnlocks(Player& player) {
    const std::int32_t won = player.Stages().CountWonWaves();
    const FirstBeginning firstBeginning(player);
    // A new beginning shuts a class until its wave is won anew. All else stays, and goes by the waves ever
    // won.
    for (const schema::Grant& grant : CollectGrants(player, firstBeginning, won))
        if (grant.grant_type() == schema::TowerClassUnlock)
            GrantManager::ProcessGrant(grant, player, player.CommandTime, GrantContextType::WaveComplete);
    // The record's all-time count matters only after a new beginning; the larger of the two is
    // taken in case it lags behind the waves won now.
    const GrantList grants = CollectGrants(player, firstBeginning,
                                           player.Record().prestige_count() > 0
                                               ? std::max(won, player.Record().waves_completed_all_time())
                                               : won);

    // Each placement grant is worth one place on top of the starting towers. The loops below only
    // add states up to the count that is due, so a player who has more keeps them.
    const auto placements = player.GeneralConfig().starting_towers() +
                            std::ranges::count(grants, schema::TowerPlacement, &schema::Grant::grant_type);
    while (player.Record().tower_placement_states_size() <
           std::min<std::int64_t>(placements, player.GetMaxTowerPlacements()))
        player.Record().add_tower_placement_states();
    while (player.Record().mb_cell_states_size() < CountDuePlaces(player, schema::MergeBoardSlot))
        player.Record().add_mb_cell_states();
    while (player.Record().power_up_slot_states_size() < CountDuePlaces(player, schema::PowerUpSlot))
        player.Record().add_power_up_slot_states();

    // Only the first entry for the item's linked resource is read, which is why the grants are
    // summed beforehand. An item that the waves pay nothing for comes to 0.
    const auto countBrought = [&](const schema::EntityTemplate& item, const GrantList& by) {
        const GrantList resources = SumResourceGrants(by);
        const auto cards = std::ranges::find(resources, player.GetLinkedEtid(item.entity_template_id()),
                                             &schema::Grant::grant_subject_id);
        return cards == resources.end() ? 0 : cards->grant_amount();
    };
    const auto give = [&](const schema::EntityTemplate& item, std::int32_t cards) {
        if (cards > 0)
            player.GrantResource(player.GetLinkedEtid(item.entity_template_id()), cards, player.CommandTime,
                                 GrantContextType::WaveComplete);
    };
    // Tops the player up to one card before unlocking: with none held it gives 1, with three held
    // 1 - 3 is negative and give does nothing. An item already unlocked, or not paid for by these
    // waves, is left alone.
    const auto open = [&](const schema::EntityTemplate& item, const GrantList& by) {
        if (player.IsUnlocked(item.entity_template_id()) || countBrought(item, by) == 0) return;
        give(item, 1 - CountCards(player, item));
        player.UnlockItem(item.entity_template_id());
    };
    // A new beginning also shuts the rarer towers against flyers, whose cards a wave pays only after it.
    const GrantList wonAnew = CollectGrants(player, player, won);
    for (const std::int32_t tower : player.GetTowersInClass(schema::AntiAir))
        open(*player.GetEntityTemplateById(tower), wonAnew);
    for (const schema::EntityTemplate* powerUp : player.GetEntityTemplatesByTag(schema::PowerUp))
        open(*powerUp, grants);
    // Cards are given only for what is missing after those already held, so once they are in the
    // player's balance another start finds nothing to add.
    for (const schema::TowerUtilityType type : {schema::MergeBoardSlot, schema::PowerUpSlot})
        if (const schema::EntityTemplate* utility = player.GetUtilityByType(type))
            give(*utility, CountMissingCards(player, *utility, countBrought(*utility, grants)));
}

}
