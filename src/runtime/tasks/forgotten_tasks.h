#pragma once

// Every source begins with this, so that none can drop a task without a word.
namespace QCoro {

template <typename T>
class [[nodiscard("co_await it, or hand it to TaskExtensions::WrapErrors")]] Task;

}
