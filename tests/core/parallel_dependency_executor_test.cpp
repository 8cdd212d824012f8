/*
 * Checks in which order the startup executors begin their steps and how a start ends, by success,
 * by failure or by taking too long. The steps do nothing themselves: a test adds them, calls
 * Begin, and then moves the start along with Update and reports completion by hand. Update begins
 * steps, while OnComplete and OnFailed can finish the whole run, upon which the coroutine in Begin
 * stores the results.
 */
#include "core/startup/parallel_dependency_executor.h"

#include <gtest/gtest.h>

#include "analytics/bug_snag_manager.h"
#include "platform/crashes/desktop_crash_reporter.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/service_locator.h"

using namespace Zedoza;
using namespace Zedoza::Game;

namespace {

// Steps that the test completes by hand; each is a type of its own, since dependencies name types.
template <char Name>
struct Step : BaseDependencyAction {
    bool hasBegun = false;
    std::string error;

    // Returning from here does not complete the step, only OnComplete does. An exception, however,
    // makes it fail.
    QCoro::Task<> Execute() override {
        hasBegun = true;
        if (!error.empty()) throw std::runtime_error(error);
        co_return;
    }
    std::string GetDescription() const override { return std::string("step ") + Name; }
};
using First = Step<'a'>;
using Other = Step<'c'>;
struct Second : Step<'b'> {
    Dependencies GetDependencies() const override { return After<First>(); }
};

struct Startup : testing::Test {
    SteppedClock clock;
    ParallelDependencyExecutor executor;
    std::optional<DependencyExecutionResults> results;

    // Runs before the members are destroyed, while executor and clock still exist.
    ~Startup() override { EndRun(); }  // some leave a start unfinished

    template <class Action>
    Action& Add() {
        auto action = std::make_unique<Action>();
        // The executor takes over the ownership, so the reference is taken before the move; it
        // stays valid because the object itself does not move.
        Action& added = *action;
        executor.AddDependency(std::move(action));
        return added;
    }

    void Begin() {
        // The fixture is passed as a parameter and not captured: the lambda is gone after this
        // statement, while the coroutine may still be suspended, and captures would be gone with
        // it.
        [](Startup& test) -> QCoro::Task<> { test.results = co_await test.executor.Execute(); }(*this);
        // The first frame, which already begins a step, so steps have to be added before Begin.
        executor.Update();
    }
};

}

TEST_F(Startup, BeginsOneStepAFrameOnceItsDependenciesAreComplete) {
    auto& first = Add<First>();
    auto& second = Add<Second>();
    auto& other = Add<Other>();

    Begin();
    // Other depends on nothing, yet it has to wait for the next frame, because one Update begins
    // one step.
    EXPECT_TRUE(first.hasBegun && !other.hasBegun);
    executor.Update();
    EXPECT_TRUE(other.hasBegun && !second.hasBegun);
    first.OnComplete();
    executor.Update();
    EXPECT_TRUE(second.hasBegun);

    other.OnComplete();
    // All steps have begun, but the results come only once the last one is complete, and then at
    // once, without another Update.
    EXPECT_FALSE(results);
    second.OnComplete();
    ASSERT_TRUE(results);
    EXPECT_TRUE(results->ExecutionSucceeded());
    EXPECT_EQ(results->PercentageComplete(), 1);
}

TEST_F(Startup, GoesOneStepAtATimeWithThePlainExecutor) {
    // The begun steps are read from the crash reporter's breadcrumbs, so reporting has to be on
    // before the run.
    ServiceLocator::BugSnag = std::make_shared<BugSnagManager>();
    ServiceLocator::BugSnag->Init(R"({"BugSnag": {"Enabled": true}})");
    const auto& begun = DesktopForm<DesktopCrashReporter>().Breadcrumbs;
    DependencyExecutor plain;
    auto first = std::make_unique<First>();
    First& running = *first;
    plain.AddDependency(std::move(first));
    plain.AddDependency(std::make_unique<Other>());

    const auto run = plain.Execute();
    plain.Update();
    // Unlike the parallel executor, this one does not begin Other in the second frame, as the
    // first step is still running.
    plain.Update();
    EXPECT_TRUE(running.hasBegun);
    EXPECT_EQ(begun, std::deque{running.FullName()});
    running.OnComplete();
    plain.Update();
    // The breadcrumbs hold full names in the order in which the steps began; Other() is created
    // merely to ask for its name.
    EXPECT_EQ(begun, (std::deque{running.FullName(), Other().FullName()}));
}

TEST_F(Startup, TheFirstFailureEndsIt) {
    auto& first = Add<First>();
    auto& other = Add<Other>();
    Begin();
    executor.Update();

    other.OnFailed("no connection", PanicSolution::Restart);
    // Once the run has failed, neither another failure nor a completion may change its results.
    first.OnFailed("too late", PanicSolution::AppDown);
    first.OnComplete();

    ASSERT_TRUE(results && results->Failure);
    EXPECT_EQ(results->FirstFailedAction, &other);
    EXPECT_EQ(results->Failure->message, "no connection");
    EXPECT_EQ(results->Failure->solution, PanicSolution::Restart);
}

TEST_F(Startup, AStepFailsByAnErrorAndByTakingTooLong) {
    // The error has to be set before Begin, which executes the step.
    Add<First>().error = "disk gone";
    Begin();
    ASSERT_TRUE(results && results->Failure);
    EXPECT_EQ(results->Failure->message, "disk gone");

    ParallelDependencyExecutor slow;
    slow.AddDependency(std::make_unique<Other>());
    const auto run = slow.Execute();
    slow.Update();
    // Five frames of 6 seconds make 30, which is still allowed; the 0.1 added further down goes
    // beyond it. The time is spread over several frames because one long gap would count as an
    // absence.
    for (int i = 0; i < 5; ++i) clock.Advance(6), slow.Update();
    clock.SetDate(clock.UtcNow() + std::chrono::hours(1));  // a corrected date is no time spent
    clock.Advance(60);                                      // nor is an absence
    slow.Update();
    EXPECT_FALSE(run.isReady());
    clock.Advance(0.1);
    slow.Update();
    EXPECT_TRUE(run.isReady());
}

TEST_F(Startup, StepsThatCanNeverBeginEndInAPopupInsteadOfWaitingForEver) {
    // First is never added, so the dependency of Second cannot be fulfilled and no step is left to
    // begin.
    Add<Second>();
    Begin();
    ASSERT_TRUE(results && results->Failure);
    EXPECT_EQ(results->Failure->message, "Failed to find a new action to execute");
    EXPECT_EQ(results->Failure->solution, PanicSolution::Restart);
}
