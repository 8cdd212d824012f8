/*
 * Checks that the pause between attempts grows with failures in a row, counts from the moment a
 * failure is noted and differs between devices, with a stepped clock in place of real waiting.
 */
#include "runtime/network/back_off.h"

#include <gtest/gtest.h>

#include "runtime/clock/stepped_clock.h"

namespace Zedoza::Game {

namespace {

// Until the next attempt may begin, in whole seconds.
int Pause(BackOff& attempts, SteppedClock& clock) {
    int seconds = 0;
    for (; !attempts.Begin(10); ++seconds) clock.Advance(1);
    return seconds;
}

}

TEST(BackOff, WaitsLongerAfterEachFailureAndFromItsEndOn) {
    SteppedClock clock;
    BackOff attempts;
    EXPECT_EQ(Pause(attempts, clock), 0);
    // Makes the first pause exceed 10 * 1.8 = 18 seconds.
    int last = 10;
    for (int failures = 1; failures <= 4; ++failures) {
        clock.Advance(120);  // no answer came
        attempts.Note(false);
        const int pause = Pause(attempts, clock);
        EXPECT_GT(pause, last * 1.8) << "after failure " << failures;
        last = pause;
    }
    attempts.Note(true);
    // One success undoes four failures: Begin refuses after 10 seconds and agrees after 11.
    EXPECT_EQ(Pause(attempts, clock), 11);
}

TEST(BackOff, BringsDevicesBackOneAfterTheOther) {
    const std::string own = Device::Current().id;
    std::set<double> pauses;
    BackOff attempts;
    attempts.Note(false);
    for (const char* id : {"ann", "bob", "cat", "dan", "eve"}) {
        Device::Current().id = id;
        pauses.insert(attempts.Stretch(10));
    }
    // The id is shared state, so later tests need the old one back.
    Device::Current().id = own;
    EXPECT_GT(*pauses.rbegin() - *pauses.begin(), 1);
}

}
