/*
 * Plays frames on a hand-moved clock and reads the tracker's reports from the recorded log.
 */
#include "runtime/clock/fps_tracker.h"

#include <gtest/gtest.h>

#include "runtime/clock/stepped_clock.h"
#include "runtime/logging/log_recorder.h"

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(FPSTracker, ReportsEachMinutesAverageAndMinimum) {
    SteppedClock clock;
    LogRecorder log;
    FPSTracker tracker;
    const auto run = [&](double seconds, int framesPerSecond) {
        for (int frame = 0; frame < seconds * framesPerSecond; ++frame) {
            tracker.Update();
            clock.Advance(1.0 / framesPerSecond);
        }
    };

    run(59, 64);
    EXPECT_TRUE(log.lines.empty());
    run(2, 64);
    // These 30 seconds pass without a frame. OnResume has to keep them out, or the gap would pull
    // the second report's minimum below 32.
    clock.Advance(30);
    tracker.OnResume();
    run(10, 64);
    run(32, 32);

    ASSERT_EQ(log.lines.size(), 2u);
    EXPECT_EQ(log.lines[0].message, "FPS Report. Average: 64 Min: 64");
    EXPECT_TRUE(log.lines[1].message.ends_with(" Min: 32")) << log.lines[1].message;
}
