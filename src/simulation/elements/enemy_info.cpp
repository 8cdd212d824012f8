/*
 * Applies damage, healing and status effects to one enemy, and keeps what happened in the current
 * step apart until OnFrameEnd clears it.
 */
#include "simulation/elements/enemy_info.h"

#include <algorithm>

#include "schema/content/damage.pb.h"

namespace Zedoza::Game {

bool EnemyInfo::HasDebuffType(schema::DebuffType type) const {
    return std::ranges::find(activeDebuffs, type, &EnemyDebuff::Type) != activeDebuffs.end();
}

void EnemyInfo::ApplyDamage(const BigDouble& amount, schema::DamageType damageType) {
    if (amount == 0) return;
    const bool isResistant = resistance != schema::DamageTypeNone && resistance == damageType;
    const BigDouble applied = isResistant ? amount * (1 - resistancePercentage) : amount;
    // The total stops at health, but the list records the whole hit: with health 100, 90 taken and
    // a hit of 40 at a resistance of 0.25, 30 is listed and the damage becomes 100.
    damage = Min(damage + applied, health);
    appliedDamage.push_back({applied, damageType});
    AddFlag(Damaged);
}

void EnemyInfo::ApplyHealing(const BigDouble& amount) {
    if (amount == 0) return;
    damage = Max(0, damage - amount);
    appliedHealing += amount;
    AddFlag(Healed);
}

void EnemyInfo::ApplyDebuff(const EnemyDebuff& debuff, const schema::Debuff& definition) {
    const auto same = std::ranges::find_if(activeDebuffs, [&](const EnemyDebuff& active) {
        return active.Type() == debuff.Type() && active.sourceId == debuff.sourceId;
    });
    if (same != activeDebuffs.end()) {
        same->Reapply();
        return;
    }
    // Only a new debuff is listed for the board. The pointer is kept, so the definition must live
    // until OnFrameEnd clears the list.
    activeDebuffs.push_back(debuff);
    appliedDebuffs.push_back(&definition);
}

void EnemyInfo::ApplySpeedBuff(const SpeedBuff& buff) {
    if (!speedBuff) speedBuff = buff;
}

void EnemyInfo::OnFrameEnd() {
    // Dead, Escaped and TimeWarpedStarted outlast the step and are left as they are.
    RemoveFlag(Damaged | Healed | TimeWarpedFinished);
    appliedDamage.clear();
    appliedDebuffs.clear();
    appliedHealing = 0;
}

}
