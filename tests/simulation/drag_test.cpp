/*
 * Checks how a finger picks up, carries and drops towers. A test places towers, starts the battle,
 * usually lets 0.6 s pass so that the towers can be picked up, and then sends touches, either
 * through Drag with a step for each or directly, to choose what happens between two steps. The
 * outcome is read from the player's record, where a tower has a cell or a placement and -1 for the
 * other. The later tests mix in pauses, second fingers, merges and lost towers, where the order of
 * touches and steps is the very thing tested.
 */
#include <gtest/gtest.h>

#include "content/templates/known_ets.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/battle_game.h"

namespace Zedoza::Game {

// The merge board's cells are 150 wide; four of the six are the player's. Two placements are open.
constexpr Vector2 Cell0{-150, -725}, Cell1{0, -725}, Cell2{150, -725}, LockedCell{0, -875};
// The sell area lies where the BattleGame constructor puts the second buy button position, at
// -1100.
constexpr Vector2 Placement0{-200, 700}, Placement1{0, 700}, LockedPlacement{200, 700}, SellArea{0, -1100};

// Selling depends on this feature being in the content; a game without it keeps a tower that is
// dropped on the sell area.
static void UnlockSelling(BattleGame& game) {
    game.content->Add(KnownETs::SellTowerFeature, "e_feature_sell", "feature {}", {schema::Feature});
}

TEST(Drag, EndsWhereTheTowerIsDropped) {
    constexpr std::int32_t normal = KnownETs::FirstTowerEtid;
    struct Place {
        std::int32_t cell, placement;
        bool operator==(const Place&) const = default;
    };
    // No tower has this place, as -1 is the lowest index in use, so a tower that no longer exists
    // can be compared like the others.
    constexpr Place gone{-9, -9};
    struct Case {
        const char* name;
        Vector2 to;
        Place dragged, other;
        int mergeLevel = 1;  // of the other tower, which begins on cell 1
        std::int32_t otherEtid = normal;
    };
    // The offsets probe the thresholds set by BattleGame. A placement takes a tower dropped 99
    // away but not one at 100, while the sell area still takes one at exactly 80. Dropping on an
    // equal tower removes the dragged one and raises the other from level 1 to 2; dropping on a
    // different kind swaps the two. Refused drops send the tower back to cell 0.
    for (const Case& c : {
             Case{"its own cell", Cell0, {0, -1}, {1, -1}},
             Case{"a free cell", Cell2, {2, -1}, {1, -1}},
             Case{"a locked cell", LockedCell, {0, -1}, {1, -1}},
             Case{"an equal tower", Cell1, gone, {1, -1}, 2},
             Case{"another tower", Cell1, {1, -1}, {0, -1}, 1, SampleContent::PoisonTower},
             Case{"a placement", Placement1 + Vector2{99, 0}, {-1, 1}, {1, -1}},
             Case{"just beside it", Placement0 + Vector2{0, 100}, {0, -1}, {1, -1}},
             Case{"a locked placement", LockedPlacement, {0, -1}, {1, -1}},
             Case{"the sell area", SellArea + Vector2{0, -80}, gone, {1, -1}},
         }) {
        SCOPED_TRACE(c.name);
        BattleGame game;
        UnlockSelling(game);
        const std::string dragged = game.AddTower(normal, 1, 0), other = game.AddTower(c.otherEtid, 1, 1);
        game.Start();
        // A tower that has just arrived can't be picked up yet, so the battle runs for 36 steps
        // first.
        game.Run(0.6f);
        // The nudge by 1 gives the battle a step with the finger still over the cell before it
        // leaps to its target.
        game.Drag(Cell0, {Cell0 + Vector2{1, 1}, c.to});

        const auto placeOf = [&](const std::string& id) {
            const schema::TowerState* tower = game.Tower(id);
            return tower ? Place{tower->mb_cell_index(), tower->tower_placement_index()} : gone;
        };
        EXPECT_EQ(placeOf(dragged), c.dragged);
        EXPECT_EQ(placeOf(other), c.other);
        EXPECT_EQ(game.Tower(other)->merge_level(), c.mergeLevel);
        EXPECT_FALSE(game.State().curDraggingTower);
        // A merged or sold tower must leave the battle's own list as well as the player's record.
        EXPECT_EQ(game.State().activeTowerInfos.size(), c.dragged == gone ? 1u : 2u);
    }
}

TEST(Drag, SellsNothingBeforeSellingIsUnlocked) {
    BattleGame game;
    const std::string tower = game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    game.Start();
    game.Run(0.6f);
    // This is the same kind of drop that sells in the test above; only the feature is missing.
    game.Drag(Cell0, {Cell0 + Vector2{1, 1}, SellArea});
    EXPECT_TRUE(game.Tower(tower));
}

TEST(Drag, PicksUpTheFirstTowerThatTheFingerComesTo) {
    BattleGame game;
    const std::string tower = game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    game.Start();
    game.Step();
    // The finger goes down 250 left of the cell's centre, on no tower, and passes over the tower
    // one step later. The tower is still arriving, so it stays.
    game.Drag({-400, -725}, {Cell0, Cell2});
    EXPECT_EQ(game.Tower(tower)->mb_cell_index(), 0);  // it has only just arrived

    game.Run(0.6f);
    // Now the tower is ready. At -300 the finger is still 150 away, beyond the drag threshold of
    // 60, so the tower is picked up only at Cell0 and then dropped on Cell2.
    game.Drag({-400, -725}, {{-300, -725}, Cell0, Cell2});
    EXPECT_EQ(game.Tower(tower)->mb_cell_index(), 2);
}

TEST(Drag, MeansTheCellOfTheMergeBoardThatTheFingerWentDownOn) {
    struct Case {
        const char* name;
        Vector2 from;
        bool isMoved;
    };
    // With a threshold of 100 and cells reaching 75 from their centres, cell and distance can
    // disagree. The corner is about 105 from the tower, too far by distance, but in its cell.
    // Cell0 is 150 away and empty, so passing over the tower later doesn't pick it up. 70 to the
    // right of Cell0 is still the empty cell, but only 80 from the tower, which is near enough.
    for (const Case& c : {
             Case{"a corner of its cell", Cell1 + Vector2{-74, 74}, true},
             Case{"an empty cell", Cell0, false},
             Case{"an empty cell, close to the tower", Cell0 + Vector2{70, 0}, true},
         }) {
        SCOPED_TRACE(c.name);
        BattleGame game;
        game.Config().set_drag_threshold(100);
        const std::string tower = game.AddTower(KnownETs::FirstTowerEtid, 1, 1);
        game.Start();
        game.Run(0.6f);
        game.Drag(c.from, {Cell1, Cell2});
        EXPECT_EQ(game.Tower(tower)->mb_cell_index(), c.isMoved ? 2 : 1);
    }
}

TEST(Drag, TakesNoNeighbourOfATowerThatAutoMergeHasJustTaken) {
    BattleGame game;
    game.Config().set_drag_threshold(100);
    const std::string neighbour = game.AddTower(KnownETs::FirstTowerEtid, 3, 1);
    game.AddTower(KnownETs::FirstTowerEtid, 1, 3);
    const std::string taken = game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    game.Start();
    game.Run(0.6f);
    game.player->ActivateBooster(schema::BoosterAutoMerge);
    // Waits at most a second for the merge and stops on the step that removes the tower, because
    // the first drag has to follow at once. The neighbour has level 3 and so no equal to merge
    // with.
    for (int steps = 60; steps > 0 && game.Tower(taken); --steps) game.Step();
    ASSERT_FALSE(game.Tower(taken));
    // The same press is made twice, 80 from the neighbour but in the cell that was just emptied.
    // Right after the merge the neighbour must stay on cell 1, since the finger was aiming at the
    // vanished tower. Half a second later the press counts for the neighbour, which moves to cell
    // 2.
    for (const int cell : {1, 2}) {
        game.Drag(Cell0 + Vector2{70, 0}, {Cell1, Cell2});
        EXPECT_EQ(game.Tower(neighbour)->mb_cell_index(), cell) << "by and by it may be meant again";
        game.Run(0.5f);
    }
}

TEST(Drag, PicksUpThePressedTowerHoweverFastTheFinger) {
    BattleGame game;
    const std::string pressed = game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    const std::string neighbour = game.AddTower(KnownETs::FirstTowerEtid, 2, 1);
    game.Start();
    game.Step();
    // The pressed tower isn't ready, and the finger crosses the neighbour on its way. The drag
    // must not pass to the neighbour instead.
    game.Drag(Cell0, {Cell1, Cell2});
    EXPECT_EQ(game.Tower(neighbour)->mb_cell_index(), 1) << "the pressed tower has only just arrived";

    game.Run(0.6f);
    // The finger leaps 300 in one step and is never seen near Cell0 again, so the tower has to be
    // found from where the finger went down.
    game.Drag(Cell0, {Cell2});
    EXPECT_EQ(game.Tower(pressed)->mb_cell_index(), 2);

    // With no step in between, the battle meets press, move and release all at once and must still
    // carry out the whole drag.
    game.loop.Touches().Press(1, Cell2);
    game.loop.Touches().Move(1, Cell0);
    game.loop.Touches().Release(1);
    game.Run(0.1f);
    EXPECT_EQ(game.Tower(pressed)->mb_cell_index(), 0) << "within a single frame";
    EXPECT_EQ(game.Tower(neighbour)->mb_cell_index(), 1);
}

TEST(Drag, EndsWhereTheFingerWasLiftedWhileTheBattleStoodStill) {
    BattleGame game;
    const std::string tower = game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    game.Start();
    game.Run(0.6f);
    TouchInput& touches = game.loop.Touches();
    touches.Press(1, Cell0);
    game.Step();
    touches.Move(1, Cell1);
    game.Step();

    // The loop is still updated during the pause, but the drag must wait. Move and release have to
    // be kept until the battle resumes, and the later press with the same finger id must not
    // replace the place of release, Cell2, with Cell0.
    const int pause = game.loop.PauseGamePlay();
    touches.Move(1, Cell2);
    touches.Release(1);
    game.Run(0.1f);
    touches.Press(1, Cell0);  // and lifted again, which no step ever sees
    touches.Release(1);
    game.Run(0.1f);
    game.loop.ResumeGamePlay(pause);
    game.Run(0.1f);
    EXPECT_EQ(game.Tower(tower)->mb_cell_index(), 2);
    EXPECT_FALSE(game.State().curDraggingTower);
    // Touches that ended during the pause must not linger either, or the finger would seem to be
    // still down.
    EXPECT_TRUE(touches.Touches().empty());
}

TEST(Drag, IsOffWhenSomethingElseTakesTheFinger) {
    BattleGame game;
    UnlockSelling(game);
    const std::string tower = game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    game.AddTower(KnownETs::FirstTowerEtid, 2, 1);
    game.Start();
    game.Run(0.6f);
    TouchInput& touches = game.loop.Touches();
    // Releasing over any of these places would sell or move the tower. Losing the touch must do
    // neither, and since the tower returns to cell 0, the next round can press there again.
    for (const Vector2 place : {SellArea, Cell2, Placement0}) {
        touches.Press(1, Cell0);
        game.Step();
        touches.Move(1, place);
        game.Step();
        ASSERT_TRUE(game.State().curDraggingTower);

        const int dialog = game.loop.PauseGamePlay();
        touches.LoseDown();
        game.Run(0.1f);
        game.loop.ResumeGamePlay(dialog);
        game.Run(0.1f);
        EXPECT_FALSE(game.State().curDraggingTower);
        ASSERT_TRUE(game.Tower(tower));
        EXPECT_EQ(game.Tower(tower)->mb_cell_index(), 0);
    }
}

TEST(Drag, EndsWithTheBattle) {
    BattleGame game;
    game.AddTower(KnownETs::FirstTowerEtid, 1, -1, 0);
    game.Start();
    game.Run(0.6f);
    // The finger goes down far from the tower, so nothing is dragged yet. Without the reset,
    // coming to Placement0 later could pick the tower up, as a finger that arrives at a ready
    // tower does.
    game.loop.Touches().Press(1, {0, 0});
    game.Step();
    game.loop.Reset();
    game.Run(0.6f);
    game.loop.Touches().Move(1, Placement0);
    game.Step();
    EXPECT_FALSE(game.State().curDraggingTower) << "the finger went down in another battle";
}

TEST(Drag, LeavesATowerThatWasPressedWhileItArrived) {
    BattleGame game;
    game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    game.Start();
    game.Step();
    game.loop.Touches().Press(1, Cell0);
    // The step comes before the move, so the press is first seen on the tower. The finger then
    // stays far off for about a second, long enough for the tower to become ready, and the tower
    // must not jump to it.
    for (float y = 0; y < 60; ++y) {
        game.Step();
        game.loop.Touches().Move(1, {0, y});
    }
    EXPECT_FALSE(game.State().curDraggingTower);
}

TEST(Drag, TakesNoOtherTowerThanTheMergedOneThatWasPressed) {
    // A freshly merged tower can't be picked up at once either. The hasty finger spends one step
    // at each place, since 0.02 s rounds to one, and lifts before the tower is ready, so nothing
    // moves. The patient one spends 24 steps at each and carries the merged tower to placement 1.
    // Neither may take the level 3 neighbour it crosses on Cell2.
    for (const bool isPatient : {false, true}) {
        BattleGame game;
        game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
        const std::string merged = game.AddTower(KnownETs::FirstTowerEtid, 1, 1);
        const std::string neighbour = game.AddTower(KnownETs::FirstTowerEtid, 3, 2);
        game.Start();
        game.Run(0.6f);
        game.Drag(Cell0, {Cell0 + Vector2{1, 1}, Cell1});
        ASSERT_EQ(game.Tower(merged)->merge_level(), 2);

        game.Run(0.2f);
        game.loop.Touches().Press(1, Cell1);
        game.Step();
        for (const Vector2 place : {Cell1 + Vector2{2, 0}, Cell2, Placement1}) {
            game.loop.Touches().Move(1, place);
            game.Run(isPatient ? 0.4f : 0.02f);
        }
        game.loop.Touches().Release(1);
        game.Run(0.1f);
        EXPECT_EQ(game.Tower(neighbour)->mb_cell_index(), 2);
        EXPECT_EQ(game.Tower(merged)->tower_placement_index(), isPatient ? 1 : -1);
    }
}

TEST(Drag, TakesThePressedTowerHoweverLateTheFingersTurnComes) {
    enum class Before { Nothing, AnotherFinger, TheSameFinger };
    // Runs six combinations: the finger is the first one down, comes while another carries a
    // tower, or has just dropped one itself, each with and without a pause. In all of them its
    // press and its move to Cell1 happen between two steps, so by its turn it is already over the
    // wrong tower.
    for (const Before before : {Before::Nothing, Before::AnotherFinger, Before::TheSameFinger})
        for (const bool isPaused : {false, true}) {
            SCOPED_TRACE(testing::Message() << static_cast<int>(before) << (isPaused ? ", in a pause" : ""));
            BattleGame game;
            const std::string carried = game.AddTower(KnownETs::FirstTowerEtid, 3, -1, 0);
            const std::string pressed = game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
            const std::string passed = game.AddTower(KnownETs::FirstTowerEtid, 2, 1);
            game.Start();
            game.Run(0.6f);
            TouchInput& touches = game.loop.Touches();
            const int other = before == Before::TheSameFinger ? 1 : 2;
            if (before != Before::Nothing) {
                touches.Press(other, Placement0);
                game.Step();
                touches.Move(other, Cell0);  // above the one that is to be pressed
                game.Step();
                ASSERT_TRUE(game.State().curDraggingTower);
            }

            const int pause = isPaused ? game.loop.PauseGamePlay() : 0;
            if (before == Before::TheSameFinger) {
                touches.Move(other, Placement1);
                touches.Release(other);
            }
            // While another tower hovers over the middle of Cell0, the press is 60 to the left,
            // still inside the cell, whose edge is at 75.
            touches.Press(1, before == Before::Nothing ? Cell0 : Cell0 + Vector2{-60, 0});
            touches.Move(1, Cell1);
            game.Step();
            if (before == Before::AnotherFinger) touches.Release(other);
            game.Step();
            game.loop.ResumeGamePlay(pause);
            game.Run(0.1f);
            touches.Move(1, Cell2);
            game.Step();
            touches.Release(1);
            game.Run(0.1f);
            EXPECT_EQ(game.Tower(pressed)->mb_cell_index(), 2);
            EXPECT_EQ(game.Tower(passed)->mb_cell_index(), 1);
            // The other finger lets go above Cell0, so its tower lands there. Otherwise the
            // carried tower stays on a placement, which has no cell.
            EXPECT_EQ(game.Tower(carried)->mb_cell_index(), before == Before::AnotherFinger ? 0 : -1);
            EXPECT_FALSE(game.State().curDraggingTower);
        }
}

TEST(Drag, PicksATowerUpAgainFromACellWhereTheBattleIsYetToSeeIt) {
    for (const bool isOtherThumbDown : {false, true}) {
        SCOPED_TRACE(isOtherThumbDown);
        BattleGame game;
        UnlockSelling(game);
        const std::string other = game.AddTower(KnownETs::FirstTowerEtid, 2, 1);
        const std::string carried = game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
        game.Start();
        game.Run(0.6f);
        TouchInput& touches = game.loop.Touches();
        touches.Press(1, Cell0);
        game.Step();
        // Crosses into cell 1 and stays 40 from its centre, so that a release here drops the tower
        // on the other one.
        touches.Move(1, Cell1 + Vector2{40, 0});
        game.Step();

        // The record still has the carried tower on cell 0 when the finger presses Cell1. On
        // resuming, the release must be handled first: it swaps the towers, since their levels
        // differ, and the press then finds the carried one on cell 1. The second thumb goes down
        // between the finger's two presses, so its touch mustn't upset that order.
        const int pause = game.loop.PauseGamePlay();
        if (isOtherThumbDown) touches.Press(2, LockedPlacement);
        touches.Release(1);
        touches.Press(1, Cell1);
        game.Step();
        game.loop.ResumeGamePlay(pause);
        game.Run(0.1f);
        touches.Release(2);
        game.Run(0.1f);
        touches.Move(1, SellArea);
        game.Step();
        touches.Release(1);
        game.Run(0.1f);
        // The carried tower is sold, not the one that was on cell 1 during the press; that one is
        // now on cell 0 after the swap.
        EXPECT_FALSE(game.Tower(carried));
        ASSERT_TRUE(game.Tower(other));
        EXPECT_EQ(game.Tower(other)->mb_cell_index(), 0);
    }
}

TEST(Drag, SurvivesTheLossOfTheTowerUnderTheFinger) {
    BattleGame game;
    const std::string tower = game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    game.Start();
    game.Run(0.6f);
    game.loop.Touches().Press(1, Cell0);
    game.Step();
    game.loop.Touches().Move(1, Cell0 + Vector2{5, 0});
    game.Step();
    ASSERT_TRUE(game.State().curDraggingTower);
    // Takes the tower from the player while the drag still holds it. The next step has to cope
    // with an id that finds nothing, and the release after it has no tower to drop.
    game.player->RemoveTower(tower);
    game.Step();
    game.loop.Touches().Release(1);
    game.Run(0.1f);
    EXPECT_FALSE(game.State().curDraggingTower);
    EXPECT_TRUE(game.State().activeTowerInfos.empty());
}

}
