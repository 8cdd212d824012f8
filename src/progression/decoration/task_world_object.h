#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// Something that stands in a decoration world. An animated layout moves it when `played` comes, and says when
// that is over.
class TaskWorldObject : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isAnimated MEMBER isAnimated_)
    SHOWN(bool, isGrayscale);

public:
    ~TaskWorldObject() override { TaskExtensions::SafeCancelTask(promise_); }

    // The delay is in seconds.
    ScreenTask Show(float animDelay) { return Transition(true, animDelay); }
    ScreenTask Hide(float animDelay) { return Transition(false, animDelay); }
    Q_INVOKABLE void OnAnimationComplete() { promise_.SetResult(); }

    void SetGrayscaleEnabled(bool isEnabled);

signals:
    void played(bool show);

private:
    ScreenTask Transition(bool show, float animDelay);

    bool isAnimated_ = false;
    int transitions_ = 0;  // only the latest counts; an earlier one ends early
    CompletionSource<> promise_;
};

// Marks the place of an active task.
class TaskWorldMarkerObject : public TaskWorldObject {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, canComplete);

public:
    void Setup(std::int32_t taskEtid);  // from then on it follows the player's means
};

}
