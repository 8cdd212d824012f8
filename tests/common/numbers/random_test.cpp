/*
 * Pins the first outputs of the generators and the way a shuffle uses them. A seed must lead to
 * the same numbers and the same order each time, so an added or dropped draw would change the
 * results.
 */
#include <algorithm>
#include <gtest/gtest.h>
#include <vector>

#include "common/numbers/shuffle.h"
#include "common/numbers/xoro128.h"
#include "common/numbers/xorshift.h"

using namespace Zedoza;

TEST(Xorshift, GoesOnFromItsLastAnswer) {
    EXPECT_EQ(Xorshift().Generate(), 723471715u);

    Xorshift dice(1);
    EXPECT_EQ(dice.Generate(), 270369u);
    EXPECT_EQ(dice.Generate(), 67634689u);
    // A zero state would yield zeros for ever. The refused call must leave the generator as it
    // was, which the last line confirms.
    EXPECT_THROW(dice.Init(0), std::invalid_argument);
    // The last answer is the whole state, so used as a seed it continues the sequence.
    EXPECT_EQ(Xorshift(67634689).Generate(), 2647435461u);
    EXPECT_EQ(dice.Generate(), 2647435461u);
}

TEST(Xoro128, FollowsThePublishedSequence) {
    EXPECT_EQ(SplitMix64(0).Generate64(), 0xE220A8397B1DCDAF);

    Xoro128 dice(42);
    EXPECT_EQ(dice.Generate64(), 0xE6C71559E2525F98);
    EXPECT_EQ(dice.Generate(), 0x3D0CFB7Au);
    dice.Jump();
    EXPECT_EQ(dice.Generate64(), 0xB6EDE3BAD1401B7A);
    EXPECT_THROW(Xoro128(0, 0), std::invalid_argument);
}

TEST(Shuffle, DrawsOncePerSwap) {
    std::vector<int> cards{1, 2, 3, 4};
    std::vector<int> counts;
    // Drawing 0 each time swaps the last open place with the first: 4 2 3 1, then 3 2 4 1, then 2
    // 3 4 1.
    ShuffleWith(cards, [&](int count) { return counts.push_back(count), 0; });
    EXPECT_EQ(counts, (std::vector{4, 3, 2}));
    EXPECT_EQ(cards, (std::vector{2, 3, 4, 1}));
}

TEST(Shuffle, OneSeedGivesOneOrderOfAllElements) {
    std::vector<int> sorted(50);
    std::ranges::generate(sorted, [i = 0]() mutable { return i++; });
    auto first = sorted, second = sorted, other = sorted;
    ShuffleSeeded(first, 7);
    ShuffleSeeded(second, 7);
    ShuffleSeeded(other, 8);
    EXPECT_EQ(first, second);
    EXPECT_NE(first, other);
    // Sorting back to the start shows that nothing was lost or doubled.
    std::ranges::sort(first);
    EXPECT_EQ(first, sorted);
}
