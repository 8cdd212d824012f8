/*
 * Checks the timing rules of tasks: when waiters go on, in which order delays end, and what
 * becomes of tasks after a restart, an error, a cancellation or too long a wait. The tests start
 * coroutines without awaiting them; these run up to their first suspension and then write what
 * happened into local variables. Time and frames move only by clock.Advance and AdvanceFrame, so
 * each step can be checked exactly.
 */
#include "runtime/tasks/tasks.h"

#include <gtest/gtest.h>
#include <stdexcept>
#include <string>

#include "runtime/clock/stepped_clock.h"
#include "runtime/logging/logger.h"
#include "runtime/tasks/enumerator_queue.h"
#include "runtime/tasks/patience.h"

using namespace Zedoza;
using namespace std::chrono_literals;

namespace {

// The task is taken by value and so lives in the coroutine, but events is a reference and must
// outlive it.
QCoro::Task<> Record(QCoro::Task<int> task, std::vector<std::string>& events) {
    try {
        events.push_back(std::to_string(co_await task));
    } catch (const RunEnded&) {
        events.push_back("ended");
    }
}

}

TEST(Tasks, AWaiterGoesOnInsideTheCompletion) {
    std::vector<std::string> events;
    const CompletionSource<int> source;
    Record(source.Task(), events);
    Record(source.Task(), events);
    EXPECT_TRUE(events.empty());

    EXPECT_TRUE(source.SetResult(7));
    // The first result stands: a second is refused, and the waiters see 7.
    EXPECT_FALSE(source.SetResult(8));

    EXPECT_EQ(events, (std::vector<std::string>{"7", "7"}));
    Record(source.Task(), events);  // a finished task does not suspend its caller
    EXPECT_EQ(events.size(), 3u);
}

TEST(Tasks, EveryWaiterGetsTheWholeResult) {
    // If the first waiter got the result by a move, the second would find a string already
    // emptied.
    const std::string reply = "too long to be stored in place";
    std::vector<std::string> received;
    const auto wait = [](QCoro::Task<std::string> task, std::vector<std::string>& received) -> QCoro::Task<> {
        received.push_back(co_await task);
    };
    const CompletionSource<std::string> source;
    wait(source.Task(), received);
    wait(source.Task(), received);
    source.SetResult(reply);
    EXPECT_EQ(received, std::vector(2, reply));
}

TEST(Tasks, DelaysEndInOrderOnTheFirstFrameAfterTheirTime) {
    SteppedClock clock;
    std::vector<int> ended;
    const auto wait = [](std::chrono::milliseconds time, int id, std::vector<int>& ended) -> QCoro::Task<> {
        co_await Delay(time);
        ended.push_back(id);
    };
    // Started in the order 3, 1, 2, so that the order of ending cannot come from the order of
    // starting.
    wait(300ms, 3, ended);
    wait(100ms, 1, ended);
    wait(200ms, 2, ended);

    // After 0.15 seconds the delay of 100 ms alone is over. At 1.15 seconds the other two end in
    // the same frame, the earlier one first.
    clock.Advance(0.15);
    AdvanceFrame();
    EXPECT_EQ(ended, std::vector{1});
    clock.Advance(1);
    AdvanceFrame();
    EXPECT_EQ(ended, (std::vector{1, 2, 3}));
}

TEST(Tasks, ARestartLeavesNothingRunning) {
    SteppedClock clock;
    std::vector<std::string> events;
    const CompletionSource<int> reply;
    const auto nested = [](QCoro::Task<int> reply) -> QCoro::Task<int> {
        const int answer = co_await reply;
        co_await Delay(1ms);
        co_return answer;
    };
    Record(nested(reply.Task()), events);
    const auto everyFrame = [](int& frames) -> QCoro::Task<> {
        for (;; ++frames) co_await NextFrame();
    };
    int frames = 0;
    TaskExtensions::WrapErrors(everyFrame(frames));
    AdvanceFrame();

    // Ends both tasks where they wait: the nested one before its reply, the other after one frame.
    // The reply, the time and the frame that follow must wake neither, so frames stays at 1.
    EndRun();
    reply.SetResult(1);
    clock.Advance(1);
    AdvanceFrame();

    EXPECT_EQ(events, std::vector<std::string>{"ended"});
    EXPECT_EQ(frames, 1);
}

