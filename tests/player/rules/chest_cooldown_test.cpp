/*
 * Checks the waiting times of chests opened by watching a video and of the shop's free ones. The
 * times are kept with the player and move on with the game's clock, so each test advances it and
 * asks again. The free chest takes its wait from the shop's content, which has to be in place
 * before the player's timers are set up.
 */
#include <gtest/gtest.h>

#include "content/templates/known_ets.h"
#include "player/rules/chest_cooldown_utils.h"
#include "player/sample_content.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(ChestCooldowns, AllowAFewAdChestsADay) {
    SampleGame game;
    Player& player = *game.player;
    // The state is read before the chest is consumed, because consuming changes it. It consumes
    // even when the chest was not ready.
    const auto open = [&] {
        const bool isReady =
            ChestCooldownUtils::GetAdChestState(player) == ChestCooldownUtils::ChestState::W2EAvailable;
        ChestCooldownUtils::OnConsumeAdChest(player);
        return isReady;
    };
    EXPECT_FALSE(open()) << "the first one takes half an hour";
    int opened = 0;
    for (int halfHours = 0; halfHours < 40; ++halfHours) {
        game.clock.Advance(1800);
        opened += open();
    }
    // The 40 half hours are 20 hours, but after five chests no more come. The four hours still to
    // wait complete a day.
    EXPECT_EQ(opened, 5);
    EXPECT_EQ(ToSeconds(ChestCooldownUtils::GetAdChestCooldownTime(player)), 4 * 3600);
    game.clock.Advance(4 * 3600);
    EXPECT_TRUE(open());
}

TEST(ChestCooldowns, TimeTheShopsFreeChests) {
    SampleGame game;
    // The shop's shelf points to the catalog 60300, whose one entry offers a normal chest every
    // 7200 seconds.
    game.content->Add(
        KnownETs::MainShopEtid, "e_shop",
        R"(shop { shelves { key: "chests" value { data_sources { static { entity_template_id: 60300 } } } } })");
    game.content->Add(60300, "e_catalog", R"(shop_catalog { contents {
        contents { grant_type: ChestGrant grant_subject_id: 60070 }
        requirements { cost { requirement_type: TimestampRequirement check_subject: "free_chest" check_amount: 7200 } } } })");
    ChestCooldownUtils::InitializePlayer(*game.player);
    game.clock.Advance(3600);
    EXPECT_EQ(ToSeconds(ChestCooldownUtils::GetFreeNormalChestTimeLeft(*game.player)), 3600);
    // A time of 0 alone does not make a chest available: the checks below still find none ready,
    // though no gold chest has any time left.
    EXPECT_EQ(ToSeconds(ChestCooldownUtils::GetFreeGoldChestTimeLeft(*game.player)), 0)
        << "the shop has none";
    const auto isAnyReady = [&](bool hasVideo) {
        return ChestCooldownUtils::AreAnyFreeOrAdChestsAvailable(*game.player, hasVideo);
    };
    game.content->Add(KnownETs::TowerMenuFeature, "e_tower_menu", "feature {}");
    // The chest with a video is consumed after 3600 seconds and is due at 5400, while the free one
    // is due at 7200. Between the two, the answer depends on whether a video is there.
    ChestCooldownUtils::OnConsumeAdChest(*game.player);
    game.clock.Advance(1799);
    EXPECT_FALSE(isAnyReady(true));
    game.clock.Advance(1);
    EXPECT_TRUE(isAnyReady(true));
    EXPECT_FALSE(isAnyReady(false)) << "nobody can watch a video for it";
    game.clock.Advance(1800);
    EXPECT_TRUE(isAnyReady(false));

    // One call sets the wait of both the free chest and the one with a video.
    ChestCooldownUtils::SetFreeChestTimeLeft(*game.player, FromSeconds(10));
    EXPECT_EQ(ToSeconds(ChestCooldownUtils::GetFreeNormalChestTimeLeft(*game.player)), 10);
    EXPECT_EQ(ToSeconds(ChestCooldownUtils::GetAdChestCooldownTime(*game.player)), 10);
}
