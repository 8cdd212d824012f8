#pragma once

#include "simulation/systems/game_system.h"

namespace Zedoza::Game {

// Plays for the player: merges towers on the merge board and, in the developers' hyper mode, everything else.
class AutoMergeGameSystem : public GameSystem {
public:
    using GameSystem::GameSystem;
    void Initialize(GameLoopState& state) override;
    void Update() override;

private:
    bool IsDue(float& cooldown, float period) const;
    [[nodiscard]] bool CanMerge(const TowerInfo& tower, bool isAnywhereAllowed) const;
    bool CheckForMergeableTowers() const;  // and merges two, if it can
    std::shared_ptr<TowerInfo> GetBestMergeBoardTower() const;
    void PlaceTowers() const;
    void BuyTowers() const;
    void BuyAllAvailableUpgrades() const;

    // Seconds.
    float autoPlaceCooldown_ = 0;
    float autoMergeCooldown_ = 0;
    float autoBuyCooldown_ = 0;
    float autoUpgradeCooldown_ = 0;
};

}
