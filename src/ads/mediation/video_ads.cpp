/*
 * Runs a rewarded video or interstitial from the request to its outcome. Fetch finds or loads a
 * unit, Show registers it in viewed_ and awaits its end, and for rewarded videos AwaitReward then
 * waits for the grant. The mediation's events arrive in OnEvent, which settles the two things
 * awaited: the view's End and grant_. An interstitial may stand in for a rewarded video, and then
 * being displayed is what earns the reward. PayEarned and GiveUp end these waits early, when no
 * closing event can be counted on.
 */
#include "ads/mediation/video_ads.h"

#include <QScopedValueRollback>

#include "ads/mediation/ad_frequency.h"
#include "ads/mediation/ad_reports.h"
#include "ads/mediation/ad_rules.h"
#include "analytics/analytics_manager.h"
#include "analytics/bug_snag_manager.h"
#include "commands/pipeline/simulation_manager.h"
#include "commands/session/flag_commands.h"
#include "content/experiments/experiment_names.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.AdMediationManager");

constexpr auto RewardPatience = 500ms;  // after the video has closed
// Simulated adverts count as available once RealTime has passed this, as if they had needed to
// load.
constexpr double SimulatedLoadSeconds = 15;

static void LeaveBreadCrumb(const std::string& text) {
    if (ServiceLocator::BugSnag) ServiceLocator::BugSnag->LogBreadCrumb(text);
}

// The advert is given by its unit and the error by its message, and both are blank when absent.
std::string VideoAdDisplayResult::ToString() const {
    return Text("ShownSuccessfully=", ShownSuccessfully, "\nFinishedSuccessfully=", FinishedSuccessfully,
                "\nDidTimeOut=", DidTimeOut, "\nShouldReward=", ShouldReward, "\nErrorMessage=", ErrorMessage,
                "\nViewId=", ViewId, "\nDifficulty=", Difficulty, "\nMode=", Mode, "\nIsBot=", IsBot,
                "\nStatsPlacementName=", StatsPlacementName, "\nAdInfo=", AdInfo ? AdInfo->AdUnitId : "",
                "\nErrorInfo=", ErrorInfo ? ErrorInfo->Message : "", "\nIsRvFauxItt=", IsRvFauxItt,
                "\nIsRvFauxIttHighCPM=", IsRvFauxIttHighCPM, "\n");
}

VideoAds::VideoAds(PlatformAdSettings& settings, HeaderBids& bids, AdReports& reports,
                   const AdFrequency& frequency)
    : Rewarded(AdKind::Rewarded, settings, bids),
      Interstitials(AdKind::Interstitial, settings, bids),
      settings_(settings),
      reports_(reports),
      frequency_(frequency) {}

// The order matters. Stopped units ignore Load, so GiveUp starts no new loads. The grant is
// cancelled last because PayEarned takes any completed grant for an earned one, and would pay out
// a cancelled one.
void VideoAds::Stop() {
    Interstitials.Stop();
    Rewarded.Stop();
    GiveUp();
    grant_.SetResult(Grant::Cancelled);
}

// Ends the caller's wait as shown but leaves the view in viewed_, as the advert is still on
// screen. The closing event later removes it and loads the next one.
void VideoAds::PayEarned() {
    const auto viewed = viewed_.find(isStandIn_ ? AdKind::Interstitial : AdKind::Rewarded);
    if (viewed == viewed_.end() || !grant_.IsCompleted()) return;
    // A copy of the source, since whoever it wakes may change viewed_ meanwhile.
    const auto waiting = viewed->second.End;
    waiting.SetResult(AdTaskResult{.DidShow = true, .AdInfo = displayed_});
}

// Pay is scheduled only if this call settles the grant, so a repeated reward event does not start
// it twice.
void VideoAds::Earn() {
    if (grant_.SetResult(Grant::Received)) TaskExtensions::WrapErrors(PayInNextFrame());
}

QCoro::Task<> VideoAds::PayInNextFrame() {
    co_await NextFrame();          // out of the mediation's call
    if (!IsOnScreen()) co_return;  // its end pays
    PayEarned();
    // Comes after the pay, so that what the woken caller grants can be part of what is saved.
    ServiceLocator::SimulationManager->Suspend();  // saves
}

// Earned rewards are paid first. The cancellation below then finds those waits already completed
// and does not take the reward back.
void VideoAds::GiveUp() {
    PayEarned();
    Interstitials.GiveUp();
    Rewarded.GiveUp();
    // viewed_ is emptied before anyone is woken, so a late closing event finds no view and does
    // not load the unit a second time.
    for (const auto& [kind, viewed] : std::exchange(viewed_, {})) {
        UnitsOf(kind).Load(viewed.AdUnitId);  // now, as its end may never be told
        viewed.End.SetResult(std::nullopt);
    }
}

