/*
 * Decides whether an interstitial may be forced on the player now, and runs the advert and
 * tracking prompts along with their statistics. Both advert checks pass through
 * DidPassAdPromptSharedChecks and then apply their own pacing, answering with a decision and a
 * text that names the rule behind it. DoAdPrompt presents the chosen advert and counts its
 * outcome, while DoAttPrompt asks in two stages, first with the game's own dialog and then through
 * Adjust.
 */
#include "prompts/ad_prompts.h"

#include "ads/display/ad_presenters.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "ads/mediation/ad_rules.h"
#include "analytics/adjust_manager.h"
#include "analytics/analytics_manager.h"
#include "commands/rules/feature.h"
#include "common/guid.h"
#include "content/configuration/universal_game_configuration_manager.h"
#include "content/experiments/experiment_names.h"
#include "content/templates/known_ets.h"
#include "platform/ads/ad_partners.h"
#include "player/player.h"
#include "player/record_values.h"
#include "prompts/opt_in/opt_in_dialogs.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using AdPromptResult = AdTuningComponent::AdPromptResult;

namespace {

const Logger log("Zedoza.Game.InterstitialPlanner");

// Applies only to the frequency from the universal configuration; the other pacing rules in
// GetAdPrompt don't look at it.
constexpr double QuietStartSeconds = 30;

// Null unless it applies to the player.
const UniversalGameConfigurationManager* UniversalConfiguration() {
    const auto& universal = ServiceLocator::UniversalGameConfiguration;
    return universal && universal->IsEnabledForPlayer(*GameState::Player->Experiments()) ? universal.get()
                                                                                         : nullptr;
}

bool DidPassAdPromptSharedChecks() {
    if (!ServiceLocator::Ads || !MayForceAds()) return false;
    const auto* universal = UniversalConfiguration();
    // A configured unlock time replaces the feature's unlock entirely: with 3600, a player is let
    // through one hour after the install, even if the feature is still locked.
    if (const auto unlock = universal ? universal->ITTUnlockSeconds() : std::nullopt)
        return GameState::Player->SecondsSinceInstall() >= *unlock;
    return Feature::IsUnlocked(KnownETs::InterstitialAdEtid);
}

double SecondsSinceLastInterstitial() {
    const auto state =
        ValueOr(GameState::Player->Record().forced_presentations(), KnownETs::InterstitialAdEtid, {});
    // A player who has never had a forced interstitial counts as having waited forever, which
    // satisfies any frequency.
    if (!state.has_last_forced_interstitial()) return std::numeric_limits<double>::infinity();
    return ToSeconds(GameTime::Now() - ToDateTime(state.last_forced_interstitial()));
}

}

AdPromptResult GetAdPrompt(InterstitialResult&) {
    // The shared checks must come first, since they rule out a null Ads before it is used here and
    // further down.
    if (!DidPassAdPromptSharedChecks() || !ServiceLocator::Ads->IsInterstitialReady()) return {};
    const auto* universal = UniversalConfiguration();
    // The rules are tried in order of precedence: the universal configuration, the two
    // experiments, the player's run-time tuning, and last the advert's general rule. The first
    // that applies decides alone; when it says no, the later ones aren't asked.
    if (const auto frequency = universal ? universal->ITTFrequencySeconds() : std::nullopt)
        return {RealTime() >= QuietStartSeconds && SecondsSinceLastInterstitial() >= *frequency,
                Text("UGC - Freq Seconds", *frequency)};

    // This experiment outranks the older one below. Variant 1 stops these adverts, and from
    // variant 2 the wait is 60 seconds. Otherwise any variant of the older experiment sets 120.
    // With 90 seconds gone, variant 2 therefore shows an advert while the older experiment still
    // waits.
    const std::int32_t variant = PlayerVariant(ExperimentNames::InterstitialFrequencyTW2);
    if (variant == 1) return {};
    if (variant >= 2 || PlayerVariant(ExperimentNames::InterstitialFrequencyTW) >= 1)
        return {SecondsSinceLastInterstitial() >= (variant >= 2 ? 60 : 120),
                "Tobble Wick ITT frequency - every 2 minutes"};

    const AdFrequency& frequency = ServiceLocator::Ads->Frequency;
    // Without run-time frequency, or without a tuning for this player, the general rule at the end
    // decides.
    if (const auto tuning =
            frequency.RunTimeFrequencyEnabled() ? frequency.GetPlayerAdTuning() : std::nullopt)
        return {frequency.ShouldShowRuntimeAd(), tuning->Describe()};
    return AdTuningComponent::ShouldShow(KnownETs::InterstitialAdEtid);
}

AdPromptResult GetHighCpmAdPrompt(InterstitialResult&) {
    // The order of the conditions matters: the first one guards the use of Ads in the second. The
    // description is built whatever they answer.
    return {DidPassAdPromptSharedChecks() && ServiceLocator::Ads->IsHighCPMInterstitialReady() &&
                AdFrequency::ShouldShowHighCPMRuntimeAd(),
            AdFrequency::GetPlayerHighCPMAdTuning().Describe()};
}

QCoro::Task<bool> DoAdPrompt(const InterstitialResult& result) {
    ServiceLocator::Analytics->LogInterstitial(result.Context);
    // One id ties together the attempt, the advert itself and the outcome, so they can be matched
    // in the statistics.
    const std::string adId = NewGuid();
    StatsProps props{{StatsProp::ad_id, adId}, {StatsProp::trigger, result.Context}};
    Stats::Count(StatsAction::interstitial_attempt_to_show, props);

    const VideoAdDisplayResult shown =
        co_await SpawnInterstitial::Spawn(result.AdPrompt, adId, result.Context);
    // Extends the attempt's properties, so the outcome carries the same id and trigger.
    AddOutcomeProperties(props, shown);
    if (shown.AdInfo) props[StatsProp::ad_creative] = shown.AdInfo->CreativeId;
    Stats::Count(shown.FinishedSuccessfully ? StatsAction::interstitial_impression
                                            : StatsAction::interstitial_impression_failed,
                 std::move(props));
    ServiceLocator::Adjust->LogEvent(AdjustEvent::interstitial_ad);
    co_return false;
}

QCoro::Task<bool> DoAttPrompt(const InterstitialResult& result) {
    // Keeps a reference to the result across the waits below, so the caller must keep it alive
    // until the task ends.
    const auto count = [&result](StatsAction action) {
        Stats::Count(action, StatsProp::context, result.Context);
    };
    log.Error("EXECUTE ATT");
    count(StatsAction::att_prompt);
    // Whoever declines here never gets to the second question.
    if (!co_await ATTSoftPromptDialog::Display()) {
        AudienceNetwork::Current().SetAdvertiserTrackingEnabled(false);
        count(StatsAction::att_prompt_soft_cancel);
        co_return false;
    }
    count(StatsAction::att_prompt_soft_accept);
    const bool isGranted = co_await ServiceLocator::Adjust->DoATTPrompt();
    if (isGranted) AudienceNetwork::Current().SetAdvertiserTrackingEnabled(true);
    Stats::Count(StatsAction::att_result, StatsProp::accepted, isGranted, StatsProp::context, result.Context);
    // True even if the permission was refused, because what counts is having gone past the first
    // dialog.
    co_return true;
}

}
