#include "prompts/prompt_table.h"

#include <algorithm>

#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "prompts/ad_prompts.h"
#include "prompts/auto_merge_unlocked_dialog.h"
#include "prompts/cross_promotion/x_promo.h"
#include "prompts/cross_promotion/x_promo_dialog.h"
#include "prompts/opt_in/opt_in_dialogs.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "services/social/social_manager.h"
#include "services/social/social_network_manager.h"

namespace Zedoza::Game {

namespace {

using AdPromptResult = AdTuningComponent::AdPromptResult;

// By the prompt's own gate and tuning.
AdPromptResult IfDue(const InterstitialResult& result) {
    if (!Feature::IsUnlocked(result.EntityTemplateId)) return {};
    return AdTuningComponent::ShouldShow(result.EntityTemplateId);
}

AdPromptResult Never(InterstitialResult&) { return {}; }

AdPromptResult GetXPromo(InterstitialResult& result) {
    if (ServiceLocator::XPromo) result.XPromo = ServiceLocator::XPromo->GetXPromo();
    return {result.XPromo != nullptr, "Xpromo"};
}

AdPromptResult GetFacebookConnectInterstitial(InterstitialResult& result) {
    const auto* networks = ServiceLocator::Social ? ServiceLocator::Social->SocialNetworks() : nullptr;
    if (!networks || networks->IsConnected(Services::Social::SocialNetwork::Facebook)) return {};
    return IfDue(result);
}

AdPromptResult GetAutoMergeUnlockedDialog(InterstitialResult& result) {
    return {Feature::IsUnlocked(result.EntityTemplateId) &&
                GameState::Player->GetFlag(AutoMergeUnlockedDialog::SeenFlag) < 1,
            "AutoMergeUnlocked"};
}

// For a dialog that needs nothing of the result.
template <auto Display>
QCoro::Task<bool> Open(const InterstitialResult&) {
    if constexpr (std::is_same_v<decltype(Display()), QCoro::Task<bool>>) co_return co_await Display();
    co_await Display();
    co_return true;
}

QCoro::Task<bool> OpenXPromo(const InterstitialResult& result) {
    return XPromoDialog::Display(result.XPromo);
}

// A new prompt is a row here and a place in a moment of the planner.
constexpr Prompt Prompts[] = {
    {KnownETs::InterstitialAdEtid, GetAdPrompt, DoAdPrompt},
    {KnownETs::HighCpmInterstitialAdEtid, GetHighCpmAdPrompt, DoAdPrompt},
    {KnownETs::AutoAutoMerge, GetAutoMergeUnlockedDialog, Open<AutoMergeUnlockedDialog::Display>},
    {KnownETs::FeatureATT, Never, DoAttPrompt},
    {KnownETs::FeatureXPromo, GetXPromo, OpenXPromo},
    {KnownETs::FeatureFacebookConnect, GetFacebookConnectInterstitial,
     Open<FacebookConnectPromptDialog::Display>},
};

}

const Prompt* FindPrompt(std::int32_t entityTemplateId) {
    const Prompt* found = std::ranges::find(Prompts, entityTemplateId, &Prompt::EntityTemplateId);
    return found == std::ranges::end(Prompts) ? nullptr : found;
}

}
