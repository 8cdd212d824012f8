/*
 * Loads and picks units for one kind of full-screen advert, rewarded or interstitial, with the
 * differences between the two held in a Format. Loading goes through Load, and the mediation
 * answers in OnLoaded or OnLoadFailed, which keep the statistics, end any wait for the unit and
 * schedule retries. LoadAndWait registers its wait by unit id, so that id must be the one the
 * events carry. The choosing methods ask the mediation what is ready and may rank units by what
 * their last load promised to pay.
 */
#include "ads/mediation/video_units.h"

#include <algorithm>

#include "ads/mediation/ad_reports.h"
#include "ads/mediation/ad_rules.h"
#include "ads/mediation/header_bids.h"
#include "commands/ads/ad_tracking_commands.h"
#include "content/configuration/remote_configuration_manager.h"
#include "content/experiments/experiment_names.h"
#include "player/rules/spending.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/patience.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const Logger log("Zedoza.Game.AdMediationManager");

// For the linear retry: the same pause each time, for up to six failures in a row.
constexpr auto LinearBackoffRetryRate = 30s;
constexpr int LinearRetryMax = 6;

// What differs between the kinds, so that most code below needs no branch. A high CPM unit is
// counted under both sets of counts.
struct VideoUnits::Format {
    struct Counts {
        StatsAction started, succeeded, failed;
    };

    std::string_view defaultName, highCpmName;
    std::chrono::milliseconds loadPatience;
    const char* retryMaxKey;
    const char* cpmCategory;
    Counts any, highCpm;
    const char *word, *title, *noun;  // for the log
};

const VideoUnits::Format& VideoUnits::FormatOf(AdKind kind) {
    using enum StatsAction;
    // Static, because each VideoUnits keeps a reference to its format.
    static constexpr Format Rewarded{
        AdPlacementRewardedVideo,
        AdPlacementHighCPMRewardedVideo,
        15s,
        "RVRetryMax",
        "rv",
        {rewarded_load_started, rewarded_load_succeeded, rewarded_load_failed},
        {rewarded_load_started_highcpm, rewarded_load_succeeded_highcpm, rewarded_load_failed_highcpm},
        "rewarded",
        "Rewarded",
        "rewarded video"};
    static constexpr Format Interstitial{
        AdPlacementOtherInterstitial,
        AdPlacementHighCPMInterstitial,
        10s,
        "ITTRetryMax",
        "itt",
        {interstitial_load_started, interstitial_load_succeeded, interstitial_load_failed},
        {interstitial_load_started_highcpm, interstitial_load_succeeded_highcpm,
         interstitial_load_failed_highcpm},
        "interstitial",
        "Interstitial",
        "interstitial"};
    return kind == AdKind::Rewarded ? Rewarded : Interstitial;
}

static bool IsNoFillError(std::int32_t code) { return code == AdErrorInfo::NoFill || code == -5001; }

// Sent for high CPM interstitials: true when one loads, false when there was no fill. Other errors
// send nothing, as they do not speak of the fill.
static void LogIttFeedback(bool isSuccess) {
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(LogIttQualityCommand::Create(isSuccess)));
}

VideoUnits::VideoUnits(AdKind kind, PlatformAdSettings& settings, HeaderBids& bids)
    : kind_(kind), format_(FormatOf(kind)), settings_(settings), bids_(bids) {}

void VideoUnits::Stop() {
    // Set before the waits end, so that nothing they wake can load again. A retry still in its
    // delay also stops at this flag, in Load.
    isStopped_ = true;
    GiveUp();
}

void VideoUnits::GiveUp() {
    // The map is emptied first, as a woken caller may register a new wait. The loads themselves go
    // on, and their events then find nobody waiting.
    for (const auto& [adUnitId, wait] : std::exchange(waits_, {})) wait.SetResult(LoadOutcome::Cancelled);
}

// --- Loading

void VideoUnits::LoadDefault() { LoadFirstEnabled(format_.defaultName, ""); }
void VideoUnits::LoadHighCPM() { LoadFirstEnabled(format_.highCpmName, "highcpm "); }

