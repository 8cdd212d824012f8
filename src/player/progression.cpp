/*
 * Turns content settings, wave or level numbers and sometimes player state into battle figures.
 * Wave and tower growth counts from 1, so at the first wave or level the growth factors are 1.
 * Tower figures build on one another: a stat, then damage with the player's class bonuses, then
 * damage per second, then power level. Upgrade prices first pick a cost curve by level and then
 * evaluate it.
 */
#include "player/progression.h"

#include <algorithm>
#include <cmath>

#include "player/player.h"
#include "player/record_values.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game::Progression {

static const Logger log("Zedoza.Game.Progression");

namespace {

// Prices and rewards rise every five waves.
BigDouble GrowthInSteps(float growth, std::int32_t waveNumber) {
    // Integer division keeps the factor flat within a step: waves 1 to 5 give 1. With a growth of
    // 0.1, wave 6 gives 1.5 ^ 4, about 5.06, and wave 11 gives 2 ^ 4 = 16.
    constexpr int WavesPerStep = 5;
    const std::int32_t steps = (waveNumber - 1) / WavesPerStep;
    return Pow(BigDouble(1) + BigDouble(growth) * WavesPerStep * steps, 4);
}

}

BigDouble CalcWavePower(const schema::StageComponent& stage, std::int32_t waveNumber) {
    const std::int32_t wavesBefore = waveNumber - 1;
    // The sine reads the wave count as radians, and dividing by the wave number makes the swing
    // fade as waves go on.
    const BigDouble swing = BigDouble(stage.wave_pl_sin_mult()) * std::sin(wavesBefore) / waveNumber;
    return BigDouble(stage.base_wave_power()) *
           Pow(BigDouble(1) + stage.wave_pl_exp_mult() - swing, wavesBefore) *
           (BigDouble(1) + BigDouble(stage.wave_pl_lin_mult()) * wavesBefore);
}

BigDouble CalcCoinReward(const schema::StageComponent& stage, std::int32_t waveNumber) {
    const BigDouble reward = stage.base_coin_reward() * GrowthInSteps(stage.coin_reward_mult(), waveNumber);
    // Zero or less means no global factor rather than no reward, so the coins stay as they are.
    const float factor = stage.coin_reward_global_multi();
    return Round(factor > 0 ? factor * reward : reward);
}

BigDouble CalcOfflineCoins(const Player& player, float hours, std::int32_t waveNumber,
                           float boosterMultiplier, float boostedHours) {
    constexpr int SubscriberFactor = 3;
    // This also protects the division by hours below.
    if (hours <= 0) return {};
    const schema::GeneralConfigComponent& config = player.GeneralConfig();
    const BigDouble coins = BigDouble(config.offline_coins_per_hour()) * hours *
                            GrowthInSteps(config.offline_coin_mutliplier(), waveNumber);
    // Subscribers get the flat triple instead of the booster; the two don't stack.
    if (player.IsSubscriptionActive()) return Round(coins * SubscriberFactor);
    // The booster pays only for the share of time it covered, at most all of it: 2 boosted hours
    // of 8 with a multiplier of 1 add a quarter.
    return Round(coins + coins * std::min(1.0f, boostedHours / hours) * boosterMultiplier);
}

BigDouble CalcEnemyHealth(const schema::StageComponent& stage, const schema::EnemyComponent& enemy,
                          std::int32_t waveNumber) {
    const std::int32_t wavesBefore = waveNumber - 1;
    return enemy.health() * Pow(BigDouble(1) + stage.enemy_health_exp_mult(), wavesBefore) *
           (BigDouble(1) + BigDouble(stage.enemy_health_lin_mult()) * wavesBefore);
}

BigDouble CalcEnemyPower(const schema::StageComponent& stage, const schema::EnemyComponent& enemy,
                         std::int32_t waveNumber) {
    return CalcEnemyHealth(stage, enemy, waveNumber) * enemy.speed() * enemy.power_mult();
}

BigDouble CalcBossHealth(const schema::StageComponent& stage, const schema::EnemyComponent& enemy,
                         const BigDouble& wavePower, std::int32_t bossCount) {
    // Solves for the health at which all bosses together, weighed by health times speed, make up
    // the wave's power times the boss factor. Neither speed nor bossCount may be zero.
    return stage.boss_factor_mult() * wavePower / (BigDouble(enemy.speed()) * bossCount);
}

BigDouble CalcTowerCost(const schema::StageComponent& stage, std::int32_t waveNumber) {
    return Floor(stage.base_tower_cost() * GrowthInSteps(stage.tower_cost_mult(), waveNumber));
}

