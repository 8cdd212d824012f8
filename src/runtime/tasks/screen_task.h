#pragma once

#include <QObject>
#include <QPointer>
#include <coroutine>

#include "runtime/tasks/tasks.h"

namespace Zedoza {

// What a screen's own coroutines answer:
//
//     ScreenTask ReviveDialog::Pay() {
//         if (co_await wallet_->TrySpend(price_)) Close();  // never reached once the dialog is gone
//     }
//
// It belongs to the object whose member it is, or which its first parameter names. Once that is gone, the
// task ends where it next resumes: its locals are destroyed, so a guard among them must not touch the owner.
// Work that must finish belongs to a manager.
//
// Drop it and it logs its own error. Await it and the error is yours, as is TaskCancelled.
class ScreenTask {
public:
    class promise_type;

    ScreenTask(ScreenTask&& other)
        : outcome_(other.outcome_), isHeard_(std::exchange(other.isHeard_, true)) {}
    ~ScreenTask();

    auto operator co_await() {
        isHeard_ = true;
        return Awaiter<QCoro::Task<>>{outcome_.Task()};
    }

private:
    template <class Awaitable>
    struct Awaiter {
        Awaitable awaitable;
        const promise_type* promise = nullptr;
        decltype(awaitable.operator co_await()) wait = awaitable.operator co_await();

        bool await_ready() { return wait.await_ready(); }
        auto await_suspend(std::coroutine_handle<> waiting) { return wait.await_suspend(waiting); }
        auto await_resume() {
            if (promise) ThrowIfOrphaned(*promise);
            return wait.await_resume();
        }
    };

    explicit ScreenTask(CompletionSource<> outcome) : outcome_(std::move(outcome)) {}
    static void ThrowIfOrphaned(const promise_type& promise);

    CompletionSource<> outcome_;
    bool isHeard_ = false;  // somebody else learns how it ends
};

class ScreenTask::promise_type {
public:
    explicit promise_type(const QObject& owner, const auto&...) : owner_(&owner) {}

    ScreenTask get_return_object() { return ScreenTask(outcome_); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    std::suspend_never final_suspend() noexcept;
    void return_void() {}
    void unhandled_exception() { error_ = std::current_exception(); }

    template <class Awaitable>
    auto await_transform(Awaitable&& awaitable) {
        return Awaiter<Awaitable&>{awaitable, this};
    }

private:
    friend class ScreenTask;

    QPointer<const QObject> owner_;
    CompletionSource<> outcome_;
    std::exception_ptr error_;
};

}
