#pragma once

#include <QCoroTask>
#include <chrono>
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

// Asynchronous work on the one game thread. A task runs at once up to its first wait and resumes inline
// where that wait ends. It waits only on what belongs to its run (completion sources, frames, delays and
// other tasks), so that a restart can end them all.
namespace Zedoza {

// Thrown into every wait of a run that was restarted. It is no std::exception, so nobody takes it for an
// error.
struct RunEnded {};

// Resumes every wait of the current run with RunEnded. Afterwards no task of that run is left.
void EndRun();

// Something that happens once; those who wait for it go on inside Raise.
class Signal {
public:
    class Wait;

    Signal() = default;
    Signal(const Signal&) = delete;
    Signal& operator=(const Signal&) = delete;

    bool IsRaised() const { return isRaised_; }
    void Raise();
    Wait operator co_await();

private:
    friend void EndRun();

    bool isRaised_ = false;
    std::vector<Wait*> waits_;
};

class Signal::Wait {
public:
    explicit Wait(Signal& signal) : signal_(signal) {}
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;

    bool await_ready() const { return signal_.isRaised_; }
    void await_suspend(std::coroutine_handle<> waiting);
    void await_resume() const {
        if (isRunEnded_) throw RunEnded{};
    }

private:
    friend class Signal;
    friend void EndRun();

    Signal& signal_;
    std::coroutine_handle<> waiting_;
    bool isRunEnded_ = false;
};

inline Signal::Wait Signal::operator co_await() { return Wait(*this); }

// A promise kept by hand. Copies share one result; the first one given counts.
template <class T = void>
class CompletionSource {
    using Stored = std::conditional_t<std::is_void_v<T>, std::monostate, T>;
    struct State {
        std::optional<Stored> result;
        std::exception_ptr error;
        Signal completed;
    };

public:
    bool IsCompleted() const { return state_->completed.IsRaised() || state_->result || state_->error; }

    bool SetResult(Stored result = {}) const {
        if (IsCompleted()) return false;
        const auto state = state_;  // a resumed waiter may drop the last other reference
        state->result.emplace(std::move(result));
        state->completed.Raise();
        return true;
    }

    bool SetError(std::exception_ptr error) const {
        if (IsCompleted()) return false;
        const auto state = state_;
        state->error = std::move(error);
        state->completed.Raise();
        return true;
    }

    QCoro::Task<T> Task() const { return Await(state_); }

private:
    static QCoro::Task<T> Await(std::shared_ptr<State> state) {
        co_await state->completed;
        if (state->error) std::rethrow_exception(state->error);
        if constexpr (!std::is_void_v<T>) co_return std::as_const(*state->result);  // else it is moved out
    }

    std::shared_ptr<State> state_ = std::make_shared<State>();
};

// Thrown into a wait whose promise was taken back. Nobody needs to hear of it.
struct TaskCancelled : std::exception {
    const char* what() const noexcept override { return "The task was cancelled"; }
};

// The next call of AdvanceFrame.
QCoro::Task<> NextFrame();
// After the drawing work of this frame.
QCoro::Task<> EndOfFrame();
// The first frame by which that much real time has passed.
QCoro::Task<> Delay(std::chrono::milliseconds realTime);

// The root calls these once a frame: they resume what waits above.
void AdvanceFrame();
void FinishFrame();

namespace TaskExtensions {

// Takes a promise back, unless it is kept already.
template <class T>
bool SafeCancelTask(const CompletionSource<T>& promise) {
    return promise.SetError(std::make_exception_ptr(TaskCancelled()));
}

// Lets a task run unawaited; its error, if any, is logged.
void WrapErrors(QCoro::Task<> task);

template <class T>
void WrapErrors(QCoro::Task<T> task) {
    WrapErrors([](QCoro::Task<T> unawaited) -> QCoro::Task<> { co_await unawaited; }(std::move(task)));
}

}

}
