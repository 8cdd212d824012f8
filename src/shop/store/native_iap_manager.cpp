/*
 * Sells through the platform's store and hands over what was paid, also when word of it comes late
 * or twice. Init builds the catalog and listens to the store, and Load fetches the prices. Pay
 * leaves a completion source under the store's product id, which ProcessPurchase or
 * OnPurchaseFailed answers; a payment that nobody waits for goes to DeliverUnasked. deliveries_
 * holds the payments on their way, orders_ the notes of what was ordered. Goods are granted first
 * and confirmed to the store afterwards. The self pointers keep the manager alive while a
 * coroutine waits.
 */
#include "shop/store/native_iap_manager.h"

#include <QScopeGuard>
#include <algorithm>

#include "ads/display/ad_presenters.h"
#include "ads/rewarded_play/rewarded_play_manager.h"
#include "analytics/adjust_manager.h"
#include "analytics/analytics_manager.h"
#include "commands/economy/purchase_commands.h"
#include "commands/pipeline/simulation_manager.h"
#include "content/templates/components.h"
#include "content/templates/entity_template.h"
#include "player/player.h"
#include "player/rules/subscriptions.h"
#include "runtime/application.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/settings.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/game_state.h"
#include "runtime/logging/harmless.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "shop/store/checkout.h"
#include "shop/store/fulfilment.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

constexpr std::chrono::seconds RestorePatience{30};
// Serves both the wait in LoadAgain and the fetch in CatchUp.
constexpr std::chrono::seconds LoadPatience{10};
constexpr std::chrono::seconds OrderPatience{3};  // shorter than the loading screen holds the buyer
// A subscriber may be offline for a while, and so may the store.
constexpr std::chrono::days GraceOffline{7};

static const Logger log("Zedoza.Game.IAPManager");
constexpr std::string_view StoreFailed = "The store failed: ";

static const schema::IAPComponent& ProductOf(std::int32_t etid) {
    return ComponentsOf(*GameState::Player, etid).iap();
}

// Judged by the content's duration, not by what the store says of the product.
static bool IsSubscription(std::int32_t etid) { return ProductOf(etid).subscription_duration_days() > 0; }

static bool IsAmong(const google::protobuf::RepeatedPtrField<schema::Subscription>& subscriptions,
                    const std::string& id) {
    return std::ranges::count(subscriptions, id, &schema::Subscription::subscription_id) > 0;
}

// For a payment without a transaction: the next number of its product, or else the last one.
static std::string NamePayment(const std::string& storeProductId, bool isNew) {
    const auto name = [&](int number) { return Text(storeProductId, " ", number); };
    // Counts the applied names up to the first gap. With "gems 1" and "gems 2" applied, a new
    // payment is "gems 3" and an old one "gems 2"; with none applied both are "gems 1".
    int paid = 0;
    while (ApplyTrustedPurchaseCommand::WasApplied(*GameState::Player, name(paid + 1))) ++paid;
    return name(isNew ? paid + 1 : std::max(paid, 1));
}

// IsGranted and deliveries_ know a payment by this name. The store's transaction comes first, then
// the name that Pay noted with the order, and last the latest number already applied for that
// product.
std::string NativeIAPManager::PaymentOf(const StorePurchase& purchase) const {
    if (!purchase.transactionId.empty()) return purchase.transactionId;
    const std::optional<PurchaseOrder> order = orders_.Find(purchase.storeProductId);
    return order && !order->payment.empty() ? order->payment : NamePayment(purchase.storeProductId, false);
}

bool NativeIAPManager::IsGranted(const StorePurchase& purchase) const {
    return ApplyTrustedPurchaseCommand::WasApplied(*GameState::Player, PaymentOf(purchase));
}

void NativeIAPManager::LogSuccess(const char* text) const {
    if (platform_.reportsSuccesses) log.Error(text);
    else log.Info(text);
}

// --- The catalog -------------------------------------------------------------------------------------------

