/*
 * Declares the system that advances projectiles in Update and passes their list to Finalize in
 * Finally. UpdateProjectile picks what a projectile does in a step.
 */
#pragma once

#include "simulation/systems/game_system.h"

namespace Zedoza::Game {

// Flies the projectiles and lets them strike.
class ProjectileGameSystem : public GameSystem {
public:
    using GameSystem::GameSystem;
    void Update() override;
    void Finally() override { Finalize(State().activeProjectileInfos); }

private:
    void UpdateProjectile(ProjectileInfo& projectile);
    void MoveProjectileTowards(ProjectileInfo& projectile, Vector2 point);
    void UpdateMissleProjectile(ProjectileInfo& projectile);
    // A delay above 0 only starts the countdown; otherwise the damage is dealt now.
    void HandleProjectileImpact(ProjectileInfo& projectile, float delay);
    void HandleDamageInArea(const ProjectileInfo& projectile, float radius, const BigDouble& damage);
};

}
