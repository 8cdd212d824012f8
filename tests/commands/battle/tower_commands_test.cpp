/*
 * Tries buying, moving, merging, selling and converting towers on a small board. Where a tower
 * stands is recorded twice, in the slot that names it and in the tower's own indexes, so the
 * helpers write both and DescribeBoard reports a place only where they agree. Ids are handed out
 * in order, which makes the first tower of a game 7_0 and the next 7_1. Buying, moving, merging
 * and selling report success even when they change nothing, so the tests look at the board, the
 * coins or the raised events instead.
 */
#include "commands/battle/tower_commands.h"

#include "commands/run_command.h"
#include "common/texts/text.h"
#include "content/templates/known_ets.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

void SetCoins(Player& player, double coins) {
    (*player.Record().mutable_wallet_big())[KnownETs::Coins] = ToBigDoubleValue(coins);
}

// "7_0 cell 2, 7_1 path 0": every tower with its slot, once both agree on it.
std::string DescribeBoard(const schema::Player& record) {
    std::string board;
    int taken = 0;
    const auto describe = [&](const auto& places, std::string_view kind) {
        for (int i = 0; i < places.size(); ++i) {
            if (places[i].placed_tower_id().empty()) continue;
            // Counted before the tower is looked up. A slot whose tower is missing or disagrees is
            // therefore left out of the text, and the comparison with the expected board fails.
            ++taken;
            for (const schema::TowerState& tower : record.tower_states()) {
                const bool isCell = kind == "cell";
                // A tower stands in one place at a time, so its index for the other kind of slot
                // must be -1.
                if (tower.tower_id() == places[i].placed_tower_id() &&
                    tower.mb_cell_index() == (isCell ? i : -1) &&
                    tower.tower_placement_index() == (isCell ? -1 : i))
                    board += Text(board.empty() ? "" : ", ", tower.tower_id(), " ", kind, " ", i);
            }
        }
    };
    // Towers are listed by slot and not by id, cells before placements, so 7_1 in cell 1 comes
    // before 7_0 in cell 3.
    describe(record.mb_cell_states(), "cell");
    describe(record.tower_placement_states(), "path");
    // A tower that no slot names makes the two counts differ, even if all the printed ones are
    // right.
    return taken == record.tower_states_size() ? board : board + " and a lost tower";
}

// The cell index is not set here, so the tower must go onto the board before it is added to the
// player's towers. The id is needed earlier still, as the cell records it.
void PutTower(Player& player, std::int32_t cell, std::int32_t mergeLevel) {
    schema::TowerState tower;
    tower.set_tower_etid(KnownETs::FirstTowerEtid);
    tower.set_tower_id(player.GetUniqueTowerId());
    tower.set_merge_level(mergeLevel);
    // Not on the path. Index 0 would be a real placement.
    tower.set_tower_placement_index(-1);
    player.PlaceTowerOnMergeBoard(tower, cell);
    player.AddTowerState(tower);
}

}

TEST(BuyTower, TakesThePriceOnlyForATowerThatFindsAPlace) {
    struct Case {
        const char* name;
        double coins;
        int freeCells;
        bool isBought;
    };
    // A tower costs 10 coins. The last case has the money, so only the lack of a free cell can
    // stop it.
    for (const Case& c : {Case{"exactly the price", 10, 1, true}, Case{"one coin short", 9, 1, false},
                          Case{"full board", 10, 0, false}}) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        Player& player = *game.player;
        // Fills the four cells from the back: with one free cell, cell 0 stays empty.
        for (int cell = c.freeCells; cell < 4; ++cell) PutTower(player, cell, 1);
        SetCoins(player, c.coins);
        const int towers = player.Record().tower_states_size();
        EXPECT_EQ(BuyTowerCommand::CanBuy(player), c.isBought);

        EXPECT_TRUE(Execute(game, BuyTowerCommand::Create())->successful());

        EXPECT_EQ(player.Record().tower_states_size(), towers + c.isBought);
        EXPECT_EQ(player.GetBigResourceValue(KnownETs::Coins), c.coins - (c.isBought ? 10 : 0));
        // The event is raised once in all three cases, also when no tower is bought.
        EXPECT_EQ(TakeRaised(player, schema::ModelEvent::kBuyTower), 1);
    }
}

