/*
 * Takes a power-up from its button to its effect. A toggle event arms it in activePowerUp_, Update
 * publishes that choice to State().activePowerUp, a touch then starts the aiming, and its release
 * queues the command and launches projectiles or a path zone. Deselect ends the cycle by clearing
 * both pointers and the reticle. Component and the helpers built on it dereference activePowerUp_
 * unchecked, so they may run only while a power-up is armed.
 */
#include "simulation/systems/power_up_game_system.h"

#include "commands/battle/power_up_commands.h"
#include "common/numbers/integer.h"
#include "player/player.h"
#include "player/progression.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "simulation/systems/path_effect_game_system.h"
#include "simulation/view/battle_view.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.PowerUpGameSystem");

void PowerUpGameSystem::Update() {
    // Input comes before publishing. The pointer handlers test State().activePowerUp, so a
    // power-up armed since the last step can't be aimed by a touch that goes down in this one.
    CheckForInput();
    State().activePowerUp = activePowerUp_;
}

void PowerUpGameSystem::OnEvent(const GameEvent& event) {
    if (const auto* toggle = std::get_if<GameEvents::TogglePowerUp>(&event)) Toggle(toggle->powerUpEtid);
    if (std::holds_alternative<GameEvents::CancelPowerUp>(event)) Cancel();
}

void PowerUpGameSystem::Toggle(std::int32_t powerUpEtid) {
    // A dragged tower blocks arming, but not a change of mind once a power-up is published.
    if (!State().activePowerUp && State().curDraggingTower) return;
    State().activePowerUp = nullptr;
    const schema::EntityTemplate* powerUp = TryGetET(powerUpEtid);
    // An unknown etid leaves activePowerUp_ as it was, and the next Update publishes it again.
    if (!powerUp) return;
    if (powerUp == activePowerUp_) Cancel();
    else activePowerUp_ = powerUp;
    // Sent with the same etid whether the power-up was just armed or switched off by a second
    // toggle.
    SendGameEvent(GameEvents::PowerUpEnabled{powerUpEtid});
}

// The finger that aimed may slide on over the towers, and takes none of them along.
void PowerUpGameSystem::Cancel() {
    // With nothing armed, a cancel event leaves the touches alone.
    if (activePowerUp_) Touches().LoseAll();
    Deselect();
}

// Both pointers go together: the pointer handlers test the published one and then dereference
// activePowerUp_.
void PowerUpGameSystem::Deselect() {
    activePowerUp_ = nullptr;
    State().activePowerUp = nullptr;
    StopAiming();
}

void PowerUpGameSystem::StopAiming() {
    isShowingTarget_ = false;
    State().activeReticleInfo.reset();
}

void PowerUpGameSystem::OnPointerDown(const Touch& touch) {
    log.Debug("Pointer Down");
    if (!State().activePowerUp || isShowingTarget_) return;
    // Aiming has begun even if no component is found and no reticle appears, so the release still
    // activates the power-up.
    isShowingTarget_ = true;
    const ReticleInfo reticle = CreateReticle(touch.position);
    if (reticle.pathEffectComponent || reticle.projectileComponent) State().activeReticleInfo = reticle;
}

ReticleInfo PowerUpGameSystem::CreateReticle(Vector2 position) const {
    if (Component().power_up_type() == schema::PowerUpTypePathEffect)
        return {FindPathEffect(), nullptr, position};
    return {nullptr, FindProjectile(), position};
}

void PowerUpGameSystem::OnPointerUp(Vector2 position) {
    log.Debug("Pointer Up");
    // A finger that went down before the power-up was published never started aiming, so its
    // release does nothing.
    if (!State().activePowerUp || !isShowingTarget_) return;
    if (View().IsOverPowerupButtons(position)) {
        SendGameEvent(GameEvents::CancelPowerUp{});
        return;
    }
    // Kept in a local because ActivatePowerUp dereferences activePowerUp_, which a Cancel during
    // Enqueue would leave null.
    const schema::EntityTemplate* powerUp = activePowerUp_;
    Enqueue(ActivatePowerUpCommand::Create(powerUp->entity_template_id()), State().ActivePlayerId());
    activePowerUp_ = powerUp;  // whoever heard of the command may have cancelled it, but it is spent
    ActivatePowerUp(position);
}

