/*
 * Turns what the mediation reports about an advert into statistics, revenue events and the
 * player's own CPM history. FormatOf holds the names and actions for each AdKind. A rewarded or
 * interstitial showing waits in unpaidViews_ under its unit until OnRevenuePaid takes the oldest
 * or RemoveFromViewInfoMap withdraws it, so a showing must be added before its revenue arrives.
 * Clicks take another path: they read LastViewId, and the statistic counts a view id once.
 */
#include "ads/mediation/ad_reports.h"

#include <algorithm>

#include "ads/mediation/ad_settings.h"
#include "ads/mediation/conversion_events.h"
#include "analytics/adjust_manager.h"
#include "analytics/analytics_manager.h"
#include "commands/ads/ad_tracking_commands.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

const Logger log("Zedoza.Game.AdMediationManager");

constexpr const char* AdPlatformAppLovin = "appLovinMax";
constexpr const char* Currency = "USD";

// How the statistics know a kind of advert.
struct Format {
    const char* source;
    std::string_view clickFormat;  // empty: the ad network doesn't hear of clicks
    std::string_view cpmCategory;  // empty: the player keeps no history of it
    StatsAction paid;
    std::optional<StatsAction> paidHighCpm;
    StatsAction clicked;
};

// The table is built on the first call and kept, so the returned reference stays valid. A new
// AdKind needs a row here, because at() throws std::out_of_range for a kind that has none.
const Format& FormatOf(AdKind kind) {
    using enum StatsAction;
    using namespace ProviderConstants;
    static const std::map<AdKind, Format> formats{
        {AdKind::Interstitial,
         {AD_IMPRESSION_SOURCE_INTERSTITIAL, "interstitial", "itt", interstitial_impression_ecpm,
          interstitial_impression_ecpm_highcpm, interstitial_clicked}},
        {AdKind::Rewarded,
         {AD_IMPRESSION_SOURCE_REWARDED, "rewarded", "rv", rewarded_impression_ecpm,
          rewarded_impression_ecpm_highcpm, rewarded_clicked}},
        {AdKind::Banner,
         {AD_IMPRESSION_SOURCE_BANNER, "banner", "banner", banner_impression_ecpm, {}, banner_clicked}},
        {AdKind::MRec, {AD_IMPRESSION_SOURCE_MREC, "mrec", "", mrec_impression_ecpm, {}, mrec_clicked}},
        {AdKind::AppOpen,
         {AD_IMPRESSION_SOURCE_APP_OPEN, "", "", app_open_ad_impression_ecpm, {}, app_open_ad_clicked}},
    };
    return formats.at(kind);
}

std::string Describe(const std::vector<AdViewInfo>& views) {
    std::string text;
    for (const AdViewInfo& view : views)
        text += Text("{AdUnitId: ", view.AdUnitId, " Trigger: ", view.Trigger, " ViewId: ", view.ViewId, "}");
    return text;
}

void AddBannerProperties(StatsProps& props, const std::string& adUnitId) {
    const QSizeF banner = AdMediation::Current().GetBannerLayout(adUnitId);
    const QSize screen = AdMediation::Current().ScreenSize();
    // A size without width or height gives 0 instead of a division by zero; a banner of 320 by 50
    // gives 6.4.
    const auto ratio = [](QSizeF size) {
        return static_cast<float>(size.isEmpty() ? 0 : size.width() / size.height());
    };
    props[StatsProp::banner_width] = static_cast<float>(banner.width());
    props[StatsProp::banner_height] = static_cast<float>(banner.height());
    props[StatsProp::banner_aspect_ratio] = ratio(banner);
    props[StatsProp::screen_width] = screen.width();
    props[StatsProp::screen_height] = screen.height();
    props[StatsProp::screen_aspect_ratio] = ratio(screen);
}

}

