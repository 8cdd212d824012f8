/*
 * Defines what flows to an analytics receiver and the interface that takes it. Counts arrive as an
 * action's name with properties; installs, revenue, subscriptions and adverts have calls of their
 * own, some with a record such as AdImpression. The hooks other than Count have empty bodies, so a
 * receiver overrides just those it can use. Update, OnPause and OnResume let it follow the life of
 * the application.
 */
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "analytics/providers/analytics_samplers.h"
#include "common/files/json.h"
#include "platform/analytics/player_property_value.h"
#include "runtime/logging/stats.h"

namespace Zedoza::Game {

// What AdImpression::source may be.
namespace ProviderConstants {
// The source is a plain string, so the compiler doesn't check it against these names; compare the
// text, not the pointers.
inline constexpr const char* AD_IMPRESSION_SOURCE_INTERSTITIAL = "INTERSTITIAL";
inline constexpr const char* AD_IMPRESSION_SOURCE_REWARDED = "REWARDED";
inline constexpr const char* AD_IMPRESSION_SOURCE_BANNER = "BANNER";
inline constexpr const char* AD_IMPRESSION_SOURCE_MREC = "MREC";
inline constexpr const char* AD_IMPRESSION_SOURCE_APP_OPEN = "APP_OPEN";
}

struct AdImpression {
    std::string source, adUnitId, adNetworkName, country, adNetworkPlacement, placement, creativeIdentifier;
    double revenue = 0;  // in `currency`
    std::string segmentName, currency;
};

struct Attribution {
    std::string adgroup, adid, campaign, creative, network, clickLabel, trackerName, trackerToken;
};

using Treatments = std::vector<std::pair<std::string, std::int32_t>>;  // each with its experiment

// One receiver of what is counted. Each overrides what it has a use for.
class IAnalyticsProvider {
public:
    // Virtual, so that deleting a receiver through this interface also runs its own destructor.
    virtual ~IAnalyticsProvider() = default;

    virtual void Init() {}
    virtual void Count(const std::string& action, const StatsProps& props) = 0;
    virtual void SetPlayerProperty(const std::string& /*key*/, const PlayerPropertyValue& /*value*/) {}
    virtual void SetUserId(std::int64_t /*playerId*/) {}
    virtual void SetTokens(const std::string& /*userSession*/, const std::string& /*gameSession*/) {}
    virtual void SetAttribution(const Attribution&) {}
    // The sampler can be changed through this reference, so an override may pass its settings on
    // to it.
    virtual void LoadInstrumentationConfiguration(const Json& /*analyticsSection*/, IAnalyticsSampler&) {}

    virtual void LogInstall() {}
    virtual void LogDAU() {}
    // Treatments is a vector: it keeps the order in which it was filled and doesn't stop an
    // experiment from appearing twice.
    virtual void LogQuarvaneExperiments(const Treatments&) {}
    virtual void LogRevenue(const std::string& /*productId*/, double /*dollars*/, std::int32_t /*quantity*/) {
    }
    virtual void LogSubscriptionBegin(const std::string& /*productId*/, std::int32_t /*listPricePennies*/,
                                      std::int32_t /*durationDays*/, std::int32_t /*freeDays*/) {}
    virtual void LogAdImpression(const AdImpression&) {}
    virtual void LogRewardedVideo(const std::string& /*source*/) {}
    virtual void LogInterstitial(const std::string& /*source*/) {}
    virtual void LogAdBar(const std::string& /*source*/) {}

    virtual void Update() {}
    virtual void OnPause() {}
    virtual void OnResume() {}
};

}