QCoro::Task<bool> NativeIAPManager::Init() {
    const auto self = shared_from_this();
    PurchaseService& store = PurchaseService::Current();
    // Before the events, since a payment that arrives is matched with the noted orders.
    orders_.Load();
    events_.push_back(
        store.OnPurchaseProcessed.Subscribe([this](const auto& paid) { ProcessPurchase(paid); }));
    events_.push_back(
        store.OnPurchaseFailed.Subscribe([this](const auto& failure) { OnPurchaseFailed(failure); }));

    // Also fills nativeMapping_, without which OnInitialized and DeliverUnasked know no product,
    // so it comes before Load.
    registrations_ = BuildCatalog();
    TaskExtensions::WrapErrors(Load());
    // At the start this usually waits in LoadAgain for the Load just begun, and lapses old
    // subscriptions with a grace if the store stays away.
    TaskExtensions::WrapErrors(OnReturned());
    events_.push_back(Application::OnResume.Subscribe([this] { TaskExtensions::WrapErrors(OnReturned()); }));
    co_return co_await CompletionPromise();
}

QCoro::Task<> NativeIAPManager::Load() {
    const auto self = shared_from_this();
    // The preset failure stands if Initialize throws, so a throw and a reported failure both end
    // in OnInitializeFailed.
    StoreCatalog catalog{.failure = InitializationFailureReason::PurchasingUnavailable};
    try {
        catalog = co_await PurchaseService::Current().Initialize(platform_.storeName, registrations_);
    } catch (const std::exception& error) {
        log.Error(StoreFailed, error.what());
    }
    if (catalog.failure) co_return OnInitializeFailed(*catalog.failure, catalog.message);
    OnInitialized(catalog.products);
    co_await CatchUp();
}

QCoro::Task<bool> NativeIAPManager::LoadAgain() {
    const auto self = shared_from_this();
    // A completed promise without a loaded store means that the last try failed or found no
    // products. A try still running is only waited for, not started twice.
    if (initPromise_.IsCompleted() && !HasCompletedLoading()) {
        // A fresh promise, as the old one is already answered and would end the wait below at
        // once.
        initPromise_ = {};
        TaskExtensions::WrapErrors(Load());
    }
    co_await AnswerWithin(LoadPatience, CompletionPromise(), false);
    // The promise also answers true for a store without products, so the flag decides.
    co_return HasCompletedLoading();
}

std::vector<ProductRegistration> NativeIAPManager::BuildCatalog() {
    const auto fullCatalog = GameState::Player->GetEntityTemplatesByTag(schema::IAP);
    log.Info("Full catalog contains ", fullCatalog.size(), " SKUs");
    std::vector<ProductRegistration> registrations;
    for (const schema::EntityTemplate* et : fullCatalog) {
        const schema::IAPComponent& product = et->components().iap();
        // The binding is this platform's own name for the product. A template without one isn't
        // sold here and stays out of the catalog.
        const auto binding = product.native_bindings().find(platform_.binding);
        if (binding == product.native_bindings().end()) {
            if (et->components().has_iap()) log.Info("Was not native for platform ", platform_.binding);
            else log.Error("Unknown entity template ", et->entity_template_id());
            continue;
        }
        AddToCatalog(*et);
        const std::int32_t etid = et->entity_template_id();
        // A package "a.b" and a binding "gems" give "a.b.gems", the key of nativeMapping_ and of
        // the store's answers.
        const std::string storeProductId = Settings::Current().packageIdentifier + "." + binding->second;
        nativeMapping_[storeProductId].push_back(etid);
        // Several templates may share one store product. It is registered once, under the first
        // template's name, which is why Pay asks for front().
        if (nativeMapping_[storeProductId].size() > 1) continue;
        registrations.push_back(
            {.id = EntityTemplate::Name(etid),
             .storeProductId = storeProductId,
             .type = IsSubscription(etid) ? ProductType::Subscription : ProductType::Consumable,
             .listPennies = product.msrp_pennies(),
             .periodDays = product.subscription_duration_days(),
             .trialDays = product.free_promotion_duration_days()});
    }
    return registrations;
}

void NativeIAPManager::OnInitialized(const std::vector<StoreProduct>& products) {
    LogSuccess("Init IAP Succeeded");
    for (const StoreProduct& product : products) {
        const auto bound = nativeMapping_.find(product.storeProductId);
        if (bound == nativeMapping_.end()) {
            if (!product.storeProductId.empty()) log.Error("Unknown native sku ", product.storeProductId);
            else log.Error("Not doing binding since we couldn't find a product id");
            continue;
        }
        for (const std::int32_t etid : bound->second) {
            StoreListing& listing = listings_[etid];
            listing.localizedPrice = product.localizedPriceString;
            listing.localCurrency = product.isoCurrencyCode;
            listing.localizedPriceRaw = product.localizedPrice;
            listing.nativePromotionDuration = product.trialDays;
            // An entry in productMapping_ is what CheckIsSold asks for, so a product that the
            // store left out of its answer can't be bought.
            listing.nativeProductId = productMapping_[etid] = product.storeProductId;
        }
    }
    CompleteLoading();
}

