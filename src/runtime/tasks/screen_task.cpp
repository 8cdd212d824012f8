#include "runtime/tasks/screen_task.h"

namespace Zedoza {

ScreenTask::~ScreenTask() {
    if (!isHeard_) TaskExtensions::WrapErrors(outcome_.Task());
}

void ScreenTask::ThrowIfOrphaned(const promise_type& promise) {
    if (!promise.owner_) throw TaskCancelled();
}

// Only now, with the locals gone, do those who wait for the task go on.
std::suspend_never ScreenTask::promise_type::final_suspend() noexcept {
    if (error_) outcome_.SetError(error_);
    else outcome_.SetResult();
    return {};
}

}
