#pragma once

#include "simulation/systems/touch_game_system.h"

namespace schema {
class PowerUpComponent;
class ProjectileRandomPathPowerUp;
}

namespace Zedoza::Game {

// Lets the player choose a power-up, aim it with a finger and release it.
class PowerUpGameSystem : public TouchGameSystem {
public:
    using TouchGameSystem::TouchGameSystem;
    void Update() override;
    void OnEvent(const GameEvent& event) override;

private:
    void Toggle(std::int32_t powerUpEtid);
    void Cancel();
    void Deselect();
    void OnPointerDown(const Touch& touch) override;
    void OnPointerUp(Vector2 position) override;
    void OnPointerLost() override { StopAiming(); }  // it stays armed
    void StopAiming();
    ReticleInfo CreateReticle(Vector2 position) const;

    void ActivatePowerUp(Vector2 position);
    void HandleProjectileSelect(Vector2 position);
    void HandleProjectileRandomPath(const schema::ProjectileRandomPathPowerUp& volley);
    void HandlePathEffect(Vector2 position);
    float RollPathDistance() const;

    const schema::PowerUpComponent& Component() const;
    const schema::ProjectileComponent* FindProjectile() const;
    const schema::PathEffectComponent* FindPathEffect() const;
    // Grown with the wave and the power-up's level; unchanged without such a modifier.
    BigDouble Scale(int modifier, float base) const;
    std::optional<EnemyDebuff> SetupDebuff(const schema::Debuff& definition) const;
    ProjectileInfo& CreateProjectile(const schema::ProjectileComponent& component, Vector2 from, Vector2 to);

    const schema::EntityTemplate* activePowerUp_ = nullptr;
    bool isShowingTarget_ = false;
};

}
