/*
 * Keeps a TowerInfo for the tower states in the players' records and makes the towers shoot.
 * Update first adds infos for new states, then goes through the list, marking towers whose state
 * is gone and letting the others aim and fire. CalcStats works out levels and range once per tower
 * and step, UpdateFire keeps or replaces the target and shoots as often as the cooldown allows,
 * and FireProjectile writes the damage and debuff into the projectile, so later changes to the
 * tower don't alter shots in flight.
 */
#include "simulation/systems/tower_game_system.h"

#include <algorithm>

#include "player/player.h"
#include "player/progression.h"
#include "runtime/logging/logger.h"
#include "schema/content/battle_config.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.TowerGameSystem");

constexpr float NewTowerUndraggableDuration = 0.5f;  // seconds
constexpr float MinRateOfFire = 0.01f;               // seconds: a step must come to an end

void TowerGameSystem::OnEvent(const GameEvent& event) {
    if (const auto* set = std::get_if<GameEvents::SetFiringDisabled>(&event))
        isFiringDisabled_ = set->isDisabled;
}

void TowerGameSystem::Update() {
    isBoosterActive_ = State().ActivePlayer().IsBoosterActive(schema::BoosterTowers);
    // Done before the loop below, which then updates new towers in the same step and isn't
    // disturbed by a growing list.
    for (const PlayerInfo& playerInfo : State().playerInfos) AddNewTowers(playerInfo);

    for (const auto& tower : State().activeTowerInfos) {
        const schema::TowerState* towerState = tower->State();
        bool isStarting;
        if (!towerState) {
            // Only marked, because the loop is still running over the list.
            tower->MarkForRemove();
        } else if (Check(*tower, isStarting)) {
            if (isStarting) tower->undraggableDur = NewTowerUndraggableDuration;
            UpdateTower(*tower, *towerState);
        }
    }
}

void TowerGameSystem::AddNewTowers(const PlayerInfo& playerInfo) {
    // Counting is enough for most steps; the search below grows with the square of the towers.
    const auto known = std::ranges::count_if(State().activeTowerInfos, [&](const auto& tower) {
        // Infos whose state is gone must not count. With three infos, one of them stale, and three
        // states, a plain count would match and hide the new tower; this one gives 2.
        return tower->playerId == playerInfo.playerId && tower->State();
    });
    if (known == playerInfo.player->Record().tower_states_size()) return;

    for (const schema::TowerState& towerState : playerInfo.player->Record().tower_states()) {
        if (GetTowerInfoById(playerInfo.playerId, towerState.tower_id())) continue;
        const schema::EntityTemplate* et = TryGetET(towerState.tower_etid());
        const std::optional<Vector2> position = FindPosition(towerState, playerInfo);
        // A state skipped here never gets an info, so the counts above keep differing and the
        // search runs again in each step.
        if (!et || !et->components().has_tower() || !position) continue;

        auto tower = std::make_shared<TowerInfo>();
        tower->playerId = playerInfo.playerId;
        tower->player = playerInfo.player;
        tower->towerId = towerState.tower_id();
        tower->boardPosition = *position;
        State().activeTowerInfos.push_back(std::move(tower));
    }
}

// None on cells and placements that the stage doesn't have.
std::optional<Vector2> TowerGameSystem::FindPosition(const schema::TowerState& tower,
                                                     const PlayerInfo& playerInfo) const {
    const auto positionIn = [](const auto& places, std::int32_t index) -> std::optional<Vector2> {
        if (index < 0 || index >= std::ssize(places)) return {};
        return places[index].position;
    };
    // An index of -1 means that the tower is not on the merge board. If the placement index is -1
    // as well, there is no position.
    if (tower.mb_cell_index() != -1) return positionIn(State().mbCellInfos, tower.mb_cell_index());
    return positionIn(playerInfo.towerPlacementInfos, tower.tower_placement_index());
}

