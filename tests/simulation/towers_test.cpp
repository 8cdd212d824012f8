/*
 * Puts towers beside a path, adds enemies at chosen distances and checks aiming, the rate of fire
 * and what projectiles do on arrival. TowerGame sets up the tower and its projectile and stops the
 * waves, so the enemies a test adds are the only ones. Shots are counted by nextProjectileId,
 * which goes up with each projectile made, so those that have already landed count as well.
 */
#include <gtest/gtest.h>

#include "content/templates/known_ets.h"
#include "schema/player/player.pb.h"
#include "simulation/battle_game.h"

namespace Zedoza::Game {

// One tower at (-200, 700) beside a path that begins at (-400, 900) and runs to the right; its range is 300.
struct TowerGame : BattleGame {
    // The text becomes the body of the projectile component and replaces the default completely,
    // damage and speed included.
    explicit TowerGame(const std::string& projectile =
                           "damage_type: DamageTypeNormal impact_damage: 2 projectile_speed: 2000") {
        content->Add(SampleContent::Projectile, "e_projectile", "projectile { " + projectile + " }");
        AddTower(KnownETs::FirstTowerEtid, 1, -1, 0);
        Start();
        loop.SendEvent(GameEvents::SetSpawnDisabled{true});
    }
    const TowerInfo& TheTower() const { return *State().activeTowerInfos.front(); }
};

TEST(Towers, AimAtWhoIsFurthestAlongThePath) {
    struct Case {
        const char* name;
        std::vector<float> enemies;  // how far along the path
        int target;                  // -1: nobody
    };
    // The path runs 200 above the tower, so a range of 300 reaches about 223 to either side, up to
    // some 423 along the path. An enemy at 600 is 447 away. One at 90 is only 228 away, yet it
    // must be left alone so close to the start.
    for (const Case& c : {Case{"the furthest", {150, 250, 200}, 1},
                          Case{"of equals the first", {200, 200}, 0}, Case{"out of range", {200, 600}, 0},
                          Case{"too close to the start", {90}, -1}, Case{"nobody", {}, -1}}) {
        SCOPED_TRACE(c.name);
        TowerGame game;
        std::vector<std::shared_ptr<EnemyInfo>> enemies;
        for (const float distance : c.enemies)
            enemies.push_back(game.AddEnemy(SampleContent::Enemy, distance));
        // A step of no time picks the targets before anybody has moved.
        game.Step(0);
        EXPECT_EQ(game.TheTower().target, c.target == -1 ? nullptr : enemies[c.target]);
    }
}

TEST(Towers, OnTheMergeBoardOrSwitchedOffHoldTheirFire) {
    TowerGame game;
    game.AddEnemy(SampleContent::Enemy, 200);
    game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    game.Step();
    // Two towers but one projectile: the one on the merge board neither shoots nor aims.
    EXPECT_EQ(game.State().nextProjectileId, 1);
    EXPECT_FALSE(game.State().activeTowerInfos.back()->target);

    game.loop.SendEvent(GameEvents::SetFiringDisabled{true});
    // Two whole seconds bring no further shot, and the target is dropped as well.
    game.Step(2);
    EXPECT_EQ(game.State().nextProjectileId, 1);
    EXPECT_FALSE(game.TheTower().target);
}

TEST(Towers, FireAsOftenAsTheirPeriodAsks) {
    // Shots expected in a quarter of a second: 0.25 / 0.1 makes 2 or 3. Periods of zero and below
    // must still end in a finite number, about one shot in each hundredth of a second.
    for (const auto& [period, shots] : {std::pair{0.1f, 3}, {0.25f, 1}, {0.0f, 26}, {-1.0f, 26}}) {
        SCOPED_TRACE(period);
        TowerGame game;
        game.content->Components(KnownETs::FirstTowerEtid).mutable_tower()->set_rate_of_fire(period);
        // Enough health to outlive all the shots, or the firing would stop early.
        game.AddEnemy(SampleContent::Enemy, 200)->health = 1e9;
        game.Step(0.25f);  // shoots at once
        const std::int32_t before = game.State().nextProjectileId;
        game.Step(0.25f);
        // One more or less is allowed, as time left over from the first step may carry into the
        // second.
        EXPECT_NEAR(game.State().nextProjectileId - before, shots, 1);
    }
}

TEST(Projectiles, StrikeAsTheyAreMade) {
    struct Case {
        const char* name;
        std::string projectile;
        int target, neighbour;  // damage after a second
    };
    const std::string area = "is_aoe: true aoe_radius: 80 aoe_damage: 3";
    for (const Case& c :
         {Case{"direct", "impact_damage: 2 projectile_speed: 2000", 2, 0},
          Case{
              "turning",
              "impact_damage: 2 projectile_speed: 1000 projectile_behaviour: Missle missle_rotation_speed: 9",
              2, 0},
          Case{"falling",
               "impact_damage: 2 projectile_speed: 5000 projectile_behaviour: Motor motor_impact_radius: 80",
               2, 2},
          Case{"with an area", "impact_damage: 2 projectile_speed: 2000 " + area, 5, 3},
          Case{"late", "impact_damage: 2 projectile_speed: 2000 impact_delay: 2", 0, 0},
          Case{"slow", "impact_damage: 2 projectile_speed: 10", 0, 0}}) {
        SCOPED_TRACE(c.name);
        TowerGame game(c.projectile);
        // One shot in five seconds, so the damage after one second is that of a single projectile.
        game.content->Components(KnownETs::FirstTowerEtid).mutable_tower()->set_rate_of_fire(5);
        game.content->Components(SampleContent::Enemy).mutable_enemy()->set_speed(1);
        // The tower aims at this one, as it is further along. The neighbour is 50 behind it,
        // within both radii of 80. With an area the target takes 2 + 3 = 5 and the neighbour 3.
        const auto target = game.AddEnemy(SampleContent::Enemy, 250);
        const auto neighbour = game.AddEnemy(SampleContent::Enemy, 200);
        game.Run(1);
        EXPECT_EQ(target->damage, c.target);
        EXPECT_EQ(neighbour->damage, c.neighbour);
    }
}

TEST(Projectiles, ThatTurnHitHoweverLongTheStep) {
    // At the longest step, 8/60 of a second, the projectile flies 133 units at once and could jump
    // past its target or circle it.
    for (const float step : {1 / 30.0f, 4 / 60.0f, 8 / 60.0f}) {
        SCOPED_TRACE(step);
        TowerGame game(
            "impact_damage: 2 projectile_speed: 1000 projectile_behaviour: Missle missle_rotation_speed: 9");
        game.content->Components(KnownETs::FirstTowerEtid).mutable_tower()->set_rate_of_fire(5);
        game.content->Components(SampleContent::Enemy).mutable_enemy()->set_speed(1);
        const auto target = game.AddEnemy(SampleContent::Enemy, 300);
        // The target is about 224 away, less than a quarter of a second of flight, so 0.6 seconds
        // are ample for one hit.
        game.Run(0.6f, step);
        EXPECT_EQ(target->damage, 2);
    }
}

TEST(Projectiles, LandWhenAStepHasEndedAHairShortOfTheirPoint) {
    TowerGame game("impact_damage: 2 projectile_speed: 100 projectile_behaviour: Motor");
    game.AddEnemy(SampleContent::Enemy, 200);
    game.Step();
    // A new shot would keep the list from being empty at the end.
    game.loop.SendEvent(GameEvents::SetFiringDisabled{true});
    ProjectileInfo& shot = *game.State().activeProjectileInfos.at(0);
    shot.target.point = {0, 0};
    // Puts the projectile 0.000004 from its point, a distance that rounding can leave behind. It
    // still has to land instead of staying in the air.
    shot.position = {4e-6f, 0};
    game.Run(0.1f);
    EXPECT_TRUE(game.State().activeProjectileInfos.empty());
}

TEST(Projectiles, VanishWithTheirTarget) {
    // At 100 a second the shot needs about two seconds for the 206 units to the enemy, so it is
    // still on its way when the enemy is hit by other means.
    TowerGame game("impact_damage: 2 projectile_speed: 100");
    const auto enemy = game.AddEnemy(SampleContent::Enemy, 250);
    game.Step();
    ASSERT_EQ(game.State().activeProjectileInfos.size(), 1u);
    enemy->ApplyDamage(10, {});
    game.Run(0.05f);
    EXPECT_TRUE(game.State().activeProjectileInfos.empty());
}

TEST(Projectiles, BringDebuffsThatStackByTowerOnlyWhereAuthored) {
    for (const bool stacks : {false, true}) {
        TowerGame game(
            std::string(
                "projectile_speed: 5000 debuff { debuff_type: DebuffTypeSlow slow { slow_percentage: 0.9 "
                "slow_duration: 9 } debuff_stacks: ") +
            (stacks ? "true }" : "false }"));
        // The second tower stands at (0, 700). An enemy at 300 along the path is about 224 from
        // both, so both hit it.
        game.AddTower(KnownETs::FirstTowerEtid, 1, -1, 1);
        const auto enemy = game.AddEnemy(SampleContent::Enemy, 300);
        game.Run(0.5f);
        // Each slow lasts 9 seconds, so none has run out. Stacking keeps one for each tower;
        // otherwise the two share one.
        EXPECT_EQ(enemy->activeDebuffs.size(), stacks ? 2u : 1u);
    }
}

}
