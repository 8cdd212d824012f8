/*
 * Fades or animates a world object in and out, with the layout playing the movement between the
 * played signal and OnAnimationComplete.
 */
#include "progression/decoration/task_world_object.h"

#include "presentation/qml/qml_type.h"
#include "progression/decoration/task_manager.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

static const QmlType<TaskWorldObject> objectRegistered;
static const QmlType<TaskWorldMarkerObject> markerRegistered;

ScreenTask TaskWorldObject::Transition(bool show, float animDelay) {
    // The count rises before the old promise is released, so an earlier transition that wakes
    // finds itself outdated and leaves the opacity alone.
    const int transition = ++transitions_;
    std::exchange(promise_, {}).SetResult();
    if (isAnimated_) {
        // The state to start from: 0 before an entrance, 1 before an exit.
        setOpacity(!show);
        co_await EndOfFrame();
        if (animDelay > 0) co_await Delay(std::chrono::milliseconds(static_cast<int>(animDelay * 1000)));
        if (transition != transitions_) co_return;
        emit played(show);
        co_await promise_.Task();
    }
    if (transition == transitions_) setOpacity(show);
}

void TaskWorldObject::SetGrayscaleEnabled(bool isEnabled) {
    isGrayscale_ = isEnabled;
    emit changed();
}

void TaskWorldMarkerObject::Setup(std::int32_t taskEtid) {
    KeepFresh([=, this] { canComplete_ = ServiceLocator::Task->CanTaskBeCompleted(taskEtid); });
}

}

#include "moc_task_world_object.cpp"
