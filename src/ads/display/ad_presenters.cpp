/*
 * Runs full-screen adverts for the features, real ones through Present and simulated ones through
 * a dialog. A count of living AdvertSilence objects and the simulation flag together tell whether
 * an advert is shown, and both Spawn methods refuse while one is. Present puts a Curtain of
 * silence, pause and loading screen over the game, and that may outlive the answer. A caller that
 * needs the screen back therefore awaits Closed after granting the reward.
 */
#include "ads/display/ad_presenters.h"

#include <QScopedValueRollback>

#include "ads/consent/compliance_manager.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "commands/ads/ad_tracking_commands.h"
#include "commands/session/flag_commands.h"
#include "common/guid.h"
#include "player/player.h"
#include "player/saved_names.h"
#include "presentation/sound_manager.h"
#include "runtime/configuration/environment.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/dialogs/confirm_dialog.h"
#include "ui/screen_guards.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using TaskExtensions::WrapErrors;

namespace {

const Logger log("Zedoza.Game.AdPresenters");

// Kept apart from the count below: a simulation neither mutes the game nor makes IsVideoAdRunning
// true, yet must block a second advert.
bool isSimulating = false;
// A count and not a flag, since silences can overlap: with two alive, the end of one still leaves
// an advert running.
int silences = 0;

bool IsAdvertShown() { return isSimulating || IsVideoAdRunning(); }

VideoAdDisplayResult Failure(std::string viewId, std::string outcome) {
    VideoAdDisplayResult result;
    result.ViewId = std::move(viewId);
    result.ErrorMessage = std::move(outcome);
    return result;
}

QCoro::Task<bool> Simulate(std::string header, std::string reason, std::string confirm, std::string cancel) {
    // Resets the flag when the coroutine ends, by an exception too; a flag left set would refuse
    // every later advert.
    const QScopedValueRollback busy(isSimulating, true);
    co_return co_await ConfirmDialog::Display(ConfirmDisposition::Neutral, header, reason, confirm, cancel,
                                              true);
}

// Lies between an advert and the game.
struct Curtain {
    // Declared before the cover, so it is destroyed after it: the loading screen is released
    // first, then sound and battle return.
    const AdvertSilence silence;
    // Out of reach under an advert, and the way out of one that never comes or never tells of its end.
    const ShownLoadingScreen cover{{}, {}, [] { ServiceLocator::Ads->Videos.GiveUp(); }};
};

// The unnamed parameter is what matters: it owns the curtain for as long as this coroutine waits,
// and lets it go once the advert has left the screen.
QCoro::Task<> RaiseAfterAdvert(std::unique_ptr<Curtain>) {
    while (ServiceLocator::Ads->Videos.IsOnScreen()) co_await NextFrame();
}

// Whatever happens to the advert, the game is given back and the caller is answered.
QCoro::Task<VideoAdDisplayResult> Present(AdKind kind, std::string viewId, std::string trigger) {
    // On the heap, so that it can be handed on if the advert outlasts the answer. Created before
    // the request, so IsVideoAdRunning is true from then on.
    auto curtain = std::make_unique<Curtain>();
    GameState::IsBeginningAd = true;

    // Stands if the display throws, so the caller gets an answer with an error message instead of
    // the exception.
    VideoAdDisplayResult result = Failure(viewId, "display_error");
    try {
        VideoAds& videos = ServiceLocator::Ads->Videos;
        // The two calls take the same strings in opposite order; the compiler wouldn't notice a
        // swap.
        if (kind == AdKind::Rewarded) result = co_await videos.DisplayRewardedVideo(trigger, viewId);
        else result = co_await videos.DisplayVideoInterstitial(viewId, trigger);
    } catch (const std::exception& error) {
        log.Error("Failed to display an ad: ", error.what());
    }
    // The answer may come while the advert is still visible. Then the curtain goes to a task
    // nobody awaits, so that the reward needn't wait; otherwise it falls when this coroutine ends,
    // one frame later.
    if (ServiceLocator::Ads->Videos.IsOnScreen()) WrapErrors(RaiseAfterAdvert(std::move(curtain)));
    else co_await NextFrame();  // out of the mediation's call
    co_return result;
}

// The first match wins, so the order counts: an advert that was shown and then timed out is traced
// as "Timed out". A result with none of these set leaves no trace here.
void TraceRewardedEnd(const VideoAdDisplayResult& result) {
    const std::string unsuccessfully = "Finished Rewarded Ad Unsuccessfully - ";
    if (result.ShouldReward) Trace::Log("Finished Rewarded Ad Successfully");
    else if (result.DidTimeOut) Trace::Log(unsuccessfully + "Timed out");
    else if (result.ShownSuccessfully) Trace::Log(unsuccessfully + "But ad was shown");
    else if (result.FinishedSuccessfully) Trace::Log(unsuccessfully + "But ad finished successfully");
}

QCoro::Task<VideoAdDisplayResult> SimulateRewardedVideo(std::string reason, std::string viewId) {
    Trace::LogOnce("Showed Simulated Rewarded " + reason);
    // Counted before the dialog is answered, so a cancelled simulation adds to the watched videos
    // too.
    WrapErrors(PlayerCommand::Enqueue(
        SetFlagCommand::CreateIncrement(*GameState::Player, std::string(SavedFlags::VideosWatched), 1)));
    VideoAdDisplayResult result;
    result.ViewId = viewId;
    // Set whatever the button: "Cancel" withholds only the reward, and Spawn still counts an
    // impression.
    result.FinishedSuccessfully = true;
    result.ShouldReward = co_await Simulate("Simulated Reward Video", reason, "Claim Reward", "Cancel");
    co_return result;
}

const char* WhyThereIsNoVideo() {
    if (ComplianceManager::HasRefusedAds()) return "rv_needs_consent_body";
    // The flag is written when the mediation is started or refused in AdMediationManager::Init. If
    // it is still set although requests are now allowed, consent came after that, and only the
    // next start will load videos.
    const bool isNewlyAllowed = GameState::Player->CheckFlag(SavedFlags::RefusesAdverts) &&
                                ConsentPlatform::Current().CanRequestAds();
    return isNewlyAllowed ? "rv_after_restart_body" : "rv_not_available_body";
}

QCoro::Task<bool> DisplayNoVideoAlert(bool isSystemDialog) {
    return AlertDialog::Display(Loc::alize("rv_not_available_header"), Loc::alize(WhyThereIsNoVideo()), {},
                                isSystemDialog);
}

}

