/*
 * Judges whether a grant would still serve the player. IsOfUse follows the link from a card
 * resource to its item and leaves the sum to NeedsCards.
 */
#include "player/rules/card_needs.h"

#include "content/templates/components.h"
#include "player/player.h"
#include "player/progression.h"
#include "runtime/clock/game_time.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

bool NeedsCards(const Player& player, std::int32_t itemEtid) {
    const schema::EntityTemplate* item = player.GetEntityTemplateById(itemEtid);
    if (!item) return false;
    const schema::UpgradeCostComponent& cost = player.GetExperimentUpgradeCost(*item);
    // Without a last level there is no total that the cards could reach.
    if (cost.max_level() <= 0) return true;
    std::int64_t left = player.GetResourceValue(player.GetLinkedEtid(itemEtid), GameTime::Now(), true);
    // With costs of 4 and 6 left, 10 cards end at 0 and suffice, while 9 end at -1.
    for (std::int32_t level = player.GetUpgradeLevel(itemEtid); level < cost.max_level() && left >= 0;
         ++level)
        left -= Progression::CalcCardCost(cost, level);
    return left < 0;
}

bool IsOfUse(const schema::Grant& grant, const Player& player) {
    if (grant.grant_type() != schema::ResourceGrant) return true;
    const std::int32_t item = ComponentsOf(player, grant.grant_subject_id()).bidirectional_etid_link().etid();
    return item == 0 || NeedsCards(player, item);
}

}
