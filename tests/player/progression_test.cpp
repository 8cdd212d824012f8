/*
 * Checks the formulas behind waves, tower strength, offline pay, power-ups and upgrade prices
 * against numbers worked out beforehand. Some tests read the sample content, others build a
 * component by hand to isolate one term of a formula. What depends on the player, such as levels
 * and stars, is written straight into the record, which skips costs and events. Results with
 * fractions are compared with a tolerance, and amounts that the formulas make whole are compared
 * exactly.
 */
#include "player/progression.h"

#include <gtest/gtest.h>

#include "content/templates/known_ets.h"
#include "player/sample_content.h"
#include "schema/player/player.pb.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

// Content holds single-precision numbers, so the expected ones were worked out from those.
void ExpectClose(const BigDouble& actual, double expected) {
    // The tolerance is relative, about what single precision can hold. An expected value of 0
    // would allow no difference at all, and a negative one would always fail.
    EXPECT_NEAR(actual.ToDouble(), expected, expected * 1e-7);
}

}

TEST(Progression, GrowsWithTheWaves) {
    const SampleContent content;
    const auto& stage = content.GetEntityTemplateById(KnownETs::FirstStageEtid)->components().stage();
    const auto& enemy = content.GetEntityTemplateById(SampleContent::Enemy)->components().enemy();
    const auto& boss = content.GetEntityTemplateById(SampleContent::Boss)->components().enemy();

    struct Case {
        std::int32_t wave;
        double wavePower, coinReward, towerCost, sellAmount, enemyHealth;
    };
    // Selling pays half the tower's cost in each row: 10 gives 5, 14 gives 7 and 50 gives 25.
    for (const Case& c : {
             Case{1, 1000, 30, 10, 5, 10},
             Case{2, 1038.284977, 30, 10, 5, 10.504},
             Case{10, 1924.902286, 44, 14, 7, 15.5140986},
             Case{30, 9094.59379, 152, 50, 25, 40.230603},
         }) {
        SCOPED_TRACE(c.wave);
        ExpectClose(Progression::CalcWavePower(stage, c.wave), c.wavePower);
        EXPECT_EQ(Progression::CalcCoinReward(stage, c.wave), BigDouble(c.coinReward));
        EXPECT_EQ(Progression::CalcTowerCost(stage, c.wave), BigDouble(c.towerCost));
        EXPECT_EQ(Progression::CalcSellAmount(stage, c.wave), BigDouble(c.sellAmount));
        ExpectClose(Progression::CalcEnemyHealth(stage, enemy, c.wave), c.enemyHealth);
        // The factor is written as 0.1f because the content's number has single precision too; a
        // plain 0.1 would differ slightly.
        ExpectClose(Progression::CalcEnemyPower(stage, enemy, c.wave), c.enemyHealth * 100 * 0.1f);
    }
    EXPECT_EQ(Progression::CalcSellAmount(stage, 31), BigDouble(32)) << "of 65: nobody pays half coins";
    // The power passed in is that of wave 30 from the table above, and this boss gets a tenth of
    // it as health.
    ExpectClose(Progression::CalcBossHealth(stage, boss, 9094.59379, 3), 909.459379);
}

TEST(Progression, StrengthensTowersByMergesLevelsAndStars) {
    SampleGame game;
    const auto& tower = game.content->GetEntityTemplateById(KnownETs::FirstTowerEtid)->components().tower();
    auto& levels = *game.player->Record().mutable_upgrade_levels();
    // Level 4 counts three steps above the first and level 3 counts two, which makes five percent
    // for the class, a factor of 1.05. The tower's own three steps also give it 1.1^3.
    levels[KnownETs::FirstTowerEtid] = 4;
    levels[SampleContent::RareTower] = 3;  // every level above the first gives its whole class a percent
    (*game.player->Record().mutable_tower_stars())[schema::Normal] = 2;

    // 2 x 1.1^3 x 1.05 x 1.5^2 is 6.288975, and merging multiplies that by 4 to give 25.1559.
    ExpectClose(Progression::CalcTowerDamage(*game.player, tower, 2, 3, 4), 25.1559);
    // Merging changes these two by a square as well: 0.95^2 = 0.9025, and 300 x 1.05^2 = 330.75.
    EXPECT_FLOAT_EQ(Progression::CalcTowerRateOfFire(tower, 3, 4), 0.9025f);
    EXPECT_FLOAT_EQ(Progression::CalcTowerRange(tower, 3, 4), 330.75f);
    // 2 x 1.1^3 x 1.05 x 1.5^2 a second, times 100; shown in steps of 5, each worth 10
    ExpectClose(Progression::CalcTowerInternalPowerLevel(*game.player, tower, 4), 628.8975);
    // 628.8975 / 10 is 62.9 steps, which become 63, and 63 x 5 = 315.
    EXPECT_EQ(Progression::CalcTowerDisplayPowerLevel(*game.player, tower, 4), BigDouble(315));
}

