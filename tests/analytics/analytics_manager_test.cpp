#include "analytics/analytics_manager.h"

#include <gtest/gtest.h>

using namespace Zedoza::Game;

using Counts = std::vector<std::pair<std::string, StatsProps>>;

struct RecordingProvider : IAnalyticsProvider {
    explicit RecordingProvider(Counts& counts) : counts(counts) {}
    void Count(const std::string& action, const StatsProps& props) override {
        counts.emplace_back(action, props);
    }
    Counts& counts;
};

struct ShopSampler : IAnalyticsSampler {
    Decision ShouldFireCount(const std::string& action) override { return {action.starts_with("shop"), 5}; }
};

TEST(AnalyticsManager, SendsWhatTheSamplerLetsThroughWithItsSource) {
    Counts all, shop;
    {
        AnalyticsManager analytics;
        analytics.AddProvider(std::make_unique<RecordingProvider>(all),
                              std::make_unique<PermissiveAnalyticsSampler>());
        analytics.AddProvider(std::make_unique<RecordingProvider>(shop), std::make_unique<ShopSampler>());

        Stats::Count(StatsAction::dau);
        Stats::Count(StatsAction::shop_change_tab, StatsProp::source, "map", StatsProp::additional_source,
                     "banner", StatsProp::template_, 7, StatsProp::error, StatsValue());
    }
    Stats::Count(StatsAction::dau);  // nobody listens any more

    const auto tabProps = [](float sampleRate) {
        return StatsProps{{StatsProp::source, "map"},
                          {StatsProp::additional_source, "banner"},
                          {StatsProp::primary_source, "banner"},
                          {StatsProp::template_, 7},
                          {StatsProp::sample, sampleRate}};
    };
    EXPECT_EQ(all, (Counts{{"dau", {{StatsProp::sample, 100.0f}}}, {"shop_change_tab", tabProps(100)}}));
    EXPECT_EQ(shop, (Counts{{"shop_change_tab", tabProps(5)}}));
}

TEST(Stats, NamesAreThoseOfTheirMembers) {
    EXPECT_EQ(NameOf(StatsAction::panic), "panic");
    EXPECT_EQ(NameOf(StatsAction::tower_placed), "tower_placed");
    EXPECT_EQ(NameOf(StatsProp::template_), "template");
    EXPECT_EQ(NameOf(StatsProp::step_index), "step_index");
    EXPECT_EQ(NameOf(StatsUserProp::TRVS), "TRVS");
}

TEST(Stats, TheLaterOfTwoEqualPropertiesWins) {
    Counts counts;
    AnalyticsManager analytics;
    analytics.AddProvider(std::make_unique<RecordingProvider>(counts),
                          std::make_unique<PermissiveAnalyticsSampler>());
    Stats::Count(StatsAction::prestige, StatsProp::level, 1, StatsProp::level, 2);
    EXPECT_EQ(counts.at(0).second.at(StatsProp::level), StatsValue(2));
}
