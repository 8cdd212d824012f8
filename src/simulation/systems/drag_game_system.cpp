/*
 * Carries towers under one followed finger and turns its release into a merge, a move, a swap or a
 * sale. PreUpdate notes which tower each waiting finger went down on. The press adopts that
 * answer, the drag puts a tower into the state's curDraggingTower, and the release takes it out
 * again and chooses by position what becomes of it. Until then the tower keeps its slot in the
 * player's record, so a release that fits nowhere needs no undoing. The press has to come before
 * the drags, which measure from the positions it stores.
 */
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
constexpr float ReachingTime = 0.5f;               // seconds from the sight of a tower to the touch

// A finger may have to wait for its turn, and by then another tower may stand where it went down. But whoever
// has just put a tower down may mean that one, which stands there only once the battle has let go of it.
void DragGameSystem::PreUpdate() {
    // A touch keeps its first answer, even a null one, since contains() asks for the entry and not
    // for the tower. The loop has to run before the input is handled, because OnPointerDown reads
    // the map.
    for (const Touch& touch : Touches().Touches())
        if (!pressedTowers_.contains(touch.id) && !(touch.cameAfterLift && State().curDraggingTower))
            pressedTowers_[touch.id] = FindPressedTower(touch.beganAt);
    CheckForInput();
}

void DragGameSystem::OnPointerDown(const Touch& touch) {
    // A finger that was never looked up gets a null entry here and counts as one that went down
    // beside all towers.
    pressedTower_ = pressedTowers_[touch.id];
    // Drops the fingers with lower ids but keeps this one: with 3, 4 and 6 in the map, a press of
    // 4 erases only 3. Without its own entry PreUpdate would look the finger up again while it is
    // still down.
    pressedTowers_.erase(pressedTowers_.begin(), pressedTowers_.find(touch.id));
    pressedAt_ = lastPosition_ = touch.beganAt;
}