void NativeIAPManager::OnInitializeFailed(InitializationFailureReason reason, const std::string& message) {
    log.Error("Failed to init ", platform_.name, " IAP Manager ", NameOf(reason));
    isEmpty_ = reason == InitializationFailureReason::NoProductsAvailable;
    if (isEmpty_)
        Stats::Count(StatsAction::iap_catalog_failed, StatsProp::error, NameOf(reason),
                     StatsProp::error_details, message);
    // True for a store without products, so that its waiters don't take it for a failure.
    // HasCompletedLoading stays false either way.
    initPromise_.SetResult(isEmpty_);
}

// --- Paying ------------------------------------------------------------------------------------------------

QCoro::Task<PurchaseResult> NativeIAPManager::PurchaseConsumable(std::int32_t etid, std::string location,
                                                                 GrantList purchaseGrants) {
    const auto self = shared_from_this();
    // Grants given by the caller replace the product's own and are noted with the order, so a late
    // payment still brings them.
    const PurchaseOrder order{etid, std::move(location),
                              purchaseGrants.empty() ? ProductOf(etid).grants() : std::move(purchaseGrants)};
    if (!CheckIsSold(order, StatsAction::iap_transaction_failed_no_mapping))
        co_return {false, NameOf(StatsAction::iap_transaction_failed_no_mapping)};
    Stats::Count(StatsAction::iap_transaction_initiated, Describe(order));
    log.Info("Begin purchase consumable ", etid);

    // The wait ends with the store's answer, with StopWaiting, or when a newer order for the same
    // product takes its place.
    const EnginePurchaseResult outcome = co_await Pay(order);
    if (const auto* failure = std::get_if<PurchaseFailureDescription>(&outcome)) {
        Stats::Count(StatsAction::iap_transaction_failed, Describe(order, &outcome));
        co_return {false, NameOf(failure->reason)};
    }
    if (!co_await DeliverConsumable(order, std::get<StorePurchase>(outcome)))
        co_return {false, "GrantFailed"};
    co_return {true, {}};
}

QCoro::Task<PurchaseResult> NativeIAPManager::PurchaseSubscription(std::int32_t etid, std::string location) {
    const auto self = shared_from_this();
    // The trial offered now goes with the order, as the delivery may come much later and work from
    // the note.
    const PurchaseOrder order{etid, std::move(location), {}, GetListing(etid).nativePromotionDuration};
    if (!CheckIsSold(order, StatsAction::subscription_transaction_failed_no_mapping))
        co_return {false, NameOf(StatsAction::subscription_transaction_failed_no_mapping)};
    const std::string& group = ProductOf(etid).subscription_group_id();
    co_await FetchPurchases(OrderPatience);  // another device may have subscribed while this one was open
    // The fetch may just have brought a plan of this group. That is a success, and nothing is
    // charged.
    if (HasActiveSubscription(*GameState::Player, group)) co_return {true, {}};
    if (IsSubscriptionOnOrder(group))
        co_return {false, NameOf(PurchaseFailureReason::ExistingPurchasePending)};
    Stats::Count(StatsAction::subscription_transaction_initiated, Describe(order));
    log.Info("Begin purchase subscription ", EntityTemplate::Name(etid));

    const EnginePurchaseResult outcome = co_await Pay(order);
    if (const auto* failure = std::get_if<PurchaseFailureDescription>(&outcome)) {
        Stats::Count(StatsAction::subscription_transaction_failed, Describe(order, &outcome));
        co_return {false, NameOf(failure->reason)};
    }
    co_return {co_await DeliverSubscription(order, std::get<StorePurchase>(outcome)), {}};
}

bool NativeIAPManager::IsSubscriptionOnOrder(std::string_view groupId) const {
    // The first template of a store product speaks for the group of them all. An order counts as
    // open while the store awaits its payment, or after StopWaiting has left it unanswered.
    return std::ranges::any_of(nativeMapping_, [&](const auto& bound) {
        const auto& [id, etids] = bound;
        return ProductOf(etids.front()).subscription_group_id() == groupId &&
               (unanswered_.contains(id) || PurchaseService::Current().IsAwaitingPayment(id));
    });
}

