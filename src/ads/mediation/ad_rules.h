#pragma once

#include <string_view>

#include "runtime/tasks/tasks.h"

// Small things that every kind of advert needs.
namespace Zedoza::Game {

std::int32_t PlayerVariant(std::string_view experiment);  // 0 outside it

// The ad-free time that a reward has bought is still running.
bool IsInAdFreeTime();
// That is over, the operator has adverts on, and the player is neither a subscriber nor exempt.
bool MayForceAds();

// Keeps a promise with this result after a while, unless somebody else has by then.
template <class T>
void SetResultAfter(std::chrono::milliseconds patience, CompletionSource<T> promise, T result) {
    TaskExtensions::WrapErrors([](auto patience, auto promise, T result) -> QCoro::Task<> {
        co_await Delay(patience);
        promise.SetResult(std::move(result));
    }(patience, std::move(promise), std::move(result)));
}

}
