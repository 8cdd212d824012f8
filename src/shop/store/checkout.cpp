/*
 * Surrounds a purchase with what the buyer sees: a pause, a loading screen, alerts and the show of
 * grants. BuyProduct first makes sure that the store is there and that the product is no
 * subscription, then awaits the store manager behind the loading screen. Pauses and screens are
 * scoped objects in inner blocks, so they are gone before the alerts that follow. Player, store
 * manager and sound come from global services, and nothing is kept here between calls.
 */
#include "shop/store/checkout.h"

#include "content/templates/components.h"
#include "platform/store/purchase_service.h"
#include "player/model_events.h"
#include "player/player.h"
#include "presentation/sound_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/items/gameplay_pause.h"
#include "ui/rewards/chest_opened_dialog.h"
#include "ui/rewards/fly_up_text.h"
#include "ui/screen_guards.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game::Checkout {

using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.Checkout");

// The key is the stem of two texts: "purchase_deferred" shows "purchase_deferred_header" over
// "purchase_deferred_body".
static QCoro::Task<bool> Alert(const std::string& key, bool isSystemDialog) {
    return AlertDialog::Display(Loc::alize(key + "_header"), Loc::alize(key + "_body"), {}, isSystemDialog);
}

static QCoro::Task<> ExplainDelay(const PurchaseResult& result) {
    // Only these two reasons mean that the payment may still come. Any other result passes without
    // an alert.
    if (result.ErrorReason == NameOf(PurchaseFailureReason::Deferred) ||
        result.ErrorReason == NameOf(PurchaseFailureReason::ExistingPurchasePending))
        co_await Alert("purchase_deferred", true);
}

// True only for a template with an IAP component and no subscription group. A missing or
// unsuitable template is logged, a subscription gets an alert, and each of them answers false.
static QCoro::Task<bool> CheckIsConsumable(std::int32_t etid) {
    const schema::EntityTemplate* et = GameState::Player->GetEntityTemplateById(etid);
    if (!et) log.Error("Couldn't find an entity template by id ", etid);
    else if (!et->components().has_iap()) log.Error(etid, " was not a valid IAP et");
    else if (et->components().iap().subscription_group_id().empty()) co_return true;
    else
        co_await AlertDialog::Display(Loc::alize("shop_no_subscriptions_header"),
                                      Loc::alize("shop_no_subscriptions_body"), {}, true);
    co_return false;
}

Price PriceOf(std::int32_t productEtid) {
    const IIAPManager& store = *ServiceLocator::IapManager;
    if (!store.IsSold(productEtid)) return {};
    return Price::Money(store.HasCompletedLoading() ? store.GetListing(productEtid).localizedPrice
                                                    : Loc::alize("buy_button_text"));
}

QCoro::Task<bool> CheckIAPNotLoaded(std::string itemId) {
    if (ServiceLocator::IapManager->HasCompletedLoading()) co_return true;
    {
        const GameplayPause pause;
        const ShownLoadingScreen waiting;
        if (co_await ServiceLocator::IapManager->LoadAgain()) co_return true;
    }
    StatsProps props;
    // The id is counted only if the caller named an item; BuyProduct names none.
    if (!itemId.empty()) props[StatsProp::item_id] = itemId;
    Stats::Count(StatsAction::shop_iap_not_loaded, props);
    co_await Alert("iap_not_available_android", true);
    co_return false;
}

QCoro::Task<PurchaseResult> BuyProduct(std::int32_t productEtid, std::string location,
                                       CancelAlert cancelAlert, GrantList overrideGrants) {
    // The order matters: when the store is missing the second check is skipped, so the player gets
    // one alert at most. The empty result is unsuccessful and carries no reason.
    if (!co_await CheckIAPNotLoaded() || !co_await CheckIsConsumable(productEtid)) co_return {};
    PurchaseResult result;
    {
        const GameplayPause pause;
        const Subscription chests = ShowChests();
        // The callback gives up the wait. The native manager then answers with a deferred failure,
        // which ExplainDelay puts to the player.
        const ShownLoadingScreen waiting(Loc::alize(schema::Shop, "processing_order"), {},
                                         [] { ServiceLocator::IapManager->StopWaiting(); });
        result =
            co_await ServiceLocator::IapManager->PurchaseConsumable(productEtid, location, overrideGrants);
    }
    if (result.Successful) co_return result;

    log.Error("Failed to purchase");
    co_await ExplainDelay(result);
    // A cancelled purchase passes in silence unless the caller asked for an alert; the enum's
    // value also picks the layer.
    if (result.ErrorReason == NameOf(PurchaseFailureReason::UserCancelled) &&
        cancelAlert != CancelAlert::None)
        co_await Alert("purchasecancelled", cancelAlert == CancelAlert::OnSystemLayer);
    co_return result;
}

QCoro::Task<bool> BuySubscription(std::int32_t planEtid, std::string location, std::string title) {
    // A subscriber gets true without a visit to the store, so the caller goes on as after a
    // purchase.
    if (GameState::Player->IsSubscriptionActive()) co_return true;
    PurchaseResult result;
    {
        const ShownLoadingScreen waiting(std::move(title), {},
                                         [] { ServiceLocator::IapManager->StopWaiting(); });
        result = co_await ServiceLocator::IapManager->PurchaseSubscription(planEtid, location);
    }
    co_await ExplainDelay(result);
    co_return result.Successful;
}

QCoro::Task<bool> CheckNotOnOrder(std::string_view groupId) {
    if (!ServiceLocator::IapManager->IsSubscriptionOnOrder(groupId)) co_return true;
    co_await Alert("purchase_deferred", true);
    co_return false;
}

void CelebrateGrants(const GrantList& grants) {
    ServiceLocator::Sound->PlayClip("CashRegister");
    // Only a resource uses up a delay: for a resource, a chest and another resource the texts
    // start at 0 ms and 500 ms, not at 1000 ms.
    for (auto delay = 0ms; const schema::Grant& grant : grants) {
        if (grant.grant_type() != schema::ResourceGrant) continue;
        TaskExtensions::WrapErrors(FlyUpText::Play(grant, delay));
        delay += 500ms;
    }
}

Subscription ShowChests() {
    return ChestOpenedModelEvent::Subscribe(*GameState::Player, [](const auto& chest) {
        if (!ServiceLocator::UI->IsSceneActive("GameScene"))
            TaskExtensions::WrapErrors(ChestOpenedDialog::Display(chest));
    });
}

const GrantList& GrantsOf(std::int32_t productEtid) {
    return ComponentsOf(*GameState::Player, productEtid).iap().grants();
}

}