bool NativeIAPManager::CheckIsSold(const PurchaseOrder& order, StatsAction refusal) const {
    if (productMapping_.contains(order.etid)) return true;
    log.Error("purchase failed ProductMapping unset for et ", EntityTemplate::Name(order.etid));
    Stats::Count(refusal, DescribePurchase(order.etid, order.location));
    return false;
}

StatsProps NativeIAPManager::Describe(const PurchaseOrder& order, const EnginePurchaseResult* outcome) const {
    StatsProps props = DescribePurchase(order.etid, order.location);
    const StoreListing listing = GetListing(order.etid);
    props[StatsProp::product_id] = listing.nativeProductId;
    props[StatsProp::local_price] = listing.localizedPriceRaw;
    props[StatsProp::local_currency] = listing.localCurrency;
    if (order.trialDays) props[StatsProp::trial_duration_days] = *order.trialDays;
    // Without an outcome the pointer is null, and std::get_if answers null for it, so neither
    // branch adds anything.
    if (const auto* paid = std::get_if<StorePurchase>(outcome)) props[StatsProp::tx_id] = paid->transactionId;
    if (const auto* failure = std::get_if<PurchaseFailureDescription>(outcome)) {
        props[StatsProp::tx_error] = NameOf(failure->reason);
        props[StatsProp::tx_error_message] = failure->message;
        props[StatsProp::tx_error_code] = -1;
    }
    return props;
}

QCoro::Task<NativeIAPManager::EnginePurchaseResult> NativeIAPManager::Pay(PurchaseOrder order) {
    const std::string id = productMapping_.at(order.etid);
    // Read before Set overwrites it, to be put back if this order fails for good.
    const std::optional<PurchaseOrder> earlier = orders_.Find(id);
    // Only one buyer can wait for a store product, so the earlier one is answered with a failure
    // instead of being left to wait forever.
    if (const auto displaced = nativePurchaseTaskByProductId_.extract(id)) {
        log.Error("duplicate native purchase task for product id ", id);
        displaced.mapped().SetResult(
            PurchaseFailureDescription{id, PurchaseFailureReason::ExistingPurchasePending, {}});
    }
    // Kept in the coroutine too, since the map entry is taken out before the answer is given.
    const CompletionSource<EnginePurchaseResult> answered = nativePurchaseTaskByProductId_[id];
    // Named and noted before the store is asked, so that PaymentOf can recognise a payment that
    // comes without a transaction.
    order.payment = NamePayment(id, true);
    orders_.Set(id, order);
    ServiceLocator::SimulationManager->Suspend();  // a late payment must find the player who ordered

    Trace::SetSupressSuspend(true);
    const QScopeGuard back([] { Trace::SetSupressSuspend(false); });
    try {
        PurchaseService::Current().InitiatePurchase(EntityTemplate::Name(nativeMapping_.at(id).front()));
    } catch (const std::exception& error) {
        // A throw takes the same road as a refusal, and answers the completion source awaited
        // below.
        OnPurchaseFailed({id, PurchaseFailureReason::Unknown, error.what()});
    }
    // Lifted here for the other cases. Where the store keeps the player away until subscribed, the
    // guard lifts it once the answer has come.
    if (!platform_.isAwayUntilSubscribed || !IsSubscription(order.etid)) Trace::SetSupressSuspend(false);

    const EnginePurchaseResult outcome = co_await answered.Task();
    const auto* failure = std::get_if<PurchaseFailureDescription>(&outcome);
    log.Info("Native purchase returned ", failure ? NameOf(failure->reason) : "successfully");
    // A deferred order may yet be paid; else an earlier one may, such as the one that stood in this one's
    // way.
    if (failure && failure->reason != PurchaseFailureReason::Deferred) orders_.Set(id, earlier);
    co_return outcome;
}

// Answers the waiting buyer if there is one, and Pay then decides about the noted order. Without a
// buyer the note is dropped here, except when the payment may still come.
void NativeIAPManager::OnPurchaseFailed(const PurchaseFailureDescription& failure) {
    const std::string& id = failure.storeProductId;
    log.Error("Purchased failed ", id, " - ", NameOf(failure.reason), " - ", failure.message);
    unanswered_.erase(id);
    if (const auto waiting = nativePurchaseTaskByProductId_.extract(id)) {
        waiting.mapped().SetResult(failure);
        return;
    }
    log.Error("purchase failed missing task for product id ", id);
    if (failure.reason != PurchaseFailureReason::Deferred &&
        failure.reason != PurchaseFailureReason::ExistingPurchasePending)
        orders_.Set(id, {});  // put off or left, and now refused
}

