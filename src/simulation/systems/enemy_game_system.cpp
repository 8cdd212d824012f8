/*
 * Takes each active enemy through one step: death or revival, buffs, debuffs, spells and then the
 * walk, in that order. UpdateEnemy stops early for one that has not started yet or is dead. The
 * dead and the escaped are only marked, and Finally takes them off the lists, so the rest of the
 * step can still see them. Update also rebuilds enemyHealthLeft from zero, out of the active and
 * the queued enemies. An event can switch Update off, but Finally goes on.
 */
#include "simulation/systems/enemy_game_system.h"

#include <algorithm>

#include "commands/battle/wave_commands.h"
#include "content/configuration/remote_configuration_manager.h"
#include "player/player.h"
#include "runtime/service_locator.h"
#include "schema/content/battle_config.pb.h"
#include "schema/content/enemy.pb.h"
#include "schema/content/stage.pb.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

void EnemyGameSystem::OnEvent(const GameEvent& event) {
    if (const auto* set = std::get_if<GameEvents::SetEnemiesDisabled>(&event)) isDisabled_ = set->isDisabled;
}

void EnemyGameSystem::Update() {
    // While disabled, enemyHealthLeft keeps its last value, since the reset comes after this.
    if (isDisabled_) return;
    GameLoopState& state = State();
    state.enemyHealthLeft = 0;
    // Spells add enemies, which walk in the same step.
    const std::size_t firstConjured = state.activeEnemyInfos.size();
    // The size is read again each round, so conjured enemies get their turn, and an index stays
    // good while the list grows. With three enemies at the start, a conjured one has index 3 and
    // may cast at once only if its spell is not SpawnEnemy.
    for (std::size_t i = 0; i < state.activeEnemyInfos.size(); ++i) {
        // A copy of the pointer, because a spell may add to the list during the call.
        const std::shared_ptr<EnemyInfo> enemy = state.activeEnemyInfos[i];
        // A kind that brings its own kind would never let the step end.
        UpdateEnemy(enemy, i < firstConjured || enemy->component->enemy_spell() != schema::SpawnEnemy);
    }
    for (const auto& enemy : state.spawnQueueEnemyInfos)
        state.enemyHealthLeft += enemy->health - enemy->damage;
}

void EnemyGameSystem::Finally() {
    Finalize(State().activeEnemyInfos);
    Finalize(State().spawnQueueEnemyInfos);
}

void EnemyGameSystem::UpdateEnemy(const std::shared_ptr<EnemyInfo>& enemy, bool mayCast) {
    bool isStarting;
    if (!Check(*enemy, isStarting)) return;
    if (isStarting) {
        const PathInfo& path = State().GetPlayerInfo(enemy->playerId).pathInfo;
        // The value serves as a fraction: 0.1 on a path of length 20 gives a distance of 2.
        enemy->pathUntargetable = CurStage().untargetable_percentage() * path.pathLength;
        // Its first spell comes before its first move.
        enemy->position = path.GetPathPosition(enemy->pathDistanceMoved, enemy->lastPathPointIndex);
    }

    // A revived enemy goes on with its turn as if it had not died.
    if (enemy->IsDead() && !TryCastRevive(*enemy)) {
        HandleEnemyDied(enemy);
        return;
    }
    // Counted before the debuffs, so poison dealt in this step lowers the sum only in the next
    // one.
    State().enemyHealthLeft += enemy->health - enemy->damage;
    UpdateBuffs(*enemy);
    UpdateDebuffs(*enemy);
    // Nothing is marked here. The check at the top of its next turn handles the death, with the
    // chance of a revival, the reward and the event.
    if (enemy->IsDead()) return;  // by poison, and a corpse escapes nobody
    if (mayCast) UpdateSpells(*enemy);
    UpdatePosition(*enemy);
}

void EnemyGameSystem::UpdateBuffs(EnemyInfo& enemy) const {
    if (enemy.speedBuff && (enemy.speedBuff->timeLeft -= DeltaTime()) <= 0) enemy.speedBuff.reset();
}

