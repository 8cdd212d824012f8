/*
 * Ties each prompt's template id to a check, which says whether it may show now, and an opener,
 * which runs its screen. FindPrompt returns the row for an id, or the reminder's row if the id is
 * that of the player's piggy bank. The check gets the planner's result by reference and may add to
 * it, and the opener later reads that same result. Several checks test their own conditions first
 * and leave the rest to IfDue.
 */
#include "prompts/prompt_table.h"

#include <algorithm>

#include "ads/display/ad_presenters.h"
#include "commands/rules/feature.h"
#include "commands/session/flag_commands.h"
#include "common/texts/date_text.h"
#include "content/templates/known_ets.h"
#include "player/features/piggy_bank.h"
#include "player/features/progressive_iap_manager.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/subscriptions.h"
#include "player/saved_names.h"
#include "prompts/ad_prompts.h"
#include "prompts/auto_merge_unlocked_dialog.h"
#include "prompts/contest_prompts.h"
#include "prompts/cross_promotion/x_promo.h"
#include "prompts/cross_promotion/x_promo_dialog.h"
#include "prompts/opt_in/opt_in_dialogs.h"
#include "prompts/opt_in/push_notification_prompt_dialog.h"
#include "prompts/opt_in/rate_app_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/configuration/environment.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "services/social/profiles/player_profile.h"
#include "services/social/push_notification_manager.h"
#include "services/social/social_manager.h"
#include "services/social/social_network_manager.h"
#include "shop/offers/offer_dialogs.h"
#include "shop/offers/progressive_iap_dialog.h"
#include "shop/store/iap_manager.h"
#include "shop/subscription/subscriber_rewards_dialog.h"
#include "shop/subscription/subscription_signup_dialogs.h"
#include "shop/subscription/subscription_signup_flow.h"

