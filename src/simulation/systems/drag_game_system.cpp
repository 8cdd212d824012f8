#include "simulation/systems/drag_game_system.h"

#include <algorithm>
#include <utility>

#include "commands/battle/tower_commands.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "schema/content/battle_config.pb.h"
#include "schema/content/stage.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/view/battle_view.h"

namespace Zedoza::Game {

constexpr float MergedUndraggableDuration = 0.5f;  // seconds

void DragGameSystem::OnPointerDown(Vector2 position) {
    pressedTower_ = TryGetClosestTower(position, true);
    lastPosition_ = position;
}

void DragGameSystem::OnPointerDrag(Vector2 position) {
    GameLoopState& state = State();
    const Vector2 from = std::exchange(lastPosition_, position);
    if (state.curDraggingTower) {
        DragTower(*state.curDraggingTower, position);
    } else if (state.activeReticleInfo) {
        state.activeReticleInfo->position = position;
    } else if (!state.activePowerUp) {
        // A finger that went down on a tower means that one alone. A quick one is over the neighbour already
        // when its first movement is seen.
        const auto tower = TryGetClosestTower(pressedTower_ ? from : position);
        if (!tower || !tower->State() || (pressedTower_ && tower != pressedTower_)) return;
        DragTower(*tower, position);
        tower->AddFlag(TowerInfo::DragStart | TowerInfo::Dragging);
        state.curDraggingTower = tower;
        View().PlaySound("TowerPlace");
    }
}

void DragGameSystem::DragTower(TowerInfo& tower, Vector2 position) const {
    tower.dragPosition = position;
    tower.draggingOverMB = IsOverMergeBoard(State(), position);
}

std::shared_ptr<TowerInfo> DragGameSystem::LetGo() const {
    const std::shared_ptr<TowerInfo> tower = std::exchange(State().curDraggingTower, nullptr);
    if (!tower) return nullptr;
    tower->RemoveFlag(TowerInfo::Dragging);
    tower->AddFlag(TowerInfo::DragEnd);
    return tower;
}

void DragGameSystem::OnPointerUp(Vector2 position) {
    const std::shared_ptr<TowerInfo> tower = LetGo();
    if (!tower) return;

    // It may have gone from under the finger.
    if (tower->State()) {
        if (IsOverMergeBoard(State(), position)) HandleReleaseOverMergeBoard(*tower, position);
        else if (IsOverSell(State(), position)) HandleReleaseOverSell(*tower);
        else HandleReleaseOverTowerPositions(*tower, position);
    }
    View().PlaySound("TowerPlace");
}

bool DragGameSystem::IsOverMergeBoard(const GameLoopState& state, Vector2 position) {
    return std::ranges::any_of(state.mergeBoardInfos,
                               [&](const MergeBoardInfo& board) { return board.Contains(position); });
}

bool DragGameSystem::IsOverSell(const GameLoopState& state, Vector2 position) {
    const auto& center = state.ActivePlayerInfo().stage->buy_button_position();
    return center.size() >= 2 && !IsOverMergeBoard(state, position) &&
           Distance(position, {center[0], center[1]}) <=
               static_cast<float>(state.generalConfig->tower_sell_threshold());
}

bool DragGameSystem::CanSell(const GameLoopState& state) {
    return state.localPlayer->IsFeatureUnlocked(KnownETs::SellTowerFeature) &&
           SellTowerCommand::CanSell(*state.localPlayer);
}

std::shared_ptr<TowerInfo> DragGameSystem::TryGetClosestTower(Vector2 position, bool alsoResting) const {
    const auto threshold = static_cast<float>(State().generalConfig->drag_threshold());
    std::shared_ptr<TowerInfo> closest;
    for (const auto& tower : State().activeTowerInfos) {
        if (tower->playerId != State().ActivePlayerId()) continue;
        if (tower->undraggableDur > 0 && !alsoResting) continue;
        const float distance = Distance(position, tower->boardPosition);
        if (distance > threshold || (closest && distance >= Distance(position, closest->boardPosition)))
            continue;
        closest = tower;
    }
    return closest;
}

void DragGameSystem::HandleReleaseOverMergeBoard(TowerInfo& tower, Vector2 position) {
    const auto& cells = State().mbCellInfos;
    const auto closest = std::ranges::min_element(
        cells, {}, [&](const MergeBoardCellInfo& cell) { return Distance(position, cell.position); });
    const auto cell = static_cast<std::int32_t>(closest - cells.begin());
    const auto& cellStates = State().ActivePlayer().Record().mb_cell_states();
    if (cell == tower.State()->mb_cell_index() || cell >= cellStates.size()) return;
    HandleTowerReleased(tower, cell, true,
                        GetTowerInfoById(tower.playerId, cellStates[cell].placed_tower_id()));
}

void DragGameSystem::HandleReleaseOverTowerPositions(TowerInfo& tower, Vector2 position) {
    const auto& placements = State().ActivePlayerInfo().towerPlacementInfos;
    const auto& placementStates = State().ActivePlayer().Record().tower_placement_states();
    std::int32_t closest = -1;
    float closestDistance = State().generalConfig->tower_place_threshold();
    for (std::int32_t i = 0; i < std::min<std::int32_t>(placements.size(), placementStates.size()); ++i) {
        const float distance = Distance(position, placements[i].position);
        if (distance >= closestDistance) continue;
        closest = i;
        closestDistance = distance;
    }
    if (closest == -1 || placementStates[closest].placed_tower_id() == tower.towerId) return;
    HandleTowerReleased(tower, closest, false,
                        GetTowerInfoById(tower.playerId, placementStates[closest].placed_tower_id()));
}

void DragGameSystem::HandleReleaseOverSell(const TowerInfo& tower) {
    if (!CanSell(State())) return;
    Enqueue(SellTowerCommand::Create(tower.towerId), tower.playerId);
    View().PlaySound("EnemyKilled");
}

void DragGameSystem::HandleTowerReleased(TowerInfo& tower, std::int32_t slot, bool onMergeBoard,
                                         const std::shared_ptr<TowerInfo>& towerInSlot) {
    if (towerInSlot && MergeTowersCommand::CanMerge(*tower.player, towerInSlot->towerId, tower.towerId)) {
        MergeTowers(*towerInSlot, tower);
        towerInSlot->undraggableDur = MergedUndraggableDuration;
        return;
    }
    MoveTower(tower, slot, onMergeBoard);
    if (towerInSlot) towerInSlot->AddFlag(TowerInfo::Moved);
}

}