void VideoUnits::LoadFirstEnabled(std::string_view friendlyName, std::string_view adjective) {
    const Placement placement = settings_.GetFirstEnabledMappedPlacement(friendlyName);
    if (!placement)
        log.Error("failed to find enabled ", adjective, format_.word, " placement for ", friendlyName);
    // Without a placement Load gets an empty id, logs that too and asks for nothing.
    Load(placement ? placement->PlacementName : "");
}

// Retries come through here as well, so they get the override, the counts and a bid request like a
// first load.
void VideoUnits::Load(std::string adUnitId) {
    if (isStopped_) return;
    if (adUnitId.empty()) return log.Error("Can't load ", format_.noun, " without ad unit id: ");
    adUnitId = settings_.ApplyOverride(adUnitId);
    Stats::Count(format_.any.started, StatsProp::ad_id, adUnitId);
    if (settings_.IsAdUnitHighcpm(adUnitId))
        Stats::Count(format_.highCpm.started, StatsProp::ad_id, adUnitId);
    TaskExtensions::WrapErrors(bids_.RequestVideoBid(kind_, adUnitId));
    AdMediation::Current().Load(kind_, adUnitId);
}

QCoro::Task<VideoUnits::LoadOutcome> VideoUnits::LoadAndWait(std::string adUnitId) {
    const CompletionSource<LoadOutcome> wait;
    // Registered before the load, in case the answer comes from within the call. It replaces an
    // older wait for the same unit, which then ends by its own timer.
    waits_.insert_or_assign(adUnitId, wait);
    Load(adUnitId);
    // Also ends the wait if Load returned early and no event will come.
    SetResultAfter(format_.loadPatience, wait, LoadOutcome::TimedOut);
    return wait.Task();
}

void VideoUnits::EndWait(const std::string& adUnitId, LoadOutcome outcome) {
    if (const auto wait = waits_.extract(adUnitId)) wait.mapped().SetResult(outcome);
}

void VideoUnits::OnLoaded(const AdEvent& event) {
    log.Info(format_.title, " ad ready ", event.AdUnitId);
    const bool isHighCpm = settings_.IsAdUnitHighcpm(event.AdUnitId);
    const bool isRewarded = kind_ == AdKind::Rewarded;
    StatsProps props = AdReports::GetLoadProperties(event);
    if (event.Info) {
        using enum StatsProp;
        // Revenue is for one view, so 0.012 is reported as 12 for a thousand.
        props[estimated_ecpm] = event.Info->Revenue * 1000;
        // Gives "rv_high" or "itt_default", for example, so averages are kept apart by kind and by
        // price class.
        const std::string category = Text(format_.cpmCategory, isHighCpm ? "_high" : "_default");
        for (const auto& [prop, samples] :
             {std::pair(average_1, 1), {average_3, 3}, {average_5, 5}, {average_10, 10}})
            props[prop] = GetAverageCPM(*GameState::Player, category, samples);
        // Kept without the factor of 1000, which does not matter for ranking as long as both kinds
        // store it alike. A new load of the unit replaces the old figure.
        loadedInventory_[event.AdUnitId] = {isRewarded, event.AdUnitId, event.Info->Revenue};
    }

    Stats::Count(format_.any.succeeded, props);
    if (isHighCpm) {
        Stats::Count(format_.highCpm.succeeded, props);
        if (!isRewarded) LogIttFeedback(true);
        TaskExtensions::WrapErrors(PlayerCommand::Enqueue(LogHighCPMCommand::Create(isRewarded)));
    }
    // The next failure starts again from the shortest delay.
    failuresInARow_[event.AdUnitId] = 0;
    // Comes last, so that whoever wakes finds the inventory and the failure count up to date.
    EndWait(event.AdUnitId, LoadOutcome::Loaded);
}