// Each Mute here is matched by one Unmute in the destructor, so overlapping silences stay
// balanced.
AdvertSilence::AdvertSilence() {
    ++silences;
    ServiceLocator::Sound->Mute();
}

AdvertSilence::~AdvertSilence() {
    --silences;
    ServiceLocator::Sound->Unmute();
}

bool IsVideoAdRunning() { return silences > 0; }

bool IsPlayerOccupied() {
    return IsAdvertShown() || ServiceLocator::UI->IsDialogOpen() || UXScriptManager::IsScriptRunning();
}

// Call it once the advert has been answered. A finished advert gets no error properties; one that
// was shown but not finished gets "failed_to_finish", one never shown "failed_to_start".
void AddOutcomeProperties(StatsProps& props, const VideoAdDisplayResult& result) {
    props[StatsProp::ad_id] = result.ViewId;
    props[StatsProp::waterfall] = result.StatsPlacementName;
    if (result.AdInfo) {
        props[StatsProp::ad_source] = result.AdInfo->NetworkName;
        props[StatsProp::ad_unit_name] = result.AdInfo->AdUnitId;
        AdReports::AddWaterfallProperties(props, *result.AdInfo);
    }
    if (result.FinishedSuccessfully) return;
    props[StatsProp::error] = result.ShownSuccessfully ? "failed_to_finish" : "failed_to_start";
    props[StatsProp::message] = result.ErrorMessage;
    // The mediation's details exist only for some failures; a refusal such as "already_showing"
    // has just its message.
    if (!result.ErrorInfo) return;
    props[StatsProp::applovin_error] = result.ErrorInfo->Code;
    props[StatsProp::applovin_message] = result.ErrorInfo->Message;
    props[StatsProp::applovin_error_details] = result.ErrorInfo->AdLoadFailureInfo;
}

