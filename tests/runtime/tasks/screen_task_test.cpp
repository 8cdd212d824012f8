/*
 * Starts one ScreenTask inside another, both waiting for a price, and then closes the screen, ends
 * the run or lets the price fail before it is set. What was paid and logged shows whether the
 * tasks went on.
 */
#include "runtime/tasks/screen_task.h"

#include <gtest/gtest.h>

#include "runtime/logging/log_recorder.h"

using namespace Zedoza;

namespace {

struct Screen : QObject {
    ScreenTask Buy(CompletionSource<int> price, int* paid) { *paid = co_await price.Task(); }

    ScreenTask BuyTwice(CompletionSource<int> price, int* paid) {
        co_await Buy(price, paid);
        *paid *= 2;
    }
};

}

TEST(ScreenTask, GoesOnOnlyWhileItsScreenAndItsRunLast) {
    enum class Meanwhile { Nothing, Closed, Restarted, Failed };
    struct Case {
        Meanwhile meanwhile;
        int paid;
        std::size_t errorsLogged;
    };
    // Undisturbed, the 7 is stored and doubled to 14. A failure is logged once although it passes
    // through two tasks, and the other endings are silent.
    for (const Case& c : {Case{Meanwhile::Nothing, 14, 0}, Case{Meanwhile::Closed, 0, 0},
                          Case{Meanwhile::Restarted, 0, 0}, Case{Meanwhile::Failed, 0, 1}}) {
        SCOPED_TRACE(static_cast<int>(c.meanwhile));
        const LogRecorder logs;
        auto screen = std::make_unique<Screen>();
        const CompletionSource<int> price;
        int paid = 0;
        screen->BuyTwice(price, &paid);

        if (c.meanwhile == Meanwhile::Closed) screen.reset();
        if (c.meanwhile == Meanwhile::Restarted) EndRun();
        if (c.meanwhile == Meanwhile::Failed)
            price.SetError(std::make_exception_ptr(std::runtime_error("The store is closed")));
        // Runs in all four cases, so a task that wrongly went on would change paid.
        price.SetResult(7);

        EXPECT_EQ(paid, c.paid);
        EXPECT_EQ(logs.lines.size(), c.errorsLogged);
    }
}
