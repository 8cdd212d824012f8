/*
 * Plays the part of a store with a dialog and a random loading time, but with real grants. Init
 * fills the catalog from the IAP templates, waits, declares loading complete and then settles the
 * membership. Both purchases go through AskToBuy, which counts the statistics around the dialog,
 * and hand over through Fulfilment.
 */
#include "shop/store/editor_iap_manager.h"

#include <QRandomGenerator>

#include "content/templates/entity_template.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "shop/store/fulfilment.h"
#include "ui/dialogs/confirm_dialog.h"

namespace Zedoza::Game {

namespace {

const Logger log("Zedoza.Game.EditorIAPManager");

struct Steps {
    StatsAction initiated, completed, failed;
};
constexpr Steps ConsumableSteps{StatsAction::iap_transaction_initiated,
                                StatsAction::iap_transaction_completed, StatsAction::iap_transaction_failed};
constexpr Steps SubscriptionSteps{StatsAction::subscription_transaction_initiated,
                                  StatsAction::subscription_transaction_completed,
                                  StatsAction::subscription_transaction_failed};

QCoro::Task<bool> AskToBuy(std::int32_t etid, StatsProps props, Steps steps) {
    props[StatsProp::product_id] = std::string("editor");
    Stats::Count(steps.initiated, props);
    const bool isBought = co_await ConfirmDialog::Display(
        ConfirmDisposition::Neutral, "Native Shop Editor Prompt",
        Text("Buy ", EntityTemplate::Name(etid), "?"), "Okay", "Cancel", true);
    // A refused dialog is counted as a failure with a text and a code; the callers turn it into
    // "UserCancelled".
    if (!isBought) {
        props[StatsProp::tx_error] = std::string("Editor IAP failed");
        props[StatsProp::tx_error_code] = -1;
    }
    Stats::Count(isBought ? steps.completed : steps.failed, props);
    co_return isBought;
}

}

QCoro::Task<bool> EditorIAPManager::Init() {
    const auto self = shared_from_this();
    log.Info("Init Editor IAP");
    for (const schema::EntityTemplate* et : GameState::Player->GetEntityTemplatesByTag(schema::IAP))
        if (et->components().has_iap()) AddToCatalog(*et);
    // bounded() leaves out its upper end, so loading takes from 2500 to 3999 ms.
    co_await Delay(std::chrono::milliseconds(QRandomGenerator::global()->bounded(2500, 4000)));
    // Whoever waits for the store goes on from here, even while GameState::LoadComplete is still
    // false.
    CompleteLoading();
    while (!GameState::LoadComplete) co_await NextFrame();
    // Comes before ConfirmMembership, so that a subscription that has run out isn't confirmed as a
    // membership.
    co_await Fulfilment::LapseSubscriptions(GameTime::Now());
    ConfirmMembership();
    co_return true;
}

QCoro::Task<PurchaseResult> EditorIAPManager::PurchaseConsumable(std::int32_t etid, std::string location,
                                                                 GrantList purchaseGrants) {
    if (!co_await AskToBuy(etid, DescribePurchase(etid, location), ConsumableSteps))
        co_return {false, "UserCancelled"};
    TrackConversion(etid);
    if (!co_await Fulfilment::GrantPurchase({etid, location, purchaseGrants}, {}))
        co_return {false, "iap_transaction_failed"};
    co_return {true, {}};
}

QCoro::Task<PurchaseResult> EditorIAPManager::PurchaseSubscription(std::int32_t etid, std::string location) {
    const StoreListing plan = GetListing(etid);
    if (!co_await AskToBuy(etid, DescribePurchase(etid, location), SubscriptionSteps))
        co_return {false, "UserCancelled"};
    // The duration counts from the game's clock: a plan of 30 days ends 30 days from now.
    const DateTime expiresOn = GameTime::Now() + std::chrono::days(plan.nativeDuration);
    // The id depends on the template alone: plan 12 is "editor_12" at each purchase. The empty
    // store name is the one that Init passes by default when it lapses subscriptions.
    co_return {co_await Fulfilment::ActivateSubscription(etid, Text("editor_", etid), expiresOn, {},
                                                         plan.nativePromotionDuration),
               {}};
}

}