QCoro::Task<VideoAdDisplayResult> SpawnRewardedVideo::Spawn(AdTuningComponent::AdPromptResult prompt,
                                                            std::string source, std::string rewardedCurrency,
                                                            std::int32_t rewardedAmount) {
    const std::string viewId = NewGuid();
    // Before any statistic, so a refused second request doesn't count as an attempt.
    if (IsAdvertShown()) co_return Failure(viewId, "already_showing");
    Trace::LogOnce("Displayed Rewarded Video");
    StatsProps props{{StatsProp::placement, source},
                     {StatsProp::ad_id, viewId},
                     {StatsProp::prompt_reason, prompt.reason}};
    if (!rewardedCurrency.empty()) props[StatsProp::reward_type] = rewardedCurrency;
    // -1 means that no amount was given; 0 would be reported.
    if (rewardedAmount != -1) props[StatsProp::reward_count] = rewardedAmount;
    Stats::Count(StatsAction::rewarded_attempt_to_show, props);
    // Not awaited: the advert doesn't wait for the command.
    WrapErrors(PlayerCommand::Enqueue(LogRewardedVideoSeenCommand::Create(source)));

    VideoAdDisplayResult result;
    if (Environment::Current->DoSimulatedAds()) {
        result = co_await SimulateRewardedVideo(prompt.reason, viewId);
    } else {
        result = co_await Present(AdKind::Rewarded, viewId, source);
        TraceRewardedEnd(result);
        // Not awaited either, so the caller has its result while the alert is still open.
        if (!result.ShownSuccessfully) WrapErrors(DisplayNoVideoAlert(true));
    }

    AddOutcomeProperties(props, result);
    if (result.FinishedSuccessfully) {
        props[StatsProp::faux_itt_rv] = result.IsRvFauxItt && !result.IsRvFauxIttHighCPM;
        props[StatsProp::faux_itt_hcpm_rv] = result.IsRvFauxIttHighCPM;
    }
    // Closes the attempt counted above with either an impression or a failure, using the same
    // properties plus the outcome.
    Stats::Count(
        result.FinishedSuccessfully ? StatsAction::rewarded_impression : StatsAction::rewarded_failed, props);
    co_return result;
}

// Waits for the last silence to end, which includes a curtain left with RaiseAfterAdvert. After a
// simulation it returns at once.
QCoro::Task<> SpawnRewardedVideo::Closed() {
    while (IsVideoAdRunning()) co_await NextFrame();
}

bool SpawnRewardedVideo::IsAvailable() {
    return ServiceLocator::Ads && ServiceLocator::Ads->IsRewardedVideoAvailable();
}

QCoro::Task<> SpawnRewardedVideo::DisplayUnavailable() { co_await DisplayNoVideoAlert(false); }

// A video that was never shown is left out because Spawn has already raised an alert for it.
// Simulated videos always count as finished and so stay silent too.
QCoro::Task<> SpawnRewardedVideo::TellIfCutShort(VideoAdDisplayResult video) {
    if (video.ShownSuccessfully && !video.FinishedSuccessfully)
        co_await AlertDialog::Display(Loc::alize("ad_failed_title"), Loc::alize("ad_failed_body"), {}, true);
}

// Unlike the rewarded kind, it raises no alert on failure, as the player didn't ask for the
// advert. The caller has to look at the result.
QCoro::Task<VideoAdDisplayResult> SpawnInterstitial::Spawn(AdTuningComponent::AdPromptResult prompt,
                                                           std::string uniqueId, std::string trigger) {
    if (IsAdvertShown()) co_return Failure(uniqueId, "already_showing");
    Trace::LogOnce("Displayed Interstitial Ad");
    VideoAdDisplayResult result;
    if (Environment::Current->DoSimulatedAds()) {
        Trace::LogOnce("Showed Simulated Ad " + prompt.reason);
        // The buttons choose the outcome, so that a failure can be tried out: "Error" comes back
        // as "simulated_failure".
        result.FinishedSuccessfully =
            co_await Simulate("Simulated Interstitial", prompt.reason, "Success", "Error");
        result.StatsPlacementName = "simulated_interstitial";
        if (!result.FinishedSuccessfully) result.ErrorMessage = "simulated_failure";
    } else {
        result = co_await Present(AdKind::Interstitial, uniqueId, trigger);
        Trace::Log(result.FinishedSuccessfully ? "Finished Ad Successfully" : "Finished Ad Unsuccessfully");
    }
    co_return result;
}

}
