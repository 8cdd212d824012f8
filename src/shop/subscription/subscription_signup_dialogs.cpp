/*
 * Offers one or several subscription plans and carries out the purchase. Each Show hands a plan
 * and its wording to Offer, which fills the shared texts and ends in Select; Select makes a plan
 * the current one and refreshes its price, trial and disclaimer. The button's tap leads through
 * ActivateFreeTrial to the checkout, which buys whatever plan is current, and the result goes to
 * OnPurchaseEnded, where the renewal dialog differs from the others. A dismissal goes through
 * OnEscapePressed instead.
 */
#include "shop/subscription/subscription_signup_dialogs.h"

#include "commands/rules/feature.h"
#include "content/templates/entity_template.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/rules/subscriptions.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "schema/content/global_tuning.pb.h"
#include "schema/content/localization.pb.h"
#include "shop/store/checkout.h"
#include "shop/subscription/subscription_dialog_utils.h"
#include "ui/rewards/reward_items.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace SubscriptionDialogUtils;

static const Logger log("Zedoza.Game.SubscriptionSignupDialog");
static const QmlType<SubscriptionSignupDialog> registered;
static const QmlType<SubscriptionSignupSlimDialog> slimRegistered;
static const QmlType<RenewSubscriptionDialog> renewalRegistered;
static const QmlType<SubscriptionSignupMultiDialog> multiRegistered;

constexpr int BundleSlots = 4;

static std::string Activating(const std::string& what) {
    return Loc::alize(schema::IAPLocalizationSheet, "sub_activating", {{"what", what}});
}

static std::string ActivatingSubscription() {
    return Activating(Loc::alize(schema::IAPLocalizationSheet, "sub_subscription"));
}

// Must run before a purchase or a dismissal, since both read the wording kept here. Select comes
// last because its changed signal then also follows the booster text and the bundle items set
// before it.
void SubscriptionSignupDialog::Offer(std::int32_t planEtid, Wording wording) {
    wording_ = std::move(wording);
    const Player& player = *GameState::Player;
    const bool mergesAnyway = Feature::IsUnlocked(KnownETs::AutoAutoMerge);
    boostersText_ =
        QLoc::alize(schema::IAPLocalizationSheet, mergesAnyway ? "sub_boosters_merging" : "sub_boosters");
    bundleItems_ = ShopBundleSingleItem::PopulateShopBundleItemsFromGrants(
        BundleSlots, GetSubscriberGrants(player, player.Tuning().subscriber_reward_grant_list()));
    Select(planEtid);
}

// Also runs again on a plan tap, so it sets every field that depends on the plan. The trial length
// comes first, as the price text is chosen by it: 7 trial days give the short price and period, 0
// gives the sub_price text.
void SubscriptionSignupDialog::Select(std::int32_t planEtid) {
    planEtid_ = planEtid;
    const StoreListing plan = ServiceLocator::IapManager->GetListing(planEtid);
    trialDays_ = plan.nativePromotionDuration;
    priceText_ = trialDays_ > 0 ? ToQt(GetPromoText(plan))
                                : QLoc::alize(schema::IAPLocalizationSheet, "sub_price",
                                              {{"price", plan.localizedPrice},
                                               {"period", GetDurationLabel(plan.nativeDuration)}});
    disclaimer_ = ToQt(GetDisclaimerText(plan));
    emit changed();
}

void SubscriptionSignupDialog::OnCreateAccountSkipClicked() {
    log.Info("Activating free trial");
    ActivateFreeTrial();
}

ScreenTask SubscriptionSignupDialog::ActivateFreeTrial() {
    // The action is held in the coroutine until the purchase has ended. If it is refused, or
    // CheckIAPNotLoaded answers false, the method leaves without calling OnPurchaseEnded and
    // closes nothing.
    const Action action = BeginAction();
    if (!action || !co_await Checkout::CheckIAPNotLoaded()) co_return;
    const std::string name = EntityTemplate::Name(planEtid_);
    Trace::Log("Activating Subscription Single " + name);
    const bool isBought =
        co_await Checkout::BuySubscription(planEtid_, wording_.location, wording_.loadingTitle);
    Trace::Log(Text(isBought ? "Purchased" : "Failed", " Subscription Single ", name));
    OnPurchaseEnded(isBought);
}

