/*
 * Checks how enemies move, suffer, cast, die and escape. QuietGame starts a battle with spawning
 * disabled, so only the test's own enemies and those they summon are on the path. Tests set up
 * enemies through AddEnemy, apply damage or debuffs directly and step the battle, often in whole
 * seconds so that distances and ticks come out as round numbers. The shared enemy pointers let
 * them look at an enemy even after the battle has dropped it.
 */
#include <gtest/gtest.h>

#include "schema/content/damage.pb.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/battle_game.h"

namespace Zedoza::Game {

// A battle without waves: only the enemies that the test adds.
struct QuietGame : BattleGame {
    QuietGame() {
        Start();
        loop.SendEvent(GameEvents::SetSpawnDisabled{true});
    }
};

static const schema::Debuff definition;

// The percentage is the share of speed that remains, not the share taken: 0.7 lets an enemy of
// speed 100 move 70 in a second.
static EnemyDebuff Slow(std::string source, float percentage, float duration) {
    return {std::move(source), SlowDebuff{.slowPercentage = percentage, .slowDuration = duration}};
}

TEST(Enemies, EscapeAfterTheSameTimeAtAnyFrameRate) {
    for (const float step : {0.01f, 0.04f, 0.5f}) {
        SCOPED_TRACE(step);
        QuietGame game;
        const auto enemy = game.AddEnemy(SampleContent::Enemy, 1000);  // of 2000, at 100 a second
        // The remaining 1000 take 10 s. The checks at about 9.5 s and 10.5 s leave room on both
        // sides, so even steps of 0.5 s land clearly before and after the end.
        game.Run(9.5f, step);
        EXPECT_FALSE(enemy->HasFlag(EnemyInfo::Escaped));
        game.Run(1, step);
        EXPECT_TRUE(enemy->HasFlag(EnemyInfo::Escaped));
        EXPECT_EQ(game.State().numEnemiesEscaped, 1);
    }
}

TEST(Enemies, AreSlowedBySourcesTogetherButNeverBackwards) {
    struct Case {
        const char* name;
        std::vector<EnemyDebuff> debuffs;
        float distance;  // in one second, at 100 a second
    };
    // Slows add up by what they take away: two sources at 0.7 take 30 each and leave 40, not the
    // 49 that multiplying would give. The same source counts once. Taking 80 and 90 together would
    // give -70, but speed stops at 0.
    for (const Case& c : {Case{"free", {}, 100}, Case{"one", {Slow("a", 0.7f, 9)}, 70},
                          Case{"the same source again", {Slow("a", 0.7f, 9), Slow("a", 0.7f, 9)}, 70},
                          Case{"two sources", {Slow("a", 0.7f, 9), Slow("b", 0.7f, 9)}, 40},
                          Case{"more than all", {Slow("a", 0.2f, 9), Slow("b", 0.1f, 9)}, 0},
                          Case{"for half a second", {Slow("a", 0, 0.5f)}, 50}}) {
        SCOPED_TRACE(c.name);
        QuietGame game;
        const auto enemy = game.AddEnemy(SampleContent::Enemy, 100);
        for (const EnemyDebuff& debuff : c.debuffs) enemy->ApplyDebuff(debuff, definition);
        game.Run(1, 0.01f);
        // At 0.01 s a step the enemy covers 1, so the tolerance allows for a debuff that ends one
        // step early or late.
        EXPECT_NEAR(enemy->pathDistanceMoved - 100, c.distance, 1.5f);
    }
}

TEST(Enemies, TakeEachTickOfAPoisonAndCountAnewWhenItIsRenewed) {
    QuietGame game;
    const auto enemy = game.AddEnemy(SampleContent::Enemy, 0);
    enemy->health = 100;
    const EnemyDebuff poison{"tower", DamageOverTimeDebuff{.damagePerTick = 5,
                                                           .damageType = schema::DamageTypePoison,
                                                           .dotTicks = 3,
                                                           .timeBetweenTicks = 1}};
    enemy->ApplyDebuff(poison, definition);
    for (const int damage : {5, 10}) {
        game.Step(1);
        EXPECT_EQ(enemy->damage, damage);
    }
    // Renewing after two of three ticks starts the count again instead of adding to it. Three more
    // ticks bring the damage from 10 to 25; keeping the unused tick as well would give 30. The
    // fourth step adds nothing, as the poison is over.
    enemy->ApplyDebuff(poison, definition);
    for (const int damage : {15, 20, 25, 25}) {
        game.Step(1);
        EXPECT_EQ(enemy->damage, damage);
    }
    EXPECT_TRUE(enemy->activeDebuffs.empty());
}

TEST(Enemies, IgnoreAShareOfTheDamageTheyResist) {
    EnemyInfo enemy;
    enemy.health = 100;
    enemy.resistance = schema::DamageTypePoison;
    // A quarter of the 40 poison damage is ignored, leaving 30, while the 20 of another type count
    // in full. Damage stays between 0 and health: healing 80 from 50 stops at 0, and a hit of 1000
    // stops at 100.
    enemy.resistancePercentage = 0.25f;
    enemy.ApplyDamage(40, schema::DamageTypePoison);
    EXPECT_EQ(enemy.damage, 30);
    enemy.ApplyDamage(20, schema::DamageTypeFreeze);
    EXPECT_EQ(enemy.damage, 50);
    enemy.ApplyHealing(80);
    EXPECT_EQ(enemy.damage, 0);
    enemy.ApplyDamage(1000, schema::DamageTypeFreeze);
    EXPECT_EQ(enemy.damage, 100);
}

TEST(Enemies, CastOnTheOthersAround) {
    struct Case {
        const char* spell;
        double damageLeft;  // of 5
        float distance;     // in two seconds, the second one after the spell
        std::size_t enemies;
    };
    // Healing gives back 0.25 of a health of 10, so 5 becomes 2.5. The speed buff acts only in the
    // second second: 100 + 125 = 225. Spawning adds a fourth enemy.
    for (const Case& c :
         {Case{"Heal", 2.5, 200, 3}, Case{"SpeedBuff", 5, 225, 3}, Case{"SpawnEnemy", 5, 200, 4}}) {
        SCOPED_TRACE(c.spell);
        QuietGame game;
        constexpr std::int32_t casterEtid = 61000;
        game.content->Add(
            casterEtid, "e_caster",
            std::string("enemy { health: 10 speed: 100 spell_range: 200 spell_cooldown: 5 "
                        "spell_percentage: 0.25 spell_buff_duration: 3 spell_etid: 61000 enemy_spell: ") +
                c.spell + " }");
        // All three walk at the same speed, so their distances hold: near is 150 from the caster,
        // within the spell range of 200, and far is 350 away.
        const auto near = game.AddEnemy(SampleContent::Enemy, 200);
        const auto far = game.AddEnemy(SampleContent::Enemy, 0);
        const auto caster = game.AddEnemy(casterEtid, 350);
        for (const auto& enemy : {near, far, caster}) enemy->ApplyDamage(5, schema::DamageTypeNormal);

        game.Step(1);
        game.Step(1);
        EXPECT_EQ(near->damage, c.damageLeft);
        EXPECT_FLOAT_EQ(near->pathDistanceMoved, 200 + c.distance);
        // One is out of range and the other is the caster itself, which its own spell passes over.
        for (const auto& enemy : {far, caster}) EXPECT_EQ(enemy->damage, 5);
        EXPECT_FLOAT_EQ(far->pathDistanceMoved, 200);
        EXPECT_EQ(game.State().activeEnemyInfos.size(), c.enemies);
    }
}

TEST(Enemies, ThatBringTheirOwnKindLetTheStepEnd) {
    QuietGame game;
    // The summoned enemy can summon too, and no cooldown is given. If newcomers also got their
    // turn in the step that brought them, that step would never end; one step must add exactly
    // one.
    game.content->Add(61000, "e_caster",
                      "enemy { health: 10 speed: 100 spell_etid: 61000 enemy_spell: SpawnEnemy }");
    game.AddEnemy(61000, 100);
    game.Step();
    EXPECT_EQ(game.State().activeEnemyInfos.size(), 2u);
}

TEST(Enemies, AreRevivedByOthersButNotByThemselves) {
    QuietGame game;
    constexpr std::int32_t reviverEtid = 61000;
    game.content->Add(
        reviverEtid, "e_reviver",
        "enemy { health: 10 speed: 100 enemy_spell: ReviveEnemy spell_range: 200 spell_percentage: 0.5 }");
    const auto reviver = game.AddEnemy(reviverEtid, 300);
    const auto enemy = game.AddEnemy(SampleContent::Enemy, 250);
    game.Step();
    // The damage equals the enemy's health, but the reviver 50 further on brings it back with
    // half, so 5 of the 10 remain as damage.
    enemy->ApplyDamage(10, schema::DamageTypeNormal);
    game.Step();
    EXPECT_EQ(enemy->damage, 5);

    // The reviver goes first and can't save itself. The same blow then kills the other enemy for
    // good, as nobody is left to revive it.
    reviver->ApplyDamage(10, schema::DamageTypeNormal);
    game.Step();
    EXPECT_TRUE(reviver->HasFlag(EnemyInfo::Dead));
    enemy->ApplyDamage(10, schema::DamageTypeNormal);
    game.Step();
    EXPECT_TRUE(enemy->HasFlag(EnemyInfo::Dead));
}

TEST(Enemies, DoNotKeepEachOtherAliveForEver) {
    QuietGame game;
    game.content->Add(
        61000, "e_reviver",
        "enemy { health: 10 speed: 0 enemy_spell: ReviveEnemy spell_range: 200 spell_percentage: 0.5 }");
    const std::shared_ptr<EnemyInfo> pair[] = {game.AddEnemy(61000, 300), game.AddEnemy(61000, 250)};
    game.Step();
    // Both get a fatal blow before the same step. If a dying reviver still counted, each would
    // bring back the other and the pair could never be killed.
    for (const auto& reviver : pair) reviver->ApplyDamage(10, schema::DamageTypeNormal);
    game.Step();
    for (const auto& reviver : pair) EXPECT_TRUE(reviver->HasFlag(EnemyInfo::Dead));
}

TEST(Enemies, ThatPoisonKillsAtTheEndOfThePathDoNotEscape) {
    QuietGame game;
    // One step of a second would carry it to 2090, past the end, while the poison kills it. Death
    // has to win, or a killed enemy would also count as escaped.
    const auto enemy = game.AddEnemy(SampleContent::Enemy, 1990);  // of 2000, at 100 a second
    enemy->ApplyDebuff({"tower", DamageOverTimeDebuff{.damagePerTick = 1000, .dotTicks = 1}}, definition);
    game.Step(1);
    game.Step(1);
    EXPECT_TRUE(enemy->HasFlag(EnemyInfo::Dead));
    EXPECT_EQ(game.State().numEnemiesEscaped, 0);
}

TEST(Enemies, PayTheirCoinsWhenTheyDie) {
    for (const bool isBoosted : {false, true}) {
        QuietGame game;
        if (isBoosted) game.player->ActivateBooster(schema::BoosterCoins);  // twice as much
        const BigDouble before = game.player->GetBigResourceValue(49774);
        const auto enemy = game.AddEnemy(SampleContent::Enemy, 250);
        enemy->coinReward = 7;
        enemy->ApplyDamage(10, schema::DamageTypeNormal);
        game.Run(0.1f);
        // Only the difference counts, so the coins that the player starts with don't matter.
        EXPECT_EQ(game.player->GetBigResourceValue(49774) - before, isBoosted ? 14 : 7);
    }
}

}
