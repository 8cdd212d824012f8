/*
 * Puts off the return of freed memory so that a burst of calls leads to one return, after the
 * last.
 */
#include "presentation/freed_memory.h"

#include "runtime/device/heap.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

static QCoro::Task<> ReturnOnceCalm() {
    static int calls = 0;
    const int call = ++calls;
    co_await Delay(std::chrono::seconds(2));
    co_await EndOfFrame();  // so that no drawing waits for it
    // A later call has raised the count, so an earlier one does nothing.
    if (call == calls) ReturnFreedMemory();
}

void ReturnFreedMemorySoon() { TaskExtensions::WrapErrors(ReturnOnceCalm()); }

}
