/*
 * Turns each report into readable log text. Count does one thing more than the rest: the line it
 * logged is also kept in latestCounts_, a bounded list that LatestCounts hands out. The other
 * reports are logged and then forgotten, so they can't be read back from here. No call depends on
 * an earlier one.
 */
#include "analytics/providers/console_analytics_provider.h"

#include <QTime>

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ConsoleAnalyticsProvider");

// The line starts with the time of day, then the action, then the properties as name=value in the
// order in which props yields them.
void ConsoleAnalyticsProvider::Count(const std::string& action, const StatsProps& props) {
    std::string line = Text("[STATS] ", QTime::currentTime().toString().toStdString(), " ", action);
    for (const auto& [prop, value] : props) line += Text(" ", NameOf(prop), "=", ToText(value));
    log.Info(line);
    // The move empties line, so it has to come after the log call.
    latestCounts_.push_back(std::move(line));
    // One line comes in per call, so dropping one is enough to hold the limit: with a BuffMax of
    // 200, the 201st line pushes out the first.
    if (latestCounts_.size() > BuffMax) latestCounts_.pop_front();
}

void ConsoleAnalyticsProvider::SetPlayerProperty(const std::string& key, const PlayerPropertyValue& value) {
    log.Info("Player property ", key, "=", PropertyText(value));
}

void ConsoleAnalyticsProvider::SetUserId(std::int64_t playerId) { log.Info("User ", playerId); }

void ConsoleAnalyticsProvider::SetAttribution(const Attribution& from) {
    log.Info("Attributed to ", from.network, " ", from.campaign, " ", from.creative);
}

void ConsoleAnalyticsProvider::LogInstall() { log.Info("Install"); }

void ConsoleAnalyticsProvider::LogDAU() { log.Info("DAU"); }

void ConsoleAnalyticsProvider::LogQuarvaneExperiments(const Treatments& treatments) {
    for (const auto& [experiment, treatment] : treatments)
        log.Info("Experiment ", experiment, "=", treatment);
}

// dollars is logged as it was passed, not multiplied by quantity.
void ConsoleAnalyticsProvider::LogRevenue(const std::string& productId, double dollars,
                                          std::int32_t quantity) {
    log.Info("Revenue ", productId, " x", quantity, " $", dollars);
}

// The price is in whole pennies here, while LogRevenue takes dollars: 4.99 dollars would show as
// 499.
void ConsoleAnalyticsProvider::LogSubscriptionBegin(const std::string& productId,
                                                    std::int32_t listPricePennies, std::int32_t durationDays,
                                                    std::int32_t freeDays) {
    log.Info("Subscription ", productId, " ", listPricePennies, " pennies, ", durationDays, " days, ",
             freeDays, " free");
}

void ConsoleAnalyticsProvider::LogAdImpression(const AdImpression& ad) {
    log.Info("Ad impression ", ad.source, " ", ad.adNetworkName, " ", ad.revenue, " ", ad.currency);
}

void ConsoleAnalyticsProvider::LogRewardedVideo(const std::string& source) {
    log.Info("Rewarded video ", source);
}

void ConsoleAnalyticsProvider::LogInterstitial(const std::string& source) {
    log.Info("Interstitial ", source);
}

void ConsoleAnalyticsProvider::LogAdBar(const std::string& source) { log.Info("Ad bar ", source); }

}
