/*
 * Uses power-ups as a player does: toggle one, aim with a finger, let go. PowerUpGame writes the
 * power-up and its zone into the content before the battle starts, and keeps enemies still and
 * waves away, so that distances and times can be worked out by hand. The first tests follow the
 * touch through pauses, dialogs and the buttons; the later ones follow what a volley or a zone
 * does over time.
 */
#include <gtest/gtest.h>

#include "content/templates/known_ets.h"
#include "schema/player/player.pb.h"
#include "simulation/battle_game.h"

namespace Zedoza::Game {

constexpr std::int32_t Zone = 61000;
constexpr Vector2 Target{0, 900};  // on the path, 400 from its start

// A battle without waves, with a power-up of the given kind.
struct PowerUpGame : BattleGame {
    // Both arguments are fields in protobuf's text format, put inside the braces of the component.
    // The content must be complete before Start.
    explicit PowerUpGame(const std::string& powerUp, const std::string& zone = "") {
        content->Add(SampleContent::PowerUp, "e_power_up", "power_up { cooldown: 30 " + powerUp + " }");
        content->Add(Zone, "e_zone", "path_effect { effect_radius: 150 " + zone + " }");
        // Enemies stay at the distance where a test puts them.
        content->Components(SampleContent::Enemy).mutable_enemy()->set_speed(0);
        Start();
        loop.SendEvent(GameEvents::SetSpawnDisabled{true});
    }
    void Use(Vector2 target = Target) {
        loop.SendEvent(GameEvents::TogglePowerUp{SampleContent::PowerUp});
        // The power-up has to be active before the finger comes down.
        Step();
        Tap(target);
    }
};

// The number in the text must be that of Zone, under which PowerUpGame adds the effect.
static const std::string PathEffect =
    "power_up_type: PowerUpTypePathEffect path_effect { path_effect_etid: 61000 }";

TEST(PowerUps, StrikeWhereTheFingerLeavesTheBoard) {
    PowerUpGame game("projectile_select { projectile_etid: 60030 }");
    game.content->Add(SampleContent::Projectile, "e_projectile",
                      "projectile { projectile_speed: 5000 is_aoe: true aoe_radius: 100 aoe_damage: 4 }");
    // At 400 along the path the enemy stands exactly on Target.
    const auto enemy = game.AddEnemy(SampleContent::Enemy, 400);
    game.loop.SendEvent(GameEvents::TogglePowerUp{SampleContent::PowerUp});
    game.Step();
    game.loop.Touches().Press(1, {-400, 0});
    game.Step();
    ASSERT_TRUE(game.State().activeReticleInfo);
    // The touch is lost, not released: the reticle goes, but the power-up stays ready for another
    // try.
    game.loop.Touches().LoseDown();
    game.Step();
    EXPECT_FALSE(game.State().activeReticleInfo);
    ASSERT_TRUE(game.State().activePowerUp) << "a dialog that opens fires nothing";

    const int pause = game.loop.PauseGamePlay();
    // Pressed and moved while the battle stands still. After the pause the reticle must appear at
    // the later point, 100, and not at 0 where the finger came down.
    game.loop.Touches().Press(1, {-400, 0});
    game.Step();
    game.loop.Touches().Move(1, {-400, 100});
    game.loop.ResumeGamePlay(pause);
    game.Step();
    ASSERT_TRUE(game.State().activeReticleInfo);
    EXPECT_EQ(game.State().activeReticleInfo->position.y, 100) << "where the finger is by now";
    game.loop.Touches().Move(1, Target);
    game.Step();
    EXPECT_EQ(game.State().activeReticleInfo->position.y, Target.y);
    game.loop.Touches().Release(1);
    game.Run(1);
    // Only the area damage of 4 is authored, so this also shows that the enemy was struck once.
    EXPECT_EQ(enemy->damage, 4);
    EXPECT_FALSE(game.State().activePowerUp);
    EXPECT_FALSE(game.State().activeReticleInfo);
}

TEST(PowerUps, AreTakenBackOverTheirButtons) {
    PowerUpGame game("projectile_select { projectile_etid: 60030 }");
    game.view.isOverPowerupButtons = true;
    game.Use();
    EXPECT_FALSE(game.State().activePowerUp);
    // No projectile was ever made; the power-up went without being fired.
    EXPECT_EQ(game.State().nextProjectileId, 0);
}

// The finger that aims comes down on a tower. Neither the end of the power-up nor a pause may turn
// that touch into a drag of the tower.
TEST(PowerUps, LeaveNoTowerToTheFingerThatAimed) {
    struct Case {
        const char* name;
        bool isPressedInPause = false, isLiftedInPause = false;
    };
    for (const Case& c :
         {Case{"in the fight"}, Case{"pressed in a pause", true}, Case{"lifted in a pause", false, true}}) {
        SCOPED_TRACE(c.name);
        PowerUpGame game("projectile_select { projectile_etid: 60030 }");
        game.AddTower(KnownETs::FirstTowerEtid, 1, -1, 0);
        game.Run(0.6f);
        const Vector2 tower = game.State().activeTowerInfos.front()->boardPosition;
        game.loop.SendEvent(GameEvents::TogglePowerUp{SampleContent::PowerUp});
        game.Step();

        // Without a pause the number is 0, as PauseGamePlay gives when there is no battle, and
        // resuming it below changes nothing.
        int pause = c.isPressedInPause ? game.loop.PauseGamePlay() : 0;
        game.loop.Touches().Press(1, tower);
        game.Step();
        if (c.isLiftedInPause) {
            // The finger moves and lifts while no step can follow it, so the battle learns of both
            // only after the pause.
            pause = game.loop.PauseGamePlay();
            game.loop.Touches().Move(1, tower + Vector2{50, 0});
            game.loop.Touches().Release(1);
            game.Step();
        }
        game.loop.ResumeGamePlay(pause);
        game.loop.SendEvent(GameEvents::CancelPowerUp{});  // as after every wave
        // Small moves after the cancel, the first of them by nothing, give a leftover touch the
        // chance to pick up the tower.
        for (const float way : {0.0f, 1.0f, 2.0f}) {
            game.loop.Touches().Move(1, tower + Vector2{way, 0});
            game.Step();
            EXPECT_FALSE(game.State().curDraggingTower);
        }
    }
}

TEST(PowerUps, AVolleyStrikesEachEnemyOnceAndThenThePath) {
    PowerUpGame game(
        "power_up_type: PowerUpTypeProjectileRandomPath projectile_random_path { projectile_etid: 60030 "
        "count: 5 time_between: 0.2 target_enemies: true }");
    const auto enemies = {game.AddEnemy(SampleContent::Enemy, 500),
                          game.AddEnemy(SampleContent::Enemy, 1000)};
    game.Use();
    const auto& projectiles = game.State().activeProjectileInfos;
    // All five exist at once, and only their strikes are spread over time. Two aim at the enemies,
    // which leaves three for the path.
    ASSERT_EQ(projectiles.size(), 5u);
    for (const auto& enemy : enemies)
        EXPECT_EQ(std::ranges::count_if(projectiles,
                                        [&](const auto& projectile) {
                                            return AreSame(projectile->target.Position(), enemy->position);
                                        }),
                  1);
    // After half a second three have struck, which leaves two of the five.
    game.Run(0.5f);
    EXPECT_EQ(projectiles.size(), 2u);  // one strikes every 0.2 s
}

TEST(Zones, StrengthenTheTowersInsideForTheirTime) {
    PowerUpGame game(
        PathEffect,
        "path_effect_type: PathEffectTypeTowerBuff effect_duration: 2 tower_buff { damage_mult: 1 }");
    game.AddTower(KnownETs::FirstTowerEtid, 1, -1, 1);  // at (0, 700)
    game.AddTower(KnownETs::FirstTowerEtid, 1, 0);
    // 100 from the tower at (0, 700) and so within the radius of 150; the other tower is on the
    // merge board.
    game.Use({0, 800});
    game.Run(1);
    const auto& towers = game.State().activeTowerInfos;
    EXPECT_EQ(towers[0]->buffEffects.size(), 1u);
    EXPECT_TRUE(towers[1]->buffEffects.empty());
    game.Drag({0, 700}, {{5, 700}, {0, -400}});  // carried away, it comes back
    game.Run(0.1f);
    // Coming back mustn't add a second buff, nor may the first be lost.
    EXPECT_EQ(towers[0]->buffEffects.size(), 1u);
    // More than 2.1 seconds have passed since the zone appeared, and it lasts 2.
    game.Run(1);
    EXPECT_TRUE(towers[0]->buffEffects.empty());
}

TEST(Zones, SlowTheEnemiesInsideForAsLongAsTheyStay) {
    PowerUpGame game(
        PathEffect,
        "effect_duration: 3 enemy_debuff { time_between_applies: 0.5 debuff { debuff_type: DebuffTypeSlow "
        "slow { slow_percentage: 0.5 slow_duration: 1 } } }");
    // Target is at 400, so the second enemy is 400 away from a zone with a radius of 150.
    const auto inside = game.AddEnemy(SampleContent::Enemy, 400),
               outside = game.AddEnemy(SampleContent::Enemy, 800);
    game.Use();
    // Looks after 0.8, 1.6 and 2.4 seconds, all within the zone's 3. Each slow lasts 1 second and
    // is applied again after 0.5, so it has to be renewed rather than pile up.
    for (int i = 0; i < 3; ++i) {
        game.Run(0.8f);
        EXPECT_EQ(inside->activeDebuffs.size(), 1u);
        EXPECT_TRUE(outside->activeDebuffs.empty());
    }
    // The last slow comes by second 3 and ends by second 4; this run goes on to about 4.4.
    game.Run(2);
    EXPECT_TRUE(inside->activeDebuffs.empty());
}

TEST(Zones, WarpEnemiesBackToTheStartOnceAndInTurn) {
    PowerUpGame game(PathEffect,
                     "path_effect_type: PathEffectTypeTimeWarp effect_duration: 1 time_warp { "
                     "time_between_enemies: 0.5 }");
    const auto first = game.AddEnemy(SampleContent::Enemy, 400),
               second = game.AddEnemy(SampleContent::Enemy, 420);
    // Gives the enemy a wound that the warp must not heal.
    first->ApplyDamage(3, {});
    game.Use();
    game.Use();  // two warps over the same enemies
    const float distance = first->pathDistanceMoved;
    // The warp isn't immediate: half a second in, the first enemy is still where it was.
    game.Run(0.5f);
    EXPECT_EQ(first->pathDistanceMoved, distance);

    game.Run(1);
    // Each enemy is queued once, although both zones lay over it.
    EXPECT_EQ(game.State().spawnQueueEnemyInfos.size(), 2u);
    EXPECT_TRUE(game.State().activeEnemyInfos.empty());
    EXPECT_EQ(first->pathDistanceMoved, 0);
    EXPECT_EQ(first->damage, 3);
    EXPECT_TRUE(first->isSpawning);

    // Those who wait are on the board, which must see them go with the wave.
    game.loop.SendEvent(GameEvents::ResetWave{});
    int removed = 0;
    game.view.onUpdate = [&](const GameLoopState& state) {
        for (const auto& enemy : state.activeEnemyInfos) removed += enemy->HasFlag(EnemyInfo::Remove);
    };
    game.Run(0.1f);
    // One update for each of the two enemies, so neither is missed or shown as removed twice.
    EXPECT_EQ(removed, 2);
}

}