BigDouble CalcSellAmount(const schema::StageComponent& stage, std::int32_t waveNumber) {
    // The minimum matters for a cost of 1, whose half rounds down to 0; a cost of 25 sells for 12.
    return Max(Floor(CalcTowerCost(stage, waveNumber) / 2), 1);
}

BigDouble CalcTowerStat(double base, std::int32_t mergeLevel, double growthPerMerge, std::int32_t towerLevel,
                        double growthPerLevel) {
    // The two levels compound separately: base 10 with 0.5 per merge and 0.1 per level is 10 *
    // 2.25 * 1.1 = 24.75 at merge level 3, tower level 2.
    return base * Pow(BigDouble(1) + growthPerMerge, mergeLevel - 1) *
           Pow(BigDouble(1) + growthPerLevel, towerLevel - 1);
}

float CalcTowerRange(const schema::TowerComponent& tower, std::int32_t mergeLevel, std::int32_t towerLevel) {
    return static_cast<float>(
        CalcTowerStat(tower.range(), mergeLevel, tower.ml_range_mult(), towerLevel, tower.tl_range_mult())
            .ToDouble());
}

float CalcTowerRateOfFire(const schema::TowerComponent& tower, std::int32_t mergeLevel,
                          std::int32_t towerLevel) {
    // The result is a period, so a negative multiplier is what speeds a tower up.
    return static_cast<float>(CalcTowerStat(tower.rate_of_fire(), mergeLevel, tower.ml_speed_mult(),
                                            towerLevel, tower.tl_speed_mult())
                                  .ToDouble());
}

BigDouble CalcTowerDamage(const Player& player, const schema::TowerComponent& tower, double baseDamage,
                          std::int32_t mergeLevel, std::int32_t towerLevel) {
    return CalcTowerStat(baseDamage, mergeLevel, tower.ml_damage_mult(), towerLevel, tower.tl_damage_mult()) *
           (BigDouble(1) + BigDouble(CalcBonusDamage(player, tower.tower_class())) / 100) *
           CalcPrestigeBonusDamage(player, tower.tower_class());
}

BigDouble CalcTowerDps(const Player& player, const schema::TowerComponent& tower, std::int32_t towerLevel) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(tower.projectile_etid());
    if (!et) return {};
    const schema::ProjectileComponent& projectile = et->components().projectile();
    const schema::Debuff& debuff = projectile.debuff();
    // Merge level 1 is used here and for the damage, so merging doesn't enter the figure.
    const float period = CalcTowerRateOfFire(tower, 1, towerLevel);
    const auto perSecond = [&](float damage) {
        return damage > 0 ? CalcTowerDamage(player, tower, damage, 1, towerLevel) / period : BigDouble();
    };

    BigDouble dps = perSecond(projectile.impact_damage());
    if (projectile.is_aoe()) dps += perSecond(projectile.aoe_damage());
    // A shot counts with its full run of ticks: 5 ticks of 4 damage weigh like one hit of 20, even
    // if shots overlap.
    if (debuff.debuff_type() == schema::DebuffTypeDamageOverTime)
        dps += debuff.damage_over_time().dot_ticks() *
               perSecond(debuff.damage_over_time().dot_damage_per_tick());

    switch (tower.tower_class()) {
        case schema::Poison: return dps * 0.73;
        case schema::Freeze: {
            if (debuff.debuff_type() != schema::DebuffTypeSlow) return dps;
            // Slowing is valued by dividing by the speed that remains. A slow of 1 second on a
            // period of 2 covers half the time, so a slow_percentage of 0.4 divides by 0.8 and
            // raises the figure by a quarter.
            const float slowedShare = std::min(1.0f, debuff.slow().slow_duration() / period);
            return dps / (BigDouble(1) - BigDouble(debuff.slow().slow_percentage()) * slowedShare);
        }
        case schema::Splash: return dps * 2;
        case schema::AntiAir: return dps / 6;
        default: return dps;
    }
}

BigDouble CalcTowerInternalPowerLevel(const Player& player, const schema::TowerComponent& tower,
                                      std::int32_t towerLevel) {
    return CalcTowerDps(player, tower, towerLevel) * player.GeneralConfig().tpl_base();
}

BigDouble CalcTowerDisplayPowerLevel(const Player& player, const schema::TowerComponent& tower,
                                     std::int32_t towerLevel) {
    const schema::GeneralConfigComponent& config = player.GeneralConfig();
    const BigDouble step = config.tpl_display_val_2();
    // Rounding before multiplying makes the shown value a multiple of the step: 1234 with a first
    // value of 10 and a step of 5 is 24.68, then 25, shown as 125.
    return Round(CalcTowerInternalPowerLevel(player, tower, towerLevel) /
                 (config.tpl_display_val_1() * step)) *
           step;
}