void NativeIAPManager::StopWaiting() {
    TaskExtensions::WrapErrors(CatchUp());  // it may be paid, and only the word of it lost
    // The map is emptied before the answers go out, so a buyer that resumes and orders again
    // doesn't disturb the loop.
    for (const auto& [id, waiting] : std::exchange(nativePurchaseTaskByProductId_, {})) {
        // Remembered until the store answers, so that IsSubscriptionOnOrder holds off a second
        // plan meanwhile.
        unanswered_.insert(id);
        waiting.SetResult(PurchaseFailureDescription{id, PurchaseFailureReason::Deferred, "No answer"});
    }
}

QCoro::Task<bool> NativeIAPManager::RecoverPurchases() {
    const RestoreResult result = co_await AnswerWithin(
        RestorePatience, PurchaseService::Current().RestoreTransactions(), {false, "No answer"});
    if (result.successful) log.Info("Restored purchases successfully");
    else log.Error("Failed to restore transaction: ", result.message);
    co_return result.successful;
}

// --- Delivering --------------------------------------------------------------------------------------------

void NativeIAPManager::ProcessPurchase(StorePurchase purchase) {
    LogSuccess("Purchase processed successfully!");
    if (purchase.transactionId.empty())
        log.Error("The store named no transaction for ", purchase.storeProductId);
    // A plan without a subscription id gets its product id instead, because DeliverUnasked takes a
    // payment with an empty one for a consumable.
    if (const auto bound = nativeMapping_.find(purchase.storeProductId);
        purchase.subscriptionId.empty() && bound != nativeMapping_.end() &&
        IsSubscription(bound->second.front())) {
        log.Error("The store named no subscription for ", purchase.storeProductId);
        purchase.subscriptionId = purchase.storeProductId;
    }
    // Raised even for a payment that is dropped below as a repeat, since CatchUp must hear of the
    // plans the store still names.
    processed_.Raise(purchase);
    unanswered_.erase(purchase.storeProductId);
    // The name stays in the set until the guard of a Deliver method removes it.
    if (!deliveries_.insert(PaymentOf(purchase)).second) return;  // told again meanwhile
    const auto waiting = nativePurchaseTaskByProductId_.find(purchase.storeProductId);
    // A payment already granted isn't the answer to the order now waiting. It goes to
    // DeliverUnasked, and the buyer waits on.
    if (waiting == nativePurchaseTaskByProductId_.end() || IsGranted(purchase))
        TaskExtensions::WrapErrors(DeliverUnasked(purchase));
    else nativePurchaseTaskByProductId_.extract(waiting).mapped().SetResult(purchase);
}

QCoro::Task<> NativeIAPManager::OnReturned() {
    const auto self = shared_from_this();
    // A loaded store is only asked what has changed. Otherwise LoadAgain tries it anew, and a
    // success needs no more, as Load ends in CatchUp itself.
    if (HasCompletedLoading()) {
        co_await NextFrame();  // an advert may greet the player first, and goods wait for its end
        co_await CatchUp();
    } else if (!co_await LoadAgain()) {
        co_await LapseSubscriptions(GraceOffline);
    }
}

// A throw and a timeout look alike to the caller: the store is out of reach, and CatchUp then
// revokes nothing.
QCoro::Task<StoreAnswer> NativeIAPManager::FetchPurchases(std::chrono::seconds patience) {
    try {
        co_return co_await AnswerWithin(patience, PurchaseService::Current().FetchPurchases(),
                                        StoreAnswer::OutOfReach);
    } catch (const std::exception& error) {
        log.Error(StoreFailed, error.what());
        co_return StoreAnswer::OutOfReach;
    }
}

std::vector<std::string> NativeIAPManager::GetSubscriptionsOfThisStore() const {
    std::vector<std::string> ids;
    for (const schema::Subscription& known :
         GameState::Player->Record().subscriptions().active_subscriptions())
        if (known.store() == platform_.storeName) ids.push_back(known.subscription_id());
    return ids;
}

