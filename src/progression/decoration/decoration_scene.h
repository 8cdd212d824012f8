#pragma once

#include <deque>

#include "progression/decoration/task_list_view.h"
#include "progression/decoration/task_world_view.h"
#include "ui/base_scene.h"
#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Game {

// The world that the player is decorating, above its tasks. After the last one it pays the world's rewards
// and goes on to the next.
class DecorationScene : public BaseScene {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(TaskWorldView* worldView MEMBER worldView_)
    Q_PROPERTY(TaskListView* taskListView MEMBER taskListView_)
    Q_PROPERTY(QQuickItem* transitionOverlay MEMBER transitionOverlay_)
    SHOWN(QString, worldName);
    SHOWN(bool, hasOpenTask);

public:
    static void Show();

    QCoro::Task<> Setup(std::shared_ptr<BaseSceneArguments> arguments) override;
    QCoro::Task<> CleanUp() override;
    void OnEscapePressed() override;  // back to the village

    Q_INVOKABLE void OnGalleryClicked();

private:
    struct Completion {
        std::int32_t taskEtid;
        std::vector<std::int32_t> newTaskEtids;
    };

    void SetupWorld();
    void SetupTaskList();
    ScreenTask PlayCompletions();
    ScreenTask CompleteWorldIfDone();

    TaskWorldView* worldView_ = nullptr;
    TaskListView* taskListView_ = nullptr;
    QQuickItem* transitionOverlay_ = nullptr;
    std::int32_t worldEtid_ = 0;
    std::deque<Completion> completions_;  // they are played one after the other
    Subscription taskCompleted_;
};

class DecorationHudButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT

public:
    Q_INVOKABLE void OnClick() { DecorationScene::Show(); }
};

}
