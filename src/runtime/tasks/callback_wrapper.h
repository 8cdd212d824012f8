#pragma once

#include <functional>
#include <stdexcept>
#include <tuple>

#include "runtime/tasks/tasks.h"

namespace Zedoza {

// Awaits an operation that reports by a callback of one value, or of several as a tuple:
//     co_await CallbackWrapper<bool, std::string>::Await([&](auto done) { store.Restore(done); });
// The first report counts; a second one throws at whoever makes it.
template <class First, class... Second>
struct CallbackWrapper {
    using Result = std::conditional_t<sizeof...(Second) == 0, First, std::tuple<First, Second...>>;
    using Callback = std::function<void(First, Second...)>;

    static QCoro::Task<Result> Await(const std::function<void(Callback)>& function) {
        const CompletionSource<Result> reported;
        function([reported](First first, Second... second) {
            if (!reported.SetResult(Result(std::move(first), std::move(second)...)))
                throw std::logic_error("The callback was called twice");
        });
        return reported.Task();
    }
};

}