void VideoUnits::OnLoadFailed(const AdEvent& event) {
    AdReports::LogMaxError(Text("Failed to load ", format_.word, " ad"), event);
    const StatsProps props = AdReports::GetLoadProperties(event);
    Stats::Count(format_.any.failed, props);
    if (settings_.IsAdUnitHighcpm(event.AdUnitId)) {
        if (kind_ == AdKind::Interstitial && event.Error && IsNoFillError(event.Error->Code))
            LogIttFeedback(false);
        Stats::Count(format_.highCpm.failed, props);
    }
    // The waiting caller hears of the failure at once and does not sit through the retries, which
    // go on without it.
    EndWait(event.AdUnitId, LoadOutcome::Failed);
    if (const auto delay = GetRetryDelay(++failuresInARow_[event.AdUnitId]))
        TaskExtensions::WrapErrors(RetryLoad(event.AdUnitId, *delay));
}

// None means no further retry. The linear way gives 30 seconds for failures 1 to 6 and stops at
// the seventh. Otherwise the delay doubles, 2, 4, 8 seconds and so on up to 64, until the
// configured limit is passed. With the default limit of 1 there is a single retry, after 2
// seconds.
std::optional<std::chrono::seconds> VideoUnits::GetRetryDelay(int failures) const {
    if (PlayerVariant(ExperimentNames::AdLinearRetry) >= 1)
        return failures > LinearRetryMax ? std::nullopt : std::optional(LinearBackoffRetryRate);
    if (failures > ServiceLocator::RemoteConfiguration->GetInt(format_.retryMaxKey, 1)) return {};
    return std::chrono::seconds(1 << std::min(6, failures));
}

// Takes the id by value, since the event it came from is gone when the delay ends.
QCoro::Task<> VideoUnits::RetryLoad(std::string adUnitId, std::chrono::seconds delay) {
    co_await Delay(delay);
    Load(adUnitId);
}

// --- Choosing

// Under the unit that is really requested, so that whoever waits for it hears of it.
VideoUnits::Placement VideoUnits::GetDefault() const {
    Placement placement = settings_.GetFirstEnabledMappedPlacement(format_.defaultName);
    if (placement) placement->PlacementName = settings_.ApplyOverride(placement->PlacementName);
    return placement;
}

// What is loaded may be shown, even if its placement has been switched off since.
PlatformAdSettings::PlacementList VideoUnits::GetReadyAmong(
    std::initializer_list<std::string_view> friendlyNames) const {
    PlatformAdSettings::PlacementList ready;
    // The order of the names is kept, so callers that list high CPM first find such a unit at the
    // front.
    for (const std::string_view name : friendlyNames)
        for (const AdPlacementSettings& placement : settings_.GetMappedPlacements(name, false))
            if (AdMediation::Current().IsReady(kind_, placement.PlacementName)) ready.push_back(placement);
    return ready;
}

VideoUnits::Placement VideoUnits::GetHighCPMReady() const {
    const auto ready = GetReadyAmong({format_.highCpmName});
    return ready.empty() ? Placement() : ready.front();
}

VideoUnits::Placement VideoUnits::GetIfReady(const std::string& adUnitId) const {
    const auto ready = GetReadyAmong({format_.highCpmName, format_.defaultName});
    const auto found = std::ranges::find(ready, adUnitId, &AdPlacementSettings::PlacementName);
    return found == ready.end() ? Placement() : *found;
}

VideoUnits::Placement VideoUnits::GetReady() const {
    const auto ready = GetReadyAmong({format_.highCpmName, format_.defaultName});
    if (ready.empty()) return {};
    const auto best = GetBestInventory();
    if (!best || PlayerVariant(ExperimentNames::OptimizeVideoAdsCPM) <= 0) return ready.front();
    // The best payer may no longer be ready, and then the first ready unit is taken.
    return GetIfReady(best->AdUnitId).value_or(ready.front());
}

// Entries stay after their advert has been shown, so the result says what paid best when loaded.
// Check it with GetIfReady before showing it.
std::optional<AvailableVideoInventory> VideoUnits::GetBestInventory() const {
    if (loadedInventory_.empty()) return {};
    return std::ranges::max_element(loadedInventory_, {}, [](const auto& unit) { return unit.second.CPM; })
        ->second;
}

}
