/*
 * Keeps track of which tasks are open and how they depend on each other, and completes them
 * through player commands. Init reads the templates into two maps, one from a task to those it
 * requires and one to its dependants. The chain methods walk these maps, while a task's state is
 * asked of the player each time. activeTasks_ is a separate list, which CompleteTask brings up to
 * date after a successful command and before it tells the subscribers.
 */
#include "progression/decoration/task_manager.h"

#include <algorithm>

#include "commands/pipeline/command_result.h"
#include "commands/progression/task_commands.h"
#include "content/templates/components.h"
#include "player/features/tasks.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

namespace {

using Links = std::map<std::int32_t, std::vector<std::int32_t>>;

const schema::TaskComponent& GetTask(std::int32_t etid) {
    return ComponentsOf(*GameState::Player, etid).task();
}

bool Contains(const std::vector<std::int32_t>& tasks, std::int32_t etid) {
    return std::ranges::count(tasks, etid) > 0;
}

// Both walks stop where faulty content leads them in a circle.
std::vector<std::int32_t> FollowFirstLinks(const Links& links, std::int32_t etid) {
    // The lists in a Links map are made by push_back, so none is empty and front() has an element.
    std::vector path{etid};
    while (links.contains(path.back()) && !Contains(path, links.at(path.back()).front()))
        path.push_back(links.at(path.back()).front());
    return path;
}

// Counts the links on the longest path away from a task, so a task without links gives 0. The path
// is passed by value: each branch knows just its own ancestors, and two branches may meet in the
// same task.
std::int32_t CountChainDepth(const Links& links, std::int32_t etid, std::vector<std::int32_t> path = {}) {
    if (!links.contains(etid)) return 0;
    path.push_back(etid);
    std::int32_t depth = 0;
    for (const std::int32_t linked : links.at(etid))
        if (!Contains(path, linked)) depth = std::max(depth, 1 + CountChainDepth(links, linked, path));
    return depth;
}

bool NeedsItem(std::int32_t taskEtid, std::int32_t itemEtid) {
    return std::ranges::count(GetTask(taskEtid).required_items(), itemEtid, &schema::TaskItemReq::item_etid) >
           0;
}

}

// Run it once, with the player in place: a second run would add each link and active task again.
void TaskManager::Init() {
    for (const schema::EntityTemplate* task : GameState::Player->GetEntityTemplatesByTag(schema::Task)) {
        const std::int32_t etid = task->entity_template_id();
        for (const std::int32_t required : task->components().task().required_completed_tasks()) {
            requiredTasks_[etid].push_back(required);
            requiredForTasks_[required].push_back(etid);
        }
        if (IsTaskActive(etid)) activeTasks_.push_back(etid);
    }
}

bool TaskManager::IsTaskComplete(std::int32_t taskEtid) const {
    return Tasks::IsComplete(*GameState::Player, taskEtid);
}

bool TaskManager::IsTaskActive(std::int32_t taskEtid) const {
    return Tasks::IsActive(*GameState::Player, taskEtid);
}

bool TaskManager::CanTaskBeCompleted(std::int32_t taskEtid) const {
    return CompleteTaskCommand::CanComplete(*GameState::Player, taskEtid);
}

std::vector<std::int32_t> TaskManager::GetAllTasksInGroup(std::string_view groupId) const {
    return Tasks::GetAllInGroup(*GameState::Player, groupId);
}

std::vector<std::int32_t> TaskManager::GetActiveTasksInGroup(std::string_view groupId) const {
    std::vector<std::int32_t> tasks = activeTasks_;
    std::erase_if(tasks, [&](std::int32_t etid) { return GetTask(etid).group_id() != groupId; });
    return tasks;
}

std::vector<std::int32_t> TaskManager::GetTaskChain(std::int32_t taskEtid) const {
    // Climbs to the root by first requirements, then descends by first dependants, so the way down
    // can differ from the way up. If A opens B and then C, asking for C gives A, B.
    return FollowFirstLinks(requiredForTasks_, FollowFirstLinks(requiredTasks_, taskEtid).back());
}

std::vector<std::vector<std::int32_t>> TaskManager::GetTaskChainsInGroup(std::string_view groupId) const {
    std::vector<std::vector<std::int32_t>> chains;
    for (std::vector<std::int32_t> remaining = GetAllTasksInGroup(groupId); !remaining.empty();) {
        std::vector<std::int32_t> chain = GetTaskChain(remaining.front());
        // A task that its own chain misses, like such a C, becomes a chain of one. Each round thus
        // removes at least the front task, and the loop ends.
        if (!Contains(chain, remaining.front())) chain = {remaining.front()};
        std::erase_if(remaining, [&](std::int32_t task) { return Contains(chain, task); });
        chains.push_back(std::move(chain));
    }
    return chains;
}

TaskManager::ChainInformation TaskManager::GetTaskChainInformation(std::int32_t taskEtid) const {
    // In A, B, C, task B has one link before it and one after it: place is 2 and the result {3,
    // 2}.
    const std::int32_t place = CountChainDepth(requiredTasks_, taskEtid) + 1;
    return {place + CountChainDepth(requiredForTasks_, taskEtid), place};
}

bool TaskManager::IsItemNeededForTask(std::int32_t itemEtid) const {
    return std::ranges::any_of(activeTasks_, [&](std::int32_t task) { return NeedsItem(task, itemEtid); });
}

bool TaskManager::ItemCompletesTask(std::int32_t itemEtid) const {
    // Both conditions must hold for the same task; an item needed by one task doesn't count
    // because another can be completed.
    return std::ranges::any_of(activeTasks_, [&](std::int32_t task) {
        return NeedsItem(task, itemEtid) && CanTaskBeCompleted(task);
    });
}

QCoro::Task<> TaskManager::CompleteTask(std::int32_t taskEtid, bool force) {
    if (!force && !CanTaskBeCompleted(taskEtid)) {
        const auto* reason = IsTaskComplete(taskEtid) ? "is already completed"
                             : IsTaskActive(taskEtid) ? "does not have the required items/level to complete"
                                                      : "is not active";
        Logger("Zedoza.Game.TaskManager")
            .Error("CompleteTask: Task ", reason, ", taskEtid: ", taskEtid, " - ",
                   GameState::Player->GetEntityTemplateName(taskEtid));
        co_return;
    }
    // Keeps the manager alive through the wait, since its members are used afterwards. This needs
    // a manager owned by a shared_ptr.
    const auto self = shared_from_this();
    if (!Succeeded(co_await PlayerCommand::Enqueue(CompleteTaskCommand::Create(taskEtid, force)))) co_return;

    std::vector<std::int32_t> opened;
    for (const std::int32_t dependant : ValueOr(requiredForTasks_, taskEtid, {})) {
        // A dependant that is still not active is passed over; completing another of its required
        // tasks checks it again.
        if (!IsTaskActive(dependant) || Contains(activeTasks_, dependant)) continue;
        activeTasks_.push_back(dependant);
        opened.push_back(dependant);
    }
    std::erase(activeTasks_, taskEtid);
    onTaskCompleted.Raise(taskEtid, opened);
}

QCoro::Task<std::optional<GrantList>> TaskManager::CompleteWorld(std::int32_t worldEtid) {
    if (!DecorationWorldCompletedCommand::CanComplete(*GameState::Player, worldEtid)) co_return std::nullopt;
    const PlayerCommandResult result =
        co_await PlayerCommand::Enqueue(DecorationWorldCompletedCommand::Create(worldEtid));
    if (!Succeeded(result)) co_return std::nullopt;
    co_return GetGrants(result);
}

}