void PowerUpGameSystem::ActivatePowerUp(Vector2 position) {
    switch (Component().power_up_type()) {
        case schema::PowerUpTypePathEffect: HandlePathEffect(position); break;
        case schema::PowerUpTypeProjectileRandomPath:
            HandleProjectileRandomPath(Component().projectile_random_path());
            break;
        case schema::PowerUpTypeProjectileSelect: HandleProjectileSelect(position); break;
        default: break;
    }
    // Sound and event follow even if nothing could be launched, as the command is already queued
    // by then.
    if (!Component().audio_id().empty()) View().PlaySound(Component().audio_id());
    SendGameEvent(GameEvents::PowerUpActivated{activePowerUp_->entity_template_id()});
    // Comes last because the lines above still read activePowerUp_.
    Deselect();
}

void PowerUpGameSystem::HandleProjectileSelect(Vector2 position) {
    // The shot starts from the default point and flies to where the finger was lifted, while those
    // of a volley start on their target.
    if (const auto* projectile = FindProjectile()) CreateProjectile(*projectile, {}, position);
    else log.Error("Could not get power up projectile");
}

void PowerUpGameSystem::HandleProjectileRandomPath(const schema::ProjectileRandomPathPowerUp& volley) {
    const schema::ProjectileComponent* projectile = FindProjectile();
    if (!projectile) {
        log.Error("Could not get power up projectile");
        return;
    }

    ElementList<EnemyInfo> targets;  // each is struck once
    // A copy, so that struck enemies can be taken out of it without touching the active list. When
    // it runs empty, the remaining shots go to random points: with a count of 5 and 3 enemies, the
    // last two do.
    if (volley.target_enemies()) targets = State().activeEnemyInfos;
    float delay = 0;
    for (std::int32_t i = 0; i < volley.count(); ++i) {
        float distance;
        if (targets.empty()) {
            distance = RollPathDistance();
        } else {
            const auto target = targets.begin() + RollExclusive(0, std::ssize(targets));
            distance = (*target)->pathDistanceMoved;
            targets.erase(target);
        }
        const Vector2 point = State().ActivePlayerInfo().pathInfo.GetPathPosition(distance);
        // Start and target are the same point, so the shot strikes on its first update, and it
        // doesn't follow an enemy that walks on during the delay. With 0.2 between shots the
        // delays are 0, 0.2, 0.4 and so on.
        CreateProjectile(*projectile, point, point).delayInitialize = delay;
        delay += volley.time_between();
    }
}

float PowerUpGameSystem::RollPathDistance() const {
    const float length = State().ActivePlayerInfo().pathInfo.pathLength;
    const float margin = length * CurStage().untargetable_percentage();
    return RollExclusive(ToInteger<std::int32_t>(margin), ToInteger<std::int32_t>(length - 2 * margin));
}

void PowerUpGameSystem::HandlePathEffect(Vector2 position) {
    const schema::PathEffectComponent* component = FindPathEffect();
    if (!component) return;
    // The zone holds the authored values, which are scaled below through the reference before its
    // first update. A time warp is left as authored.
    PathEffectInfo& zone = PathEffectGameSystem::CreatePathEffect(State(), *component, position);
    if (auto* buff = std::get_if<TowerBuffPathEffect>(&zone.pathEffect)) {
        // All three share modifier 0. They are stored as the part added to 1, so 0.25 means 1.25
        // times.
        for (float* mult : {&buff->damageMult, &buff->rangeMult, &buff->speedMult})
            *mult = static_cast<float>(Scale(0, *mult).ToDouble());
    } else if (auto* debuff = std::get_if<EnemyDebuffPathEffect>(&zone.pathEffect)) {
        debuff->debuff = SetupDebuff(*debuff->debuffDef);
        // A slowing zone lasts longer by the same modifier 1 that SetupDebuff applies to the slow
        // itself; other debuff zones keep their authored duration.
        if (debuff->debuff && std::holds_alternative<SlowDebuff>(debuff->debuff->effect))
            zone.duration = static_cast<float>(Scale(1, zone.duration).ToDouble());
    }
}

