/*
 * Moves projectiles step by step and applies their damage where they land. Each one that passes
 * Check is dropped if its target is no longer valid, counted down if its impact is pending, and
 * otherwise steered as a missile or moved straight. Both kinds of flight and the countdown end in
 * HandleProjectileImpact, so a projectile with an impact delay passes through it twice and does
 * its damage the second time.
 */
#include "simulation/systems/projectile_game_system.h"

#include <algorithm>
#include <cmath>

#include "schema/content/projectile.pb.h"

namespace Zedoza::Game {

// A missile turns at a limited rate and may never meet the exact point, so a near pass counts as a
// hit.
constexpr float MissleImpactDistance = 10;  // board units

void ProjectileGameSystem::Update() {
    for (const auto& projectile : State().activeProjectileInfos)
        if (Check(*projectile)) UpdateProjectile(*projectile);
}

void ProjectileGameSystem::UpdateProjectile(ProjectileInfo& projectile) {
    // Checked before the countdown, so a target that becomes invalid during the impact delay
    // cancels the strike.
    if (!projectile.target.IsTargetValid()) {
        projectile.MarkForRemove();
    } else if (projectile.impactDelayTimer > 0) {
        projectile.impactDelayTimer -= DeltaTime();
        // A delay of 0 makes this call strike instead of starting another countdown.
        if (projectile.impactDelayTimer <= 0) HandleProjectileImpact(projectile, 0);
    } else if (projectile.projectile->projectile_behaviour() == schema::Missle) {
        UpdateMissleProjectile(projectile);
    } else {
        MoveProjectileTowards(projectile, projectile.target.Position());
    }
}

void ProjectileGameSystem::MoveProjectileTowards(ProjectileInfo& projectile, Vector2 point) {
    const Vector2 way = point - projectile.position;
    const Vector2 heading = Normalized(way);
    // At speed 300 and a step of 0.02 seconds this is 6 units, so with 5 left the projectile
    // strikes in this step.
    const Vector2 step = heading * (projectile.projectile->projectile_speed() * DeltaTime());
    // A hair short of the point there is no heading left, and no step would ever close the gap.
    if (SquaredLength(heading) == 0 || SquaredLength(way) <= SquaredLength(step))
        HandleProjectileImpact(projectile, projectile.projectile->impact_delay());
    else projectile.position += step;
}

// Turned by the smaller angle, but not further than allowed.
static Vector2 RotateTowards(Vector2 from, Vector2 to, float maxRadians) {
    // The signed angle from cross and dot product: from (1, 0) to (0, 1) it is pi / 2, and a limit
    // of 0.1 radians cuts the turn to about 5.7 degrees, the unit Rotated takes.
    const float angle = std::atan2(from.x * to.y - from.y * to.x, from.x * to.x + from.y * to.y);
    return Rotated(from, std::clamp(angle, -maxRadians, maxRadians) * 180 / std::numbers::pi_v<float>);
}

void ProjectileGameSystem::UpdateMissleProjectile(ProjectileInfo& projectile) {
    const schema::ProjectileComponent& component = *projectile.projectile;
    const Vector2 target = projectile.target.Position();
    projectile.direction =
        RotateTowards(Normalized(projectile.direction), Normalized(target - projectile.position),
                      component.missle_rotation_speed() * DeltaTime());
    const Vector2 heading = Normalized(projectile.direction);
    const float flown = component.projectile_speed() * DeltaTime();
    // A long step passes its target, so the whole stretch counts.
    const Vector2 way = target - projectile.position;
    // How far along this step the missile comes closest. Heading (1, 0), 30 flown and a target at
    // (20, 5) give 20, which passes it at a distance of 5 and hits, though the step ends more than
    // 11 away.
    const float closestAt = std::min(std::max(way.x * heading.x + way.y * heading.y, 0.0f), flown);
    projectile.position += heading * flown;
    if (Distance(heading * closestAt, way) < MissleImpactDistance)
        HandleProjectileImpact(projectile, component.impact_delay());
}

void ProjectileGameSystem::HandleProjectileImpact(ProjectileInfo& projectile, float delay) {
    // Raised on the first call only, so the strike after a delay doesn't signal a second impact.
    if (!projectile.HasFlag(ProjectileInfo::Impacted))
        projectile.AddFlag(ProjectileInfo::Impact | ProjectileInfo::Impacted);
    // The area damage is measured from here. After a delay this is where the target stands by
    // then.
    projectile.position = projectile.target.Position();
    if (delay > 0) {
        projectile.impactDelayTimer = delay;
        return;
    }

    const schema::ProjectileComponent& component = *projectile.projectile;
    const ProjectileArgs& args = projectile.args;
    if (const auto& enemy = projectile.target.enemy) {
        enemy->ApplyDamage(args.impactDamage, component.damage_type());
        if (args.debuff) enemy->ApplyDebuff(*args.debuff, *args.debuffDef);
    }
    // The two area hits are independent: a Motor projectile that is also aoe deals both, each with
    // its own radius and damage.
    if (component.projectile_behaviour() == schema::Motor)
        HandleDamageInArea(projectile, component.motor_impact_radius(), args.impactDamage);
    if (component.is_aoe()) HandleDamageInArea(projectile, component.aoe_radius(), args.aoeDamage);
    projectile.MarkForRemove();
}

void ProjectileGameSystem::HandleDamageInArea(const ProjectileInfo& projectile, float radius,
                                              const BigDouble& damage) {
    const ProjectileArgs& args = projectile.args;
    ForEachEnemyInArea(projectile.playerId, projectile.position, radius, [&](const auto& enemy) {
        enemy->ApplyDamage(damage, projectile.projectile->damage_type());
        // Governs the area only; an enemy targeted directly gets the debuff regardless.
        if (projectile.projectile->aoe_apply_debuff() && args.debuff)
            enemy->ApplyDebuff(*args.debuff, *args.debuffDef);
    });
}

}
