/*
 * Builds a wave from text, sets a segment up against a sample player and reads back the icon that
 * it promises. The first checks rank the rewards for a player who has none of them yet. The later
 * ones change the player's record and ask again, so their order matters: each change stays in
 * force for the checks after it.
 */
#include "battle/screen/wave_bar_segment.h"

#include <QVariant>
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include "player/sample_content.h"
#include "schema/player/player.pb.h"

using namespace Zedoza::Game;

TEST(WaveBarSegment, PromisesTheBestRewardThatStillCounts) {
    SampleGame game;
    const auto setIcon = [&](std::int32_t etid, const char* icon) {
        game.content->Components(etid).mutable_asset()->mutable_icon()->set_path(icon);
    };
    setIcon(SampleContent::PoisonTower, "poison");
    setIcon(49774, "coins");
    setIcon(49777, "gems");
    const std::string chest = "wave_complete_grants { grant_type: ChestGrant }";
    // The subject is the number of a tower class here, not an entity id, yet the expected picture
    // is the one set on the poison tower's entity.
    const std::string poison = "wave_complete_grants { grant_type: TowerClassUnlock grant_subject_id: 1 }";
    const std::string placement = "wave_complete_grants { grant_type: TowerPlacement }";
    const std::string coins = "wave_complete_grants { grant_type: ResourceGrant grant_subject_id: 49774 }";
    const std::string gems = "wave_complete_grants { grant_type: ResourceGrant grant_subject_id: 49777 }";
    const auto rewardOf = [&](const std::string& grants, int waveIndex = 0) {
        schema::WaveConfig wave;
        EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(grants, &wave));
        WaveBarSegment segment;
        segment.Setup(*game.player, wave, waveIndex + 1, waveIndex);
        return segment.property("rewardIcon").toString().toStdString();
    };

    EXPECT_EQ(rewardOf(coins + poison + chest), "Art/Icons/Chest");
    EXPECT_EQ(rewardOf(coins + placement + poison), "poison");
    EXPECT_EQ(rewardOf(coins + placement), "Art/Board/Placement");
    // Coins stand first in the list and still lose, so being listed first isn't what decides.
    EXPECT_EQ(rewardOf(coins + gems), "gems");
    EXPECT_EQ(rewardOf(coins), "coins");
    EXPECT_EQ(rewardOf(""), "");

    game.player->UnlockClass(schema::Poison);
    game.player->Record().set_prestige_count(1);
    EXPECT_EQ(rewardOf(coins + placement + poison), "coins") << "the others are there already";

    // Index 0 now counts as completed, so the same coins are promised at index 1 but not at index
    // 0.
    game.player->Record().set_last_completed_wave_index(0);
    EXPECT_EQ(rewardOf(coins, 0), "") << "paid already";
    EXPECT_EQ(rewardOf(coins, 1), "coins");
}