void VideoAds::OnEvent(const AdEvent& event) {
    const bool isRewarded = event.Kind == AdKind::Rewarded;
    const auto endShowing = [&](bool didShow) {
        // Taking the view out makes the first end count and lets a second one pass without effect.
        // After PayEarned the view is still here, so the next load starts although the caller has
        // long been answered.
        const auto viewed = viewed_.extract(event.Kind);
        if (!viewed) return;
        UnitsOf(event.Kind).Load(event.AdUnitId);
        viewed.mapped().End.SetResult(AdTaskResult{didShow, event.Info, event.Error});
    };
    switch (event.What) {
        using enum AdEvent::Type;
        case Loaded: return UnitsOf(event.Kind).OnLoaded(event);
        case LoadFailed: return UnitsOf(event.Kind).OnLoadFailed(event);
        case RewardReceived: log.Error("Rewarded video completed ", event.AdUnitId); return Earn();
        case Hidden:
            if (isRewarded) log.Error("Rewarded video closed ", event.AdUnitId);
            else log.Info("Finished showing interstitial ad ", event.AdUnitId);
            return endShowing(true);
        case DisplayFailed:
            AdReports::LogMaxError(
                isRewarded ? "Rewarded video failed to display" : "Failed to display interstitial ad", event);
            return endShowing(false);
        case Displayed:
            // Kept for PayEarned, which has to report the advert before any closing event has
            // brought its details.
            displayed_ = event.Info;
            if (isStandIn_) Earn();  // it has no end that must be reached
            return;
        case Clicked:
        case RevenuePaid: return;
    }
}

bool VideoAds::IsRewardedVideoAvailable() const {
    if (Environment::Current->DoSimulatedAds()) return RealTime() > SimulatedLoadSeconds;
    if (Rewarded.GetReady()) return true;
    // With a FauxInterstitialCount of 3, a player at 2 videos watched may get any interstitial,
    // and at 3 only a high CPM one.
    const bool takesAny =
        GameState::Player->GetFlag(SavedFlags::VideosWatched, -1) < frequency_.FauxInterstitialCount;
    return (takesAny ? Interstitials.GetReady() : Interstitials.GetHighCPMReady()).has_value();
}

VideoAds::StandIn VideoAds::ChooseStandIn() const {
    StandIn standIn = StandIn::None;
    if (!Rewarded.GetHighCPMReady()) {
        if (Interstitials.GetHighCPMReady()) return StandIn::HighCpmInterstitial;
        const bool takesAny =
            GameState::Player->GetFlag(SavedFlags::VideosWatched) < frequency_.FauxInterstitialCount;
        if (takesAny && Interstitials.GetReady()) standIn = StandIn::Interstitial;
    }
    if (PlayerVariant(ExperimentNames::OptimizeVideoAdsCPM) <= 0) return standIn;

    const auto interstitial = Interstitials.GetBestInventory();
    const auto video = Rewarded.GetBestInventory();
    // The interstitial must pay strictly more: 12 against 9 wins, while a tie leaves the choice
    // made above.
    const bool paysBest = interstitial && (!video || interstitial->CPM > video->CPM);
    // The inventory remembers what was loaded, which may have been used since, so readiness is
    // asked for separately.
    if (!paysBest || !Interstitials.GetIfReady(interstitial->AdUnitId)) return standIn;
    return settings_.IsAdUnitHighcpm(interstitial->AdUnitId) ? StandIn::HighCpmInterstitial
                                                             : StandIn::Interstitial;
}

QCoro::Task<VideoAdDisplayResult> VideoAds::DisplayRewardedVideo(std::string source, std::string uniqueId) {
    // Chosen before VideosWatched is raised below, because the choice reads that flag. The flag
    // goes up for the request itself, whatever becomes of it.
    const StandIn standIn = ChooseStandIn();
    if (standIn == StandIn::None) ServiceLocator::Analytics->LogRewardedVideo(source);
    else ServiceLocator::Analytics->LogInterstitial(source);
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(
        SetFlagCommand::CreateIncrement(*GameState::Player, std::string(SavedFlags::VideosWatched), 1)));
    LeaveBreadCrumb("rewarded-video-start");

    VideoAdDisplayResult result;
    if (standIn != StandIn::None) {
        // Must hold for the whole wait, as the Displayed event reads it to decide whether to earn.
        // It is put back on an exception too.
        const QScopedValueRollback standsIn(isStandIn_, true);
        grant_ = {};
        result = co_await DisplayVideoInterstitial(uniqueId, "ITT_AS_RV" + source);
        result.IsRvFauxItt = true;
        result.IsRvFauxIttHighCPM = standIn == StandIn::HighCpmInterstitial;
        result.ShouldReward = result.ShownSuccessfully;
        co_return result;
    }

    result.ViewId = reports_.LastViewId[AdKind::Rewarded] = uniqueId;
    const auto placement = co_await Fetch(AdKind::Rewarded, result);
    if (!placement) co_return result;
    const AdViewInfo view{placement->PlacementName, source, uniqueId};
    // A fresh grant right before the show, since one left completed by an earlier video would
    // count as this one's reward.
    grant_ = {};
    co_await Show(AdKind::Rewarded, view, result);
    const bool isEarnedAnyway = grant_.IsCompleted();  // whatever the mediation says of the video's end
    if (result.ShownSuccessfully || isEarnedAnyway) co_await AwaitReward(view, result);
    co_return result;
}

