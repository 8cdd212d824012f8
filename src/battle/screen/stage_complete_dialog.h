#pragma once

#include <QtQml/qqmlregistration.h>

#include "runtime/tasks/screen_task.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// The last wave of the stage is won; the button leads on to the next stage.
class StageCompleteDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isLoading MEMBER isLoading_ NOTIFY changed)

public:
    static QCoro::Task<> Display();
    // Also at the end of a stage that is played again. Before there is a map it is the only way on, and so
    // due after each wave.
    static bool IsDue();

    void Show();
    Q_INVOKABLE void OnNextStageClicked();

private:
    ScreenTask LoadNextStage();

    bool isLoading_ = false;
};

}
