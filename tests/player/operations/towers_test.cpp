/*
 * Checks that towers and the places they stand on stay in step while towers are bought, removed,
 * cleared or set by preset. A tower knows its cell and the cell knows the tower's id, so each
 * change has to update both sides. Towers are looked up by id, not by position, since removing one
 * may shift the others.
 */
#include <gtest/gtest.h>
#include <set>

#include "content/templates/known_ets.h"
#include "player/sample_content.h"
#include "schema/player/player.pb.h"

using namespace Zedoza::Game;

TEST(Towers, AreBoughtOntoFreeCellsUntilTheBoardIsFull) {
    SampleGame game;
    Player& player = *game.player;
    std::set<std::int32_t> cells;
    for (int i = 0; i < 4; ++i) {
        EXPECT_FALSE(player.IsMergeBoardFull());
        const schema::TowerState* tower = player.CreateTower(0);
        ASSERT_TRUE(tower);
        EXPECT_EQ(tower->tower_id(), "7_" + std::to_string(i));
        EXPECT_EQ(tower->tower_etid(), KnownETs::FirstTowerEtid);
        EXPECT_EQ(tower->merge_level(), 1);
        EXPECT_EQ(player.Record().mb_cell_states(tower->mb_cell_index()).placed_tower_id(),
                  tower->tower_id());
        cells.insert(tower->mb_cell_index());
    }
    EXPECT_EQ(cells.size(), 4u);
    EXPECT_TRUE(player.IsMergeBoardFull());
    EXPECT_FALSE(player.CreateTower(0));
    EXPECT_EQ(player.Record().tower_states_size(), 4);
}

TEST(Towers, KeepTheirPlacesWhenAnotherGoes) {
    SampleGame game;
    Player& player = *game.player;
    // Merge levels 1, 2 and 3 go to the ids 7_0, 7_1 and 7_2, so a mixed-up lookup shows at once.
    for (int i = 0; i < 3; ++i) player.CreateTower(i + 1);
    const std::int32_t freed = player.GetTowerStateById("7_1")->mb_cell_index();

    player.RemoveTower("7_1");
    player.RemoveTower("7_1");  // gone already

    EXPECT_FALSE(player.GetTowerStateById("7_1"));
    EXPECT_EQ(player.Record().mb_cell_states(freed).placed_tower_id(), "");
    EXPECT_EQ(player.GetTowerStateById("7_0")->merge_level(), 1);
    EXPECT_EQ(player.GetTowerStateById("7_2")->merge_level(), 3);
    EXPECT_EQ(player.GetHighestTowerMergeLevel(), 3);

    player.CreateTower(9);
    EXPECT_EQ(player.GetTowerStateById("7_2")->merge_level(), 3);
    player.ClearTowers();
    EXPECT_EQ(player.Record().tower_states_size(), 0);
    EXPECT_FALSE(player.GetTowerStateById("7_2"));
}

TEST(Towers, StayOnTheCellsThatTheStageHas) {
    SampleGame game;
    // The record has 4 + 5 = 9 cells, but only those with an index below 6 may be used, and the
    // board counts as full after 6 towers.
    for (int i = 0; i < 5; ++i) game.player->Record().add_mb_cell_states();  // 9 owned, the stage has 6
    for (int i = 0; i < 6; ++i) EXPECT_LT(game.player->CreateTower(0)->mb_cell_index(), 6);
    EXPECT_TRUE(game.player->IsMergeBoardFull());
}

TEST(Towers, ComeFromClassesWithAnUnlockedTower) {
    SampleGame game;
    game.player->UnlockItem(SampleContent::PoisonTower);
    game.player->Record().mutable_unlocked_items()->at(KnownETs::FirstTowerEtid) = false;  // as prestige does
    // The pick is random, so it is repeated; the class whose only tower is locked must not come
    // up.
    for (int i = 0; i < 20; ++i) EXPECT_EQ(game.player->GetRandomTowerEtid(), SampleContent::PoisonTower);
}

TEST(Towers, FillThePlacementsByPreset) {
    SampleGame game;
    // The numbers pick a tower within its class: 1 is the rare normal tower, while 7 fits no
    // poison tower and adds nothing.
    game.player->SetTowerPresets(schema::Normal, 1, schema::Poison, 7);
    const auto& placements = game.player->Record().tower_placement_states();
    ASSERT_EQ(placements.size(), 6) << "the stage has no more";
    const schema::TowerState& tower = *game.player->GetTowerStateById(placements[5].placed_tower_id());
    EXPECT_EQ(tower.tower_etid(), SampleContent::RareTower);
    EXPECT_EQ(tower.merge_level(), 1);
    EXPECT_EQ(game.player->Record().tower_states_size(), 1) << "there is no such poison tower";
}
