#pragma once

#include <nlohmann/json.hpp>

#include "analytics/providers/analytics_provider.h"

namespace Zedoza::Game {

// A counter of the batch, named from the widest to the narrowest by the words of StatsTaxonomy.
struct CountRequest {
    std::string counter, kingdom, phylum, clazz, order, family;
    float sampleRate = 100;
    float value = 1;
};

// Reports installs, active days, adverts and money to the maker's own service; ordinary events are not for
// it. What the service has not confirmed is sent again, once. What the settings hold back waits for them.
class QuarvaneAnalyticsProvider final : public IAnalyticsProvider {
public:
    static constexpr double FlushRate = 60;            // seconds that counters wait at most
    static constexpr std::size_t FlushQueueSize = 50;  // counters that don't wait
    static constexpr std::size_t MaxQueued = 1000;     // of each kind; the oldest make room

    void Init() override;
    void LoadInstrumentationConfiguration(const Json& analyticsSection, IAnalyticsSampler&) override;
    void SetTokens(const std::string& userSession, const std::string& gameSession) override {
        hasTokens_ = !userSession.empty() && !gameSession.empty();
    }

    void Count(const std::string&, const StatsProps&) override {}
    void QueueCount(const CountRequest& count);
    void LogInstall() override { isInstallPending_ = true; }
    void LogDAU() override { isDauPending_ = true; }
    void LogRevenue(const std::string& productId, double dollars, std::int32_t quantity) override;
    void LogSubscriptionBegin(const std::string& productId, std::int32_t listPricePennies,
                              std::int32_t durationDays, std::int32_t freeDays) override;
    void LogRewardedVideo(const std::string& source) override { QueueImpression("rv", source); }
    void LogInterstitial(const std::string& source) override { QueueImpression("interstitial", source); }
    void LogAdBar(const std::string& source) override { QueueImpression("adbar", source); }
    void LogAdImpression(const AdImpression&) override;  // at once, whatever the settings

    void Update() override;
    void OnPause() override;

private:
    void QueueImpression(const char* adType, const std::string& source);
    bool IsFlushDue() const;
    void FlushQueue();

    bool hasTokens_ = false;
    bool isEnabled_ = false;
    bool shouldLogCounters_ = false;
    bool shouldLogDau_ = true;
    bool shouldLogInstalls_ = true;
    bool shouldLogAdImpressions_ = true;

    bool isDauPending_ = false;
    bool isInstallPending_ = false;
    using Queue = std::vector<Json>;  // oldest first
    Queue adImpressions_, counters_, purchases_, subscriptions_;
    double lastFlushTime_ = 0;  // seconds since start
};

}