QCoro::Task<VideoAdDisplayResult> VideoAds::DisplayVideoInterstitial(std::string uniqueId,
                                                                     std::string trigger) {
    LeaveBreadCrumb("interstitial-video-start");
    VideoAdDisplayResult result;
    result.ViewId = reports_.LastViewId[AdKind::Interstitial] = uniqueId;
    const auto placement = co_await Fetch(AdKind::Interstitial, result);
    if (!placement) co_return result;

    co_await Show(AdKind::Interstitial, {placement->PlacementName, trigger, uniqueId}, result);
    // An interstitial has no end to reach, so being shown counts as finished.
    result.FinishedSuccessfully = result.ShownSuccessfully;
    if (result.FinishedSuccessfully) result.ErrorMessage = "succeeded";
    co_return result;
}

// A unit that is ready, or that gets ready in time.
QCoro::Task<VideoUnits::Placement> VideoAds::Fetch(AdKind kind, VideoAdDisplayResult& result) {
    const bool isRewarded = kind == AdKind::Rewarded;
    VideoUnits& units = UnitsOf(kind);
    const auto ready = units.GetReady();
    // When nothing is ready, the default unit is loaded and waited for, never the high CPM one.
    const auto placement = ready ? ready : units.GetDefault();
    if (!placement) {
        log.Error("Can't show an ", isRewarded ? "rv" : "interstitial", ", no ad placements exist");
        result.ErrorMessage = "no_placements";
        co_return std::nullopt;
    }
    // Filled in before the load, so that an outcome without an advert still names its placement.
    result.StatsPlacementName = placement->GetStatsPlacementName();
    if (ready) co_return ready;

    const std::string& unit = placement->PlacementName;
    switch (co_await units.LoadAndWait(unit)) {
        using enum VideoUnits::LoadOutcome;
        case Loaded: co_return placement;
        case Cancelled:
            log.Error("Task cancelled loading ad for ", unit);
            result.ErrorMessage = isRewarded ? "cancelled_loading_rv" : "cancelled_loading_interstitial";
            break;
        case Failed:
            log.Error("Failed loading ad for ", unit);
            result.ErrorMessage = isRewarded ? "failed_to_load_ad" : "ad_failed_to_start";
            result.DidTimeOut = isRewarded;
            break;
        case TimedOut:
            log.Error("Timed out while loading ad for ", unit);
            result.ErrorMessage = isRewarded ? "timed_out" : "timed_out_loading_interstitial";
            result.DidTimeOut = true;
            break;
    }
    co_return std::nullopt;
}

QCoro::Task<> VideoAds::Show(AdKind kind, AdViewInfo view, VideoAdDisplayResult& result) {
    // This copy shares its End with the one in the map, so the wait below still works after an
    // event has taken the map's entry out.
    const View viewed{view.AdUnitId, {}};
    viewed_[kind] = viewed;  // first, as some networks fail from within the call
    try {
        AdMediation::Current().Show(kind, view.AdUnitId);
    } catch (...) {
        viewed_.erase(kind);  // nothing was shown
        throw;
    }
    reports_.AddToViewInfoMap(view);
    const std::optional<AdTaskResult> end = co_await viewed.End.Task();
    if (end) {
        result.ShownSuccessfully = end->DidShow;
        result.AdInfo = end->AdInfo;
        result.ErrorInfo = end->ErrorInfo;
        // The view's info stays registered on success, while the failures below take it out again.
        if (end->DidShow) co_return;
        log.Error("Failed displaying ad for ", view.AdUnitId);
        result.ErrorMessage = "failed_to_display";
    } else {
        log.Error("Task cancelled displaying ad for ", view.AdUnitId);
        result.ErrorMessage =
            kind == AdKind::Rewarded ? "cancelled_displaying_rv" : "cancelled_displaying_interstitial";
    }
    reports_.RemoveFromViewInfoMap(view);
}

QCoro::Task<> VideoAds::AwaitReward(AdViewInfo view, VideoAdDisplayResult& result) {
    // A reward that has already come ends the wait at once. Otherwise the video has closed without
    // one, and a late reward event gets this long to arrive.
    SetResultAfter(RewardPatience, grant_, Grant::TimedOut);
    switch (co_await grant_.Task()) {
        case Grant::Received:
            // Overrules what Show wrote: a video cancelled on screen after its reward has
            // ShownSuccessfully false and "cancelled_displaying_rv" at this point.
            result.ShownSuccessfully = result.FinishedSuccessfully = result.ShouldReward = true;
            result.ErrorMessage.clear();
            co_return;
        case Grant::Cancelled:
            log.Error("Task cancelled granting ad for ", view.AdUnitId);
            result.ErrorMessage = "cancelled_granting_rv";
            break;
        case Grant::TimedOut:
            log.Error("Failed to complete ad - likely user closed out");
            result.ErrorMessage = "closed";
            break;
    }
    reports_.RemoveFromViewInfoMap(view);
}

}
