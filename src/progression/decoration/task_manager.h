#pragma once

#include <QCoroTask>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "common/subscription.h"
#include "player/rules/grant_manager.h"

namespace Zedoza::Game {

// The local player's tasks, by their template ids: which are open, how they hang together, and their
// completion.
class TaskManager : public std::enable_shared_from_this<TaskManager> {
public:
    // The completed task, and those that became active by it.
    Subscribers<std::int32_t, const std::vector<std::int32_t>&> onTaskCompleted;

    void Init();

    bool IsTaskComplete(std::int32_t taskEtid) const;
    bool IsTaskActive(std::int32_t taskEtid) const;
    [[nodiscard]] bool CanTaskBeCompleted(std::int32_t taskEtid) const;
    std::vector<std::int32_t> GetAllTasksInGroup(std::string_view groupId) const;
    std::vector<std::int32_t> GetActiveTasksInGroup(
        std::string_view groupId) const;  // in the order in which they opened

    // From its root along each task's first dependant.
    std::vector<std::int32_t> GetTaskChain(std::int32_t taskEtid) const;
    // Every task lies on one; those that branch off make a chain of their own each.
    std::vector<std::vector<std::int32_t>> GetTaskChainsInGroup(std::string_view groupId) const;
    struct ChainInformation {
        std::int32_t chainDepth;    // tasks on the longest path through this one
        std::int32_t depthInChain;  // from 1
    };
    ChainInformation GetTaskChainInformation(std::int32_t taskEtid) const;

    // Of the active tasks.
    // Waits for a sign on the lanterns that a task needs, like the next.
    bool IsItemNeededForTask(std::int32_t itemEtid) const;
    bool ItemCompletesTask(std::int32_t itemEtid) const;

    // A task that can't be completed is logged, unless it is forced.
    QCoro::Task<> CompleteTask(std::int32_t taskEtid, bool force);
    // Answers the world's rewards; none unless all its tasks are done and it is yet to be paid. Call it after
    // a last task, and whenever a world is shown: the game may have ended in between.
    QCoro::Task<std::optional<GrantList>> CompleteWorld(std::int32_t worldEtid);

private:
    using Links = std::map<std::int32_t, std::vector<std::int32_t>>;

    std::vector<std::int32_t> activeTasks_;
    Links requiredTasks_;
    Links requiredForTasks_;  // the dependants
};

}
