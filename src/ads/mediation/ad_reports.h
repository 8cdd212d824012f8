#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "platform/ads/ad_mediation.h"
#include "runtime/logging/stats.h"

namespace Zedoza::Game {

struct PlatformAdSettings;

// One showing of a full-screen advert.
struct AdViewInfo {
    std::string AdUnitId;
    std::string Trigger;  // what asked for it
    std::string ViewId;

    bool operator==(const AdViewInfo&) const = default;
};

// Turns what adverts pay, and the clicks on them, into statistics and the player's own history.
class AdReports {
public:
    explicit AdReports(const PlatformAdSettings& settings) : settings_(settings) {}

    // Revenue names its unit only, so each unit's showings wait here for theirs, the oldest first.
    void AddToViewInfoMap(const AdViewInfo& view) { unpaidViews_[view.AdUnitId].push_back(view); }
    void RemoveFromViewInfoMap(const AdViewInfo& view);

    std::map<AdKind, std::string> LastViewId;  // a click is reported against it

    void OnRevenuePaid(const AdEvent& event);
    void OnClicked(const AdEvent& event);

    static void LogMaxError(std::string_view description, const AdEvent& event);
    static StatsProps GetLoadProperties(const AdEvent& event);  // of a load's end, good or bad
    static void AddWaterfallProperties(StatsProps& props, const AdInfo& info);

private:
    StatsProps GetStatsProperties(const std::string& adUnitId, const AdInfo& info) const;
    void AddViewProperties(StatsProps& props, const AdEvent& event);
    void CountRevenue(const AdEvent& event, const StatsProps& props, float observedCpm) const;
    static void SendAverageCPMsToAnalytics();

    const PlatformAdSettings& settings_;
    std::map<std::string, std::vector<AdViewInfo>> unpaidViews_;  // by unit
    std::set<std::string> clickedViewIds_;
};

}
