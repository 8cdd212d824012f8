/*
 * Picks at most one prompt for a moment of play and runs it. Each moment gives Choose two lists in
 * order of priority; the first prompt whose check passes wins, and the second list is consulted
 * only when the global cooldown is over. Display logs the choice, stamps LastPromptTime, which
 * OnGlobalCooldown reads, and opens the row that FindPrompt returns. PromptAtStart goes further
 * than one choice and can show two prompts in turn.
 */
#include "prompts/interstitial_planner.h"

#include "ads/display/ad_presenters.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "commands/ads/ad_tracking_commands.h"
#include "content/templates/known_ets.h"
#include "player/features/piggy_bank.h"
#include "player/player.h"
#include "prompts/prompt_table.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "shop/store/iap_manager.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using Choice = InterstitialPlanner::Choice;
using K = KnownETs;

// A player without a bank gives 0, which FindPrompt can't match to a bank either, so that place in
// the list is passed over.
static std::int32_t GetPiggyBankEtid() {
    const auto bank = PiggyBank::GetState(*GameState::Player);
    return bank ? bank->etid() : 0;
}

Choice InterstitialPlanner::GetAutoHomeScenePrompt() {
    return Choose("lobby_auto_pop", {K::SubscriberGrantList, K::FeatureLeagues, K::FeatureEvents},
                  {K::FeatureXPromo, K::FeaturePushNotifications, K::FeatureFacebookConnect});
}

// The order is the priority: a renewal is tried before a plain signup, and the advert comes last,
// so it shows only if nothing before it applies.
Choice InterstitialPlanner::GetLevelAutoPrompt() {
    return Choose(
        "level_auto", {K::AutoAutoMerge, K::FeatureEvents},
        {K::FeatureSubscriptionsRenewalInterstitial, K::FeatureSubscriptionsInterstitial,
         K::FeaturePushNotifications, K::FeatureFacebookConnect, K::FeatureRateApp,
         K::FeatureStarterBundlePrompt, K::FeatureProgressiveIAP, GetPiggyBankEtid(), K::InterstitialAdEtid});
}

// With an empty second list the cooldown has no say: a waiting grant shows even right after
// another prompt.
Choice InterstitialPlanner::GetBuyPageClosedPrompt() {
    return Choose("buy_page_closed", {K::SubscriberGrantList}, {});
}

Choice InterstitialPlanner::GetHomeSceneToLevelPrompt() {
    return Choose("lobby_to_level", {K::SubscriberGrantList},
                  {K::FeatureSubscriptionsRenewalInterstitial, K::FeatureSubscriptionsInterstitial,
                   K::FeatureStarterBundlePrompt});
}

Choice InterstitialPlanner::GetLevelOverPrompt() { return Choose("level_over", {}, {K::InterstitialAdEtid}); }

// LastPromptTime starts at the lowest float, so the first prompt is never held back. With the
// default 45 seconds and a stamp of 100, time 144 is still on cooldown and 145 isn't.
bool InterstitialPlanner::OnGlobalCooldown() {
    return static_cast<float>(RealTime()) - LastPromptTime < GlobalCoolDownSeconds;
}

// Checks run one at a time and stop at the first that applies. A prompt from the first list
// ignores the cooldown but still starts a new one, since Display stamps whatever it shows.
Choice InterstitialPlanner::Choose(const std::string& context, Prompts anyTime, Prompts afterCooldown) {
    if (UXScriptManager::IsScriptRunning()) return {};
    for (const std::int32_t prompt : anyTime)
        if (Choice choice = GetPrompt(prompt, context)) return choice;
    if (OnGlobalCooldown()) return {};
    for (const std::int32_t prompt : afterCooldown)
        if (Choice choice = GetPrompt(prompt, context)) return choice;
    return {};
}

Choice InterstitialPlanner::GetPrompt(std::int32_t entityTemplateId, const std::string& context) {
    const Prompt* prompt = FindPrompt(entityTemplateId);
    if (!prompt) return {};
    InterstitialResult result{.AdPrompt = {}, .Context = context, .EntityTemplateId = entityTemplateId};
    // The check gets the whole result by reference because it may fill in more than its verdict:
    // GetXPromo leaves its promotion there for OpenXPromo to show.
    result.AdPrompt = prompt->Check(result);
    return result.AdPrompt.shouldShow ? Choice(result) : std::nullopt;
}

static void LogInterstitialPlannerPromptStat(const InterstitialResult& choice) {
    using enum StatsProp;
    StatsProps props{
        {interstitial_planner_type, GameState::Player->GetEntityTemplateName(choice.EntityTemplateId)},
        {interstitial_planner_context, choice.Context}};
    if (const auto ads = ServiceLocator::Ads) {
        props[is_interstitial_ready] = ads->IsInterstitialReady();
        props[is_highcpm_interstitial_ready] = ads->IsHighCPMInterstitialReady();
        props[is_rewarded_video_ready] = ads->IsRewardedVideoAvailable();
        props[is_highcpm_rewarded_video_ready] = ads->IsHighCPMRewardedAdReady();
    }
    Stats::Count(StatsAction::interstitial_planner_prompt, std::move(props));
}

// Takes the result by value, so it lives as long as the coroutine. OnShopClosed and
// PromptInterstitial pass a local choice and return without waiting.
QCoro::Task<bool> InterstitialPlanner::Display(InterstitialResult result, bool record) {
    LogInterstitialPlannerPromptStat(result);
    // Stamped before the prompt is awaited, so whatever is considered while it is open already
    // meets the cooldown.
    LastPromptTime = static_cast<float>(RealTime());
    if (record)
        TaskExtensions::WrapErrors(PlayerCommand::Enqueue(
            RecordForcedInterstitialViewedCommand::Create(result.PlacementId, result.EntityTemplateId)));
    const Prompt* prompt = FindPrompt(result.EntityTemplateId);
    if (!prompt) co_return false;
    co_return co_await prompt->Open(result);
}

void InterstitialPlanner::PromptInterstitial(Choice (*moment)()) {
    if (IsPlayerOccupied()) return;
    if (const Choice choice = moment()) TaskExtensions::WrapErrors(Display(*choice));
}

// An open panel and any other scene hold the battle.
static bool IsPlayerBusy() {
    const GameLoopManager& battle = *ServiceLocator::GameLoopManager;
    return IsPlayerOccupied() || ServiceLocator::UI->IsLoadingScene() || battle.IsGamePaused() ||
           battle.State()->curDraggingTower;
}

QCoro::Task<> InterstitialPlanner::PromptAtStart() {
    // An occupied player only loses the first choice; the second half below still runs and waits
    // for them.
    const Choice first = IsPlayerOccupied() ? Choice() : GetAutoHomeScenePrompt();
    if (first) co_await Display(*first);

    const bool hadGift = first && first->EntityTemplateId == K::SubscriberGrantList;
    const auto findNext = [hadGift] {
        return GetPrompt(hadGift ? K::FeatureLeagues : K::SubscriberGrantList, "lobby_auto_pop");
    };
    // The store's word is awaited only when no gift has been shown and none is due yet.
    if (!hadGift && !findNext()) co_await ServiceLocator::IapManager->MembershipPromise();
    while (IsPlayerBusy()) co_await NextFrame();
    // Asked anew, as the wait may have changed the answer. It goes through GetPrompt and not
    // Choose, or the cooldown that the first prompt started would hold it back.
    if (const Choice next = findNext()) co_await Display(*next);
}

void InterstitialPlanner::OnShopClosed() {
    if (const Choice choice = GetBuyPageClosedPrompt()) TaskExtensions::WrapErrors(Display(*choice));
}

}