TEST(Progression, CountsEveryKindOfDamageInATowersPower) {
    struct Case {
        const char* name;
        schema::TowerClass towerClass;
        const char* projectile;
        double dps;
    };
    // With one shot a second the result is the damage of a shot times the class's own factor.
    // Splash doubles it: (2 + 3) x 2 = 10, or 2 x 2 = 4 when the area damage is switched off and
    // left out. A slow of 0.5 for half of the time fits 3 / (1 - 0.5 x 0.5) = 4.
    for (const Case& c : {
             Case{"impact", schema::Normal, "impact_damage: 2", 2},
             Case{"area and impact", schema::Splash, "impact_damage: 2 aoe_damage: 3 is_aoe: true", 10},
             Case{"area switched off", schema::Splash, "impact_damage: 2 aoe_damage: 3", 4},
             Case{"damage over time", schema::Poison,
                  "debuff { debuff_type: DebuffTypeDamageOverTime damage_over_time { dot_damage_per_tick: 2 "
                  "dot_ticks: 5 } }",
                  7.3},
             Case{"slow for half the time", schema::Freeze,
                  "impact_damage: 3 debuff { debuff_type: DebuffTypeSlow slow { slow_percentage: 0.5 "
                  "slow_duration: 0.5 } }",
                  4},
             Case{"air", schema::AntiAir, "impact_damage: 3", 0.5},
         }) {
        SCOPED_TRACE(c.name);
        // A new game for each case keeps the projectile of one out of the next.
        SampleGame game;
        game.content->Add(SampleContent::Projectile, "e_projectile",
                          std::string("projectile { ") + c.projectile + " }");
        schema::TowerComponent tower;
        tower.set_tower_class(c.towerClass);
        tower.set_rate_of_fire(1);
        tower.set_projectile_etid(SampleContent::Projectile);
        ExpectClose(Progression::CalcTowerDps(*game.player, tower, 1), c.dps);
    }
}

TEST(Progression, PaysOfflineHours) {
    SampleGame game;
    ExpectClose(Progression::CalcOfflineCoins(*game.player, 2, 6, 1, 0), 293);
    // The last argument raises the pay by half at 1 and doubles it at 5. Half coins are dropped:
    // 293 x 1.5 = 439.5 gives 439.
    ExpectClose(Progression::CalcOfflineCoins(*game.player, 2, 6, 1, 1), 439);
    ExpectClose(Progression::CalcOfflineCoins(*game.player, 2, 6, 1, 5), 586);
    EXPECT_EQ(Progression::CalcOfflineCoins(*game.player, 0, 6, 1, 0), BigDouble(0));
}

TEST(Progression, ScalesPowerUps) {
    schema::PowerUpScaling linear;
    linear.set_lin_total_inc(8);
    linear.set_lin_max_level(5);
    EXPECT_EQ(Progression::CalcPowerUpStat(linear, 10, 50, 1), BigDouble(10));
    // The increase of 8 is spread over the four steps from level 1 to level 5, so each adds 2 and
    // the last level reaches 10 + 8 = 18. The 50 plays no part in linear scaling.
    EXPECT_EQ(Progression::CalcPowerUpStat(linear, 10, 50, 5), BigDouble(18));
    // A last level of 1 leaves zero steps to divide by, so the base value has to come back
    // unchanged.
    linear.set_lin_max_level(1);
    EXPECT_EQ(Progression::CalcPowerUpStat(linear, 10, 50, 3), BigDouble(10))
        << "no step to spread the increase over";

    schema::PowerUpScaling exponential;
    exponential.set_scaling_type(schema::PowerUpScaling::Exponential);
    exponential.set_exp_exp_growth_param(1);
    exponential.set_exp_lin_growth_param(0.5);
    exponential.set_exp_upgrade_growth_param(2);
    EXPECT_EQ(Progression::CalcPowerUpStat(exponential, 10, 1, 1), BigDouble(10));
    // Going from 1 to 3 is two steps: 2^2 = 4 from the exponential growth and 1 + 0.5 x 2 = 2 from
    // the linear one. One upgrade gives 1 + 2 = 3, so 10 becomes 240.
    EXPECT_EQ(Progression::CalcPowerUpStat(exponential, 10, 3, 2), BigDouble(10 * 4 * 2 * 3));
}

TEST(Progression, ChoosesTheCostCurveOfTheLevel) {
    schema::UpgradeCostComponent cost;
    const auto add = [&](std::int32_t minLevel, float cardModifier, std::int32_t cardsPerLevel,
                         float currencyFactor) {
        schema::UpgradeCostCurve& curve = *cost.add_upgrade_cost_curves();
        curve.set_curve_min_level(minLevel);
        curve.set_card_cost_modifier(cardModifier);
        curve.set_card_cost_inc(cardsPerLevel);
        curve.set_min_card_cost(3);
        curve.set_base_upgrade_currency_cost(5);
        curve.set_upgrade_currency_inc(2);
        curve.set_upgrade_currency_modifier(currencyFactor);
    };
    // Without a curve there is no price, and the result is 0.
    EXPECT_EQ(Progression::CalcCardCost(cost, 1), 0);
    // The later curve is added first, so the choice has to go by the curves' least levels and not
    // by their order in the list.
    add(10, 0, 2'000'000'000, 1);
    add(5, 0.5, 1, 0.5);

    struct Case {
        const char* name;
        std::int32_t level, cards, currency;
    };
    // Levels 1, 5 and 9 use the curve from 5, as a level before both takes the earliest. At level
    // 1 the cards round to 2 and are raised to the least of 3. The currency at level 5 is (5 + 2 x
    // 3) x 0.5 = 5.5, rounded to 6. At level 10 the other curve gives 5 + 2 x 8 = 21, and its
    // cards stop at the largest 32-bit number.
    for (const Case& c : {
             Case{"before every curve", 1, 3, 2},  // 1.5 and 2.5 round to the even neighbour
             Case{"first level of a curve", 5, 6, 6},
             Case{"last level of a curve", 9, 10, 10},
             Case{"more than fits", 10, 2'147'483'647, 21},
         }) {
        SCOPED_TRACE(c.name);
        EXPECT_EQ(Progression::CalcCardCost(cost, c.level), c.cards);
        EXPECT_EQ(Progression::CalcUpgradeCurrencyCost(cost, c.level), c.currency);
    }
}
