/*
 * Checks the health bar's fill and the trail that follows it after a delay.
 */
#include "battle/board/swarm/health_bar.h"

#include <gtest/gtest.h>

using namespace Zedoza::Game;

TEST(HealthBar, FallsAtOnceWhileItsTrailWaitsAndFollows) {
    HealthBar bar;
    bar.SetHealth(0.6f);
    bar.Advance(HealthBar::HitDelay / 2);
    EXPECT_FLOAT_EQ(bar.Fill(), 0.6f);
    EXPECT_FLOAT_EQ(bar.Trail(), 1);

    bar.SetHealth(0.5f);  // the wait goes on
    bar.Advance(HealthBar::HitDelay / 2);
    // Half the time covers 1 - 0.5 cubed = 0.875 of the way from 1 to 0.5, which puts the trail at
    // 0.5625.
    bar.Advance(HealthBar::HitDecreaseSpeed / 2);
    EXPECT_FLOAT_EQ(bar.Trail(), 1 - 0.5f * 0.875f) << "fast at first";

    const float shrunk = bar.Trail();
    bar.SetHealth(0);
    EXPECT_FLOAT_EQ(bar.Trail(), shrunk) << "a hit starts the shrinking over from where the trail is";
    bar.Advance(HealthBar::HitDecreaseSpeed);
    EXPECT_FLOAT_EQ(bar.Trail(), 0);
}
