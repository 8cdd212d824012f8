#pragma once

#include <map>

#include "simulation/systems/touch_game_system.h"

namespace Zedoza::Game {

// Lets the player carry towers over the board: to merge, place, swap and sell them.
class DragGameSystem : public TouchGameSystem {
public:
    using TouchGameSystem::TouchGameSystem;
    void PreUpdate() override;

    // Whether a tower that is let go there is sold, if any can be.
    static bool IsOverSell(const GameLoopState& state, Vector2 position);
    static bool CanSell(const GameLoopState& state);

private:
    void OnPointerDown(const Touch& touch) override;
    void OnPointerDrag(Vector2 position) override;
    void OnPointerUp(Vector2 position) override;
    void OnPointerLost() override { LetGo(); }  // and the tower is back in its place
    void DragTower(TowerInfo& tower, Vector2 position) const;
    std::shared_ptr<TowerInfo> LetGo() const;  // of what was in the player's hand, if anything

    static bool IsOverMergeBoard(const GameLoopState& state, Vector2 position);
    std::int32_t GetClosestMergeBoardCell(Vector2 position) const;
    std::shared_ptr<TowerInfo> TryGetClosestTower(Vector2 position, const TowerTest& test) const;
    bool IsInReach(Vector2 position, Vector2 place) const;
    std::shared_ptr<TowerInfo> FindPressedTower(Vector2 position) const;
    std::shared_ptr<TowerInfo> FindMeantTower(Vector2 from, Vector2 to) const;

    void HandleReleaseOverMergeBoard(TowerInfo& tower, Vector2 position);
    void HandleReleaseOverTowerPositions(TowerInfo& tower, Vector2 position);
    void HandleReleaseOverSell(const TowerInfo& tower);
    // Merges with the tower in the slot, changes places with it, or takes the free slot.
    void HandleTowerReleased(TowerInfo& tower, std::int32_t slot, bool onMergeBoard,
                             const std::shared_ptr<TowerInfo>& towerInSlot);

    std::map<int, std::shared_ptr<TowerInfo>> pressedTowers_;  // by the ids of waiting fingers
    std::shared_ptr<TowerInfo> pressedTower_;  // by the finger that is followed; null beside all towers
    Vector2 pressedAt_, lastPosition_;         // of that finger
};

}
