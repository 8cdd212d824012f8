#pragma once

#include <QtQml/qqmlregistration.h>

#include "runtime/tasks/screen_task.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// The last wave of the stage is won; the button leads on to the next stage. Only whoever came back to this
// one by the map may stay in it.
class StageCompleteDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isLoading MEMBER isLoading_ NOTIFY changed)
    Q_PROPERTY(bool canStay MEMBER canStay_ NOTIFY changed)

public:
    static QCoro::Task<> Display();
    static bool IsOnlyWay();  // for whoever has won the stage for the first time and not left it since

    void Show();
    void OnEscapePressed() override;
    Q_INVOKABLE void OnNextStageClicked();

private:
    ScreenTask LoadNextStage();

    bool isLoading_ = false;
    bool canStay_ = false;
};

}
