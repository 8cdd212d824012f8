#pragma once

#include "analytics/providers/analytics_provider.h"

namespace Zedoza::Game {

// Hands the sampled events, the revenue and the player's properties to product analytics.
class AmplitudeAnalyticsProvider final : public IAnalyticsProvider {
public:
    void Init() override;
    void Count(const std::string& action, const StatsProps& props) override;
    void SetPlayerProperty(const std::string& key, const PlayerPropertyValue& value) override;
    void SetUserId(std::int64_t playerId) override;
    void SetAttribution(const Attribution&) override;
    void LoadInstrumentationConfiguration(const Json& analyticsSection, IAnalyticsSampler&) override;
    void LogQuarvaneExperiments(const Treatments&) override;
    void LogRevenue(const std::string& productId, double dollars, std::int32_t quantity) override;
};

// Hands all events, the adverts' revenue and the player's properties to mobile analytics.
class FirebaseAnalyticsProvider final : public IAnalyticsProvider {
public:
    static std::string FormatEventName(std::string action);  // letters, digits and "_"

    void Count(const std::string& action, const StatsProps& props) override;
    void SetPlayerProperty(const std::string& key, const PlayerPropertyValue& value) override;
    void SetUserId(std::int64_t playerId) override;
    void SetAttribution(const Attribution&) override;
    void LoadInstrumentationConfiguration(const Json& analyticsSection, IAnalyticsSampler&) override;
    void LogAdImpression(const AdImpression&) override;
};

}