TEST(MoveTower, NeverLosesATower) {
    struct Case {
        const char* name;
        const char* tower;
        int index;
        bool onMergeBoard;
        const char* board;
        bool isMoved;
    };
    // A tower in the target cell changes places with the one that moves, so 7_1 ends up in cell 0.
    // Moving to its own cell counts as a move, while an unknown tower or slot leaves the board
    // alone and raises no event.
    for (const Case& c : {Case{"free cell", "7_0", 3, true, "7_1 cell 1, 7_0 cell 3", true},
                          Case{"free placement", "7_0", 1, false, "7_1 cell 1, 7_0 path 1", true},
                          Case{"taken cell", "7_0", 1, true, "7_1 cell 0, 7_0 cell 1", true},
                          Case{"its own cell", "7_0", 0, true, "7_0 cell 0, 7_1 cell 1", true},
                          Case{"unknown tower", "7_9", 3, true, "7_0 cell 0, 7_1 cell 1", false},
                          Case{"no such cell", "7_0", 4, true, "7_0 cell 0, 7_1 cell 1", false},
                          Case{"no such placement", "7_0", -1, false, "7_0 cell 0, 7_1 cell 1", false}}) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        PutTower(*game.player, 0, 1);
        PutTower(*game.player, 1, 1);

        EXPECT_TRUE(Execute(game, MoveTowerCommand::Create(c.tower, c.index, c.onMergeBoard))->successful());

        EXPECT_EQ(DescribeBoard(game.player->Record()), c.board);
        EXPECT_EQ(TakeRaised(*game.player, schema::ModelEvent::kMoveTower), c.isMoved);
    }
}

TEST(MergeTowers, KeepsExactlyOneOfTwoEqualTowers) {
    struct Case {
        const char* name;
        const char* stays;
        const char* leaves;
        bool isMerged;
    };
    // The first tower stays and rises from level 3 to 4, the second one disappears. Merging a
    // tower with itself must be refused, or the only copy would be lost.
    for (const Case& c :
         {Case{"equal towers", "7_0", "7_1", true}, Case{"one tower with itself", "7_0", "7_0", false},
          Case{"different merge levels", "7_0", "7_2", false}, Case{"gone already", "7_0", "7_9", false}}) {
        SCOPED_TRACE(c.name);
        SampleGame game;
        Player& player = *game.player;
        // Ids follow the cells: 7_0 and 7_1 get level 3, and 7_2 gets level 5, so it matches
        // neither.
        for (const int cell : {0, 1, 2}) PutTower(player, cell, cell == 2 ? 5 : 3);
        EXPECT_EQ(MergeTowersCommand::CanMerge(player, c.stays, c.leaves), c.isMerged);

        EXPECT_TRUE(Execute(game, MergeTowersCommand::Create(c.stays, c.leaves))->successful());

        EXPECT_EQ(player.GetTowerStateById("7_0")->merge_level(), c.isMerged ? 4 : 3);
        EXPECT_EQ(DescribeBoard(player.Record()),
                  c.isMerged ? "7_0 cell 0, 7_2 cell 2" : "7_0 cell 0, 7_1 cell 1, 7_2 cell 2");
        EXPECT_EQ(TakeRaised(player, schema::ModelEvent::kMergeTowers), c.isMerged);
    }
}

// A sale brings 5 coins, half the price of 10, though the towers have merge level 8. The last
// tower can go only if the player can then afford a new one.
TEST(SellTower, PaysOnceHalfThePriceOfANewOneButNotForTheLastOfAPoorPlayer) {
    SampleGame game;
    Player& player = *game.player;
    PutTower(player, 0, 8);
    PutTower(player, 1, 8);
    SetCoins(player, 0);
    // Returns all coins after the sale, so a refused sale shows as an unchanged sum.
    const auto sell = [&](const char* tower) {
        EXPECT_TRUE(Execute(game, SellTowerCommand::Create(tower))->successful());
        return player.GetBigResourceValue(KnownETs::Coins).ToDouble();
    };
    EXPECT_EQ(sell("7_0"), 5);
    // The tower is gone already, so selling it again pays nothing.
    EXPECT_EQ(sell("7_0"), 5);
    SetCoins(player, 4);  // with what it brings, one short of another
    EXPECT_EQ(sell("7_1"), 4);
    SetCoins(player, 5);
    // Now 5 and 5 make the full price of a new tower, so even the last one may be sold.
    EXPECT_EQ(sell("7_1"), 10);
    EXPECT_EQ(DescribeBoard(player.Record()), "");
}

TEST(SetActiveTower, ConvertsTheTowersOfItsClassOnly) {
    SampleGame game;
    Player& player = *game.player;
    PutTower(player, 0, 2);
    PutTower(player, 1, 2);
    // The second tower is turned into one of another class directly in its state, so the change of
    // the active Normal tower must pass it by.
    player.GetTowerStateById("7_1")->set_tower_etid(SampleContent::PoisonTower);

    Execute(game, SetActiveTowerCommand::Create(schema::Normal, 1));
    Execute(game, SetActiveTowerCommand::Create(schema::Normal, 2));  // there are two

    // Indexes start at 0, so 1 picks the second tower of the class and 2 is out of range. The
    // second command must leave the first choice standing.
    EXPECT_EQ(player.GetActiveTowerEtid(schema::Normal), SampleContent::RareTower);
    // This tower was on the board before the choice was made, so towers already placed are
    // converted too.
    EXPECT_EQ(player.GetTowerStateById("7_0")->tower_etid(), SampleContent::RareTower);
    EXPECT_EQ(player.GetTowerStateById("7_1")->tower_etid(), SampleContent::PoisonTower);
}
