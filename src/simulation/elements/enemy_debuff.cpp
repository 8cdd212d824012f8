/*
 * Turns an authored debuff into the state an enemy carries and restarts that state when the debuff
 * is renewed. The kind lives only in the variant, so Type reads it from there.
 */
#include "simulation/elements/enemy_debuff.h"

#include "schema/content/damage.pb.h"

namespace Zedoza::Game {

schema::DebuffType EnemyDebuff::Type() const {
    // Whatever is not a slow counts as damage over time, so another alternative in the variant
    // would need its own case here.
    return std::holds_alternative<SlowDebuff>(effect) ? schema::DebuffTypeSlow
                                                      : schema::DebuffTypeDamageOverTime;
}

void EnemyDebuff::Reapply() {
    if (auto* slow = std::get_if<SlowDebuff>(&effect)) slow->timePassed = 0;
    // timeSinceTick is kept, so the wait for the next tick goes on while the count of ticks starts
    // again at 0.
    if (auto* dot = std::get_if<DamageOverTimeDebuff>(&effect)) dot->dotTicksApplied = 0;
}

std::optional<EnemyDebuff> CreateDebuff(const schema::Debuff& definition) {
    switch (definition.debuff_type()) {
        case schema::DebuffTypeSlow:
            return EnemyDebuff{
                {}, SlowDebuff{definition.slow().slow_percentage(), definition.slow().slow_duration()}};
        case schema::DebuffTypeDamageOverTime: {
            const schema::DamageOverTimeDebuff& dot = definition.damage_over_time();
            return EnemyDebuff{{},
                               DamageOverTimeDebuff{.damagePerTick = dot.dot_damage_per_tick(),
                                                    .damageType = dot.damage_type(),
                                                    .dotTicks = dot.dot_ticks(),
                                                    .timeBetweenTicks = dot.dot_time_between_ticks()}};
        }
        default: return {};
    }
}

}
