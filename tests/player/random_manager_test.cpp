/*
 * Checks that random rolls can be repeated from a save and stay within their bounds. RandomManager
 * works on the record it is given and keeps its progress there, so a copy of the record is enough
 * to go on with the same sequence.
 */
#include "player/random_manager.h"

#include <gtest/gtest.h>
#include <limits>

#include "schema/player/player.pb.h"

using namespace Zedoza::Game;

TEST(RandomManager, GoesOnWhereTheSaveStopped) {
    schema::Player record;
    record.set_global_rng_seed(1);
    RandomManager random(record);
    const auto roll = [](RandomManager& dice) { return dice.RollExclusive(0, 100); };
    EXPECT_EQ(roll(random), 18);
    EXPECT_EQ(roll(random), 18);
    EXPECT_EQ(roll(random), 48);

    // The copy is taken after three rolls. The new manager knows nothing but this record, so a
    // fourth value of 12 shows that the position was saved with it.
    schema::Player saved = record;
    RandomManager reloaded(saved);
    EXPECT_EQ(roll(reloaded), 12);
    reloaded.RollExclusive(RandomManager::LootTables, 0, 100);  // a stream of its own
    EXPECT_EQ(roll(reloaded), 35);
    EXPECT_EQ(roll(reloaded), 25);
}

TEST(RandomManager, StaysWithinItsRange) {
    schema::Player record;  // without a seed, as only a damaged save is
    RandomManager random(record);
    EXPECT_EQ(random.RollExclusive(5, 5), 5);
    // An empty or reversed range gives its lower bound instead of failing.
    EXPECT_EQ(random.RollExclusive(5, 2), 5);
    EXPECT_EQ(random.RollInclusive(5, 5), 5);
    constexpr auto most = std::numeric_limits<std::int32_t>::max();
    for (int i = 0; i < 1000; ++i) {
        const std::int32_t die = random.RollInclusive(1, 6);
        ASSERT_TRUE(die >= 1 && die <= 6) << die;
        // Adding one to the upper bound would overflow 32 bits here, so the inclusive roll must
        // not do that.
        ASSERT_GE(random.RollInclusive(most - 1, most), most - 1);
    }
}

TEST(RandomManager, ReadsASeedOfZeroAsTheDefault) {
    schema::Player unseeded, seeded;
    seeded.set_global_rng_seed(2'463'534'242);
    EXPECT_EQ(RandomManager(unseeded).RollExclusive(0, 1'000'000),
              RandomManager(seeded).RollExclusive(0, 1'000'000));
    // The default is also written back, so the next save holds a real seed.
    EXPECT_NE(unseeded.global_rng_seed(), 0u);
}
