/*
 * Sets the contract between counting and its receivers. A sampler answers, for an action's name,
 * whether the count is sent and at what rate; a provider takes the count itself, along with player
 * properties, attribution, revenue and advert events. LoadInstrumentationConfiguration hands a
 * provider the sampler by reference, so that one configuration section can reach both. Apart from
 * the pure virtual methods, the defaults do nothing.
 */
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "common/files/json.h"
#include "runtime/logging/stats.h"

namespace Zedoza::Game {

// Decides which counts a provider gets.
class IAnalyticsSampler {
public:
    virtual ~IAnalyticsSampler() = default;

    // The defaults mean sent at the full rate, so an empty initializer is a complete answer;
    // PermissiveAnalyticsSampler relies on that.
    struct Decision {
        bool isSent = true;
        float sampleRate = 100;  // percent
    };
    virtual Decision ShouldFireCount(const std::string& action) = 0;
    virtual void SetUserId(std::int64_t /*playerId*/) {}
    virtual void LoadInstrumentConfiguration(const Json& /*section*/) {}
};

// Lets everything through.
class PermissiveAnalyticsSampler final : public IAnalyticsSampler {
public:
    Decision ShouldFireCount(const std::string&) override { return {}; }
};

struct AdImpression {
    std::string source, adUnitId, adNetworkName, country, adNetworkPlacement, placement, creativeIdentifier;
    double revenue = 0;  // in `currency`
    std::string segmentName, currency;
};

struct Attribution {
    std::string adgroup, adid, campaign, creative, network, clickLabel, trackerName, trackerToken;
};

// One receiver of what is counted. Each overrides what it has a use for.
class IAnalyticsProvider {
public:
    virtual ~IAnalyticsProvider() = default;

    // Pure virtual, unlike the other hooks: a provider may ignore the rest but has to say what a
    // count does.
    virtual void Count(const std::string& action, const StatsProps& props) = 0;
    virtual void SetPlayerProperty(const std::string& /*key*/, const StatsValue& /*value*/) {}
    virtual void SetUserId(std::int64_t /*playerId*/) {}
    virtual void SetTokens(const std::string& /*userSession*/, const std::string& /*gameSession*/) {}
    virtual void SetAttribution(const Attribution&) {}
    virtual void LoadInstrumentationConfiguration(const Json& /*analyticsSection*/, IAnalyticsSampler&) {}

    virtual void LogInstall() {}
    virtual void LogDAU() {}
    virtual void LogQuarvaneExperiments(const std::map<std::string, std::int32_t>& /*treatmentByName*/) {}
    virtual void LogRevenue(const std::string& /*productId*/, double /*dollars*/, std::int32_t /*quantity*/) {
    }
    // The price is in pennies, while LogRevenue takes dollars: 4.99 dollars is 499 here.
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
