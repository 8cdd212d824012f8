/*
 * Builds a decoration world from its template and the completed tasks, then plays the changes of
 * each further completion. LoadWorld comes first in both setups, since the other methods rely on
 * world_ and controller_. Which objects stand is worked out here from the add and remove lists of
 * the tasks, while the controller does the placing and animating. HandleTaskCompleted runs its
 * steps one after another, each waiting for the animations of the one before.
 */
#include "progression/decoration/task_world_view.h"

#include <algorithm>
#include <deque>
#include <set>

#include "content/templates/components.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/qml_type.h"
#include "progression/decoration/task_manager.h"
#include "progression/decoration/task_world_controller.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "ui/items/ui_utils.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.TaskWorldView");
static const QmlType<TaskWorldView> registered;

namespace {

std::vector<std::int32_t> GetCompletedTasks() {
    const auto& tasks = GameState::Player->Record().completed_tasks();
    return {tasks.begin(), tasks.end()};
}

// Logs one line for each entry whose id came before. For markers it ends there, and
// TryGetWorldTaskParams takes the first match; a repeated object id also makes the controller's
// Init throw afterwards.
void ReportRepeatedIds(const schema::TaskWorldComponent& world) {
    const auto report = [](const auto& entries, auto idOf) {
        std::set<std::int32_t> seen;
        for (const auto& entry : entries)
            if (!seen.insert(std::invoke(idOf, entry)).second)
                log.Error("More that one WorldTask have the same task etid assigned to them.");
    };
    report(world.task_marker_params(), &schema::TaskWorldMarkerObjectParams::task_etid);
    report(world.task_object_params(), &schema::TaskWorldObjectParams::id);
}

}

void TaskWorldView::LoadWorld(std::int32_t worldEtid) {
    UIUtils::DestroyAllChildren(*this);
    // Points into the entity's template component, which the view does not own.
    world_ = &ComponentsOf(*GameState::Player, worldEtid).task_world();
    ReportRepeatedIds(*world_);
    controller_ = ServiceLocator::AssetManager->CreateAsset<TaskWorldController>(world_->prefab());
    if (!controller_) throw std::runtime_error("Failed to load the world " + world_->prefab());
    UIUtils::SetParent(*controller_, *this);
    controller_->Init(*world_);
}

void TaskWorldView::Setup(std::int32_t worldEtid) {
    LoadWorld(worldEtid);
    PlaceTasksInWorld(ServiceLocator::Task->GetActiveTasksInGroup(world_->task_group_id()), false);
    LoadCompletedTaskObjects(GetCompletedTasks());
}

// The try block spans the whole body: a std::exception from loading is logged here and does not
// reach the caller. No markers are placed.
void TaskWorldView::SetupPreview(int worldEtid, bool previewCompleted) try {
    LoadWorld(worldEtid);
    std::vector<std::int32_t> lastTasks;
    // Only the last task of each chain counts as completed, so an object that only an earlier task
    // adds is left out.
    for (const auto& chain : ServiceLocator::Task->GetTaskChainsInGroup(world_->task_group_id()))
        lastTasks.push_back(chain.back());
    LoadCompletedTaskObjects(previewCompleted ? lastTasks : GetCompletedTasks());
    // Comes after the loading, because it reaches only objects that already stand.
    controller_->SetGrayscaleEnabled(previewCompleted);
} catch (const std::exception& error) {
    log.Error(error.what());
}

// What one task adds and another removes stays away, whichever came first.
void TaskWorldView::LoadCompletedTaskObjects(const std::vector<std::int32_t>& completedTasks) {
    // An object that no task adds stands from the start; one that some task adds must be earned.
    // Say object 1 is in no list, 2 is added by a completed task, 3 by an open one, and 4 is
    // removed by a completed one: 1 and 2 are placed, 3 and 4 are not.
    std::set<std::int32_t> earnable, added, removed;
    for (const schema::TaskWorldMarkerObjectParams& task : world_->task_marker_params()) {
        for (const auto& object : task.add_objects()) earnable.insert(object.id());
        if (std::ranges::count(completedTasks, task.task_etid()) == 0) continue;
        for (const auto& object : task.add_objects()) added.insert(object.id());
        for (const auto& object : task.remove_objects()) removed.insert(object.id());
    }
    for (const schema::TaskWorldObjectParams& object : world_->task_object_params())
        if ((!earnable.contains(object.id()) || added.contains(object.id())) &&
            !removed.contains(object.id()))
            controller_->AddItemToWorld(object, false);
}

const schema::TaskWorldMarkerObjectParams* TaskWorldView::TryGetWorldTaskParams(std::int32_t taskEtid) const {
    for (const schema::TaskWorldMarkerObjectParams& params : world_->task_marker_params())
        if (params.task_etid() == taskEtid) return &params;
    log.Error("There is not WorldTask for the task ", GameState::Player->GetEntityTemplateName(taskEtid));
    return nullptr;
}

// The ids are taken by value, so they outlive the caller's list during the waits. All markers are
// requested before the first is awaited, so that they come in together. A task without params is
// logged and skipped.
ScreenTask TaskWorldView::PlaceTasksInWorld(std::vector<std::int32_t> taskEtids, bool animateIn) {
    std::deque<ScreenTask> placements;
    for (const std::int32_t etid : taskEtids)
        if (const auto* params = TryGetWorldTaskParams(etid))
            placements.push_back(controller_->AddTaskToWorld(*params, animateIn));
    for (ScreenTask& placement : placements) co_await placement;
}

ScreenTask TaskWorldView::HandleTaskCompleted(std::int32_t completedTaskEtid,
                                              std::vector<std::int32_t> newTaskEtids) {
    // The controller is checked first, as world_ is null until a world is loaded. Tasks of other
    // groups are ignored.
    if (!controller_ ||
        ComponentsOf(*GameState::Player, completedTaskEtid).task().group_id() != world_->task_group_id())
        co_return;
    co_await controller_->RemoveTaskFromWorld(completedTaskEtid);
    co_await HandleCompletedTaskObjects(completedTaskEtid);
    co_await PlaceTasksInWorld(std::move(newTaskEtids), true);
}

ScreenTask TaskWorldView::HandleCompletedTaskObjects(std::int32_t taskEtid) {
    const schema::TaskWorldMarkerObjectParams* task = TryGetWorldTaskParams(taskEtid);
    if (!task) co_return;
    std::deque<ScreenTask> leaving, entering;
    for (const auto& object : task->remove_objects())
        leaving.push_back(controller_->RemoveItemFromWorld(object.id(), object.anim_delay()));
    // Everything that leaves is gone before anything enters, so an object can take the place of
    // another without both being seen.
    for (ScreenTask& animation : leaving) co_await animation;

    const auto& objects = world_->task_object_params();
    for (const auto& object : task->add_objects())
        if (const auto params = std::ranges::find(objects, object.id(), &schema::TaskWorldObjectParams::id);
            params != objects.end())
            entering.push_back(controller_->AddItemToWorld(*params, true, object.anim_delay()));
    for (ScreenTask& animation : entering) co_await animation;
}

}

#include "moc_task_world_view.cpp"
