#pragma once

#include <memory>
#include <optional>
#include <variant>
#include <vector>

#include "simulation/elements/enemy_info.h"

namespace schema {
class PathEffectComponent;
class ProjectileComponent;
}

namespace Zedoza::Game {

struct EnemyDebuffPathEffect {
    float timeBetweenApplies = 0;  // seconds
    const schema::Debuff* debuffDef = nullptr;
    std::optional<EnemyDebuff> debuff;  // as the power-up scaled it
    float timeSinceApply = 0;           // seconds
};

// Shares added to the stats of the towers inside: 0.5 is half as much again.
struct TowerBuffPathEffect {
    float damageMult = 0;
    float rangeMult = 0;
    float speedMult = 0;     // of the time between shots, so below 0 is faster
    float timeToUpdate = 0;  // seconds
};

struct TimeWarpPathEffect {
    float timeBetweenEnemies = 0;  // seconds
    bool activated = false;
    std::vector<std::shared_ptr<EnemyInfo>> affectedEnemies;
};

// A round zone on the board.
struct PathEffectInfo : GameElementInfo {
    std::int32_t id = 0;
    const schema::PathEffectComponent* component = nullptr;
    Vector2 position;
    float timer = 0;     // seconds passed
    float duration = 0;  // seconds
    std::variant<EnemyDebuffPathEffect, TowerBuffPathEffect, TimeWarpPathEffect> pathEffect;

    void OnFrameEnd() {}
};

// Where an armed power-up would strike. One of the components is set: it tells what to show.
struct ReticleInfo {
    const schema::PathEffectComponent* pathEffectComponent = nullptr;
    const schema::ProjectileComponent* projectileComponent = nullptr;
    Vector2 position;
};

}