void SubscriptionSignupDialog::OnEscapePressed() {
    if (IsBusy()) return;  // a payment under way must not count as a refusal
    ServiceLocator::Sound->PlayClip("PopupClose");
    Trace::Log(wording_.dismissal);
    Close();
}

QCoro::Task<bool> SubscriptionSignupSlimDialog::Display(std::int32_t planEtid) {
    log.Error("Offering account signup using subscription ", EntityTemplate::Name(planEtid));
    Trace::Log("Offered Subscription Single " + EntityTemplate::Name(planEtid));
    return ShowDialog<SubscriptionSignupSlimDialog>("UI/Dialogs/SubscriptionSignupSlimDialog", planEtid);
}

void SubscriptionSignupSlimDialog::Show(std::int32_t planEtid) {
    Offer(planEtid, {Stats::FamilySubscriptionSignupSlim, ActivatingSubscription(),
                     "Dismissed Subscription Single " + EntityTemplate::Name(planEtid)});
}

QCoro::Task<bool> RenewSubscriptionDialog::Begin(std::int32_t planEtid) {
    log.Error("Offering account renewal signup using subscription ", planEtid);
    return ShowDialog<RenewSubscriptionDialog>(
        {.AssetName = "UI/Dialogs/RenewSubscriptionDialog", .IsSystemDialog = true}, planEtid);
}

void RenewSubscriptionDialog::Show(std::int32_t planEtid) {
    Offer(planEtid,
          {Stats::FamilyRenewSubscription, ActivatingSubscription(), "Dismissed Subscription Renewal"});
}

// The base method closes with either result. Here a failed payment returns early, and the plan and
// wording stay set, so another tap repeats the same purchase.
void RenewSubscriptionDialog::OnPurchaseEnded(bool isBought) {
    if (!isBought) return;
    ServiceLocator::Sound->PlayClip("LevelComplete");
    CloseWith(true);
}

QCoro::Task<bool> SubscriptionSignupMultiDialog::Display(Plans planEtids) {
    return ShowDialog<SubscriptionSignupMultiDialog>("UI/Dialogs/SubscriptionSignupMultiDialog", planEtids);
}

void SubscriptionSignupMultiDialog::Show(Plans planEtids) {
    planEtids_ = planEtids;
    std::string names;
    // Rows are added in the order of planEtids, so the index that OnPlanTapped receives points at
    // the same plan in plans_ and planEtids_.
    for (const std::int32_t etid : planEtids) {
        const StoreListing plan = ServiceLocator::IapManager->GetListing(etid);
        plans_ << QVariantMap{{"price", ToQt(GetPromoText(plan))},
                              {"trialDays", plan.nativePromotionDuration}};
        names += (names.empty() ? "" : ",") + EntityTemplate::Name(etid);
    }
    ServiceLocator::Sound->PlayClip("PopupOpenWhoosh");
    Trace::Log("Offerd Subscription Multi " + names);
    // Makes the first plan current until another is tapped. The rows are already filled, so the
    // signal sent from Select comes after them too.
    Offer(planEtids.front(),
          {Stats::FamilySubscriptionSignupMulti, Activating(std::string(GameConstants::AppDisplayName)),
           "Dismiss Subscription Multi " + names});
}

// The index is stored before Select so that the signal follows both changes. at() throws for an
// index outside 0 to 2.
void SubscriptionSignupMultiDialog::OnPlanTapped(int index) {
    selectedPlan_ = index;
    Select(planEtids_.at(index));
}

}

#include "moc_subscription_signup_dialogs.cpp"