// A payment, a renewal or a refund may have gone through while the game was away.
QCoro::Task<> NativeIAPManager::CatchUp() {
    const auto self = shared_from_this();
    // What is paid while the store answers isn't among them, so it stays.
    std::vector<std::string> unnamed = GetSubscriptionsOfThisStore();
    // The game's clock may be ahead of the store's, by which these run.
    std::optional<DateTime> nextEnd;
    // Listens only during this call. A plan that the store names is taken off the list, and what
    // is left after a complete answer is handed on as revoked.
    const Subscription running = processed_.Subscribe([&](const StorePurchase& purchase) {
        std::erase(unnamed, purchase.subscriptionId);
        // The earliest end counts: running plans that end in 9 and in 3 days leave the one in 3.
        if (purchase.isRunning) nextEnd = std::min(nextEnd.value_or(purchase.expiresOn), purchase.expiresOn);
    });
    // Only a complete answer shows that an unnamed plan is gone, so only then do the ids go along,
    // and no grace is given.
    if (co_await FetchPurchases(LoadPatience) == StoreAnswer::Complete)
        co_await LapseSubscriptions({}, nextEnd, unnamed);
    else co_await LapseSubscriptions(GraceOffline, nextEnd);
}

// By now the store has told which are renewed; else a date alone ends them only after a grace.
QCoro::Task<> NativeIAPManager::LapseSubscriptions(TimeSpan grace, std::optional<DateTime> nextEnd,
                                                   std::vector<std::string> revokedIds) {
    while (!GameState::LoadComplete || !deliveries_.empty()) co_await NextFrame();
    // The wait above for deliveries_ to empty lets renewals be entered before old dates are
    // judged.
    DateTime expiredBy = GameTime::Now() - grace;
    // Without a grace, at 12:00:10 on the game's clock and with a running plan that ends at
    // 12:00:00, this gives 11:59:59, just short of the plan's end.
    if (nextEnd) expiredBy = std::min(expiredBy, *nextEnd - std::chrono::seconds(1));
    co_await Fulfilment::LapseSubscriptions(expiredBy, platform_.storeName, revokedIds);
    ConfirmMembership();
}

// Paid in an earlier run or on another device, approved late, renewed or restored.
QCoro::Task<> NativeIAPManager::DeliverUnasked(StorePurchase purchase) {
    const auto self = shared_from_this();
    // The name is taken now, because a new order for the product, noted during the waits below,
    // could change what PaymentOf answers.
    const QScopeGuard delivered([&, payment = PaymentOf(purchase)] { deliveries_.erase(payment); });
    const bool isSubscription = !purchase.subscriptionId.empty();
    const auto bound = nativeMapping_.find(purchase.storeProductId);
    const bool isKnown = bound != nativeMapping_.end();
    if (!isKnown && !isSubscription) {
        log.Error("Unknown native sku ", purchase.storeProductId);  // it stays open, for content that has it
        co_return;
    }
    // A plan may have left the content, or be sold as another product now. Whoever pays for it is a member.
    const std::vector<std::int32_t> products = isKnown ? bound->second : std::vector{0};
    while (!GameState::LoadComplete) co_await NextFrame();
    // Goods arrive where the player can see them.
    while (!isSubscription && (ServiceLocator::UI->IsLoadingScene() || IsVideoAdRunning()))
        co_await NextFrame();

    std::optional<PurchaseOrder> noted = orders_.Find(purchase.storeProductId);
    // A note for a template that isn't bound to this product says nothing about this payment, so
    // the first bound one is used.
    if (noted && std::ranges::count(products, noted->etid) == 0) noted.reset();
    const PurchaseOrder order = noted.value_or(PurchaseOrder{products.front(), "store"});
    const schema::SubscriptionState& known = GameState::Player->Record().subscriptions();
    const bool isOver = !purchase.isRunning && purchase.expiresOn <= GameTime::Now();
    if (!isSubscription) {
        const Subscription chests = Checkout::ShowChests();
        // A repeat of a payment already granted, perhaps left unconfirmed because nothing was
        // being saved at the time. It brings no second grant.
        if (IsGranted(purchase)) Confirm(purchase);
        else if (const auto goods = co_await DeliverConsumable(order, purchase))
            Checkout::CelebrateGrants(*goods);
    } else if (isOver && IsAmong(known.inactive_subscriptions(), purchase.subscriptionId)) {
        // An ended plan that the record already lists as inactive isn't activated again.
        Confirm(purchase);
    } else if (noted && !IsAmong(known.active_subscriptions(), purchase.subscriptionId)) {
        // A note and no active record mean a new purchase, so it gets the full report to the
        // statistics. A renewal takes the branch below.
        co_await DeliverSubscription(order, purchase);
    } else if (co_await Fulfilment::ActivateSubscription(order.etid, purchase.subscriptionId,
                                                         purchase.expiresOn, platform_.storeName)) {
        Confirm(purchase);  // no new subscription, so nothing to report
    }
}

