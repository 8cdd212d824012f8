/*
 * Declares a provider that renders reports as log lines and remembers the latest counted events in
 * memory, where Count is the one override that adds to them.
 */
#pragma once

#include <deque>

#include "analytics/providers/analytics_provider.h"

namespace Zedoza::Game {

// Writes all that is reported to the log. The game adds none; a developer may, with AddProvider.
class ConsoleAnalyticsProvider final : public IAnalyticsProvider {
public:
    // A number of lines, whatever their length.
    static constexpr std::size_t BuffMax = 200;
    // Refers to the live list: the next Count appends to it and may drop its front line, so copy
    // what has to last longer.
    const std::deque<std::string>& LatestCounts() const { return latestCounts_; }

    void Count(const std::string& action, const StatsProps& props) override;
    void SetPlayerProperty(const std::string& key, const PlayerPropertyValue& value) override;
    void SetUserId(std::int64_t playerId) override;
    void SetAttribution(const Attribution&) override;
    void LogInstall() override;
    void LogDAU() override;
    void LogQuarvaneExperiments(const Treatments&) override;
    void LogRevenue(const std::string& productId, double dollars, std::int32_t quantity) override;
    void LogSubscriptionBegin(const std::string& productId, std::int32_t listPricePennies,
                              std::int32_t durationDays, std::int32_t freeDays) override;
    void LogAdImpression(const AdImpression&) override;
    void LogRewardedVideo(const std::string& source) override;
    void LogInterstitial(const std::string& source) override;
    void LogAdBar(const std::string& source) override;

private:
    // Oldest first, and no longer than BuffMax once Count has returned.
    std::deque<std::string> latestCounts_;
};

}
