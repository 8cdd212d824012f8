#pragma once

#include <QCoreApplication>
#include <QCoroTask>
#include <chrono>
#include <memory>
#include <optional>
#include <thread>

#include "runtime/tasks/tasks.h"

namespace Zedoza {

// One turn of the event loop and one frame.
inline void Step() {
    QCoreApplication::processEvents();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);  // left to a running loop otherwise
    AdvanceFrame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

// The place where the task's result will be.
template <class T>
std::shared_ptr<std::optional<T>> Follow(QCoro::Task<T> task) {
    const auto result = std::make_shared<std::optional<T>>();
    TaskExtensions::WrapErrors(
        [](QCoro::Task<T> task, std::shared_ptr<std::optional<T>> result) -> QCoro::Task<> {
            *result = co_await task;
        }(std::move(task), result));
    return result;
}

// Steps until the task has its result, or throws what ended it.
template <class T>
T Await(QCoro::Task<T> task) {
    while (!task.isReady()) Step();
    return task.operator co_await().await_resume();
}

}
