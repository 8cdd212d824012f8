/*
 * Checks which analytics actions a sampler lets through and the rate it reports. The first two
 * tests use the sampler that decides by player id, and the last uses the one that draws for each
 * event. A sampler gets Init, then its JSON settings, then the question. The country behind the
 * modifiers comes from the shared GameState::GeoIp, which is set before the samplers are made.
 */
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include "analytics/providers/analytics_samplers.h"
#include "runtime/game_state.h"
#include "schema/services/discovery.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(Samplers, KeepAnActionForAStableShareOfThePlayers) {
    const auto place = std::make_shared<schema::discovery::GeoIpInformation>();
    place->set_country_iso("US");
    GameState::GeoIp = place;

    struct Case {
        std::int64_t player;
        const char *settings, *action;
        bool isSent;
        float rate;
    };
    // The country is US, so prestige is expected at 50 and the DE entry plays no part. The
    // excluded dau stays at 100.
    constexpr auto Halved =
        R"({"CountryModifiers": {"US": 0.5, "DE": 0}, "CountrySamplingExclusionActions": [1, "dau"]})";
    // Rates are percentages that split the players: 7 is outside 5 but inside 10, and 1234 is
    // outside 34.2 but inside 34.22, so hundredths count. Rate 0 leaves out even player 0. The
    // bare number 7 and the rate -5 are passed over, and an entry without an Action sets the rate
    // for unlisted actions.
    for (const Case& c : std::initializer_list<Case>{
             {500, "{}", "unlisted", true, 1},
             {500, "{}", "popup_opened", false, 0},
             {0, "{}", "popup_opened", false, 0},
             {7, "{}", "load_complete", false, 5},
             {7, "{}", "banner_clicked", true, 10},
             {567, "{}", "banner_clicked", false, 10},
             {599, "{}", "dau", true, 100},
             {1234, R"({"BaseSampleRate": 34.22})", "unlisted", true, 34.22f},
             {1234, R"({"BaseSampleRate": 34.2})", "unlisted", false, 34.2f},
             {500, R"({"Enabled": false})", "dau", false, 0},
             {567, Halved, "prestige", false, 50},
             {567, Halved, "dau", true, 100},
             {567, R"({"Samplers": [7, {"Rate": 100}]})", "unlisted", true, 100},
             {567, R"({"Samplers": [{"Action": "dau", "Rate": 0}]})", "dau", false, 0},
             {567, R"({"Samplers": [{"Action": "dau", "Rate": -5}, {"Action": "Dau", "Rate": 0}]})", "dau",
              true, 100},
         }) {
        SCOPED_TRACE(testing::Message() << c.player << " " << c.settings << " " << c.action);
        UserPercentageAnalyticsSampler sampler(c.player);
        sampler.Init();
        sampler.LoadInstrumentConfiguration(ParseJson(c.settings));
        const auto [isSent, rate] = sampler.ShouldFireCount(c.action);
        EXPECT_EQ(isSent, c.isSent);
        EXPECT_EQ(rate, c.rate);
    }
    // The country is global and would otherwise reach later tests.
    GameState::GeoIp.reset();
}

TEST(Samplers, SendAllUntilTheyKnowThePlayer) {
    UserPercentageAnalyticsSampler sampler;
    sampler.Init();
    EXPECT_TRUE(sampler.ShouldFireCount("popup_opened").isSent);
    sampler.SetUserId(567);
    EXPECT_TRUE(sampler.IsGloballySampled());
    sampler.SetUserId(500);
    EXPECT_FALSE(sampler.IsGloballySampled());
}

TEST(Samplers, OneDrawsForEachEvent) {
    EventPercentageAnalyticsSampler sampler;
    sampler.Init();
    int sent = 0;
    for (int i = 0; i < 10'000; ++i) sent += sampler.ShouldFireCount("banner_clicked").isSent;
    // At 10 percent the mean is 1000 and the standard deviation 30, so 250 rules out failures by
    // chance.
    EXPECT_NEAR(sent, 1000, 250);
}
