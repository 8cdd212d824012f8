/*
 * Creates timed zones on the board and runs each one until its duration is up. CreatePathEffect
 * fills a shared PathEffectInfo and appends it to the state's list, where Update advances the
 * zones that pass Check and dispatches on the type of effect. A debuff zone hits enemies at
 * intervals, a tower zone keeps itself listed in the buffEffects of the towers it covers, and a
 * time warp remembers the enemies of its first update and sends them back to the spawn queue when
 * it ends.
 */
#include "simulation/systems/path_effect_game_system.h"

#include <algorithm>

#include "schema/content/power_up.pb.h"
#include "schema/player/board_state.pb.h"

namespace Zedoza::Game {

// A tower that enters or leaves a zone may keep its old buff state for about this long.
constexpr float TowerBuffInterval = 0.1f;  // seconds

static decltype(PathEffectInfo::pathEffect) CreateEffect(const schema::PathEffectComponent& component) {
    switch (component.path_effect_type()) {
        case schema::PathEffectTypeTowerBuff: {
            const auto& buff = component.tower_buff();
            return TowerBuffPathEffect{buff.damage_mult(), buff.range_mult(), buff.speed_mult()};
        }
        case schema::PathEffectTypeTimeWarp:
            return TimeWarpPathEffect{.timeBetweenEnemies = component.time_warp().time_between_enemies()};
        default:
            // The definition is pointed to, not copied, so the component must outlive the zone.
            // The debuff itself is left for the zone's maker to fill in; without it UpdateEffect
            // applies nothing.
            return EnemyDebuffPathEffect{
                .timeBetweenApplies = component.enemy_debuff().time_between_applies(),
                .debuffDef = &component.enemy_debuff().debuff()};
    }
}

PathEffectInfo& PathEffectGameSystem::CreatePathEffect(GameLoopState& state,
                                                       const schema::PathEffectComponent& component,
                                                       Vector2 position) {
    auto zone = std::make_shared<PathEffectInfo>();
    zone->playerId = state.ActivePlayerId();
    zone->id = state.nextPathEffectId++;
    zone->component = &component;
    zone->position = position;
    zone->duration = component.effect_duration();
    zone->pathEffect = CreateEffect(component);
    // The reference is to the shared object and not to the list's slot, so it stays good when the
    // list grows.
    return *state.activePathEffectInfos.emplace_back(std::move(zone));
}

void PathEffectGameSystem::Update() {
    for (const auto& zone : State().activePathEffectInfos) {
        if (!Check(*zone)) continue;
        zone->timer += DeltaTime();
        // The step in which the timer reaches the duration runs FinishEffect instead of
        // UpdateEffect.
        const bool isFinished = zone->duration <= zone->timer;
        if (isFinished) zone->MarkForRemove();
        // Both arms of the conditional are compiled for each type in the variant, so a new effect
        // needs an UpdateEffect and a FinishEffect overload, even if one is empty.
        std::visit(
            [&](auto& effect) { isFinished ? FinishEffect(zone, effect) : UpdateEffect(zone, effect); },
            zone->pathEffect);
    }
}

void PathEffectGameSystem::UpdateEffect(const std::shared_ptr<PathEffectInfo>& zone,
                                        EnemyDebuffPathEffect& effect) {
    effect.timeSinceApply += DeltaTime();
    if (effect.timeSinceApply < effect.timeBetweenApplies) return;
    // Time beyond the interval is dropped: with an interval of 0.25 and steps of 0.1 the debuff
    // lands on every third step, 0.3 seconds apart.
    effect.timeSinceApply = 0;
    if (!effect.debuff) return;
    ForEachEnemyInArea(zone->playerId, zone->position, zone->component->effect_radius(),
                       [&](const auto& enemy) { enemy->ApplyDebuff(*effect.debuff, *effect.debuffDef); });
}

// Towers on the merge board never count, a dragged one only outside it.
static bool IsTowerInRadiusAndPlaced(const TowerInfo& tower, Vector2 center, float radius) {
    const schema::TowerState* towerState = tower.State();
    // A tower without a state counts as outside, so the caller takes the zone off it.
    if (!towerState) return false;
    const bool isPlaced = tower.HasFlag(TowerInfo::Dragging) ? !tower.draggingOverMB
                                                             : towerState->tower_placement_index() != -1;
    return isPlaced && Distance(tower.Position(), center) <= radius;
}

void PathEffectGameSystem::UpdateEffect(const std::shared_ptr<PathEffectInfo>& zone,
                                        TowerBuffPathEffect& effect) {
    effect.timeToUpdate -= DeltaTime();
    if (effect.timeToUpdate > 0) return;
    effect.timeToUpdate = TowerBuffInterval;
    for (const auto& tower : State().activeTowerInfos) {
        if (tower->playerId != zone->playerId) continue;
        // Zones are compared by pointer: one zone is listed once per tower, while two zones of the
        // same kind both count.
        const bool isBuffed = std::ranges::count(tower->buffEffects, zone) > 0;
        const bool isInside =
            IsTowerInRadiusAndPlaced(*tower, zone->position, zone->component->effect_radius());
        if (isInside && !isBuffed) tower->buffEffects.push_back(zone);
        if (!isInside && isBuffed) std::erase(tower->buffEffects, zone);
    }
}

void PathEffectGameSystem::FinishEffect(const std::shared_ptr<PathEffectInfo>& zone,
                                        const TowerBuffPathEffect&) {
    // Goes through all towers without a radius check, since one may have moved since the last
    // update. The shared pointers in buffEffects would otherwise keep the finished zone alive and
    // its buff in force.
    for (const auto& tower : State().activeTowerInfos) std::erase(tower->buffEffects, zone);
}

void PathEffectGameSystem::UpdateEffect(const std::shared_ptr<PathEffectInfo>& zone,
                                        TimeWarpPathEffect& effect) {
    // Enemies that walk in after the first update are not affected.
    if (effect.activated) return;
    effect.activated = true;
    ForEachEnemyInArea(zone->playerId, zone->position, zone->component->effect_radius(),
                       [&](const auto& enemy) {
                           enemy->spawnCooldown = effect.timeBetweenEnemies;
                           enemy->AddFlag(EnemyInfo::TimeWarpedStarted);
                           effect.affectedEnemies.push_back(enemy);
                       });
}

void PathEffectGameSystem::FinishEffect(const std::shared_ptr<PathEffectInfo>&,
                                        const TimeWarpPathEffect& effect) {
    for (const auto& enemy : effect.affectedEnemies) {
        // Another warp may have sent it back already.
        if (!enemy->HasFlag(EnemyInfo::Active) || enemy->isSpawning) continue;
        // Distance, point index and position describe one place, so they return to the start
        // together. Setting isSpawning makes towers drop the enemy as a target and lets another
        // warp's end skip it.
        enemy->isSpawning = true;
        enemy->pathDistanceMoved = 0;
        enemy->lastPathPointIndex = 0;
        enemy->position = State().GetPlayerInfo(enemy->playerId).pathInfo.GetPathPosition(0);
        enemy->RemoveFlag(EnemyInfo::TimeWarpedStarted);
        enemy->AddFlag(EnemyInfo::TimeWarpedFinished);
        enemy->activeDebuffs.clear();
        enemy->speedBuff.reset();
        // The enemy moves from one list to the other, and the reference in affectedEnemies keeps
        // it alive in between.
        std::erase(State().activeEnemyInfos, enemy);
        State().spawnQueueEnemyInfos.push_back(enemy);
    }
}

}