namespace Zedoza::Game {

namespace {

using AdPromptResult = AdTuningComponent::AdPromptResult;

// By the prompt's own gate and tuning.
AdPromptResult IfDue(const InterstitialResult& result) {
    // The empty result, here and in the checks below, stands for no prompt.
    if (!Feature::IsUnlocked(result.EntityTemplateId)) return {};
    return AdTuningComponent::ShouldShow(result.EntityTemplateId);
}

// Keeps a row out of the planner's choices while FindPrompt can still find it and its opener.
AdPromptResult Never(InterstitialResult&) { return {}; }

// The promotion travels in the result, so the one that passed the check is the one that opens.
// Without the service it stays null and nothing shows.
AdPromptResult GetXPromo(InterstitialResult& result) {
    if (ServiceLocator::XPromo) result.XPromo = ServiceLocator::XPromo->GetXPromo();
    return {result.XPromo != nullptr, "Xpromo"};
}

AdPromptResult GetFacebookConnectInterstitial(InterstitialResult& result) {
    const auto* networks = ServiceLocator::Social ? ServiceLocator::Social->SocialNetworks() : nullptr;
    if (!networks || networks->IsConnected(Services::Social::SocialNetwork::Facebook)) return {};
    return IfDue(result);
}

// Decided by the gate and the seen flag alone; the tuning that IfDue consults has no part in it.
AdPromptResult GetAutoMergeUnlockedDialog(InterstitialResult& result) {
    return {Feature::IsUnlocked(result.EntityTemplateId) &&
                GameState::Player->GetFlag(SavedFlags::AutoMergeUnlockedSeen) < 1,
            "AutoMergeUnlockedDialog"};
}

// A player who has a token already, or has been offered this before, isn't asked again, whatever
// the tuning says.
AdPromptResult GetPushNotificationInterstitial(InterstitialResult& result) {
    const auto* push = ServiceLocator::Social ? ServiceLocator::Social->PushNotifs() : nullptr;
    if (!push || !push->Enabled() || !push->Tokens().empty() ||
        GameState::Player->GetFlag(SavedFlags::PushOffered) > 0)
        return {};
    return IfDue(result);
}

// The version test mirrors the one in PromptForRating and has to change with it: after a yes at
// version 3 the flag is 4, and 4 <= 3 fails. The login count keeps the question out of the first
// session.
bool ShouldShowRateApp() {
    const Player& player = *GameState::Player;
    return Environment::DoAppReview &&
           player.GetFlag(SavedFlags::RateAppVersion, -1) <= Environment::RateAppVersion() &&
           player.Record().login_count() > 1;
}

AdPromptResult GetRateApp(InterstitialResult& result) {
    return ShouldShowRateApp() ? IfDue(result) : AdPromptResult{};
}

AdPromptResult GetSubscriberRewardInterstitial(InterstitialResult&) {
    return {SubscriberRewardsDialog::IsRelevant(), "Subscriber rewards"};
}

// Has to come before any other use of IapManager in a condition, as it also covers the null
// pointer.
bool IsStoreReady() {
    return ServiceLocator::IapManager && ServiceLocator::IapManager->HasCompletedLoading();
}

// Goes by the calendar day in local time, not by 24 hours: a prompt from yesterday evening no
// longer counts this morning. One that was never recorded counts as not offered.
bool WasOfferedToday(std::int32_t prompt) {
    const auto& offers = GameState::Player->Record().forced_presentations();
    const auto offer = offers.find(prompt);
    return offer != offers.end() &&
           ToLocalTime(ToDateTime(offer->second.last_forced_interstitial())) >= GameTime::NowToday();
}

// Both prompts sell the same club.
bool CanSubscribe() {
    // Each of the two prompts is checked against both records, so showing either one silences the
    // other for the day. The store test stands first because the last line uses IapManager, and a
    // subscription still on order blocks both.
    return IsStoreReady() && GameState::HasVerifiedSubscriptionStatus() &&
           !HasPremiumAccount(*GameState::Player) &&
           !WasOfferedToday(KnownETs::FeatureSubscriptionsRenewalInterstitial) &&
           !WasOfferedToday(KnownETs::FeatureSubscriptionsInterstitial) &&
           !ServiceLocator::IapManager->IsSubscriptionOnOrder(GameConstants::MainSubscriptionGroupId);
}

AdPromptResult GetSubscriptionPrompt(InterstitialResult& result) {
    return CanSubscribe() && SubscriptionSignupFlow::IsOffered() ? IfDue(result) : AdPromptResult{};
}

const auto& LapsedSubscriptions() {
    return GameState::Player->Record().subscriptions().inactive_subscriptions();
}

// None when it is sold no longer.
std::optional<std::int32_t> FindLapsedPlan() {
    // Takes the last entry of the list, so the list mustn't be empty; both callers test that
    // first.
    const std::int32_t plan = LapsedSubscriptions().rbegin()->entity_template_id();
    return ServiceLocator::IapManager->IsSold(plan) ? std::optional(plan) : std::nullopt;
}

// A lapsed plan that is no longer sold still passes if a signup is offered, because OpenRenewal
// falls back to that. The test for an empty list must stay ahead of FindLapsedPlan.
AdPromptResult GetRenewalPrompt(InterstitialResult& result) {
    return CanSubscribe() && !LapsedSubscriptions().empty() &&
                   (FindLapsedPlan() || SubscriptionSignupFlow::IsOffered())
               ? IfDue(result)
               : AdPromptResult{};
}

AdPromptResult GetStarterBundleInterstitial(InterstitialResult& result) {
    return IsStoreReady() && ServiceLocator::IapManager->IsSold(KnownETs::IapStarterBundle)
               ? IfDue(result)
               : AdPromptResult{};
}

AdPromptResult GetProgressiveOffer(InterstitialResult&) {
    // What costs money waits for whoever opens it, and so does a video that can't come.
    const schema::ProgressiveIapItem* next = ProgressiveIapManager::GetNextItem(*GameState::Player);
    // No next item counts as not free. An item with a purchase id never opens by itself, and a
    // video item does so only while a video is available.
    const bool isFree = next && !next->iap_etid() && (!next->is_rv() || SpawnRewardedVideo::IsAvailable());
    return {IsStoreReady() && isFree && ProgressiveIAPDialog::ShouldAutoShow(), "Progressive offer"};
}

AdPromptResult GetPiggyBankReminder(InterstitialResult&) {
    return {IsStoreReady() && PiggyBankPurchaseDialog::ShouldShow(), "Piggy bank"};
}

// For a dialog that needs nothing of the result.
template <auto Display>
QCoro::Task<bool> Open(const InterstitialResult&) {
    // Some dialogs answer a bool and others nothing. Choosing at compile time lets both fit the
    // one signature, and a dialog without an answer counts as true.
    if constexpr (std::is_same_v<decltype(Display()), QCoro::Task<bool>>) co_return co_await Display();
    else co_await Display();
    co_return true;
}

QCoro::Task<bool> OpenXPromo(const InterstitialResult& result) {
    // Relies on GetXPromo having filled the promotion, since Display reads its prefab at once.
    return XPromoDialog::Display(result.XPromo);
}

QCoro::Task<bool> OpenRating(const InterstitialResult&) {
    // Sent before the prompt opens, so the offer is on record whatever the player then does. The
    // opener answers true in each case, even if PromptForRating decides not to ask.
    SetFlagCommand::Send(SavedFlags::RateAppOffered, 1);
    co_await ServiceLocator::RateApp->PromptForRating();
    co_return true;
}

QCoro::Task<bool> OpenRenewal(const InterstitialResult&) {
    // Tested again because the list may have changed since the check, and FindLapsedPlan can't
    // work on an empty one.
    if (LapsedSubscriptions().empty()) co_return false;
    if (const auto plan = FindLapsedPlan()) co_return co_await RenewSubscriptionDialog::Begin(*plan);
    co_return co_await SubscriptionSignupFlow::BeginUnasked();
}

QCoro::Task<bool> OpenProgressiveOffer(const InterstitialResult&) {
    return ProgressiveIAPDialog::Display(true);
}

// A new prompt is a row here and a place in a moment of the planner.
constexpr Prompt Prompts[] = {
    {KnownETs::InterstitialAdEtid, GetAdPrompt, DoAdPrompt},
    {KnownETs::HighCpmInterstitialAdEtid, GetHighCpmAdPrompt, DoAdPrompt},
    {KnownETs::FeatureEvents, GetEventRewards, OpenEventRewards},
    {KnownETs::FeatureLeagues, GetLeagueRewardsPrompt, OpenLeagueRewards},
    {KnownETs::FeatureLeaguesTutorialPrompt, GetLeagueRewardsTutorialPrompt, OpenLeagueTutorial},
    {KnownETs::AutoAutoMerge, GetAutoMergeUnlockedDialog, Open<AutoMergeUnlockedDialog::Display>},
    {KnownETs::FeatureATT, Never, DoAttPrompt},
    {KnownETs::FeaturePushNotifications, GetPushNotificationInterstitial,
     Open<PushNotificationPromptDialog::Display>},
    {KnownETs::FeatureRateApp, GetRateApp, OpenRating},
    {KnownETs::SubscriberGrantList, GetSubscriberRewardInterstitial, Open<SubscriberRewardsDialog::Display>},
    {KnownETs::FeatureSubscriptionsRenewalInterstitial, GetRenewalPrompt, OpenRenewal},
    {KnownETs::FeatureSubscriptionsInterstitial, GetSubscriptionPrompt,
     Open<SubscriptionSignupFlow::BeginUnasked>},
    {KnownETs::FeatureStarterBundlePrompt, GetStarterBundleInterstitial,
     Open<StarterBundlePromptDialog::Display>},
    {KnownETs::FeatureProgressiveIAP, GetProgressiveOffer, OpenProgressiveOffer},
    {KnownETs::FeatureXPromo, GetXPromo, OpenXPromo},
    {KnownETs::FeatureFacebookConnect, GetFacebookConnectInterstitial,
     Open<FacebookConnectPromptDialog::Display>},
};

// For whichever template is the player's bank.
constexpr Prompt PiggyBankReminder{0, GetPiggyBankReminder, Open<PiggyBankPurchaseDialog::Display>};

}

const Prompt* FindPrompt(std::int32_t entityTemplateId) {
    // The table is searched first. A bank's id depends on the player, so it can't be a constant
    // row; the 0 in PiggyBankReminder is never compared. An unknown id gives null, which GetPrompt
    // takes as no choice and Display as false. The rows are constants, so the pointer stays valid.
    const Prompt* found = std::ranges::find(Prompts, entityTemplateId, &Prompt::EntityTemplateId);
    if (found != std::ranges::end(Prompts)) return found;
    const auto bank = PiggyBank::GetState(*GameState::Player);
    return bank && bank->etid() == entityTemplateId ? &PiggyBankReminder : nullptr;
}

}