// Erases the entries that are equal in all three fields. The unit's key stays after its last
// showing has gone, so the first complaint means that the unit has had neither a showing nor a
// full-screen payment so far, and the second that nothing is waiting for it now.
void AdReports::RemoveFromViewInfoMap(const AdViewInfo& view) {
    const auto complain = [&view](std::string_view what, std::string_view rest = "") {
        log.Error("Attempted to remove from adViewInfo map ", what, ", adUnitId: ", view.AdUnitId,
                  " trigger: ", view.Trigger, " viewId: ", view.ViewId, rest);
    };
    const auto views = unpaidViews_.find(view.AdUnitId);
    if (views == unpaidViews_.end()) complain("for an ad unit that isn't there");
    else if (views->second.empty()) complain("from an empty trigger map");
    else if (std::erase(views->second, view) == 0)
        complain("an adViewInfo that is missing", " adViewInfos: " + Describe(views->second));
}

StatsProps AdReports::GetStatsProperties(const std::string& adUnitId, const AdInfo& info) const {
    StatsProps props{{StatsProp::ad_platform, AdPlatformAppLovin},
                     {StatsProp::ad_source, info.NetworkName},
                     {StatsProp::ad_unit_name, adUnitId},
                     {StatsProp::ad_creative, info.CreativeId}};
    if (const auto name = settings_.GetStatsPlacementNameFromAdUnitId(adUnitId))
        props[StatsProp::waterfall] = *name;
    return props;
}

void AdReports::AddWaterfallProperties(StatsProps& props, const AdInfo& info) {
    if (info.Waterfall) {
        props[StatsProp::applovin_waterfall_name] = info.Waterfall->Name;
        props[StatsProp::applovin_test_name] = info.Waterfall->TestName;
        // The cast comes before the division, so fractions of a second survive: 1500 ms becomes
        // 1.5.
        props[StatsProp::applovin_latency] = static_cast<float>(info.Waterfall->LatencyMillis) / 1000;
    }
    props[StatsProp::applovin_dsp_name] = info.DspName;
}

void AdReports::AddViewProperties(StatsProps& props, const AdEvent& event) {
    // Leaves an empty list behind for a unit that had none. The caller carries on after the error,
    // so any revenue is still counted, but without trigger and ad_id.
    std::vector<AdViewInfo>& views = unpaidViews_[event.AdUnitId];
    if (views.empty())
        return log.Error("Failed to get mapped AdViewInfo for ecpm stat for adUnitId: ", event.AdUnitId,
                         " source: ", FormatOf(event.Kind).source);
    // Matching goes by arrival order alone: with views A and then B waiting for one unit, the
    // first payment is credited to A and the second to B. Both fields must be copied before the
    // erase, which shifts the list.
    props[StatsProp::trigger] = views.front().Trigger;
    props[StatsProp::ad_id] = views.front().ViewId;
    views.erase(views.begin());
}

void AdReports::OnRevenuePaid(const AdEvent& event) {
    // Sent before the revenue is looked at, so a rewarded advert that paid nothing counts here
    // too.
    if (event.Kind == AdKind::Rewarded && ServiceLocator::Adjust)
        ServiceLocator::Adjust->LogEvent(AdjustEvent::rewarded_ad);
    StatsProps props;  // the showing is settled, also by an advert that pays nothing
    if (event.Kind == AdKind::Rewarded || event.Kind == AdKind::Interstitial) AddViewProperties(props, event);
    // The rest relies on this check: Info is dereferenced, and SendAverageCPMsToAnalytics uses
    // Analytics without looking again.
    if (!event.Info || event.Info->Revenue <= 0 || !ServiceLocator::Analytics) return;
    const AdInfo& info = *event.Info;
    const char* source = FormatOf(event.Kind).source;

    ConversionEvents::TrackAdView(source);
    ServiceLocator::Analytics->LogAdImpression(
        {source, event.AdUnitId, info.NetworkName, AdMediation::Current().CountryCode(),
         info.NetworkPlacement, info.Placement, info.CreativeId, info.Revenue, "deprecated", Currency});
    for (const auto& [prop, value] : GetStatsProperties(event.AdUnitId, info)) props[prop] = value;
    props[StatsProp::ad_format] = source;
    props[StatsProp::currency] = Currency;
    props[StatsProp::value] = info.Revenue;
    props[StatsProp::estimated_ecpm] = info.Revenue * 1000;
    if (event.Kind == AdKind::Banner) AddBannerProperties(props, event.AdUnitId);
    if (!settings_.IronSrcAppKey.empty()) props[StatsProp::iron_src_key] = settings_.IronSrcAppKey;
    AddWaterfallProperties(props, info);

    CountRevenue(event, props, static_cast<float>(info.Revenue * 1000));
    TrackAdsRevenue(*GameState::Player, info.Revenue, Currency);
    SendAverageCPMsToAnalytics();
}

