/*
 * Checks when registered tickers get their tick and that they may leave while an update runs. The
 * manager is shared by the process, and each tick depends on the stepped clock and on the interval
 * the ticker names at that moment.
 */
#include "runtime/clock/update_manager.h"

#include <functional>
#include <gtest/gtest.h>
#include <memory>

#include "runtime/clock/stepped_clock.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

struct Ticker : IUpdateable {
    void Update() override {
        ++ticks;
        if (onTick) onTick();
    }
    float UpdateFrequencySeconds() const override { return seconds; }

    int ticks = 0;
    float seconds = 1;
    std::function<void()> onTick;
};

}

TEST(UpdateManager, TicksOnTheFirstFrameAfterTheInterval) {
    SteppedClock clock;
    Ticker ticker;
    UpdateManager::Register(ticker);

    struct Frame {
        double passed;
        float seconds;
        int ticks;
    };
    // The interval must be exceeded, not just reached: 1 s gives no tick, 1.5 s does. Then 0.9 +
    // 0.5 = 1.4 s is too short for the new interval of 2 s, and 2.1 s is enough. After 100 s there
    // is one tick, with no catching up.
    for (const Frame& frame : {Frame{1, 1, 0}, Frame{0.5, 1, 1}, Frame{0.9, 1, 1}, Frame{0.5, 2, 1},
                               Frame{0.7, 2, 2}, Frame{100, 2, 3}, Frame{0.1, 2, 3}}) {
        clock.Advance(frame.passed);
        ticker.seconds = frame.seconds;
        UpdateManager::Update();
        EXPECT_EQ(ticker.ticks, frame.ticks);
    }
}

TEST(UpdateManager, ATickMayEndAnyRegistration) {
    SteppedClock clock;
    Ticker first, third;
    auto second = std::make_unique<Ticker>();
    for (Ticker* ticker : {&first, second.get(), &third}) UpdateManager::Register(*ticker);
    // Destroys a ticker whose turn is still to come in this update and takes the running one out
    // as well. The third must still get its tick in both frames.
    first.onTick = [&] {
        second.reset();
        UpdateManager::Deregister(first);
    };

    for (int frame = 0; frame < 2; ++frame) {
        clock.Advance(2);
        UpdateManager::Update();
    }
    EXPECT_EQ(first.ticks, 1);
    EXPECT_EQ(third.ticks, 2);

    UpdateManager::DeregisterAll();
    clock.Advance(2);
    UpdateManager::Update();
    EXPECT_EQ(third.ticks, 2);
}
