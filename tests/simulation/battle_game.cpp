/*
 * Runs a battle inside a test. The constructor adjusts the content, Start puts the player and the
 * services into globals and initialises the loop, and Step moves clock and loop on together.
 * Towers go into the player's record and can be added before Start, while AddEnemy writes into the
 * loop's state and so comes after it.
 */
#include "simulation/battle_game.h"

#include "commands/unsaved_simulation.h"
#include "content/templates/known_ets.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

BattleGame::BattleGame() {
    Config().set_drag_threshold(60);
    Config().set_tower_place_threshold(100);
    Config().set_tower_sell_threshold(80);
    Stage().add_buy_button_position(0);
    Stage().add_buy_button_position(-1100);
}

// These globals outlive the game, so they are emptied here and the next test in the process starts
// without them.
BattleGame::~BattleGame() {
    ServiceLocator::SimulationManager.reset();
    ServiceLocator::Preferences.reset();
    GameState::Player.reset();
}

void BattleGame::Start() {
    GameState::Player = player;
    ServiceLocator::SimulationManager = std::make_shared<UnsavedSimulation>(player);
    ServiceLocator::Preferences = std::make_shared<PlayerPreferencesManager>();
    loop.Init(view);
}

void BattleGame::Step(float seconds) {
    clock.Advance(seconds);
    loop.Update(seconds);
}

void BattleGame::Run(float seconds, float step) {
    // Rounding matters: 0.6 s at 1/60 s may divide to slightly under 36, and cutting that off
    // would lose a step. Less than half a step gives none.
    for (int steps = std::lround(seconds / step); steps > 0; --steps) Step(step);
}

schema::StageComponent& BattleGame::Stage() {
    return *content->Components(KnownETs::FirstStageEtid).mutable_stage();
}

schema::GeneralConfigComponent& BattleGame::Config() {
    return *content->Components(KnownETs::GeneralConfigEtid).mutable_general_config();
}

void BattleGame::Drag(Vector2 from, std::initializer_list<Vector2> to) {
    loop.Touches().Press(1, from);
    Step();
    for (const Vector2 position : to) {
        loop.Touches().Move(1, position);
        Step();
    }
    loop.Touches().Release(1);
    Step();  // the finger is seen for the last time
    Step();
}

std::string BattleGame::AddTower(std::int32_t etid, std::int32_t mergeLevel, std::int32_t cell,
                                 std::int32_t placement) {
    schema::TowerState tower;
    tower.set_tower_etid(etid);
    tower.set_tower_id(player->GetUniqueTowerId());
    tower.set_merge_level(mergeLevel);
    tower.set_mb_cell_index(cell);
    tower.set_tower_placement_index(placement);
    // Tower and place refer to each other, so the id is set before either is filled in. A cell of
    // -1 means a placement, which must then be a valid index.
    if (cell != -1) player->PlaceTowerOnMergeBoard(tower, cell);
    else player->Record().mutable_tower_placement_states(placement)->set_placed_tower_id(tower.tower_id());
    return player->AddTowerState(tower).tower_id();
}

std::shared_ptr<EnemyInfo> BattleGame::AddEnemy(std::int32_t etid, float distance) {
    // State() is read-only for tests; the cast lets this one put an enemy straight into the
    // running battle, without a wave.
    auto& state = const_cast<GameLoopState&>(State());
    auto enemy = std::make_shared<EnemyInfo>();
    enemy->etid = etid;
    enemy->component = &content->GetEntityTemplateById(etid)->components().enemy();
    enemy->id = state.nextEnemyId++;
    enemy->speed = enemy->component->speed();
    enemy->health = enemy->component->health();
    enemy->pathDistanceMoved = distance;
    enemy->position = state.ActivePlayerInfo().pathInfo.GetPathPosition(distance);
    // The battle shares the enemy with the caller, who can still examine it after it has left the
    // list.
    state.activeEnemyInfos.push_back(enemy);
    return enemy;
}

}