void EnemyGameSystem::UpdateDebuffs(EnemyInfo& enemy) const {
    // The predicate does the work too: it advances each debuff once, through the overload for its
    // type, and the debuff is erased when that returns true.
    std::erase_if(enemy.activeDebuffs, [&](EnemyDebuff& debuff) {
        return std::visit([&](auto& effect) { return UpdateDebuff(enemy, effect); }, debuff.effect);
    });
}

bool EnemyGameSystem::UpdateDebuff(EnemyInfo&, SlowDebuff& slow) const {
    slow.timePassed += DeltaTime();
    return slow.slowDuration <= slow.timePassed;
}

bool EnemyGameSystem::UpdateDebuff(EnemyInfo& enemy, DamageOverTimeDebuff& dot) const {
    dot.timeSinceTick += DeltaTime();
    // At most one tick a step, and the time beyond it is dropped. With 0.5 seconds between ticks
    // and steps of 0.2, a tick falls on every third step.
    if (dot.timeSinceTick < dot.timeBetweenTicks) return false;
    enemy.ApplyDamage(dot.damagePerTick, dot.damageType);
    dot.timeSinceTick = 0;
    // Counts this tick first: with dotTicks at 3, the third tick ends the debuff.
    return dot.dotTicks <= ++dot.dotTicksApplied;
}

// Slows add up, but nobody walks backwards.
static float GetEnemySpeed(const EnemyInfo& enemy) {
    // slowPercentage is the share of speed that remains. Each effect is taken from the base speed,
    // so their order does not matter: at speed 2, two slows of 0.7 take 0.6 each, and a buff of
    // 0.5 adds 1, which makes 1.8.
    float speed = enemy.speed;
    for (const EnemyDebuff& debuff : enemy.activeDebuffs)
        if (const auto* slow = std::get_if<SlowDebuff>(&debuff.effect))
            speed -= enemy.speed * (1 - slow->slowPercentage);
    if (enemy.speedBuff) speed += enemy.speed * enemy.speedBuff->percentage;
    return std::max(0.0f, speed);
}

void EnemyGameSystem::UpdatePosition(EnemyInfo& enemy) {
    if (enemy.HasFlag(EnemyInfo::TimeWarpedStarted)) return;
    const PathInfo& path = State().GetPlayerInfo(enemy.playerId).pathInfo;
    enemy.pathDistanceMoved += GetEnemySpeed(enemy) * DeltaTime();
    // The end of the path itself counts as escaped. Such an enemy is not Dead, so it brings no
    // reward and no EnemyDied event.
    if (enemy.pathDistanceMoved >= path.pathLength) {
        enemy.MarkForRemove();
        enemy.AddFlag(EnemyInfo::Escaped);
        ++State().numEnemiesEscaped;
        return;
    }
    enemy.position = path.GetPathPosition(enemy.pathDistanceMoved, enemy.lastPathPointIndex);
}

void EnemyGameSystem::UpdateSpells(EnemyInfo& enemy) {
    if (enemy.component->enemy_spell() == schema::NoSpell) return;
    enemy.spellCooldown -= DeltaTime();
    if (enemy.spellCooldown > 0) return;
    CastSpell(enemy);
    enemy.spellCooldown = enemy.component->spell_cooldown();
}

void EnemyGameSystem::CastSpell(const EnemyInfo& caster) {
    const schema::EnemyComponent& spell = *caster.component;
    const auto forEachOther = [&](const auto& act) {
        ForEachEnemyInArea(caster.playerId, caster.position, spell.spell_range(), [&](const auto& enemy) {
            if (enemy.get() != &caster) act(*enemy);
        });
    };
    switch (spell.enemy_spell()) {
        case schema::Heal:
            // The heal is a share of the target's full health, not of what it has lost: 0.1 of 200
            // gives 20.
            forEachOther(
                [&](EnemyInfo& enemy) { enemy.ApplyHealing(enemy.health * spell.spell_percentage()); });
            break;
        case schema::SpeedBuff:
            forEachOther([&](EnemyInfo& enemy) {
                enemy.ApplySpeedBuff({spell.spell_percentage(), spell.spell_buff_duration()});
            });
            break;
        // Must stay outside forEachOther, which walks the very list that this spell adds to.
        case schema::SpawnEnemy: CastSpawnEnemySpell(caster); break;
        // A reviver's cooldown runs but has no effect, as TryCastRevive does not ask for it.
        case schema::ReviveEnemy:  // waits for a death
        case schema::NoSpell:
        case schema::EnemySpell_INT_MIN_SENTINEL_DO_NOT_USE_:
        case schema::EnemySpell_INT_MAX_SENTINEL_DO_NOT_USE_: break;
    }
}