void DragGameSystem::OnPointerDrag(Vector2 position) {
    GameLoopState& state = State();
    const Vector2 from = std::exchange(lastPosition_, position);
    // What is already in hand goes first, then the reticle. A new tower is picked up only if
    // neither is there and no power-up is active.
    if (state.curDraggingTower) {
        DragTower(*state.curDraggingTower, position);
    } else if (state.activeReticleInfo) {
        state.activeReticleInfo->position = position;
    } else if (!state.activePowerUp) {
        const auto tower = FindMeantTower(from, position);
        // The pointer kept since the press holds the TowerInfo alive, but its state may be gone by
        // now, so it is asked for again.
        if (!tower || !tower->State()) return;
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
    // The hand is emptied first, so a second call finds nothing and returns null. No command is
    // sent here, which is why a lost pointer leaves the tower in its slot.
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
        // The order settles overlaps: the merge board wins over the sell area, and that over the
        // placements. A release in the sell area never places the tower, even when nothing can be
        // sold.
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
    // The area is a circle round the stage's buy button. A stage that gives fewer than two
    // coordinates has none.
    const auto& center = state.ActivePlayerInfo().stage->buy_button_position();
    return center.size() >= 2 && !IsOverMergeBoard(state, position) &&
           Distance(position, {center[0], center[1]}) <=
               static_cast<float>(state.generalConfig->tower_sell_threshold());
}

bool DragGameSystem::CanSell(const GameLoopState& state) {
    return state.localPlayer->IsFeatureUnlocked(KnownETs::SellTowerFeature) &&
           SellTowerCommand::CanSell(*state.localPlayer);
}

std::int32_t DragGameSystem::GetClosestMergeBoardCell(Vector2 position) const {
    const auto& cells = State().mbCellInfos;
    // Of equally near cells the first wins. Without any cells the result is 0, so callers that
    // index the record must check the range themselves.
    const auto closest = std::ranges::min_element(
        cells, {}, [&](const MergeBoardCellInfo& cell) { return Distance(position, cell.position); });
    return static_cast<std::int32_t>(closest - cells.begin());
}

std::shared_ptr<TowerInfo> DragGameSystem::TryGetClosestTower(Vector2 position, const TowerTest& test) const {
    std::shared_ptr<TowerInfo> closest;
    // The tower in hand is left out, as it would otherwise be found under its own finger. At equal
    // distance the earlier one in the list stays, and null means that none passed the test.
    for (const auto& tower : State().activeTowerInfos)
        if (tower->playerId == State().ActivePlayerId() && tower != State().curDraggingTower &&
            test(*tower) &&
            (!closest || Distance(position, tower->Position()) < Distance(position, closest->Position())))
            closest = tower;
    return closest;
}

bool DragGameSystem::IsInReach(Vector2 position, Vector2 place) const {
    return Distance(position, place) <= static_cast<float>(State().generalConfig->drag_threshold());
}

// On the merge board the one in that cell. If it is empty, a neighbour may be meant, unless auto-merge may
// have emptied it just before the finger came.
std::shared_ptr<TowerInfo> DragGameSystem::FindPressedTower(Vector2 position) const {
    if (IsOverMergeBoard(State(), position)) {
        const std::int32_t cell = GetClosestMergeBoardCell(position);
        const auto tower = TryGetClosestTower(position, [&](const TowerInfo& other) {
            return IsOverMergeBoard(State(), other.Position()) &&
                   GetClosestMergeBoardCell(other.Position()) == cell;
        });
        // An empty cell 0.2 seconds after an auto-merge gives null, and FindMeantTower then picks
        // up nothing for that press. After 0.7 seconds the search goes on to any tower in reach.
        if (tower || State().sinceAutoMerge < ReachingTime) return tower;
    }
    return TryGetClosestTower(position,
                              [&](const TowerInfo& tower) { return IsInReach(position, tower.Position()); });
}

// A finger that went down on a tower means that one alone, and leaves it if it still rests. Beside all towers
// it means the first that it comes to, but on the merge board none.
std::shared_ptr<TowerInfo> DragGameSystem::FindMeantTower(Vector2 from, Vector2 to) const {
    const auto isReady = [](const TowerInfo& tower) { return tower.undraggableDur <= 0; };
    // The test uses where the finger came from, not where it is: the first drag after a press
    // starts at pressedAt_ and so passes, however far it jumps. A tower that is not ready yet can
    // still be taken by a later drag that starts in reach.
    if (pressedTower_)
        return isReady(*pressedTower_) && IsInReach(from, pressedAt_) ? pressedTower_ : nullptr;
    if (IsOverMergeBoard(State(), pressedAt_)) return nullptr;
    return TryGetClosestTower(
        to, [&](const TowerInfo& tower) { return isReady(tower) && IsInReach(to, tower.Position()); });
}

void DragGameSystem::HandleReleaseOverMergeBoard(TowerInfo& tower, Vector2 position) {
    const std::int32_t cell = GetClosestMergeBoardCell(position);
    const auto& cellStates = State().ActivePlayer().Record().mb_cell_states();
    // Its own cell changes nothing, and a cell that the record lacks is ignored.
    if (cell == tower.State()->mb_cell_index() || cell >= cellStates.size()) return;
    HandleTowerReleased(tower, cell, true,
                        GetTowerInfoById(tower.playerId, cellStates[cell].placed_tower_id()));
}

void DragGameSystem::HandleReleaseOverTowerPositions(TowerInfo& tower, Vector2 position) {
    const auto& placements = State().ActivePlayerInfo().towerPlacementInfos;
    const auto& placementStates = State().ActivePlayer().Record().tower_placement_states();
    std::int32_t closest = -1;
    // Starting from the threshold makes it an exclusive limit. If it were 1.5, placements at 2.0,
    // 1.2 and 0.9 would be skipped, taken and taken in turn, and the last would win.
    float closestDistance = State().generalConfig->tower_place_threshold();
    // The stage and the record may differ in length, and an index has to be valid in both.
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
        // Keeps the merged tower from being picked up at once by the next touch; FindMeantTower
        // checks this time.
        towerInSlot->undraggableDur = MergedUndraggableDuration;
        return;
    }
    // A swap sends one move command, for the dragged tower. The one that stood in the slot only
    // gets the flag.
    MoveTower(tower, slot, onMergeBoard);
    if (towerInSlot) towerInSlot->AddFlag(TowerInfo::Moved);
}

}
