/*
 * Prices shop items and sells them for resources or for a timer that has run out. CanPurchase and
 * ExecuteCommand both look the item up by its id and put it through the same check, so what a
 * button offers and what the command accepts follow one set of rules. The costs come from GetCost,
 * and ChooseCharge narrows them to what is really charged. The command charges first and then
 * grants the item's contents; the ad chest skips pricing altogether.
 */
#include "commands/economy/purchase_shop_item_command.h"

#include <algorithm>

#include "commands/pipeline/command_result.h"
#include "commands/rules/costs.h"
#include "commands/rules/resource_conversion_manager.h"
#include "content/templates/known_ets.h"
#include "player/features/shop_contents.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/rules/chest_cooldown_utils.h"
#include "player/rules/grant_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/commands/economy_commands.pb.h"
#include "schema/content/grant.pb.h"
#include "schema/content/shop.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.PurchaseShopItemCommand");

namespace {

// A timer that has run out, else whatever is no timer.
RequirementList ChooseCharge(const RequirementList& costs, const Player& player) {
    // For costs of 50 gems and a timer, the charge is the 50 gems while the timer runs and the
    // timer alone once it has run out. Running timers are left out, so the result is empty if
    // there is nothing else.
    RequirementList charge;
    for (const schema::Requirement& cost : costs) {
        if (cost.requirement_type() != schema::TimestampRequirement) {
            *charge.Add() = cost;
        } else if (RequirementManager::CheckRequirement(cost, player, GameTime::Now())) {
            // Drops the costs gathered so far, since a finished timer replaces them all. The first
            // such timer ends the search.
            charge.Clear();
            *charge.Add() = cost;
            break;
        }
    }
    return charge;
}

// An empty refusal means that the purchase may go ahead. The missing item has to be ruled out
// first, as the later checks read from it.
Refusal CheckPurchase(const schema::ShopItem* item, const std::string& itemId, const Player& player) {
    if (!item) return "Couldn't find an item by id " + itemId;
    if (item->iap_entity_template_id() != 0) return "Incorrect command to redeem an IAP item";
    // Let through before any price is sought, so the ad chest needs no costs of its own.
    if (itemId == PurchaseShopItemCommand::AdChestId) return {};

    const RequirementList costs = GetCost(*item, player);
    // No costs at all means that pricing failed, not that the item is free.
    if (costs.empty()) return "Couldn't charge costs correctly for item " + itemId;
    // An item that has nothing but running timers can only be waited for.
    const RequirementList charge = ChooseCharge(costs, player);
    if (charge.empty() || !CanAfford(charge, player))
        return "Couldn't afford shop item for item id " + itemId;
    return {};
}

}

RequirementList GetCost(const schema::ShopItem& item, const Player& player) {
    // A set of requirements wins even if its cost list is empty; CheckPurchase then refuses the
    // item.
    if (item.has_requirements()) return item.requirements().cost();

    constexpr Logger itemLog("Zedoza.Game.ShopItem");
    // Only the first resource among the contents sets the price. An item with 100 of one resource
    // and a chest is priced as those 100 alone.
    const auto grant = std::ranges::find(item.contents(), schema::ResourceGrant, &schema::Grant::grant_type);
    if (grant == item.contents().end() || !player.GetEntityTemplateById(grant->grant_subject_id())) {
        itemLog.Error("Failed to find a resource for pricing purposes");
        return {};
    }
    const auto offer = ResourceConversionManager::GetResourceOffer(
        player, grant->grant_subject_id(), grant->grant_amount(), KnownETs::PremiumCurrency, GameTime::Now());
    if (!offer) {
        itemLog.Error("Failed to find an offer for pricing purposes ", grant->grant_subject_id());
        return {};
    }
    // The price becomes one ordinary resource requirement, so that checking and charging treat it
    // like a cost written in the content.
    RequirementList costs;
    schema::Requirement& cost = *costs.Add();
    cost.set_requirement_type(schema::ResourceRequirement);
    cost.set_check_type(schema::GreaterThanOrEqualTo);
    cost.set_check_subject_id(offer->currencyToPayEtid);
    cost.set_check_amount(offer->currencyToPayAmount);
    return costs;
}

// Only the two ids travel. ExecuteCommand finds the item and its price again, so neither is taken
// from the sender.
PlayerCommand PurchaseShopItemCommand::Create(const schema::ShopItem& item, std::int32_t shopEtid) {
    schema::PurchaseShopItemCommand command;
    command.set_shop_item_id(item.item_id());
    command.set_shop_id(shopEtid);
    return PlayerCommand(command);
}

bool PurchaseShopItemCommand::CanPurchase(const Player& player, const schema::ShopItem& item,
                                          std::int32_t shopEtid) {
    return !CheckPurchase(FindShopItem(player, shopEtid, item.item_id(), GameTime::Now()), item.item_id(),
                          player);
}

PlayerCommandResult PurchaseShopItemCommand::ExecuteCommand(const schema::PurchaseShopItemCommand& command,
                                                            const CommandContext& context) {
    Player& player = context.player;
    const std::string& itemId = command.shop_item_id();
    log.Info("Player purchasing shop item ", itemId);
    const schema::ShopItem* item = FindShopItem(player, command.shop_id(), itemId, context.commandTime);
    // Nothing has been charged or granted at this point, so a refusal leaves the player unchanged.
    if (const Refusal refusal = CheckPurchase(item, itemId, player)) return Error(*refusal);

    log.Error("Buying ", itemId);  // the only level that reaches the operator
    if (itemId == AdChestId) ChestCooldownUtils::OnConsumeAdChest(player);
    else
        AssessCosts(ChooseCharge(GetCost(*item, player), player), player,
                    {{StatsProp::additional_source, std::string("PurchaseShopItem")}});
    // Grants come after the charge, so resources gained from the item cannot help to pay for it.
    GrantManager::ProcessGrants(item->contents(), player, context.commandTime, GrantContextType::Shop);
    return OK();
}

}