// Each tower of the class adds its levels above 1, so levels 3, 1 and 5 give 6, which then counts
// for the whole class.
std::int32_t CalcBonusDamage(const Player& player, schema::TowerClass towerClass) {
    std::int32_t bonus = 0;
    for (const std::int32_t etid : player.GetTowersInClass(towerClass))
        bonus += player.GetUpgradeLevel(etid) - 1;
    return bonus;
}

BigDouble CalcPrestigeBonusDamage(const Player& player, schema::TowerClass towerClass) {
    return Pow(GetScrollsMultiplierPowerBase(player), player.GetTowerClassStars(towerClass));
}

BigDouble GetScrollsMultiplierPowerBase(const Player& player) {
    return BigDouble(1) + player.GeneralConfig().scrolls_dmg_mult();
}

BigDouble CalcPowerUpStat(const schema::PowerUpScaling& scaling, double base, std::int32_t waveNumber,
                          std::int32_t upgradeLevel) {
    switch (scaling.scaling_type()) {
        case schema::PowerUpScaling::Linear: {
            // The total increase is spread over the levels after the first: 50 with a maximum
            // level of 11 adds 5 a level, so level 3 adds 10. A maximum of 1 would divide by zero.
            // The wave number plays no part here.
            const std::int32_t steps = scaling.lin_max_level() - 1;
            if (steps == 0) return base;
            return base + BigDouble(scaling.lin_total_inc()) / steps * (upgradeLevel - 1);
        }
        case schema::PowerUpScaling::Exponential:
            return base * Pow(BigDouble(1) + scaling.exp_exp_growth_param(), waveNumber - 1) *
                   (BigDouble(1) + BigDouble(scaling.exp_lin_growth_param()) * (waveNumber - 1)) *
                   Pow(BigDouble(1) + scaling.exp_upgrade_growth_param(), upgradeLevel - 1);
        default: return base;
    }
}

const schema::UpgradeCostCurve& GetUpgradeCostCurve(const schema::UpgradeCostComponent& cost,
                                                    std::int32_t level) {
    const auto& curves = cost.upgrade_cost_curves();
    if (curves.empty()) {
        log.Error(
            "Couldn't find a best upgrade cost curve in cost component, defaulting to initialization "
            "defaults, this is almost assuredly a bug due to incorrectly defined cost.");
        return schema::UpgradeCostCurve::default_instance();
    }
    const schema::UpgradeCostCurve* best = nullptr;
    // Among the curves begun by this level the latest start wins, whatever the list order: with
    // starts at 1, 10 and 20, level 15 uses the one from 10. On equal starts the first listed
    // stays.
    for (const schema::UpgradeCostCurve& curve : curves)
        if (curve.curve_min_level() <= level && (!best || curve.curve_min_level() > best->curve_min_level()))
            best = &curve;
    if (best) return *best;

    log.Warn(
        "The chosen cost curve in cost component was technically invalid, probably the defined component "
        "doesn't have a curve starting early enough");
    // The level lies before all curves, so the earliest one stands in.
    return *std::ranges::min_element(curves, {}, &schema::UpgradeCostCurve::curve_min_level);
}

std::int32_t CalcCardCost(const schema::UpgradeCostComponent& cost, std::int32_t level) {
    const schema::UpgradeCostCurve& curve = GetUpgradeCostCurve(cost, level);
    // Widening keeps level + 1 from overflowing. With an increment of 3 and a modifier of 2, level
    // 4 costs 2 + 15 = 17 cards, unless the minimum is higher.
    const auto perLevel = static_cast<float>(curve.card_cost_inc() * (std::int64_t{level} + 1));
    return Saturate(std::max(curve.min_card_cost(), curve.card_cost_modifier() + perLevel));
}

std::int32_t CalcUpgradeCurrencyCost(const schema::UpgradeCostComponent& cost, std::int32_t level) {
    const schema::UpgradeCostCurve& curve = GetUpgradeCostCurve(cost, level);
    // Level 2 pays the plain base; level 4 with base 100 and increment 50 comes to 200 before the
    // modifier.
    const float amount = curve.base_upgrade_currency_cost() + curve.upgrade_currency_inc() * (level - 2);
    return RoundToInt(curve.upgrade_currency_modifier() * amount);
}

}
