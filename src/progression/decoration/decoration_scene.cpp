/*
 * Runs the decoration scene: it sets up the current world, plays each completed task in turn, and
 * pays and changes the world after its last one. The task manager's event only queues a
 * completion; a single loop in PlayCompletions takes them out, so animations don't overlap. When
 * the queue is empty the loop checks whether the world is done, which also catches a world left
 * unpaid by an earlier visit.
 */
#include "progression/decoration/decoration_scene.h"

#include "commands/progression/task_commands.h"
#include "content/templates/components.h"
#include "player/features/tasks.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "progression/decoration/decoration_dialogs.h"
#include "progression/decoration/task_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "ui/items/animation.h"
#include "ui/scene_loading.h"
#include "ui/texts/format.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<DecorationScene> sceneRegistered;
static const QmlType<DecorationHudButton> buttonRegistered;

void DecorationScene::Show() { GoToScene("DecorationScene"); }

void DecorationScene::OnEscapePressed() { GoToScene("HomeScene"); }

void DecorationScene::OnGalleryClicked() { TaskExtensions::WrapErrors(DecorationGalleryDialog::Display()); }

QCoro::Task<> DecorationScene::Setup(std::shared_ptr<BaseSceneArguments>) {
    // Comes first, since the check for a finished world needs the world's id.
    SetupWorld();
    taskCompleted_ = ServiceLocator::Task->onTaskCompleted.Subscribe(
        [this](std::int32_t taskEtid, const std::vector<std::int32_t>& newTaskEtids) {
            ServiceLocator::Sound->PlayClip("DailyPuzzleCollect");
            completions_.push_back({taskEtid, newTaskEtids});
            PlayCompletions();
        });
    // Setup doesn't await it, as it waits in turn until no scene is loading.
    PlayCompletions();  // the last visit may have ended between a world's last task and its reward
    co_return;
}

QCoro::Task<> DecorationScene::CleanUp() {
    // The handler holds this scene, so the subscription must end with it.
    taskCompleted_ = {};
    co_return;
}

void DecorationScene::SetupWorld() {
    worldEtid_ = Tasks::GetCurrentWorld(*GameState::Player);
    worldName_ = QLoc::alize(GameState::Player->GetEntityTemplateName(worldEtid_));
    worldView_->Setup(worldEtid_);
    SetupTaskList();
}

// Run again after each played completion, so the list and the open-task flag follow the animation
// rather than the event.
void DecorationScene::SetupTaskList() {
    const std::string& group = ComponentsOf(*GameState::Player, worldEtid_).task_world().task_group_id();
    taskListView_->Setup(group);
    hasOpenTask_ = !ServiceLocator::Task->GetActiveTasksInGroup(group).empty();
    emit changed();
}

ScreenTask DecorationScene::PlayCompletions() {
    const Action action = BeginAction();
    // A loop is already at work and will find the new completion in the queue.
    if (!action) co_return;
    do {
        // Nobody would see it; and if the scene is on its way out, the reward waits for the next visit.
        while (ServiceLocator::UI->IsLoadingScene()) co_await NextFrame();
        if (!completions_.empty()) {
            const Completion completion = std::move(completions_.front());
            completions_.pop_front();
            co_await worldView_->HandleTaskCompleted(completion.taskEtid, completion.newTaskEtids);
            SetupTaskList();
        }
        // Waits for the last queued task to be played, so the reward doesn't cut it short. A task
        // completed during this call is caught by the loop's condition.
        if (completions_.empty()) co_await CompleteWorldIfDone();
    } while (!completions_.empty());
}

ScreenTask DecorationScene::CompleteWorldIfDone() {
    if (!DecorationWorldCompletedCommand::CanComplete(*GameState::Player, worldEtid_)) co_return;
    co_await Delay(800ms);  // for a look at the finished world
    // Asked again because the player may have left during the delay; nothing has been claimed yet,
    // so nothing is lost.
    if (ServiceLocator::UI->IsLoadingScene()) co_return;
    const auto rewards = co_await ServiceLocator::Task->CompleteWorld(worldEtid_);
    // Without rewards no dialog opens and the world stays as it is.
    if (!rewards) co_return;
    co_await DecorationCompletedDialog::Display(worldEtid_, *rewards);
    if (Tasks::GetCurrentWorld(*GameState::Player) == worldEtid_) co_return;  // the last one stays

    // The overlay is fully opaque before the world is exchanged, which hides the change, and fades
    // out afterwards.
    co_await Animate(transitionOverlay_, "opacity", 1.0, 500ms);
    SetupWorld();
    co_await Animate(transitionOverlay_, "opacity", 0.0, 500ms);
}

}

#include "moc_decoration_scene.cpp"
