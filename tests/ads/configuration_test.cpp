/*
 * Feeds raw JSON, colour text and consent strings to the parsers and checks what is kept, skipped
 * or refused. Settings come either straight from LoadFromRaw or from Load, which reads
 * GameState::RawAdPlatformConfiguration and falls back to the built-in ones.
 */
#include <gtest/gtest.h>

#include "ads/consent/iab_utils.h"
#include "ads/mediation/ad_settings.h"
#include "ads/mediation/view_ads.h"
#include "common/texts/text.h"
#include "runtime/game_state.h"

using namespace Zedoza;
using namespace Zedoza::Game;

// The fragment must hold at least one JSON member, because a comma already stands before it.
static std::string Configuration(std::string_view android) {
    return Text(R"({"applovin": {"iOS": {"MediationKey": "i"}, "Android": {"MediationKey": "a", )", android,
                "}}}");
}

TEST(AdSettings, KeepTheOrderSkipWhatIsBadAndPutAnOverrideFirst) {
    auto settings = AdSettings::LoadFromRaw(Configuration(R"("Enabled": true, "Placements": {
        "RewardedVideo": [{"PlacementName": "off"}, 7, {"Enabled": true},
                          {"PlacementName": "z", "Enabled": true, "PlacementStatsName": "highcpm"},
                          {"PlacementName": "a", "Enabled": true}],
        "MRec": {"PlacementName": "a", "Enabled": "true", "PlacementStatsName": "second"}})"))
                        .value()
                        .PlatformSettings.at("Android");
    const auto first = [&] {
        return settings.GetFirstEnabledMappedPlacement("RewardedVideo")->PlacementName;
    };

    // "off", "z" and "a" count; 7 is no object and the third entry has no name.
    EXPECT_EQ(settings.GetMappedPlacements("RewardedVideo", false).size(), 3u);
    EXPECT_EQ(first(), "z");
    // A lone object is read like a list of one, but the string "true" doesn't enable it.
    EXPECT_FALSE(settings.GetFirstEnabledMappedPlacement("MRec"));
    // Two placements share the unit "a". The first one found has no stats name, so the unit's name
    // is given instead of "second".
    EXPECT_EQ(settings.GetStatsPlacementNameFromAdUnitId("a"), "a");

    for (int twice = 0; twice < 2; ++twice) settings.AssertOverrideExists("z", "y");
    settings.AssertOverrideExists("unknown", "x");
    // Four were loaded and "y" is added once, however often it is asserted; an unknown unit adds
    // nothing.
    EXPECT_EQ(settings.Placements.size(), 5u);
    EXPECT_EQ(first(), "y");
    EXPECT_TRUE(settings.IsAdUnitHighcpm("y"));
}

TEST(AdSettings, FallBackToTheBuiltInOnesWhenTheBackendsAreUnusable) {
    // One platform without a key spoils the whole document: with no iOS part, even Android's valid
    // "a" gives way to the built-in key.
    for (const auto& [sent, key] : std::initializer_list<std::pair<std::string, std::string>>{
             {Configuration(R"("Enabled": false)"), "a"},
             {R"({"iOS": {"MediationKey": "i"}, "Android": {"MediationKey": "bare"}})", "bare"},
             {R"({"Android": {"MediationKey": "a"}})", "development-mediation-key"},
             {R"({"iOS": {"MediationKey": "i"}, "Android": {}})", "development-mediation-key"},
             {"{", "development-mediation-key"},
             {"", "development-mediation-key"}}) {
        GameState::RawAdPlatformConfiguration = sent;
        EXPECT_EQ(AdSettings::Load().value().PlatformSettings.at("Android").MediationKey, key) << sent;
    }
}

TEST(AdSettings, AColourHasItsAlphaLast) {
    EXPECT_EQ(ParseHtmlColor("#ff000000"), (AdColor{1, 0, 0, 0}));
    EXPECT_EQ(ParseHtmlColor("#0f0"), (AdColor{0, 1, 0, 1}));
    // 0x80 is 128 of 255, about 0.502.
    EXPECT_NEAR(ParseHtmlColor("#00000080")->Alpha, 0.5, 0.01);
    for (const char* bad : {"red", "#12345", "#gg0000", "ff0000"}) EXPECT_FALSE(ParseHtmlColor(bad)) << bad;
}

TEST(IABUtils, ReadsConsentStrings) {
    using Data = AdditionalConsentData;
    // Positions count from 1, and the "x" takes up position 2 without setting it.
    EXPECT_EQ(IABUtils::GetTCStringIDs("1x001"), (std::vector{1, 5}));
    for (const auto& [text, data] : std::initializer_list<std::pair<const char*, std::optional<Data>>>{
             {"1~", Data{1}},
             {"2~3.7~dv.9", Data{2, {3, 7}, {9}}},
             {"2~3.7~dv.", Data{2, {3, 7}}},
             {"2~3.7~xx.9", Data{2, {3, 7}}},
             {"2~3.x", std::nullopt},
             {"2~3..4", std::nullopt},
             {"", std::nullopt}})
        EXPECT_EQ(IABUtils::ParseAdditionalConsentString(text), data) << text;
}