QCoro::Task<std::optional<GrantList>> NativeIAPManager::DeliverConsumable(PurchaseOrder order,
                                                                          StorePurchase purchase) {
    // Runs on failure too, so a later word of the same payment isn't dropped. When DeliverUnasked
    // is the caller its own guard erases again, which does nothing.
    const QScopeGuard delivered([&, payment = PaymentOf(purchase)] { deliveries_.erase(payment); });
    const EnginePurchaseResult outcome = purchase;
    StatsProps props = Describe(order, &outcome);
    // Counted before the grant, as the money is paid by now. If the grant fails, the same props
    // are counted again as a failure.
    Stats::Count(StatsAction::iap_transaction_completed, props);
    TrackConversion(order.etid);
    const StoreListing listing = GetListing(order.etid);
    if (const auto adjust = ServiceLocator::Adjust)
        adjust->LogPurchase(listing.localizedPriceRaw, listing.localCurrency, purchase.transactionId);
    if (const auto analytics = ServiceLocator::Analytics)
        analytics->LogRevenue(EntityTemplate::Name(order.etid), ProductOf(order.etid).msrp_pennies() / 100.0,
                              1);

    std::optional<GrantList> goods = co_await Fulfilment::GrantPurchase(order, PaymentOf(purchase));
    if (!goods) {
        props[StatsProp::tx_error] = std::string("GrantFailed");
        Stats::Count(StatsAction::iap_transaction_failed, props);
        co_return std::nullopt;
    }
    // Only after the grant: the early return above leaves a failed one unconfirmed.
    Confirm(purchase);
    if (const auto rewardedPlay = ServiceLocator::RewardedPlay)
        TaskExtensions::WrapErrors(rewardedPlay->TryCelebrateIap(ProductOf(order.etid).msrp_pennies()));
    co_return goods;
}

QCoro::Task<bool> NativeIAPManager::DeliverSubscription(PurchaseOrder order, StorePurchase purchase) {
    const QScopeGuard delivered([&, payment = PaymentOf(purchase)] { deliveries_.erase(payment); });
    const schema::IAPComponent& plan = ProductOf(order.etid);
    // Zero is a valid note: an order's 0 wins over the plan's 7, and is logged as sub_buy, not
    // sub_trial.
    const std::int32_t trialDays = order.trialDays.value_or(plan.free_promotion_duration_days());
    if (const auto analytics = ServiceLocator::Analytics)
        analytics->LogSubscriptionBegin(EntityTemplate::Name(order.etid), plan.msrp_pennies(),
                                        plan.subscription_duration_days(), trialDays);
    const EnginePurchaseResult outcome = purchase;
    Stats::Count(StatsAction::subscription_transaction_completed, Describe(order, &outcome));

    if (!co_await Fulfilment::ActivateSubscription(order.etid, purchase.subscriptionId, purchase.expiresOn,
                                                   platform_.storeName, trialDays))
        co_return false;
    Confirm(purchase);
    if (const auto adjust = ServiceLocator::Adjust)
        adjust->LogEvent(trialDays < 1 ? AdjustEvent::sub_buy : AdjustEvent::sub_trial);
    co_return true;
}

void NativeIAPManager::Confirm(const StorePurchase& purchase) {
    // While saves don't last, the purchase stays unconfirmed and the order noted, since the goods
    // may be gone at the next start.
    if (!Fulfilment::IsSaved()) return;
    Harmlessly(log, StoreFailed, [&] { PurchaseService::Current().ConfirmPurchase(purchase.transactionId); });
    // A newer order for the same product may be waiting by now, and its note must stay.
    if (!nativePurchaseTaskByProductId_.contains(purchase.storeProductId))
        orders_.Set(purchase.storeProductId, {});
}

}
