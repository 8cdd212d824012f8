#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

#include "runtime/tasks/screen_task.h"

class QQuickItem;

namespace Zedoza::Game {

// What the developers' buttons on the game's own screens call.
class DeveloperTools : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    // In place of the dialog that holds the button, if one does.
    Q_INVOKABLE void OpenPanel(QQuickItem* button);

    // For the panic popup, which may come before anybody is identified.
    Q_INVOKABLE bool CanReset() const;
    Q_INVOKABLE void OnDeleteUserBlobClicked();
    Q_INVOKABLE void OnResetButtonClicked() { ForgetIfConfirmed(); }

private:
    ScreenTask ForgetIfConfirmed();
};

}
