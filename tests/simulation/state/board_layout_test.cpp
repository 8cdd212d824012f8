/*
 * Checks the geometry that is made from an authored stage: the path with its bends and its pieces,
 * and the cells of the merge boards. The path tests build a bare StageComponent and call
 * CreatePath on it; the cell test needs a started battle, because which cells are active depends
 * on the player.
 */
#include <gtest/gtest.h>

#include "schema/content/stage.pb.h"
#include "simulation/battle_game.h"
#include "simulation/systems/stage_game_system.h"

namespace Zedoza::Game {

// The two flags describe the piece that begins at this point, not the one that ends there.
static void AddPathPoint(schema::StageComponent& stage, Vector2 position, bool isCircle = false,
                         bool isFlipped = false) {
    schema::PathPoint& point = *stage.add_path();
    point.add_position(position.x);
    point.add_position(position.y);
    point.set_circle_start(isCircle);
    point.set_flip_circle(isFlipped);
}

static void ExpectAt(Vector2 actual, Vector2 expected) {
    EXPECT_NEAR(actual.x, expected.x, 0.01f);
    EXPECT_NEAR(actual.y, expected.y, 0.01f);
}

TEST(Path, BendsAroundTheRightCorner) {
    struct Case {
        const char* name;
        Vector2 to;
        bool isCircle, isFlipped;
        float length;
        Vector2 middle;
    };
    // The arc is 100 * pi / 2 = 157.08 long. Halfway round, at 45 degrees, one coordinate is 100 *
    // sin 45 = 70.711 and the other 100 - 70.711 = 29.289.
    const float quarter = 157.08f, near = 29.289f, far = 70.711f;  // of a circle of radius 100
    // Without the flip the path leaves sideways and arrives upright; with it, the other way round.
    // All four diagonal directions occur, since a wrong sign may show in only one of them.
    for (const Case& c : {Case{"straight", {0, 100}, false, false, 100, {0, 50}},
                          Case{"right, then up", {100, 100}, true, false, quarter, {far, near}},
                          Case{"up, then right", {100, 100}, true, true, quarter, {near, far}},
                          Case{"left, then up", {-100, 100}, true, false, quarter, {-far, near}},
                          Case{"up, then left", {-100, 100}, true, true, quarter, {-near, far}},
                          Case{"left, then down", {-100, -100}, true, false, quarter, {-far, -near}},
                          Case{"down, then right", {100, -100}, true, true, quarter, {near, -far}}}) {
        SCOPED_TRACE(c.name);
        schema::StageComponent stage;
        AddPathPoint(stage, {0, 0}, c.isCircle, c.isFlipped);
        AddPathPoint(stage, c.to);
        const PathInfo path = CreatePath(stage);

        EXPECT_NEAR(path.pathLength, c.length, 0.01f);
        ExpectAt(path.GetPathPosition(0), {0, 0});
        ExpectAt(path.GetPathPosition(path.pathLength / 2), c.middle);
        ExpectAt(path.GetPathPosition(path.pathLength), c.to);
        // Beyond its end the path stays at its last point.
        ExpectAt(path.GetPathPosition(path.pathLength + 5), c.to);
    }
}

TEST(Path, FindsThePieceFromAnyOther) {
    schema::StageComponent stage;
    for (const float x : {0.0f, 100.0f, 200.0f, 300.0f}) AddPathPoint(stage, {x, 0});
    const PathInfo path = CreatePath(stage);
    // Three pieces of 100 each: 50 lies in piece 0, 250 in piece 2, and 301 is past the end. The
    // start is only where the search begins, so from 2 it must also find its way back to 0.
    for (std::int32_t start : {0, 1, 2}) {
        EXPECT_EQ(path.FindPathPointByLength(start, 50), 0);
        EXPECT_EQ(path.FindPathPointByLength(start, 250), 2);
        EXPECT_EQ(path.FindPathPointByLength(start, 301), -1);
    }
}

TEST(Stage, NumbersTheCellsOfAllMergeBoardsRowByRow) {
    BattleGame game;
    // The stage has to be changed before Start, which lays out the cells.
    game.Stage().clear_merge_boards();
    for (const float y : {1000.0f, 0.0f}) {
        schema::MergeBoardPlacement& board = *game.Stage().add_merge_boards();
        board.add_position(500);
        board.add_position(y);
        board.set_rows(2);
        board.set_cols(3);
        board.add_cell_size(100);
        board.add_cell_size(80);
    }
    game.Start();  // the player owns 4 cells

    const auto& cells = game.State().mbCellInfos;
    ASSERT_EQ(cells.size(), 12u);
    // The board's position is its middle. Three columns of 100 around x = 500 begin at 400, and
    // two rows of 80 around y = 1000 begin at 1040, the upper one first.
    ExpectAt(cells[0].position, {400, 1040});
    ExpectAt(cells[5].position, {600, 960});
    // The second board goes on counting where the first ended, after 2 * 3 cells.
    ExpectAt(cells[6].position, {400, 40});
    // The 4 owned cells are numbers 0 to 3.
    EXPECT_TRUE(cells[3].active);
    EXPECT_FALSE(cells[4].active);
}

}