void EnemyGameSystem::CastSpawnEnemySpell(const EnemyInfo& caster) {
    const std::shared_ptr<EnemyInfo> enemy = CreateEnemy(caster.playerId, caster.component->spell_etid());
    if (!enemy) return;
    // Only the distance is copied. The position follows from it when the enemy starts, in
    // UpdateEnemy.
    enemy->pathDistanceMoved = caster.pathDistanceMoved;
    // Spells come at once, save this one: else every step would bring another generation.
    if (enemy->component->enemy_spell() == schema::SpawnEnemy)
        enemy->spellCooldown = enemy->component->spell_cooldown();
    State().activeEnemyInfos.push_back(enemy);
}

// Revivers bring back all but their own kind: two of them would keep each other alive for ever.
bool EnemyGameSystem::TryCastRevive(EnemyInfo& dying) const {
    if (dying.component->enemy_spell() == schema::ReviveEnemy) return false;
    const auto& enemies = State().activeEnemyInfos;
    // Takes the first fit in list order, not the nearest. The reviver must be alive itself, as a
    // killed one can still be active until its own turn.
    const auto reviver = std::ranges::find_if(enemies, [&](const auto& enemy) {
        return enemy->HasFlag(EnemyInfo::Active) && !enemy->IsDead() &&
               enemy->component->enemy_spell() == schema::ReviveEnemy &&
               Distance(enemy->position, dying.position) <= enemy->component->spell_range();
    });
    if (reviver == enemies.end()) return false;
    dying.ApplyHealing(dying.health * (*reviver)->component->spell_percentage());
    // The heal may not make up for damage far beyond the health, and then the enemy dies after
    // all.
    return !dying.IsDead();
}

void EnemyGameSystem::HandleEnemyDied(const std::shared_ptr<EnemyInfo>& enemy) {
    enemy->MarkForRemove();
    enemy->AddFlag(EnemyInfo::Dead);
    // Overwrites the base reward with the final one, so this may run only once per enemy: a second
    // call would scale it again. It has to precede the command and the event, which both carry it.
    enemy->coinReward = CalcCoinReward(*enemy);  // which the board shows
    Enqueue(EnemyKilledCommand::Create(enemy->coinReward), enemy->playerId);
    SendGameEvent(GameEvents::EnemyDied{enemy});
}

BigDouble EnemyGameSystem::CalcCoinReward(const EnemyInfo& enemy) const {
    const Player& player = State().ActivePlayer();
    const auto& configuration = ServiceLocator::RemoteConfiguration;
    constexpr std::int32_t defaultThreshold = 15;  // waves
    const std::int32_t threshold =
        configuration ? configuration->GetInt("WavesCompletedHardModeCoinTuningThreshold", defaultThreshold)
                      : defaultThreshold;

    // The active player's record, experiment and booster decide, whoever the enemy belongs to.
    // From 100, variant 1 makes 80, and a coin booster of 0.5 then makes 120. Other variants than
    // 1 and 2 leave the reward alone.
    BigDouble reward = enemy.coinReward;
    if (player.Record().waves_completed_all_time() >= threshold) {
        const std::int32_t variant = player.GetExperimentVariant("hard_mode_coin_tuning_01", 0);
        if (variant == 1) reward *= 0.8;
        if (variant == 2) reward *= 0.5;
    }
    if (player.IsBoosterActive(schema::BoosterCoins))
        reward *= State().generalConfig->coin_boost_multiplier() + 1;
    return reward;
}

}
