/*
 * Runs the subscription signup from the player's experiment variant to a final answer. Run checks
 * the store, gathers the plans on sale, lets ChoosePlans pick one or three of them and shows the
 * matching dialog. A purchase normally leads to the splash and then the due rewards, a refusal to
 * the second offer. IsOffered answers beforehand, by the same table, whether ChoosePlans would
 * find a plan, and GetMonthlyPrice quotes the price of a month without opening a dialog.
 */
#include "shop/subscription/subscription_signup_flow.h"

#include <algorithm>
#include <map>

#include "analytics/adjust_manager.h"
#include "commands/economy/offer_commands.h"
#include "commands/session/flag_commands.h"
#include "content/configuration/feature_manager.h"
#include "content/experiments/experiment_names.h"
#include "content/templates/entity_template.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "shop/offers/offer_dialogs.h"
#include "shop/offers/offer_promo.h"
#include "shop/store/checkout.h"
#include "shop/subscription/subscriber_rewards_dialog.h"
#include "shop/subscription/subscription_signup_dialogs.h"

namespace Zedoza::Game::SubscriptionSignupFlow {

namespace {

const Logger log("Zedoza.Game.SubscriptionSignupFlow");

constexpr std::string_view PlanPrefix = "e_iap_subscription_";
constexpr std::string_view DefaultPlan = "e_iap_subscription_01";
constexpr int DaysOfMonth = 30;
constexpr std::string_view SecondOffer = "e_lto_secondary_offer_01";

// One plan, or a weekly, a monthly and an annual one.
const std::map<std::int32_t, std::vector<const char*>> PlansByVariant{
    {1, {"02"}},
    {2, {"01"}},
    {3, {"03"}},
    {4, {"14"}},
    {5, {"15", "02", "10"}},
    {6, {"16", "01", "03"}},
    {7, {"15", "02", "10"}},
    {8, {"16", "01", "03"}},
    {9, {"16"}},
    {10, {"14", "01", "03"}},
};

std::int32_t Variant() {
    return GameState::Player->GetExperimentVariant(ExperimentNames::InitialSubscriptionOffer, 0);
}

using PlansByName = std::map<std::string, std::int32_t, std::less<>>;

// Keyed by name because the variants list plans by number, and PlanPrefix with a number gives the
// name: 02 becomes e_iap_subscription_02.
PlansByName GetPlansOnSale() {
    const IIAPManager& store = *ServiceLocator::IapManager;
    PlansByName plans;
    for (const schema::EntityTemplate* plan :
         store.GetPurchaseableSubscriptions(GameConstants::MainSubscriptionGroupId))
        if (const std::int32_t etid = plan->entity_template_id(); store.IsSold(etid))
            plans[EntityTemplate::Name(etid)] = etid;
    return plans;
}

struct Choice {
    std::vector<std::int32_t> planEtids;
    bool isFallbackOfThree = false;
};

// Gives no plan, one or three, which Run relies on when it indexes them. One missing plan discards
// those already collected: for variant 5, if 15 and 02 are on sale but 10 is not, the result is
// plan 01 alone with isFallbackOfThree set. If 01 is not on sale either, the choice is empty.
Choice ChoosePlans(const PlansByName& onSale) {
    const std::int32_t variant = Variant();
    log.Info("Starting subscription signup flow with variant ", variant);
    const auto wanted = PlansByVariant.find(variant);
    if (wanted == PlansByVariant.end()) {
        log.Error("Subscription variant ", variant,
                  " contained an invalid number of etids 0, not showing subscription signup");
        return {};
    }

    Choice choice;
    for (const char* number : wanted->second) {
        const std::string name = Text(PlanPrefix, number);
        if (const auto plan = onSale.find(name); plan != onSale.end()) {
            choice.planEtids.push_back(plan->second);
            continue;
        }
        const bool isOfThree = wanted->second.size() > 1;
        log.Error("Failed to get entity template for experiment variant ", variant, ":", name,
                  " falling back to default", isOfThree ? " treatment" : "");
        const auto fallback = onSale.find(DefaultPlan);
        return fallback == onSale.end() ? Choice() : Choice{{fallback->second}, isOfThree};
    }
    return choice;
}

// Answers whether it was bought.
QCoro::Task<bool> DoSecondOffer(bool isUnasked) {
    const Player& player = *GameState::Player;
    // Counted before the checks below, so a refusal is recorded even when no second offer follows.
    co_await PlayerCommand::Enqueue(
        SetFlagCommand::CreateIncrement(player, std::string(SavedFlags::SubscriptionsDeclined), 1));
    if (!ServiceLocator::Features->IsFeatureUnlocked(KnownETs::FeatureSubscriptionSecondaryOffer))
        co_return false;

    const schema::EntityTemplate* offer = player.GetEntityTemplateByNameThisIsExpensive(SecondOffer);
    if (!offer) {
        log.Error("Wanted to display a secondary offer but could not find et by name ", SecondOffer);
    } else if (!offer->components().has_lto()) {
        log.Error("Wanted to display a secondary offer but it had no LTO component? ", SecondOffer);
    } else if (const std::int32_t etid = offer->entity_template_id();
               Offers::IsOnSale(offer->components().lto().iap_entity_template_id()) &&
               StartLTOCommand::CanStart(player, etid)) {
        co_await PlayerCommand::Enqueue(StartLTOCommand::Create(etid));
        if (isUnasked) co_return false;
        log.Info("Displaying LTO second offer ", etid);
        co_return co_await LTOPromptDialog::Display(etid);
    }
    co_return false;
}

QCoro::Task<bool> Run(bool isUnasked) {
    if (GameState::Player->IsSubscriptionActive()) co_return true;  // since the button was drawn
    const std::string_view group = GameConstants::MainSubscriptionGroupId;
    if (!co_await Checkout::CheckIAPNotLoaded() || !co_await Checkout::CheckNotOnOrder(group))
        co_return false;
    const PlansByName onSale = GetPlansOnSale();
    if (onSale.empty()) {
        log.Error("Failed to get any purchasable subscriptions");
        co_return false;
    }
    const SuppressedBanner noBanner;
    // Logged before the plans are chosen, so it also counts a run that then finds none to show.
    if (const auto adjust = ServiceLocator::Adjust) adjust->LogEvent(AdjustEvent::subscription_pop);

    const auto [plans, isFallbackOfThree] = ChoosePlans(onSale);
    if (plans.empty()) co_return false;
    const bool isBought =
        co_await (plans.size() == 1 ? SubscriptionSignupSlimDialog::Display(plans[0])
                                    : SubscriptionSignupMultiDialog::Display({plans[0], plans[1], plans[2]}));
    // A purchase that is still on order is no refusal: it adds nothing to the declined count and
    // brings no second offer, though the answer stays false.
    const bool isOrdered = isBought || ServiceLocator::IapManager->IsSubscriptionOnOrder(group);
    const bool isAnythingBought = isBought || (!isOrdered && co_await DoSecondOffer(isUnasked));
    // After a fallback from three plans the flow ends here, without splash or rewards, and a
    // bought second offer counts in the answer.
    if (isFallbackOfThree) co_return isAnythingBought;

    if (isBought) {
        // The splash is awaited so that the rewards come after it; the rewards dialog is not, so
        // the answer does not wait for the player to close it.
        co_await SubscriptionCelebrationSplash::Display();
        TaskExtensions::WrapErrors(SubscriberRewardsDialog::DisplayIfRelevant());
    }
    co_return isBought;
}

}

bool IsOffered() {
    const auto wanted = PlansByVariant.find(Variant());
    if (wanted == PlansByVariant.end()) return false;
    const PlansByName onSale = GetPlansOnSale();
    // The default plan alone suffices, since ChoosePlans falls back to it; without it every plan
    // of the variant must be on sale, so variant 5 needs 15, 02 and 10.
    return onSale.contains(DefaultPlan) || std::ranges::all_of(wanted->second, [&](const char* number) {
               return onSale.contains(Text(PlanPrefix, number));
           });
}

// The plans come from content, not from what is on sale, and must last exactly 30 days; when none
// does, the result is an empty text.
std::string GetMonthlyPrice() {
    const Player& player = *GameState::Player;
    std::vector<std::string> names;
    if (const auto offered = PlansByVariant.find(Variant()); offered != PlansByVariant.end())
        for (const char* number : offered->second) names.push_back(Text(PlanPrefix, number));
    // Added last, so that a monthly plan of the variant wins; a repeated name does no harm, as the
    // first match returns.
    names.emplace_back(DefaultPlan);

    for (const std::string& name : names) {
        const schema::EntityTemplate* plan = player.GetEntityTemplateByNameThisIsExpensive(name);
        if (!plan || plan->components().iap().subscription_duration_days() != DaysOfMonth) continue;
        const StoreListing listing = ServiceLocator::IapManager->GetListing(plan->entity_template_id());
        // A listing without a price gives way to the content's own, in US dollars.
        return listing.localizedPrice.empty()
                   ? DoDefaultAssignment(plan->components().iap(), name).localizedPrice
                   : listing.localizedPrice;
    }
    return {};
}

QCoro::Task<bool> Begin() { return Run(false); }
QCoro::Task<bool> BeginUnasked() { return Run(true); }

}