void TowerGameSystem::UpdateTower(TowerInfo& tower, const schema::TowerState& towerState) {
    if (tower.undraggableDur > 0) tower.undraggableDur -= DeltaTime();
    if (tower.HasFlag(TowerInfo::Moved)) {
        const auto position = FindPosition(towerState, State().GetPlayerInfo(tower.playerId));
        // Keeps the old position if the new cell or placement doesn't exist.
        tower.boardPosition = position.value_or(tower.boardPosition);
        tower.RemoveFlag(TowerInfo::Moved);
    }

    const schema::TowerComponent* component = tower.Component();
    // A tower that can't fire loses its target, and its cooldown stands still because it is only
    // counted below.
    if (!component || !CanFire(tower, towerState)) {
        tower.target = nullptr;
        return;
    }
    // An overshoot of at most one step is carried into the next shot, which keeps the average rate
    // exact. Without a target the value is set back to 0 once it is negative, so an idle tower
    // doesn't save up shots.
    tower.fireCooldown = tower.fireCooldown < 0 ? 0 : tower.fireCooldown - DeltaTime();
    UpdateFire(tower, CalcStats(tower, *component, towerState));
}

bool TowerGameSystem::CanFire(const TowerInfo& tower, const schema::TowerState& towerState) const {
    if (isFiringDisabled_) return false;
    // The same rule by which path zones decide whether a tower counts as placed.
    return tower.HasFlag(TowerInfo::Dragging) ? !tower.draggingOverMB
                                              : towerState.tower_placement_index() != -1;
}

void TowerGameSystem::UpdateFire(TowerInfo& tower, const Stats& stats) {
    // Several shots may fall in one step: a cooldown of -0.05 and 0.02 between shots give three,
    // leaving 0.01. The loop ends because CalcTowerRateOfFire never returns less than
    // MinRateOfFire.
    do {
        const EnemyInfo* target = tower.target.get();
        // The target is kept while it stays valid, even if another enemy gets further ahead. The
        // tower's shared pointer keeps it readable after it has left the active list.
        if (!target || !target->HasFlag(EnemyInfo::Active) || target->isSpawning ||
            !IsEnemyInRange(tower, *target, stats.range))
            tower.target = SelectTarget(tower, stats);
        if (!tower.target || tower.fireCooldown > 0) return;
        FireProjectile(tower, stats);
        tower.fireCooldown += CalcTowerRateOfFire(tower, stats);
    } while (tower.fireCooldown <= 0);
}

TowerGameSystem::Stats TowerGameSystem::CalcStats(const TowerInfo& tower,
                                                  const schema::TowerComponent& component,
                                                  const schema::TowerState& towerState) const {
    const std::int32_t mergeLevel = towerState.merge_level();
    const std::int32_t upgradeLevel = tower.player->GetUpgradeLevel(towerState.tower_etid());
    float range = Progression::CalcTowerRange(component, mergeLevel, upgradeLevel);
    // Buffs multiply: two zones of 0.2 give 1.44 times the range. std::get throws on another kind
    // of effect, so only tower buff zones may be put in buffEffects.
    for (const auto& zone : tower.buffEffects)
        range *= std::get<TowerBuffPathEffect>(zone->pathEffect).rangeMult + 1;
    if (isBoosterActive_) range *= State().generalConfig->tower_boost_range_multiplier() + 1;
    return {component, mergeLevel, upgradeLevel, range};
}

float TowerGameSystem::CalcTowerRateOfFire(const TowerInfo& tower, const Stats& stats) const {
    float rateOfFire =
        Progression::CalcTowerRateOfFire(stats.component, stats.mergeLevel, stats.upgradeLevel);
    // The rate is the number of seconds between shots, so a negative speedMult makes the tower
    // faster: -0.25 turns 0.8 into 0.6.
    for (const auto& zone : tower.buffEffects)
        rateOfFire *= std::get<TowerBuffPathEffect>(zone->pathEffect).speedMult + 1;
    if (isBoosterActive_) rateOfFire *= State().generalConfig->tower_boost_speed_multiplier() + 1;
    return std::max(MinRateOfFire, rateOfFire);
}

// Takes the base as a parameter because impact, area and damage over time each scale their own
// authored value in the same way.
BigDouble TowerGameSystem::CalcTowerDamage(const TowerInfo& tower, const Stats& stats,
                                           float baseDamage) const {
    BigDouble damage = Progression::CalcTowerDamage(*tower.player, stats.component, baseDamage,
                                                    stats.mergeLevel, stats.upgradeLevel);
    for (const auto& zone : tower.buffEffects)
        damage *= std::get<TowerBuffPathEffect>(zone->pathEffect).damageMult + 1;
    if (isBoosterActive_) damage *= State().generalConfig->tower_boost_damage_multiplier() + 1;
    return damage;
}

