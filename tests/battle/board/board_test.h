/*
 * Sets up a playable board in a test window and gives tests the means to run time, find points on
 * it and add towers. The constructor registers the player and the services first, then creates the
 * board and hands it to the game loop. Tests then change the player's record and call Play, so
 * that the simulation and the screen catch up before they check anything.
 */
#pragma once

#include "battle/board/game_board.h"
#include "battle/board/viewport_manager.h"
#include "commands/unsaved_simulation.h"
#include "content/game_content.h"
#include "player/player.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "schema/content/tower.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "ui/screen_test.h"

namespace Zedoza::Game {

// The authored game's first stage on screen, played by a new player.
class BoardTest : public ScreenTest {
protected:
    BoardTest() {
        ServiceLocator::Preferences = std::make_shared<PlayerPreferencesManager>();

        player = Player::Create(DeviceClock::Current().UtcNow(), 7);
        // Fixed before Init, so that random results repeat from run to run.
        player->Record().set_global_rng_seed(1);
        // This pointer owns nothing: it has an empty owner and refers to a member of the fixture,
        // so the player must not use the templates after the fixture is gone.
        player->Init({std::shared_ptr<void>(), &content_.templates}, DeviceClock::Current().UtcNow());
        GameState::Player = player;
        ServiceLocator::SimulationManager = std::make_shared<UnsavedSimulation>(player);
        ServiceLocator::ViewportManager = std::make_shared<ViewportManager>();
        ServiceLocator::GameLoopManager = std::make_shared<GameLoopManager>();

        board = ServiceLocator::AssetManager->CreateAsset<GameBoard>("UI/GameLoop/GameBoard");
        board->setParentItem(SceneBindings::Instance()->BackgroundCanvas);
        board->Initialize();
        loop().Init(*board);
    }

    ~BoardTest() override { EndGame(); }  // while the content is there

    GameLoopManager& loop() const { return *ServiceLocator::GameLoopManager; }

    void Play(double seconds) {
        // Part of a tick counts as a whole one: Play(0.02) runs two, Play(1 / 60.0) exactly one.
        for (; seconds > 0; seconds -= 1 / 60.0) {
            loop().Update(1 / 60.0f);
            Step();
        }
    }

    QPoint InWindow(Vector2 onBoard) const {
        // The result holds for the present window size, so it must be asked for again after a
        // resize.
        return board->mapToScene(ServiceLocator::ViewportManager->ToScreen(onBoard)).toPoint();
    }

    // On a cell of the merge board, or on a placement.
    std::string AddTower(schema::TowerClass towerClass, int mergeLevel, int cell, int placement = -1) {
        schema::TowerState tower;
        tower.set_tower_etid(player->GetTowersInClass(towerClass).front());
        tower.set_tower_id(player->GetUniqueTowerId());
        tower.set_merge_level(mergeLevel);
        // The tower starts in no cell. With cell -1 the caller must name an existing placement,
        // and the link is then kept on both sides: the tower has the index and the placement has
        // the tower's id.
        tower.set_mb_cell_index(-1);
        tower.set_tower_placement_index(placement);
        if (cell != -1) player->PlaceTowerOnMergeBoard(tower, cell);
        else
            player->Record().mutable_tower_placement_states(placement)->set_placed_tower_id(tower.tower_id());
        return player->AddTowerState(tower).tower_id();
    }

private:
    GameContent content_;

protected:
    std::shared_ptr<Player> player;
    GameBoard* board = nullptr;
};

}