TEST(Tasks, AnUnawaitedErrorIsLogged) {
    // Static because nothing here removes the appender, so what it writes to has to outlive the
    // test.
    static std::vector<std::string> lines;
    Logger::AddAppender([](const Logger&, LogLevel level, const std::string& line) {
        if (level == LogLevel::Error) lines.push_back(line);
    });
    const CompletionSource<> source;
    TaskExtensions::WrapErrors(source.Task());
    source.SetError(std::make_exception_ptr(std::runtime_error("no answer")));
    EXPECT_EQ(lines, std::vector<std::string>{"no answer"});
}

TEST(Tasks, OnlyAnOpenPromiseIsTakenBack) {
    const CompletionSource<int> open, kept;
    kept.SetResult(7);
    EXPECT_TRUE(TaskExtensions::SafeCancelTask(open));
    EXPECT_FALSE(TaskExtensions::SafeCancelTask(kept));

    bool isCancelled = false;
    const auto wait = [](QCoro::Task<int> task, bool& isCancelled) -> QCoro::Task<> {
        try {
            co_await task;
        } catch (const TaskCancelled&) {
            isCancelled = true;
        }
    };
    // The promise was taken back before this wait begins, so the exception comes within the call.
    wait(open.Task(), isCancelled);
    EXPECT_TRUE(isCancelled);
    // The assignment yields the variable itself, so it is reset and then passed by reference.
    wait(kept.Task(), isCancelled = false);
    EXPECT_FALSE(isCancelled);
}

TEST(EnumeratorQueue, RunsBatchAfterBatchByPriority) {
    std::string begun;
    const Zedoza::CompletionSource<> slow;
    const auto queue = [&](char name, int priority) {
        Zedoza::EnumeratorQueue::StartEnumarator(
            [&, name]() -> QCoro::Task<> {
                begun += name;
                if (name == 'a') co_await slow.Task();
            },
            priority);
    };
    queue('z', 999);
    queue('a', 1);
    queue('b', 1);
    // Both tasks of priority 1 begin, b without waiting for a. But a is not finished, so z has to
    // wait however many frames pass.
    for (int frame = 0; frame < 3; ++frame) Zedoza::AdvanceFrame();
    EXPECT_EQ(begun, "ab");

    // Joins while a still runs and comes before z, which was queued first but has the higher
    // number.
    queue('c', 1);
    slow.SetResult();
    for (int frame = 0; frame < 3; ++frame) Zedoza::AdvanceFrame();
    EXPECT_EQ(begun, "abcz");
}

TEST(Tasks, AnOutsidePartyThatNeverAnswersHasSaidNoOnceThePatienceIsOver) {
    SteppedClock clock;
    const auto pass = [&](double seconds) {
        clock.Advance(seconds);
        AdvanceFrame();
    };
    std::vector<std::string> events;
    const CompletionSource<int> prompt, late;
    Record(AnswerWithin(2s, prompt.Task(), -1), events);
    Record(AnswerWithin(2s, late.Task(), -2), events);
    // Comes before any frame has passed, and its waiter goes on at once with the answer, not with
    // the -1.
    prompt.SetResult(1);
    EXPECT_EQ(events, std::vector<std::string>{"1"});

    // An hour that passes in a single frame must not use up the patience of 2 seconds, whereas 8
    // frames of 0.25 do.
    pass(3600);  // away: the answer may have come meanwhile
    EXPECT_EQ(events.size(), 1u);
    for (int frame = 0; frame < 8; ++frame) pass(0.25);  // sums up without rounding
    EXPECT_EQ(events, (std::vector<std::string>{"1", "-2"}));
    // Comes after -2 has been given as the answer, so it must not add a second one.
    late.SetResult(2);
    pass(1);
    EXPECT_EQ(events.size(), 2u);
}