const schema::PowerUpComponent& PowerUpGameSystem::Component() const {
    return activePowerUp_->components().power_up();
}

const schema::ProjectileComponent* PowerUpGameSystem::FindProjectile() const {
    const bool isVolley = Component().power_up_type() == schema::PowerUpTypeProjectileRandomPath;
    const schema::EntityTemplate* et =
        TryGetET(isVolley ? Component().projectile_random_path().projectile_etid()
                          : Component().projectile_select().projectile_etid());
    // The has_ check is needed because a protobuf getter returns a default message, not null, for
    // a field that isn't set.
    return et && et->components().has_projectile() ? &et->components().projectile() : nullptr;
}

const schema::PathEffectComponent* PowerUpGameSystem::FindPathEffect() const {
    const schema::EntityTemplate* et = TryGetET(Component().path_effect().path_effect_etid());
    return et && et->components().has_path_effect() ? &et->components().path_effect() : nullptr;
}

BigDouble PowerUpGameSystem::Scale(int modifier, float base) const {
    // Modifier 0 scales strengths such as damage and slow percentage, modifier 1 scales durations.
    // A power-up with a single modifier thus keeps its authored durations.
    if (modifier >= Component().modifiers_size()) return base;
    const Player& player = State().ActivePlayer();
    return Progression::CalcPowerUpStat(Component().modifiers(modifier), base, player.CurWaveNumber(),
                                        player.GetUpgradeLevel(activePowerUp_->entity_template_id()));
}

std::optional<EnemyDebuff> PowerUpGameSystem::SetupDebuff(const schema::Debuff& definition) const {
    std::optional<EnemyDebuff> debuff = CreateDebuff(definition);
    if (!debuff) return debuff;
    debuff->sourceId = "power_up";
    if (auto* slow = std::get_if<SlowDebuff>(&debuff->effect)) {
        slow->slowPercentage = static_cast<float>(Scale(0, slow->slowPercentage).ToDouble());
        slow->slowDuration = static_cast<float>(Scale(1, slow->slowDuration).ToDouble());
    } else if (auto* dot = std::get_if<DamageOverTimeDebuff>(&debuff->effect)) {
        // Scales the authored float, which is what Scale takes, and keeps the result as a
        // BigDouble.
        dot->damagePerTick = Scale(0, definition.damage_over_time().dot_damage_per_tick());
    }
    return debuff;
}

ProjectileInfo& PowerUpGameSystem::CreateProjectile(const schema::ProjectileComponent& component,
                                                    Vector2 from, Vector2 to) {
    auto projectile = std::make_shared<ProjectileInfo>();
    projectile->playerId = State().ActivePlayerId();
    projectile->id = State().nextProjectileId++;
    projectile->projectile = &component;
    projectile->position = from;
    projectile->direction = from - to;  // a missile takes off backwards and turns in the air
    projectile->target.point = to;
    projectile->args.impactDamage = Scale(0, component.impact_damage());
    if (component.is_aoe()) projectile->args.aoeDamage = Scale(0, component.aoe_damage());
    projectile->args.debuff = SetupDebuff(component.debuff());
    // The strike dereferences debuffDef whenever there is a debuff, so the two are set together.
    if (projectile->args.debuff) projectile->args.debuffDef = &component.debuff();
    return *State().activeProjectileInfos.emplace_back(std::move(projectile));
}

}
