#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "analytics/providers/analytics_provider.h"
#include "common/subscription.h"

namespace Zedoza {
class BigDouble;
}

namespace Zedoza::Game {

struct GrantContext;

// Hands what the game counts to every provider, in the order in which they were added, with the player's
// properties as they are at that moment. Nothing here throws: a provider's error is logged, and the next
// provider is served.
class AnalyticsManager final : public StatsSink {
public:
    AnalyticsManager();
    ~AnalyticsManager() override;

    void Init();
    void AddProvider(std::unique_ptr<IAnalyticsProvider> provider,
                     std::unique_ptr<IAnalyticsSampler> sampler);
    void LoadInstrumentationConfiguration(const Json& analyticsSection);

    // --- Who plays
    void SetUserId(std::int64_t playerId);
    void SetTokens(const std::string& userSession, const std::string& gameSession);
    void SetAttribution(const Attribution& attribution);
    void LogQuarvaneExperiments(const Treatments& treatments);
    void SetPlayerProperty(StatsUserProp prop, const StatsValue& value) {
        SetPlayerProperty(NameOf(prop), value);
    }
    void SetPlayerProperty(const std::string& key, const PlayerPropertyValue& value);
    void SetCMPUserProperties(std::int32_t totalConsentCount, std::int32_t totalLegitimateInterestCount);
    // Before each event: the features above set the player's properties that only they know.
    static inline Subscribers<AnalyticsManager&> OnUpdatePlayerProperties;
    // "none", "newbie" or "regular", once the teams' manager has put its own answer here.
    std::function<std::string()> GetTeamType = [] { return "unknown"; };

    // --- What happens
    void Count(const std::string& action, StatsProps props) override;
    void LogInstall();
    void LogDAU();
    void LogInventory();
    void LogResourceChanged(std::int32_t etid, const BigDouble& value, const BigDouble& change,
                            const GrantContext& context, bool isExpiring);
    void OnWaveStarted() override;
    void OnWaveWon(bool isBoss, int waveNumber) override;
    void OnStageCompleted(int stageNumber) override;

    // --- What it earns
    void LogRevenue(const std::string& productId, double dollars, std::int32_t quantity);
    void LogSubscriptionBegin(const std::string& productId, std::int32_t listPricePennies,
                              std::int32_t durationDays, std::int32_t freeDays);
    void LogAdImpression(const AdImpression& impression);  // attribution hears of it too
    void LogRewardedVideo(const std::string& source);
    void LogInterstitial(const std::string& source);
    void LogBannerImpression(const std::string& source);

    void Update();
    void OnPause();
    void OnResume();

private:
    struct AnalyticsStrategy {
        std::unique_ptr<IAnalyticsProvider> provider;
        std::unique_ptr<IAnalyticsSampler> sampler;
    };

    void ForEachStrategy(const auto& serve);
    void Tell(auto operation, const auto&... arguments);
    void Report(auto operation, const auto&... arguments);  // brings the player's properties up to date first
    void UpdateAllPlayerProperties();

    std::vector<AnalyticsStrategy> implementations_;
    bool isUpdatingProperties_ = false;
};

}
