#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "common/numbers/big_double.h"
#include "common/numbers/vector2.h"
#include "simulation/elements/enemy_debuff.h"
#include "simulation/elements/game_element_info.h"

namespace schema {
class Debuff;
class EnemyComponent;
}

namespace Zedoza::Game {

struct AppliedDamage {
    BigDouble damage;
    schema::DamageType damageType;
};

struct SpeedBuff {
    float percentage;  // the share of its speed that the enemy gains
    float timeLeft;    // seconds
};

struct EnemyInfo : GameElementInfo {
    enum Flag : Flags {
        Dead = FirstOwnFlag,
        Escaped = Dead << 1,
        Damaged = Escaped << 1,                       // for one step
        Healed = Damaged << 1,                        // for one step
        TimeWarpedStarted = Healed << 1,              // stands still
        TimeWarpedFinished = TimeWarpedStarted << 1,  // for one step
    };

    std::int32_t etid = 0;
    const schema::EnemyComponent* component = nullptr;  // content, which outlives the battle
    std::int32_t id = 0;
    bool isSpawning = false;  // back in the spawn queue after a time warp: nothing aims at it
    float spawnCooldown = 0;  // seconds
    float speed = 0;          // board units a second
    BigDouble health;         // at its best
    BigDouble coinReward;
    BigDouble damage;  // taken so far, never above health
    float pathDistanceMoved = 0;
    float pathUntargetable = 0;  // no tower aims at it this close to either end of the path
    std::int32_t lastPathPointIndex = 0;
    Vector2 position;
    std::vector<EnemyDebuff> activeDebuffs;
    std::optional<SpeedBuff> speedBuff;
    float spellCooldown = 0;  // seconds
    schema::DamageType resistance{};
    float resistancePercentage = 0;  // the share of that damage which it ignores

    // Of this step, for the board to show.
    std::vector<AppliedDamage> appliedDamage;
    std::vector<const schema::Debuff*> appliedDebuffs;
    BigDouble appliedHealing;

    bool IsDead() const { return damage >= health; }
    bool HasDebuffType(schema::DebuffType type) const;

    void ApplyDamage(const BigDouble& amount, schema::DamageType damageType);
    void ApplyHealing(const BigDouble& amount);
    void ApplyDebuff(const EnemyDebuff& debuff, const schema::Debuff& definition);
    void ApplySpeedBuff(const SpeedBuff& buff);  // ignored while one is active
    void OnFrameEnd();
};

}
