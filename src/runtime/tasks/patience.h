#pragma once

#include <chrono>
#include <functional>
#include <type_traits>

#include "runtime/device/real_time.h"
#include "runtime/tasks/tasks.h"

// Nobody outside the game has to answer. Whatever is asked of an SDK gets an end here, save for a form that a
// person is reading.
namespace Zedoza {

// For a change that the player watches a service make. On a dead line all its attempts take minutes. What
// comes of it after that still counts.
inline constexpr std::chrono::seconds ServicePatience{30};

// Keeps a promise with this result after a while, unless somebody else has by then. Time away doesn't count:
// the answer may be waiting for the return.
template <class T, class... Result>
void SetResultAfter(std::chrono::milliseconds patience, CompletionSource<T> promise, Result... result) {
    TaskExtensions::WrapErrors([](auto patience, auto promise, Result... result) -> QCoro::Task<> {
        constexpr double LongestHitch = 10;  // seconds; a longer one is an absence
        for (double left = patience.count() / 1000.0; left > 0 && !promise.IsCompleted();) {
            const double before = RealTime();
            co_await NextFrame();
            if (const double passed = RealTime() - before; passed <= LongestHitch) left -= passed;
        }
        promise.SetResult(std::move(result)...);
    }(patience, std::move(promise), std::move(result)...));
}

// Keeps a promise with what the other side answers, unless somebody else has by then. Such a late answer goes
// to whoever still wants it.
template <class T>
void SetResultOf(QCoro::Task<T> answer, CompletionSource<T> promise,
                 std::function<void(std::type_identity_t<T>)> onLate = {}) {
    TaskExtensions::WrapErrors([](auto answer, auto promise, auto onLate) -> QCoro::Task<> {
        try {
            T result = co_await answer;
            if (!promise.SetResult(result) && onLate) onLate(std::move(result));
        } catch (const std::exception&) {
            promise.SetError(std::current_exception());
        }
    }(std::move(answer), std::move(promise), std::move(onLate)));
}

// What the other side answers, or else this.
template <class T>
QCoro::Task<T> AnswerWithin(std::chrono::milliseconds patience, QCoro::Task<T> answer,
                            std::type_identity_t<T> otherwise,
                            std::function<void(std::type_identity_t<T>)> onLate = {}) {
    const CompletionSource<T> first;
    SetResultAfter(patience, first, std::move(otherwise));
    SetResultOf(std::move(answer), first, std::move(onLate));
    return first.Task();
}

}
