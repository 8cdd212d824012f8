/*
 * Carries out a purchase in the main shop, either through a player command or through the store.
 * BuyWithResources first has the ad chest earned, then checks whether the purchase is allowed,
 * offers gems to a player who can't afford it, and only then enqueues the command. Both ways
 * celebrate the grants only after a success and report the result to the caller.
 */
#include "shop/shelves/item_purchase.h"

#include <algorithm>

#include "ads/display/ad_presenters.h"
#include "commands/economy/purchase_shop_item_command.h"
#include "commands/pipeline/command_result.h"
#include "commands/rules/costs.h"
#include "content/templates/entity_template.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/rules/chest_cooldown_utils.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/content/shop.pb.h"
#include "shop/offers/out_of_premium.h"

namespace Zedoza::Game::ItemPurchase {

static const Logger log("Zedoza.Game.ItemPurchase");

// True if the chest may be taken now: at once when it is free, after a rewarded video when it
// costs one, and not in other states. The id is taken by value, so the coroutine keeps its own
// copy during the video.
static QCoro::Task<bool> EarnAdChest(std::string itemId) {
    using enum ChestCooldownUtils::ChestState;
    const auto state = ChestCooldownUtils::GetAdChestState(*GameState::Player);
    if (state != W2EAvailable) co_return state == FreeAvailable;
    co_return (co_await SpawnRewardedVideo::Spawn({true, "Ad Chest"}, Stats::PhylumAdChest, itemId, 1))
        .ShouldReward;
}

QCoro::Task<Outcome> BuyWithResources(const schema::ShopItem* item) {
    // A reference into the item that is used again after awaits, so the item must outlive the
    // whole purchase.
    const std::string& id = item->item_id();
    Trace::Log("Shop Purchase " + id);
    Stats::Count(StatsAction::shop_begin_currency_purchase, StatsProp::item_id, id);
    if (id == PurchaseShopItemCommand::AdChestId && !co_await EarnAdChest(id)) co_return Outcome::NotBought;

    const Player& player = *GameState::Player;
    if (!PurchaseShopItemCommand::CanPurchase(player, *item, KnownETs::MainShopEtid)) {
        const RequirementList costs = GetCost(*item, player);
        if (CanAfford(costs, player)) co_return Outcome::NotBought;  // it only waits for its timer
        const bool wantsGems =
            co_await OutOfPremium::DisplayOutOfPremium(std::vector(costs.begin(), costs.end()));
        co_return wantsGems ? Outcome::WantsGems : Outcome::NotBought;
    }

    log.Error("Beginning purchase of ", id);  // the only level that reaches the operator
    // Taken before the command is enqueued and kept until the return, so that it spans the grants.
    const Subscription chests = Checkout::ShowChests();
    if (!Succeeded(
            co_await PlayerCommand::Enqueue(PurchaseShopItemCommand::Create(*item, KnownETs::MainShopEtid))))
        co_return Outcome::NotBought;
    // The celebration waits until a video is closed, so that it doesn't play behind it.
    co_await SpawnRewardedVideo::Closed();
    Checkout::CelebrateGrants(item->contents());
    co_return Outcome::Bought;
}

QCoro::Task<bool> BuyWithIap(const schema::ShopItem* item, Checkout::CancelAlert cancelAlert) {
    // True lets the purchase go on; false ends it before anything is traced or counted.
    if (!co_await Checkout::CheckIAPNotLoaded(item->item_id())) co_return false;
    const std::int32_t etid = item->iap_entity_template_id();
    const std::string name = EntityTemplate::Name(etid);
    Trace::Log("Begin IAP " + name);
    Stats::Count(StatsAction::shop_begin_iap_purchase, StatsProp::item_id, item->item_id());
    log.Error("Beginning IAP purchase of ", etid);

    const bool isBought = (co_await Checkout::BuyProduct(etid, Stats::FamilyShop, cancelAlert)).Successful;
    Trace::Log((isBought ? "Successful IAP " : "Failed IAP ") + name);
    // Celebrates the product's grants, whereas a purchase with resources celebrates the item's own
    // contents.
    if (isBought) Checkout::CelebrateGrants(Checkout::GrantsOf(etid));
    co_return isBought;
}

}
