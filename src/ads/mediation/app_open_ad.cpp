/*
 * Shows an advert when the player comes back after a suspension, and keeps the game waiting until
 * it is gone. LoadAppOpenAd fetches one ahead of time, and ShowAppOpenAdIfReady checks the rules,
 * shows it and awaits over_. The mediation answers through OnEvent, which completes over_ and,
 * once an advert has closed, loads the next. over_ is also completed by a timer and by Stop, so a
 * lost event cannot hold the game for good.
 */
#include "ads/mediation/app_open_ad.h"

#include "ads/mediation/ad_reports.h"
#include "ads/mediation/ad_rules.h"
#include "ads/mediation/ad_settings.h"
#include "commands/ads/ad_tracking_commands.h"
#include "commands/rules/feature.h"
#include "common/guid.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/features/ad_tuning.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/tasks/patience.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AdMediationManager");

// For its end. Without that the game begins or goes on beneath it.
constexpr std::chrono::minutes ShowingPatience{1};

// One template serves for the suspension window, the unlock, the tuning and the record of a view,
// so all four must keep using the same one.
constexpr std::int32_t Template = KnownETs::FeatureAppOpenAds;

// Both ends of the window count as inside. A longest time of 0 or less means no upper limit: with
// 30 and 0, a suspension of 5000 seconds passes, while with 30 and 600 it does not. Without the
// component there is no window to keep to.
static bool IsWithinWindow(double suspendedSeconds) {
    const auto& components = ComponentsOf(*GameState::Player, Template);
    if (!components.has_app_open_ad()) return true;
    const float longest = components.app_open_ad().max_suspend_duration_seconds();
    return suspendedSeconds >= components.app_open_ad().min_suspend_duration_seconds() &&
           (longest <= 0 || suspendedSeconds <= longest);
}

// Does nothing while an advert is ready, so it may be called again freely, and the statistics
// count a load only when one is asked for.
void AppOpenAd::LoadAppOpenAd() {
    const auto placement = settings_.GetFirstEnabledMappedPlacement(AdPlacementAppOpen);
    if (!placement || AdMediation::Current().IsReady(AdKind::AppOpen, placement->PlacementName)) return;
    Stats::Count(StatsAction::app_open_ad_load_started, StatsProp::ad_id, placement->PlacementName);
    AdMediation::Current().Load(AdKind::AppOpen, placement->PlacementName);
}

bool AppOpenAd::CanShowAppOpenAd(double suspendedSeconds) const {
    const auto placement = settings_.GetFirstEnabledMappedPlacement(AdPlacementAppOpen);
    // The placement is tested first because the next condition dereferences it.
    return placement && MayForceAds() &&
           AdMediation::Current().IsReady(AdKind::AppOpen, placement->PlacementName) &&
           IsWithinWindow(suspendedSeconds) && Feature::IsUnlocked(Template) &&
           AdTuningComponent::ShouldShow(Template).shouldShow;
}

QCoro::Task<> AppOpenAd::ShowAppOpenAdIfReady(double suspendedSeconds) try {
    if (!CanShowAppOpenAd(suspendedSeconds)) co_return;
    // Set before the show, since the Displayed event reports this id with the impression.
    reports_.LastViewId[AdKind::AppOpen] = NewGuid();
    // A completed source would end the wait at once, so each show gets a new one, and gets it
    // before the call that may bring events.
    over_ = {};
    AdMediation::Current().Show(AdKind::AppOpen,
                                settings_.GetFirstEnabledMappedPlacement(AdPlacementAppOpen)->PlacementName);
    SetResultAfter(ShowingPatience, over_);
    co_await over_.Task();
} catch (const std::exception& error) {
    log.Error("Failed to display app open ad ", error.what());
}

void AppOpenAd::OnEvent(const AdEvent& event) {
    switch (event.What) {
        using enum AdEvent::Type;
        case Loaded:
            log.Info("App open ad ready ", event.AdUnitId);
            return Stats::Count(StatsAction::app_open_ad_load_succeeded, AdReports::GetLoadProperties(event));
        case LoadFailed:
            AdReports::LogMaxError("Failed to load app open ad", event);
            return Stats::Count(StatsAction::app_open_ad_load_failed, AdReports::GetLoadProperties(event));
        case Displayed:
            Stats::Count(StatsAction::app_open_ad_impression, StatsProp::placement, "loading_screen",
                         StatsProp::ad_source, event.Info ? event.Info->NetworkName : "",
                         StatsProp::ad_unit_name, event.AdUnitId, StatsProp::ad_id,
                         reports_.LastViewId[AdKind::AppOpen]);
            // The tuning's interval counts from this record.
            return TaskExtensions::WrapErrors(
                PlayerCommand::Enqueue(RecordForcedInterstitialViewedCommand::Create("", Template)));
        // Ends the wait here, so that the game goes on without sitting out the rest of the minute.
        case DisplayFailed:
            AdReports::LogMaxError("Failed to display app open ad", event);
            over_.SetResult();
            return;
        case Hidden: over_.SetResult(); return LoadAppOpenAd();
        case Clicked:
        case RevenuePaid:
        case RewardReceived: return;
    }
}

}