void AdReports::CountRevenue(const AdEvent& event, const StatsProps& props, float observedCpm) const {
    const Format& format = FormatOf(event.Kind);
    // High CPM needs both a kind with a paidHighCpm action, which banners, MRecs and app-open
    // adverts lack, and a unit whose stats name is "highcpm". Such an impression is counted under
    // paid and again under paidHighCpm, so the two totals overlap and must not be added up.
    const bool isHighCpm = format.paidHighCpm && settings_.IsAdUnitHighcpm(event.AdUnitId);
    Stats::Count(format.paid, props);
    if (isHighCpm) Stats::Count(*format.paidHighCpm, props);
    if (!format.cpmCategory.empty())
        LogAdRevenueCommand::Record(std::string(format.cpmCategory), observedCpm, isHighCpm);
}

void AdReports::SendAverageCPMsToAnalytics() {
    const Player& player = *GameState::Player;
    // A category "rv" in the history sets the player property "avg_rv".
    for (const std::string& category : SortedKeys(player.Record().ad_revenue_records()))
        ServiceLocator::Analytics->SetPlayerProperty("avg_" + category, GetAverageCPM(player, category, 5));
}

void AdReports::OnClicked(const AdEvent& event) {
    const Format& format = FormatOf(event.Kind);
    // Conversion tracking hears of each click on a kind that has a clickFormat, while the
    // statistic below is limited to one per view id.
    if (!format.clickFormat.empty()) ConversionEvents::TrackAdClicked(std::string(format.clickFormat));
    const std::string& viewId = LastViewId[event.Kind];
    // The insertion fails for an id that is already in the set, so a second click on the same view
    // stops here.
    if (!clickedViewIds_.insert(viewId).second) return;
    // A click without Info still counts, with the fields of a default AdInfo.
    StatsProps props = GetStatsProperties(event.AdUnitId, event.Info.value_or(AdInfo{}));
    props[StatsProp::ad_id] = viewId;
    Stats::Count(format.clicked, std::move(props));
}

void AdReports::LogMaxError(std::string_view description, const AdEvent& event) {
    const AdErrorInfo error = event.Error.value_or(AdErrorInfo{});
    log.Error(description, " adUnitId: ", event.AdUnitId, " errorCode: ", error.Code,
              " errorInfo: ", error.Message, " adLoadFailureInfo ", error.AdLoadFailureInfo);
}

StatsProps AdReports::GetLoadProperties(const AdEvent& event) {
    // Here ad_id holds the ad unit's id, whereas in the paid and clicked statistics it holds a
    // view id, so the two can't be joined on it.
    StatsProps props{{StatsProp::ad_id, event.AdUnitId}};
    if (event.Info) {
        props[StatsProp::ad_source] = event.Info->NetworkName;
        props[StatsProp::ad_unit_name] = event.Info->AdUnitId;
    }
    if (event.Error) {
        props[StatsProp::error] = event.Error->Code;
        props[StatsProp::message] = event.Error->Message;
        props[StatsProp::error_details] = event.Error->AdLoadFailureInfo;
        props[StatsProp::ad_mediated_error] = event.Error->MediatedNetworkErrorMessage;
        props[StatsProp::ad_mediated_error_code] = event.Error->MediatedNetworkErrorCode;
    }
    return props;
}

}
