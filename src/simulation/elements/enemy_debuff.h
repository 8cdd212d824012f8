#pragma once

#include <optional>
#include <string>
#include <variant>

#include "common/numbers/big_double.h"

namespace schema {
class Debuff;
enum DamageType : int;
enum DebuffType : int;
}

namespace Zedoza::Game {

struct SlowDebuff {
    float slowPercentage = 1;  // the share of its speed that the enemy keeps
    float slowDuration = 0;    // seconds
    float timePassed = 0;      // seconds
};

struct DamageOverTimeDebuff {
    BigDouble damagePerTick;
    schema::DamageType damageType{};
    float dotTicks = 0;
    float timeBetweenTicks = 0;  // seconds
    float dotTicksApplied = 0;
    float timeSinceTick = 0;  // seconds
};

// A status that an enemy carries for a while. Another one of the same type from the same source renews it.
struct EnemyDebuff {
    std::string sourceId;
    std::variant<SlowDebuff, DamageOverTimeDebuff> effect;

    schema::DebuffType Type() const;
    void Reapply();
};

// As authored, without a source; none when the definition names no type.
std::optional<EnemyDebuff> CreateDebuff(const schema::Debuff& definition);

}
