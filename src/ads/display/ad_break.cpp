/*
 * Shows an interstitial in place of an app-open advert and, for two variants, wraps it in a
 * loading screen that announces it and pays coins. TryShowingIttAppOpenAd checks every gate,
 * records the attempt, then runs announcement, advert and hiding in that order. The coins are paid
 * on hiding, whatever the advert's result was.
 */
#include "ads/display/ad_break.h"

#include "ads/display/ad_presenters.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "ads/mediation/ad_rules.h"
#include "commands/ads/ad_tracking_commands.h"
#include "commands/economy/resource_commands.h"
#include "commands/rules/feature.h"
#include "common/guid.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "ui/items/gameplay_pause.h"
#include "ui/rewards/fly_up_text.h"

namespace Zedoza::Game {

static const QmlType<AdBreakLoadingScreen> registered;

constexpr int AdBreakCoins = 2;

QCoro::Task<> AdBreakLoadingScreen::Display() {
    return LoadingScreen::Display({}, {}, "SceneElements/AdBreakLoadingScreen");
}

QCoro::Task<> AdBreakLoadingScreen::DisplayInstance() {
    // Whole milliseconds, with the rest cut off: 1.5 seconds become 1500.
    const std::chrono::milliseconds readingTime(static_cast<int>(showSeconds_ * 1000));
    co_await LoadingScreen::DisplayInstance();
    co_await Delay(readingTime);
}

QCoro::Task<> AdBreakLoadingScreen::HideInstance() {
    // The grant is awaited first, so the coins are in the player's record before the screen goes
    // and the text flies up.
    co_await PlayerCommand::Enqueue(GrantResourceCommand::Create(KnownETs::Coins, AdBreakCoins, "ad_break"));
    co_await LoadingScreen::HideInstance();
    co_await FlyUpText::Play(*GameState::Player->GetEntityTemplateById(KnownETs::Coins), AdBreakCoins);
}

QCoro::Task<> TryShowingIttAppOpenAd(std::int32_t variant) {
    constexpr std::int32_t Template = KnownETs::FeatureAppOpenAdsItt;
    if (!Feature::IsUnlocked(Template) || !MayForceAds() || !ServiceLocator::Ads->IsInterstitialReady() ||
        IsPlayerOccupied())
        co_return;
    const auto prompt = AdTuningComponent::ShouldShow(Template);
    if (!prompt.shouldShow) co_return;
    // The tuning's interval counts from this record.
    co_await PlayerCommand::Enqueue(RecordForcedInterstitialViewedCommand::Create("", Template));

    // Covers the announcement as well. An optional, because the pause must end before the loading
    // screen hides; an advert still on screen keeps the battle held through its own AdvertSilence.
    std::optional<GameplayPause> pause(std::in_place);
    const bool isAdBreak = variant == AdBreakOnResumeVariant || variant == AdBreakBeforeVillageVariant;
    if (isAdBreak) co_await AdBreakLoadingScreen::Display();
    co_await SpawnInterstitial::Spawn(prompt, NewGuid(), "app_open");
    pause.reset();
    if (isAdBreak) co_await LoadingScreen::Hide();
}

}

#include "moc_ad_break.cpp"
