/*
 * Declares stateless formulas that callers feed with content components, wave or level numbers
 * and, where bonuses count, a player. Amounts that can outgrow ordinary numbers come back as
 * BigDouble, while ranges, periods and upgrade prices use plain types. Schema classes are only
 * forward declared, so a caller that reads or builds them needs their generated headers as well.
 */
#pragma once

#include <cstdint>

#include "common/numbers/big_double.h"

namespace schema {
class EnemyComponent;
class PowerUpScaling;
class StageComponent;
class TowerComponent;
class UpgradeCostComponent;
class UpgradeCostCurve;
// The fixed underlying type is what lets the enum be declared ahead; it has to match the one in
// the generated definition.
enum TowerClass : int;
}

namespace Zedoza::Game {

class Player;

// The formulas by which the battle grows: over content and numbers, and over a player where stars or levels
// count. Wave numbers, merge levels and tower levels count from 1.
namespace Progression {

BigDouble CalcWavePower(const schema::StageComponent& stage, std::int32_t waveNumber);
BigDouble CalcCoinReward(const schema::StageComponent& stage, std::int32_t waveNumber);  // of the whole wave
// boosterMultiplier is what the booster adds, not the total: 1 doubles the coins of boosted time.
// With an active subscription both booster arguments are ignored.
BigDouble CalcOfflineCoins(const Player& player, float hours, std::int32_t waveNumber,
                           float boosterMultiplier, float boostedHours);

BigDouble CalcEnemyHealth(const schema::StageComponent& stage, const schema::EnemyComponent& enemy,
                          std::int32_t waveNumber);
// How much of a wave's power the enemy takes.
BigDouble CalcEnemyPower(const schema::StageComponent& stage, const schema::EnemyComponent& enemy,
                         std::int32_t waveNumber);
// The result is for one boss; bossCount shares the power out among them and has to be above zero.
BigDouble CalcBossHealth(const schema::StageComponent& stage, const schema::EnemyComponent& enemy,
                         const BigDouble& wavePower, std::int32_t bossCount);

BigDouble CalcTowerCost(const schema::StageComponent& stage, std::int32_t waveNumber);
BigDouble CalcSellAmount(const schema::StageComponent& stage, std::int32_t waveNumber);

BigDouble CalcTowerStat(double base, std::int32_t mergeLevel, double growthPerMerge, std::int32_t towerLevel,
                        double growthPerLevel);
float CalcTowerRange(const schema::TowerComponent& tower, std::int32_t mergeLevel, std::int32_t towerLevel);
// Seconds between two shots.
float CalcTowerRateOfFire(const schema::TowerComponent& tower, std::int32_t mergeLevel,
                          std::int32_t towerLevel);
// baseDamage comes apart from the tower, so that a projectile's impact, area and per-tick damage
// can go through the same formula.
BigDouble CalcTowerDamage(const Player& player, const schema::TowerComponent& tower, double baseDamage,
                          std::int32_t mergeLevel, std::int32_t towerLevel);
BigDouble CalcTowerDps(const Player& player, const schema::TowerComponent& tower, std::int32_t towerLevel);
BigDouble CalcTowerInternalPowerLevel(const Player& player, const schema::TowerComponent& tower,
                                      std::int32_t towerLevel);
BigDouble CalcTowerDisplayPowerLevel(const Player& player, const schema::TowerComponent& tower,
                                     std::int32_t towerLevel);
std::int32_t CalcBonusDamage(const Player& player, schema::TowerClass towerClass);  // percent
BigDouble CalcPrestigeBonusDamage(const Player& player, schema::TowerClass towerClass);
BigDouble GetScrollsMultiplierPowerBase(const Player& player);

BigDouble CalcPowerUpStat(const schema::PowerUpScaling& scaling, double base, std::int32_t waveNumber,
                          std::int32_t upgradeLevel);

// The reference points into cost or to the message's static default, so cost has to outlive its
// use.
const schema::UpgradeCostCurve& GetUpgradeCostCurve(const schema::UpgradeCostComponent& cost,
                                                    std::int32_t level);
std::int32_t CalcCardCost(const schema::UpgradeCostComponent& cost, std::int32_t level);
std::int32_t CalcUpgradeCurrencyCost(const schema::UpgradeCostComponent& cost, std::int32_t level);

}

}
