#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "analytics/analytics_provider.h"
#include "common/subscription.h"

namespace Zedoza::Game {

// Hands what the game counts to every provider, in the order in which they were added.
class AnalyticsManager final : public StatsSink {
public:
    AnalyticsManager();
    ~AnalyticsManager() override;

    void Init();
    void AddProvider(std::unique_ptr<IAnalyticsProvider> provider,
                     std::unique_ptr<IAnalyticsSampler> sampler);
    void LoadInstrumentationConfiguration(const Json& analyticsSection);

    void Count(const std::string& action, StatsProps props) override;

    void SetUserId(std::int64_t playerId);
    void SetTokens(const std::string& userSession, const std::string& gameSession) {
        Tell(&IAnalyticsProvider::SetTokens, userSession, gameSession);
    }
    void SetPlayerProperty(StatsUserProp prop, const StatsValue& value) {
        SetPlayerProperty(NameOf(prop), value);
    }
    void SetPlayerProperty(const std::string& key, const StatsValue& value) {
        Tell(&IAnalyticsProvider::SetPlayerProperty, key, value);
    }
    void SetAttribution(const Attribution& attribution) {
        Tell(&IAnalyticsProvider::SetAttribution, attribution);
    }

    void SetCMPUserProperties(std::int32_t totalConsentCount, std::int32_t totalLegitimateInterestCount) {
        SetPlayerProperty(StatsUserProp::cmp_total_consent_count, totalConsentCount);
        SetPlayerProperty(StatsUserProp::cmp_total_legitimate_interest_count, totalLegitimateInterestCount);
    }
    // Before each event: the features above set the player's properties that only they know.
    static inline Subscribers<AnalyticsManager&> OnUpdatePlayerProperties;
    // "none", "newbie" or "regular", once the teams' manager has put its own answer here.
    std::function<std::string()> GetTeamType = [] { return "unknown"; };

    void LogInstall() { Tell(&IAnalyticsProvider::LogInstall); }
    void LogDAU() { Tell(&IAnalyticsProvider::LogDAU); }
    void LogQuarvaneExperiments(const std::map<std::string, std::int32_t>& treatmentByName) {
        Tell(&IAnalyticsProvider::LogQuarvaneExperiments, treatmentByName);
    }

    void LogRevenue(const std::string& productId, double dollars, std::int32_t quantity) {
        Tell(&IAnalyticsProvider::LogRevenue, productId, dollars, quantity);
    }
    void LogSubscriptionBegin(const std::string& productId, std::int32_t listPricePennies,
                              std::int32_t durationDays, std::int32_t freeDays) {
        Tell(&IAnalyticsProvider::LogSubscriptionBegin, productId, listPricePennies, durationDays, freeDays);
    }
    void LogAdImpression(const AdImpression& impression) {
        Tell(&IAnalyticsProvider::LogAdImpression, impression);
    }
    void LogRewardedVideo(const std::string& source) { Tell(&IAnalyticsProvider::LogRewardedVideo, source); }
    void LogInterstitial(const std::string& source) { Tell(&IAnalyticsProvider::LogInterstitial, source); }
    void LogBannerImpression(const std::string& source) { Tell(&IAnalyticsProvider::LogAdBar, source); }

    void Update() { Tell(&IAnalyticsProvider::Update); }
    void OnPause() { Tell(&IAnalyticsProvider::OnPause); }
    void OnResume() { Tell(&IAnalyticsProvider::OnResume); }

private:
    struct AnalyticsStrategy {
        std::unique_ptr<IAnalyticsProvider> provider;
        std::unique_ptr<IAnalyticsSampler> sampler;
    };

    template <class... Taken, class... Given>
    void Tell(void (IAnalyticsProvider::*operation)(Taken...), const Given&... given) {
        for (const AnalyticsStrategy& strategy : implementations_)
            (strategy.provider.get()->*operation)(given...);
    }

    std::vector<AnalyticsStrategy> implementations_;
};

}
