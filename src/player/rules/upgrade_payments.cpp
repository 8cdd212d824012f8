/*
 * Keeps a saved total of the upgrade currency spent on each item and pays it back once the item's
 * template is gone. Add raises the total as levels are bought. PayBackLostItems goes through the
 * items with a saved level, fills in a total that was never kept by way of Estimate, and gathers
 * the totals of lost items into one grant.
 */
#include "player/rules/upgrade_payments.h"

#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game::UpgradePayments {

namespace {

// Null for one that has left the game.
const schema::EntityTemplate* FindItem(const Player& player, std::int32_t itemEtid) {
    for (const schema::EntityTag tag : {schema::Tower, schema::PowerUp, schema::TowerUtilities})
        for (const schema::EntityTemplate* item : player.GetEntityTemplatesByTag(tag))
            if (item->entity_template_id() == itemEtid) return item;
    return nullptr;
}

// For a save from before these were kept. A lost item's prices are lost, too, but most towers cost the same.
std::int32_t Estimate(const Player& player, std::int32_t itemEtid) {
    const schema::EntityTemplate* item = FindItem(player, itemEtid);
    const schema::ComponentSet& priced =
        item ? item->components() : ComponentsOf(player, KnownETs::FirstTowerEtid);
    std::int32_t sum = 0;
    // The cost at a level is that of leaving it, so an item at level 4 sums the costs for 1, 2 and
    // 3, and one at level 1 comes to 0.
    for (std::int32_t level = 1; level < player.GetUpgradeLevel(itemEtid); ++level)
        sum += Progression::CalcUpgradeCurrencyCost(priced.upgrade_cost(), level);
    return sum;
}

}

void Add(Player& player, std::int32_t itemEtid, std::int32_t amount) {
    player.IncrementCounter(SavedCounters::UpgradePayments(itemEtid), amount);
}

void PayBackLostItems(Player& player) {
    std::int64_t due = 0;
    for (const std::int32_t etid : SortedKeys(player.Record().upgrade_levels())) {
        const std::string counter = SavedCounters::UpgradePayments(etid);
        // Asks whether the counter is there, not whether it is above 0: a lost item keeps its
        // level, so after its total is set to 0 a new estimate would pay it again. Items still in
        // the game get theirs here too, while their own prices can be read.
        if (!player.Record().counters().contains(counter)) player.SetCounter(counter, Estimate(player, etid));
        if (FindItem(player, etid)) continue;
        // Its level stays, in case the item comes back.
        due += player.GetCounterValue(counter);
        player.SetCounter(counter, 0);
    }
    if (due > 0)
        player.GrantResource(KnownETs::UpgradeCurrency, due, player.CommandTime,
                             GrantContextType::UpgradeLevel);
}

}
