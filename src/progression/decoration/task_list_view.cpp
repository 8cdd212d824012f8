/*
 * Turns the task chains of one group into list rows and answers taps on them. Setup picks one task
 * per chain and keeps the ids in tasks_; Render builds the rows from what TaskManager and the
 * templates say at that moment, so a task completed since then shows as paid until the next Setup.
 * A task that has just taken over a row rests for half a second through newTasks_, which Render
 * reads.
 */
#include "progression/decoration/task_list_view.h"

#include <algorithm>
#include <utility>

#include "common/stable_sort.h"
#include "content/templates/components.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "progression/decoration/task_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "shop/dialog/shop_dialog.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<TaskListView> registered;

static const schema::TaskComponent& GetTask(std::int32_t etid) {
    return ComponentsOf(*GameState::Player, etid).task();
}

// Only the first required item tagged as a resource makes the price; a task without one is shown
// as free, whatever else it requires.
static Price FindPrice(const schema::TaskComponent& task) {
    for (const schema::TaskItemReq& item : task.required_items())
        if (const auto* et = GameState::Player->GetEntityTemplateById(item.item_etid());
            et && std::ranges::count(et->tags(), schema::Resource) > 0)
            return Price::Resource(item.item_etid(), item.amount());
    return Price::Free();
}

TaskListItemView TaskListItemView::Setup(std::int32_t taskEtid) {
    const schema::TaskComponent& task = GetTask(taskEtid);
    const auto [chainDepth, depthInChain] = ServiceLocator::Task->GetTaskChainInformation(taskEtid);
    const bool isComplete = ServiceLocator::Task->IsTaskComplete(taskEtid);
    // For an open second task of three, tabs is 3 and completeTabs 2 - 1 = 1. Once it is complete,
    // completeTabs is 2, but isCompleted still waits for the third.
    return {.taskEtid = taskEtid,
            .name = QLoc::alize(task.presentation().name()),
            .icon = ToQt(task.presentation().icon_asset().path()),
            .price = FindPrice(task),
            .isCompleted = isComplete && depthInChain == chainDepth,
            .tabs = chainDepth,
            .completeTabs = depthInChain - !isComplete,
            .isResting = isComplete};
}

void TaskListView::componentComplete() {
    ScreenItem::componentComplete();
    KeepFresh([this] { Render(); });
}

void TaskListView::Setup(std::string_view taskGroupId) {
    const auto manager = ServiceLocator::Task;
    const std::vector<std::int32_t> last = std::exchange(tasks_, {});
    // The search leaves out the chain's last task, so a finished chain yields end() - 1, which is
    // that task. With only A done in A, B, C it gives B.
    for (const std::vector<std::int32_t>& chain : manager->GetTaskChainsInGroup(taskGroupId))
        tasks_.push_back(*std::find_if_not(chain.begin(), chain.end() - 1,
                                           [&](std::int32_t task) { return manager->IsTaskComplete(task); }));
    StableSort(tasks_, {}, [](std::int32_t task) { return GetTask(task).presentation().display_order(); });
    // Rows are compared by position after sorting. On the first Setup last is empty, so nothing
    // rests.
    for (std::size_t row = 0; row < std::min(last.size(), tasks_.size()); ++row)
        if (tasks_[row] != last[row]) LetRest(tasks_[row]);
    Render();
}

ScreenTask TaskListView::LetRest(std::int32_t newTaskEtid) {
    // Two waits for the same task may overlap: erasing by iterator takes out just the entry of the
    // wait that ended.
    const auto entry = newTasks_.insert(newTaskEtid);
    co_await Delay(500ms);
    newTasks_.erase(entry);
    Render();
}

void TaskListView::Render() {
    std::vector<TaskListItemView> rows;
    std::ranges::transform(tasks_, std::back_inserter(rows), TaskListItemView::Setup);
    for (TaskListItemView& row : rows) row.isResting |= newTasks_.contains(row.taskEtid);
    rows_.Refresh(std::move(rows));
}

void TaskListView::OnClicked(int taskEtid) {
    const auto manager = ServiceLocator::Task;
    if (manager->CanTaskBeCompleted(taskEtid))
        TaskExtensions::WrapErrors(manager->CompleteTask(taskEtid, false));
    else if (manager->IsTaskActive(taskEtid))  // not while the last one is being celebrated
        TaskExtensions::WrapErrors(ShopDialog::Display(ShoppingContext::Coins));
}

}

#include "moc_task_list_view.cpp"