bool TowerGameSystem::IsEnemyInRange(const TowerInfo& tower, const EnemyInfo& enemy, float range) const {
    const float pathLength = State().GetPlayerInfo(enemy.playerId).pathInfo.pathLength;
    // Both ends of the path are out of bounds for targeting: with a length of 1000 and 50
    // untargetable, an enemy can be hit only between 50 and 950, limits excluded.
    return enemy.pathDistanceMoved > enemy.pathUntargetable &&
           enemy.pathDistanceMoved < pathLength - enemy.pathUntargetable &&
           Distance(tower.Position(), enemy.position) <= range;
}

// The one furthest along the path; of equals the first in the list.
std::shared_ptr<EnemyInfo> TowerGameSystem::SelectTarget(const TowerInfo& tower, const Stats& stats) const {
    const schema::TowerComponent& component = stats.component;
    // Points into the active list, which must not change during the loop; the shared pointer is
    // copied only on return.
    const std::shared_ptr<EnemyInfo>* best = nullptr;
    for (const auto& enemy : State().activeEnemyInfos) {
        // This cheap test comes first and spares the range check for enemies that couldn't win
        // anyway.
        if (best && enemy->pathDistanceMoved <= (*best)->pathDistanceMoved) continue;
        if (enemy->playerId != tower.playerId || !enemy->HasFlag(EnemyInfo::Active)) continue;
        if (component.restrict_target_type() && enemy->component->enemy_type() != component.target_type())
            continue;
        if (IsEnemyInRange(tower, *enemy, stats.range)) best = &enemy;
    }
    return best ? *best : nullptr;
}

// Needs a target, which UpdateFire has made sure of.
void TowerGameSystem::FireProjectile(TowerInfo& tower, const Stats& stats) {
    const schema::EntityTemplate* et = TryGetET(stats.component.projectile_etid());
    // Without a projectile nothing is fired, but UpdateFire still adds the cooldown, so the error
    // is logged once per due shot and not in each step.
    if (!et || !et->components().has_projectile()) {
        log.Error("Could not get towers projectile, tower etid: ", tower.TowerEtid());
        return;
    }
    tower.AddFlag(TowerInfo::Fire);

    auto projectile = std::make_shared<ProjectileInfo>();
    projectile->playerId = tower.playerId;
    projectile->id = State().nextProjectileId++;
    projectile->projectile = &et->components().projectile();
    projectile->args = CreateProjectileArgs(tower, stats, *projectile->projectile);
    projectile->position = tower.Position();
    // A Motor shot goes to the place where the enemy stood when it was fired; other shots hold the
    // enemy itself and follow it.
    if (projectile->projectile->projectile_behaviour() == schema::Motor)
        projectile->target.point = tower.target->position;
    else projectile->target.enemy = tower.target;
    // Has to come after the target is set, since it reads the target's position.
    projectile->direction = projectile->target.Position() - projectile->position;
    State().activeProjectileInfos.push_back(std::move(projectile));
}

ProjectileArgs TowerGameSystem::CreateProjectileArgs(const TowerInfo& tower, const Stats& stats,
                                                     const schema::ProjectileComponent& projectile) const {
    ProjectileArgs args;
    args.impactDamage = CalcTowerDamage(tower, stats, projectile.impact_damage());
    if (projectile.is_aoe()) args.aoeDamage = CalcTowerDamage(tower, stats, projectile.aoe_damage());

    args.debuff = CreateDebuff(projectile.debuff());
    if (!args.debuff) return args;
    args.debuffDef = &projectile.debuff();
    // A stacking debuff carries the tower's id, so two towers count as two sources; the others
    // share one name.
    args.debuff->sourceId = projectile.debuff().debuff_stacks() ? "tower" + tower.towerId : "tower";
    if (auto* dot = std::get_if<DamageOverTimeDebuff>(&args.debuff->effect)) {
        // Replaces the authored damage per tick with one that has the tower's levels, zones and
        // booster in it.
        dot->damagePerTick =
            CalcTowerDamage(tower, stats, projectile.debuff().damage_over_time().dot_damage_per_tick());
        dot->damageType = projectile.damage_type();
    }
    return args;
}

}
