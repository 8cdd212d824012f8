#include "runtime/tasks/tasks.h"

#include <QCoreApplication>
#include <QThread>
#include <cassert>
#include <map>

#include "runtime/device/real_time.h"
#include "runtime/logging/logger.h"

namespace Zedoza {

namespace {

const Logger log("Zedoza.TaskExtensions");

// Every suspended wait of the run, in the order in which the waits began.
std::vector<Signal::Wait*> pending;

auto nextFrame = std::make_shared<Signal>();
auto endOfFrame = std::make_shared<Signal>();
std::multimap<double, std::shared_ptr<Signal>> delays;  // by the seconds since start at which they end

// Those who wait anew while the old signal resumes its waiters belong to the next frame.
void RaiseAndRenew(std::shared_ptr<Signal>& signal) {
    const auto due = std::exchange(signal, std::make_shared<Signal>());
    due->Raise();
}

QCoro::Task<> Await(std::shared_ptr<Signal> signal) { co_await *signal; }

}

void Signal::Wait::await_suspend(std::coroutine_handle<> waiting) {
    waiting_ = waiting;
    signal_.waits_.push_back(this);
    pending.push_back(this);
}

void Signal::Raise() {
    // Whoever answers on a thread of its own would run the game there.
    assert(!QCoreApplication::instance() ||
           QThread::currentThread() == QCoreApplication::instance()->thread());
    if (isRaised_) return;
    isRaised_ = true;
    for (Wait* wait : std::exchange(waits_, {})) {
        std::erase(pending, wait);
        wait->waiting_.resume();
    }
}

void EndRun() {
    delays.clear();
    // An ending task may still begin a wait in its clean-up; that one ends here too.
    while (!pending.empty()) {
        Signal::Wait* wait = pending.back();
        pending.pop_back();
        std::erase(wait->signal_.waits_, wait);
        wait->isRunEnded_ = true;
        wait->waiting_.resume();
    }
}

QCoro::Task<> NextFrame() { return Await(nextFrame); }

QCoro::Task<> EndOfFrame() { return Await(endOfFrame); }

QCoro::Task<> Delay(std::chrono::milliseconds realTime) {
    const double dueAt = RealTime() + realTime.count() / 1000.0;
    const auto signal = std::make_shared<Signal>();
    delays.emplace(dueAt, signal);
    return Await(signal);
}

void AdvanceFrame() {
    RaiseAndRenew(nextFrame);

    const auto firstLater = delays.upper_bound(RealTime());
    const std::vector due(delays.begin(), firstLater);
    delays.erase(delays.begin(), firstLater);
    for (const auto& [dueAt, signal] : due) signal->Raise();
}

void FinishFrame() { RaiseAndRenew(endOfFrame); }

void TaskExtensions::WrapErrors(QCoro::Task<> task) {
    // Dropped on purpose: it lives until its wait is over.
    const auto dropped = [](QCoro::Task<> unawaited) -> QCoro::Task<> {
        try {
            co_await unawaited;
        } catch (const RunEnded&) {
        } catch (const TaskCancelled&) {
        } catch (const std::exception& error) {
            log.Error(error.what());
        } catch (...) {
            log.Error("A task ended with an unknown error");
        }
    }(std::move(task));
}

}
