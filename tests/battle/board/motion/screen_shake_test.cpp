/*
 * Steps a shake through two groups of jerks and checks the offset at and between them.
 */
#include "battle/board/motion/screen_shake.h"

#include <gtest/gtest.h>

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(ScreenShake, JerksLessAndLessInEachGroupAndReturns) {
    ScreenShake shake;
    EXPECT_TRUE(AreSame(shake.Advance(1), {}));

    shake.Start({.count = 3,
                 .minDist = 12,
                 .maxDist = 12,
                 .delay = 0.5f,
                 .toMiddleTime = 0.25f,
                 .groups = 2,
                 .groupDelay = 1,
                 .startDelay = 0.5f});
    EXPECT_TRUE(AreSame(shake.Advance(0.25f), {}));
    shake.Advance(0.25f);
    // Jerks come 0.5 s apart and shrink by thirds: 12, 8, 4. The next two zeros are the 1 s
    // between groups, the last one the end.
    for (const float distance : {12, 8, 4, 0, 0, 12, 8, 4, 0}) {
        EXPECT_NEAR(shake.Advance(0).x, distance, 0.001);
        EXPECT_TRUE(AreSame(shake.Advance(0.25f), {})) << "back in the middle before the next one";
        shake.Advance(0.25f);
    }
}
