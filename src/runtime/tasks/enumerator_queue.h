#pragma once

#include <QCoroTask>
#include <functional>

namespace Zedoza {

// Runs routines batch by batch, the lowest priority number first. Those of one priority run side by side.
// Waits for scenes that change in several steps at once.
struct EnumeratorQueue {
    static constexpr int RemoveTaskPriority = 1;
    static constexpr int TaskObjectPriority = 2;
    static constexpr int AddTaskPriority = 5;
    static constexpr int TutorialPriority = 6;
    static constexpr int FinalPriority = 999;

    using Routine = std::function<QCoro::Task<>()>;  // lives until its task has ended
    // Nothing begins before the next frame, so the routines of one frame are all sorted.
    static void StartEnumarator(Routine routine, int priority);
};

}
