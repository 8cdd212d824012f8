/*
 * Collects routines by priority and runs them from a single loop, which takes one batch after each
 * new frame and waits for all of it before the next. The loop ends when nothing is left, and the
 * next routine starts it again.
 */
#include "runtime/tasks/enumerator_queue.h"

#include <QScopeGuard>
#include <map>
#include <vector>

#include "runtime/logging/logger.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza {

namespace {

const Logger log("Zedoza.EnumeratorQueue");

std::map<int, std::vector<EnumeratorQueue::Routine>> batches;  // by priority
bool isRunning = false;

// Catches a routine's error here so that the rest of its batch still runs. RunEnded passes through
// and ends the loop.
QCoro::Task<> RunAlone(EnumeratorQueue::Routine routine) {
    try {
        co_await routine();
    } catch (const std::exception& error) {
        log.Error(error.what());
    }
}

QCoro::Task<> RunBatches() {
    isRunning = true;
    const auto end = qScopeGuard([] {  // also at the end of the run
        batches.clear();
        isRunning = false;
    });
    while (!batches.empty()) {
        co_await NextFrame();
        // Taken out before it starts, so a routine added meanwhile with the same priority forms a
        // new batch.
        const auto batch = batches.extract(batches.begin());
        std::vector<QCoro::Task<>> running;
        for (auto& routine : batch.mapped()) running.push_back(RunAlone(std::move(routine)));
        for (QCoro::Task<>& task : running) co_await task;
    }
}

}

void EnumeratorQueue::StartEnumarator(Routine routine, int priority) {
    batches[priority].push_back(std::move(routine));
    if (!isRunning) TaskExtensions::WrapErrors(RunBatches());
}

}
