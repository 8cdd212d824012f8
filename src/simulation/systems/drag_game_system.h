#pragma once

#include "simulation/systems/touch_game_system.h"

namespace Zedoza::Game {

// Lets the player carry towers over the board: to merge, place, swap and sell them.
class DragGameSystem : public TouchGameSystem {
public:
    using TouchGameSystem::TouchGameSystem;
    void PreUpdate() override { CheckForInput(); }

    // Whether a tower that is let go there is sold, if any can be.
    static bool IsOverSell(const GameLoopState& state, Vector2 position);
    static bool CanSell(const GameLoopState& state);

private:
    void OnPointerDown(Vector2 position) override;
    void OnPointerDrag(Vector2 position) override;
    void OnPointerUp(Vector2 position) override;
    void OnPointerLost() override { LetGo(); }  // and the tower is back in its place
    void DragTower(TowerInfo& tower, Vector2 position) const;
    std::shared_ptr<TowerInfo> LetGo() const;  // of what was in the player's hand, if anything

    static bool IsOverMergeBoard(const GameLoopState& state, Vector2 position);
    std::shared_ptr<TowerInfo> TryGetClosestTower(Vector2 position, bool alsoResting = false) const;

    void HandleReleaseOverMergeBoard(TowerInfo& tower, Vector2 position);
    void HandleReleaseOverTowerPositions(TowerInfo& tower, Vector2 position);
    void HandleReleaseOverSell(const TowerInfo& tower);
    // Merges with the tower in the slot, changes places with it, or takes the free slot.
    void HandleTowerReleased(TowerInfo& tower, std::int32_t slot, bool onMergeBoard,
                             const std::shared_ptr<TowerInfo>& towerInSlot);

    std::shared_ptr<TowerInfo> pressedTower_;  // by the latest finger; null beside all towers
    Vector2 lastPosition_;                     // of that finger
};

}
