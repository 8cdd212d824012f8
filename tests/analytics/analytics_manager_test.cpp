/*
 * Follows a count from the static Stats calls to the providers. The manager asks the sampler that
 * was added with each provider, works out the primary source, adds the sample rate and passes the
 * result on for as long as it lives itself. Small providers write what reaches them into lists
 * that the test owns. The last tests call SDK providers directly and read the journals of the
 * desktop forms, to see how names and values change on the way out.
 */
#include "analytics/analytics_manager.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "analytics/providers/console_analytics_provider.h"
#include "analytics/providers/sdk_providers.h"
#include "platform/analytics/desktop_analytics.h"
#include "runtime/application.h"
#include "runtime/logging/log_recorder.h"

using namespace Zedoza::Game;

using Counts = std::vector<std::pair<std::string, StatsProps>>;

// The manager takes ownership of the provider, so the records go into a list of the test's own.
// That list has to outlive the manager.
struct RecordingProvider : IAnalyticsProvider {
    explicit RecordingProvider(Counts& counts) : counts(counts) {}
    void Count(const std::string& action, const StatsProps& props) override {
        counts.emplace_back(action, props);
    }
    Counts& counts;
};

struct ShopSampler : IAnalyticsSampler {
    // Refuses every action whose name doesn't start with "shop". The 5 is the rate that turns up
    // as the sample property of those let through.
    Decision ShouldFireCount(const std::string& action) override { return {action.starts_with("shop"), 5}; }
};

TEST(AnalyticsManager, SendsWhatTheSamplerLetsThroughWithItsSource) {
    Counts all, shop;
    {
        // Destroyed at the end of the block, before the last count is made. The lists are declared
        // outside, so they can still be compared afterwards.
        AnalyticsManager analytics;
        analytics.AddProvider(std::make_unique<RecordingProvider>(all),
                              std::make_unique<PermissiveAnalyticsSampler>());
        analytics.AddProvider(std::make_unique<RecordingProvider>(shop), std::make_unique<ShopSampler>());

        Stats::Count(StatsAction::dau);
        // Two properties change on the way. The error has an empty value and is left out, and
        // primary_source is added with "banner", because the additional source goes before the
        // plain source "map".
        Stats::Count(StatsAction::shop_change_tab, StatsProp::source, "map", StatsProp::additional_source,
                     "banner", StatsProp::template_, 7, StatsProp::error, StatsValue());
    }
    Stats::Count(StatsAction::dau);  // nobody listens any more

    const auto tabProps = [](float sampleRate) {
        return StatsProps{{StatsProp::source, "map"},
                          {StatsProp::additional_source, "banner"},
                          {StatsProp::template_, 7},
                          {StatsProp::primary_source, "banner"},
                          {StatsProp::sample, sampleRate}};
    };
    EXPECT_EQ(all, (Counts{{"dau", {{StatsProp::sample, 100.0f}}}, {"shop_change_tab", tabProps(100)}}));
    EXPECT_EQ(shop, (Counts{{"shop_change_tab", tabProps(5)}}));
}

TEST(Stats, NamesAreThoseOfTheirMembers) {
    EXPECT_EQ(NameOf(StatsAction::panic), "panic");
    EXPECT_EQ(NameOf(StatsAction::tower_placed), "tower_placed");
    // The member needs its underscore because template is a C++ keyword; the name that is sent
    // drops it.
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

TEST(AnalyticsManager, AProviderThatThrowsCostsNeitherTheCallerNorTheNextProvider) {
    // Fails in each call the manager makes below, and with different kinds of exception. The bare
    // 7 is no std::exception, so a handler for that type alone would let it through.
    struct Broken : IAnalyticsProvider {
        void Init() override { throw std::runtime_error("no key"); }
        void Count(const std::string&, const StatsProps&) override { throw std::runtime_error("no room"); }
        void SetPlayerProperty(const std::string&, const PlayerPropertyValue&) override { throw 7; }
        void LogRevenue(const std::string&, double, std::int32_t) override { throw std::bad_alloc(); }
    };
    AnalyticsManager analytics;
    analytics.AddProvider(std::make_unique<Broken>(), std::make_unique<PermissiveAnalyticsSampler>());
    // The manager owns the provider from the next statement on. The raw pointer is kept to read
    // its lines and is valid as long as the manager lives.
    auto* console = new ConsoleAnalyticsProvider;
    analytics.AddProvider(std::unique_ptr<IAnalyticsProvider>(console),
                          std::make_unique<PermissiveAnalyticsSampler>());

    EXPECT_NO_THROW(analytics.LogRevenue("gems", 1.99, 1));
    EXPECT_NO_THROW(Stats::Count(StatsAction::iap_transaction_completed, StatsProp::msrp, 199));

    ASSERT_EQ(console->LatestCounts().size(), 1u);
    EXPECT_TRUE(console->LatestCounts()[0].ends_with(" iap_transaction_completed msrp=199 sample=100"));
}

// The desktop forms write what they are told into the data folder.
struct ReportingSdks : testing::Test {
    // The member folder already exists when this body runs, and it is removed only after the
    // destructor's body, so the path is taken back before the directory goes.
    ReportingSdks() { Application::SetDataFolder(folder.path().toStdString()); }
    ~ReportingSdks() override { Application::SetDataFolder({}); }

    QTemporaryDir folder;
};

TEST_F(ReportingSdks, MobileAnalyticsTakesItsOwnNamesAndKindsOfValue) {
    // The hyphen becomes an underscore, while the space and the dot disappear. The truth value is
    // sent as the text "True", and 0.1f arrives as 0.1 without the extra digits that widening a
    // float to a double brings.
    FirebaseAnalyticsProvider().Count(
        "ad-banner viewed.1", {{StatsProp::success, true}, {StatsProp::level, 3}, {StatsProp::value, 0.1f}});
    EXPECT_EQ(DesktopForm<DesktopMobileAnalytics>().Journal.All("ad_bannerviewed1").at(0).dump(),
              R"({"success":"True","level":3,"value":0.1})");
}

TEST_F(ReportingSdks, ProductAnalyticsKeepsListsOfOneKindAndMapsAndSpellsOutOtherLists) {
    Zedoza::LogRecorder log;
    AmplitudeAnalyticsProvider provider;
    provider.SetPlayerProperty("stages", StatsList{1, 2});
    provider.SetPlayerProperty("wallet", StatsMap{{"gems", 0.1f}, {"paid", true}});
    // Lists of one kind and maps pass through without a word in the log. The mixed list that
    // follows is sent as the text "[1,two]" and costs one log line.
    EXPECT_TRUE(log.lines.empty());
    provider.SetPlayerProperty("mixed", StatsList{1, "two"});
    EXPECT_EQ(log.lines.size(), 1u);
    // The experiments are joined in the order they are given, B before A, and aren't sorted.
    provider.LogQuarvaneExperiments({{"B", 2}, {"A", 3}});

    EXPECT_EQ(Zedoza::Json(DesktopForm<DesktopProductAnalytics>().Journal.All("user")).dump(),
              R"([{"stages":[1,2]},{"wallet":{"gems":0.1,"paid":true}},{"mixed":"[1,two]"},)"
              R"({"qx_experiments":"B_2,A_3"}])");
}
