/*
 * Plays the board through real touch and mouse events and checks both the player's record and the
 * items on screen. A test adds towers, lets the board show them with Play, acts on them and plays
 * on until the result has settled. Views are counted against a number taken earlier in the same
 * test, which shows whether merges, waves and battles leave items behind. The tests of the next
 * step read the player's record alone and need no frames.
 */
#include "battle/board/board_test.h"
#include "battle/board/next_step.h"
#include "battle/board/swarm/swarm.h"
#include "battle/board/towers/tower_placement.h"
#include "battle/board/towers/tower_view.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/progression.h"
#include "schema/player/board_state.pb.h"
#include "schema/player/booster.pb.h"

namespace Zedoza::Game {

struct GameBoardTest : BoardTest {
    // Found once the base constructor has built the board.
    Swarm& swarm = *board->findChild<Swarm*>();

    // Counts all the items beside the swarm and the swarm itself, so the number means something
    // only when compared with an earlier one.
    std::size_t CountViews() const { return swarm.parentItem()->childItems().size(); }
    Vector2 Cell(int index) const { return loop().State()->mbCellInfos[index].position; }
    const schema::TowerState* Tower(const std::string& id) const { return player->GetTowerStateById(id); }

    // Presses there, moves in small steps and lifts the finger.
    void Drag(Vector2 from, Vector2 to, bool withTouch) {
        // One device serves every drag, as each press, move and release has to come from the same
        // finger.
        static const std::unique_ptr<QPointingDevice> finger(QTest::createTouchDevice());
        // Sends one event by touch or by mouse and then plays one tick, so the game sees each
        // position separately. The touch sequence is sent when the temporary event is destroyed,
        // which is before that tick.
        const auto send = [&](Vector2 place, auto touch, auto mouse) {
            const QPoint point = InWindow(place);
            if (withTouch) touch(QTest::touchEvent(&window, finger.get()), point);
            else mouse(point);
            Play(1 / 60.0);
        };
        send(
            from, [](auto event, QPoint point) { event.press(0, point); },
            [&](QPoint point) { QTest::mousePress(&window, Qt::LeftButton, {}, point); });
        // Step 20 of 20 lands exactly on the target, so the release comes where the last move
        // ended.
        for (int step = 1; step <= 20; ++step)
            send(
                from + (to - from) * (step / 20.0f), [](auto event, QPoint point) { event.move(0, point); },
                [&](QPoint point) { QTest::mouseMove(&window, point); });
        send(
            to, [](auto event, QPoint point) { event.release(0, point); },
            [&](QPoint point) { QTest::mouseRelease(&window, Qt::LeftButton, {}, point); });
        Play(1);
    }
};

// Each window shape starts from the same board: the dragged tower in cell 0, its equal in 7 and
// the other in 8. The drags of a round must therefore end by restoring it. The merge comes after
// the loop because it uses up the dragged tower.
TEST_F(GameBoardTest, TowersFollowTheFingerInWindowsOfAnyShape) {
    const std::string dragged = AddTower(schema::Normal, 1, 0);
    const std::string equal = AddTower(schema::Normal, 1, 7);
    const std::string other = AddTower(schema::Freeze, 1, 8);
    Play(1);
    const std::size_t views = CountViews();

    struct Case {
        const char* name;
        QSize window;
        bool withTouch;
    };
    for (const Case& c : {Case{"phone, finger", {621, 1344}, true}, Case{"phone, mouse", {621, 1344}, false},
                          Case{"tablet", {1008, 1344}, true}, Case{"narrow window", {400, 1200}, false}}) {
        SCOPED_TRACE(c.name);
        window.resize(c.window);
        // A display answers later.
        ASSERT_TRUE(QTest::qWaitFor([&] { return window.contentItem()->size() == c.window; }));
        // The board needs some frames at the new size before its points are mapped to the window.
        Play(0.1);

        Drag(Cell(0), Cell(4), c.withTouch);
        EXPECT_EQ(Tower(dragged)->mb_cell_index(), 4) << "to a free cell";
        Drag(Cell(4), Cell(8), c.withTouch);
        EXPECT_EQ(Tower(other)->mb_cell_index(), 4) << "another tower makes room";
        Drag(Cell(8), {0, 1200}, c.withTouch);
        EXPECT_EQ(Tower(dragged)->mb_cell_index(), 8) << "dropped nowhere, it returns";
        const Vector2 placement = loop().State()->ActivePlayerInfo().towerPlacementInfos[1].position;
        Drag(Cell(8), placement, c.withTouch);
        EXPECT_EQ(Tower(dragged)->tower_placement_index(), 1) << "to the path";
        Drag(placement, Cell(0), c.withTouch);
        // The swap had moved the other tower to cell 4; this takes it back to 8 for the next
        // round.
        Drag(Cell(4), Cell(8), c.withTouch);
        EXPECT_EQ(Tower(dragged)->mb_cell_index(), 0);
    }

    Drag(Cell(0), Cell(7), true);
    EXPECT_FALSE(Tower(dragged)) << "taken in by its equal";
    EXPECT_EQ(Tower(equal)->merge_level(), 2);
    EXPECT_EQ(CountViews(), views - 1);
}

TEST_F(GameBoardTest, MarksWhatTheCarriedTowerCanMergeWithUntilThatHasMergedByItself) {
    AddTower(schema::Normal, 1, 0);
    const std::string equals[] = {AddTower(schema::Normal, 1, 7), AddTower(schema::Normal, 1, 8)};
    // False also for a tower that has no view of its own any more.
    const auto isMarked = [&](const std::string& id) {
        const auto* tower = dynamic_cast<const TowerView*>(board->GetTowerPosition(id));
        return tower && tower->Pose().isSelected;
    };
    Play(1);
    // The finger is never lifted here, so the tower is still being carried while the booster
    // works.
    SendTouch(Touch::Press, InWindow(Cell(0)));
    Play(0.1);
    SendTouch(Touch::Move, InWindow(Cell(4)));
    Play(0.1);
    for (const std::string& tower : equals) EXPECT_TRUE(isMarked(tower));

    player->ActivateBooster(schema::BoosterAutoMerge);
    Play(1);
    // The tower in cell 7 is now level 2 and no longer equals the carried level 1, so its mark has
    // to go.
    ASSERT_EQ(Tower(equals[0])->merge_level(), 2);
    EXPECT_FALSE(isMarked(equals[0]));
}

TEST_F(GameBoardTest, ATowerReturnsWhenTheSystemTakesTheFinger) {
    const std::string dragged = AddTower(schema::Normal, 1, 0);
    Play(1);
    SendTouch(Touch::Press, InWindow(Cell(0)));
    Play(0.1);
    SendTouch(Touch::Move, InWindow(Cell(4)));
    Play(0.1);
    // Without a drag under way, the tower would be in cell 0 anyway and the test would prove
    // nothing.
    ASSERT_TRUE(loop().State()->curDraggingTower);
    CancelTouches();
    Play(0.1);
    EXPECT_FALSE(loop().State()->curDraggingTower);
    EXPECT_EQ(Tower(dragged)->mb_cell_index(), 0);
}

TEST_F(GameBoardTest, NothingStaysBehind) {
    Play(1);
    const std::size_t emptyBoard = CountViews();
    // Strong towers, because the loop below ends when the wave number changes.
    for (int placement = 0; placement < 3; ++placement) AddTower(schema::Normal, 9, -1, placement);

    bool wasBusy = false;
    for (int wave = player->CurWaveNumber(); player->CurWaveNumber() == wave;) {
        Play(1);
        wasBusy |= swarm.EnemyCount() > 0;
        // Checked every second of play: one enemy on screen for each one in the simulation.
        ASSERT_EQ(swarm.EnemyCount(), loop().State()->activeEnemyInfos.size());
    }
    EXPECT_TRUE(wasBusy);
    EXPECT_EQ(CountViews(), emptyBoard + 3) << "after a wave";

    // Runs into the next wave, so that the battle is broken off with enemies on the board.
    Play(10);
    EXPECT_GT(swarm.EnemyCount(), 0);
    player->ClearTowers();
    loop().SuspendGamePlay();
    // Draws without updating the loop, so the swarm has to be emptied by the suspension and not by
    // further play.
    Step();
    EXPECT_EQ(swarm.EnemyCount() + swarm.Texts.Count(), 0) << "after the battle";
    // Fewer than on an idle board, as some of its own items go too and come back with Reset.
    EXPECT_LT(CountViews(), emptyBoard);

    loop().Reset();
    Play(0.1);
    EXPECT_EQ(CountViews(), emptyBoard) << "in the next battle";
}

TEST_F(GameBoardTest, InvitesToBuyAndToPlaceWhileThereIsRoom) {
    EXPECT_EQ(FindNextStep(*player), NextStep::Buy);
    AddTower(schema::Normal, 1, 0);
    EXPECT_EQ(FindNextStep(*player), NextStep::Place);
    for (int placement = 0; placement < player->Record().tower_placement_states_size(); ++placement)
        AddTower(schema::Normal, 1, -1, placement);
    // The tower in cell 0 is still waiting, but no placement is free for it.
    EXPECT_EQ(FindNextStep(*player), NextStep::None);
}

TEST_F(GameBoardTest, ANewPlacementLiesUnderTheTowersThatCameBefore) {
    AddTower(schema::Normal, 1, 0);
    Play(0.1);
    const int placement = player->Record().tower_placement_states_size();
    player->Record().add_tower_placement_states();
    Play(0.1);
    // Qt Quick draws siblings of equal z in their order, so a placement added late would cover the
    // older towers without a lower z.
    EXPECT_LT(board->GetTowerPlacement(placement)->z(), board->findChild<TowerView*>()->z());
}

TEST_F(GameBoardTest, SellsATowerToWhoCanPayForIt) {
    const auto buyWith = [&](int coins) {
        // Grants the difference, which may be negative, to reach exactly this many coins. The
        // second call adds 1, since the refused purchase cost nothing.
        player->GrantBigResource(KnownETs::Coins, coins - player->GetBigResourceValue(KnownETs::Coins),
                                 player->CommandTime, GrantContextType::Admin);
        Play(0.1);
        Tap("buyTowerButton");
        Play(0.1);
        return player->Record().tower_states_size();
    };
    const int price = static_cast<int>(Progression::CalcTowerCost(*player->CurStage(), 1).ToDouble());
    EXPECT_EQ(buyWith(price - 1), 0);
    EXPECT_EQ(buyWith(price), 1);
}

}
