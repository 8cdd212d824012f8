#pragma once

#include <memory>
#include <optional>

#include "simulation/elements/enemy_info.h"

namespace schema {
class ProjectileComponent;
}

namespace Zedoza::Game {

// Worked out when the shot is fired.
struct ProjectileArgs {
    BigDouble impactDamage;
    BigDouble aoeDamage;
    const schema::Debuff* debuffDef = nullptr;  // set together with debuff
    std::optional<EnemyDebuff> debuff;
};

// An enemy, wherever it walks, or a fixed point.
struct ProjectileTarget {
    std::shared_ptr<EnemyInfo> enemy;
    Vector2 point;

    Vector2 Position() const { return enemy ? enemy->position : point; }
    bool IsTargetValid() const { return !enemy || (enemy->HasFlag(EnemyInfo::Active) && !enemy->isSpawning); }
};

struct ProjectileInfo : GameElementInfo {
    enum Flag : Flags {
        Impact = FirstOwnFlag,  // for one step
        Impacted = Impact << 1,
    };

    std::int32_t id = 0;
    const schema::ProjectileComponent* projectile = nullptr;
    ProjectileArgs args;
    ProjectileTarget target;
    Vector2 position;
    Vector2 direction;           // of any length
    float impactDelayTimer = 0;  // seconds

    void OnFrameEnd() { RemoveFlag(Impact); }
};

}
