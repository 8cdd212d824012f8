/*
 * Declares how towers take part in a step: Update, OnEvent and Finally are the entry points, and
 * the private helpers split the work into finding towers, computing their worth, choosing a target
 * and firing. The helpers share a Stats value, so that range, damage and rate of fire rest on the
 * same levels.
 */
#pragma once

#include <optional>

#include "simulation/systems/game_system.h"

namespace Zedoza::Game {

// Follows the players' towers, aims them and fires.
class TowerGameSystem : public GameSystem {
public:
    using GameSystem::GameSystem;
    void Update() override;
    void Finally() override { Finalize(State().activeTowerInfos); }
    void OnEvent(const GameEvent& event) override;

private:
    // What a tower is worth in this step.
    struct Stats {
        // Held by reference, so a Stats must not outlive the component it is bound to.
        const schema::TowerComponent& component;
        std::int32_t mergeLevel;
        std::int32_t upgradeLevel;
        float range;  // board units
    };

    void AddNewTowers(const PlayerInfo& playerInfo);
    // The optional may be empty, so a caller has to check it before using the position.
    std::optional<Vector2> FindPosition(const schema::TowerState& tower, const PlayerInfo& playerInfo) const;
    void UpdateTower(TowerInfo& tower, const schema::TowerState& towerState);
    void UpdateFire(TowerInfo& tower, const Stats& stats);
    [[nodiscard]] bool CanFire(const TowerInfo& tower, const schema::TowerState& towerState) const;

    Stats CalcStats(const TowerInfo& tower, const schema::TowerComponent& component,
                    const schema::TowerState& towerState) const;
    // Smaller means faster, despite the name: 0.5 is two shots a second.
    float CalcTowerRateOfFire(const TowerInfo& tower, const Stats& stats) const;  // seconds between two shots
    BigDouble CalcTowerDamage(const TowerInfo& tower, const Stats& stats, float baseDamage) const;

    bool IsEnemyInRange(const TowerInfo& tower, const EnemyInfo& enemy, float range) const;
    std::shared_ptr<EnemyInfo> SelectTarget(const TowerInfo& tower, const Stats& stats) const;

    void FireProjectile(TowerInfo& tower, const Stats& stats);
    ProjectileArgs CreateProjectileArgs(const TowerInfo& tower, const Stats& stats,
                                        const schema::ProjectileComponent& projectile) const;

    bool isFiringDisabled_ = false;
    bool isBoosterActive_ = false;  // in this step
};

}
