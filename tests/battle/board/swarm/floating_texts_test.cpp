/*
 * Checks when an enemy's state becomes a floating text, when it joins an existing one and how long
 * a text lasts. Spawn reads the enemy's flags and amounts, and Advance moves time on. Tests change
 * the shared enemy between calls and count the texts, so leftovers have to be cleared or faded
 * first.
 */
#include "battle/board/swarm/floating_texts.h"

#include <gtest/gtest.h>

#include "schema/content/battle_config.pb.h"
#include "simulation/elements/enemy_info.h"

using namespace Zedoza;
using namespace Zedoza::Game;

struct FloatingTextsTest : testing::Test {
    EnemyInfo enemy;
    FloatingTexts texts;

    void Spawn() { texts.Spawn(enemy, schema::GeneralConfigComponent::default_instance()); }
};

TEST_F(FloatingTextsTest, TellWhatHappenedToAnEnemyInAStep) {
    enemy.appliedDamage = {{5, schema::DamageTypeNormal}, {7, schema::DamageTypePoison}};
    enemy.appliedHealing = 3;
    enemy.coinReward = 4;
    struct Case {
        const char* name;
        EnemyInfo::Flags flags;
        std::size_t texts;
    };
    // Damage, healing and coins are filled in throughout, so the flags alone decide which of them
    // show.
    for (const Case& c :
         {Case{"nothing new", 0, 0}, Case{"a text for each hit", EnemyInfo::Damaged, 2},
          Case{"healed", EnemyInfo::Healed, 1}, Case{"coins at its death", EnemyInfo::Dead, 1}}) {
        SCOPED_TRACE(c.name);
        texts.Clear();
        enemy.flags = c.flags;
        Spawn();
        EXPECT_EQ(texts.Count(), c.texts);
    }

    enemy.coinReward = 0;
    texts.Clear();
    // The enemy is still flagged Dead from the last case.
    Spawn();
    EXPECT_EQ(texts.Count(), 0) << "no coins, no text";

    enemy.flags = EnemyInfo::Damaged;
    enemy.appliedDamage = {{0.5, schema::DamageTypeFreeze}};
    Spawn();
    EXPECT_EQ(texts.Count(), 0) << "a 0 would look like a failure";
}

TEST_F(FloatingTextsTest, AddUpWhileTheyRise) {
    enemy.flags = EnemyInfo::Healed;
    enemy.appliedHealing = 3;
    for (int healers = 0; healers < 2; ++healers) Spawn();
    EXPECT_EQ(texts.Count(), 1) << "two healers";
    texts.Clear();
    enemy.flags = EnemyInfo::Damaged;
    enemy.appliedDamage = {{5, schema::DamageTypeNormal}};
    Spawn();
    texts.Advance(0.5f);
    Spawn();
    EXPECT_EQ(texts.Count(), 1) << "the same tower's next shot";
    enemy.id = 2;
    Spawn();
    EXPECT_EQ(texts.Count(), 2) << "another enemy";
    // The first text is now 1.1 s old, past its 1 s of rising, so new damage gets its own text.
    // Had the second shot restarted its time, it would be 0.6 s old and the count would stay 2.
    texts.Advance(0.6f);
    enemy.id = 0;
    Spawn();
    EXPECT_EQ(texts.Count(), 3) << "the first one fades";
}

TEST_F(FloatingTextsTest, RiseFasterInHyperModeButFadeAsSlowly) {
    enemy.appliedDamage = {{5, schema::DamageTypeNormal}};
    enemy.flags = EnemyInfo::Damaged;
    for (const float multiplier : {1.0f, 2.0f}) {
        SCOPED_TRACE(multiplier);
        texts.SetSpeed(multiplier);
        Spawn();
        // Speed 2 halves the rise to 0.5 s, while the fade keeps its full length. The count is
        // checked 0.01 s before and after its end.
        texts.Advance(1 / multiplier);
        texts.Advance(FloatingTexts::DamageTextFadeTime - 0.01f);
        EXPECT_EQ(texts.Count(), 1);
        texts.Advance(0.02f);
        EXPECT_EQ(texts.Count(), 0);
    }
}
