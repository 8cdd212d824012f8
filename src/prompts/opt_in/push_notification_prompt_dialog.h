#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Says what notifications are for before the device asks. Answers whether they were allowed.
class PushNotificationPromptDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<bool> Display();

    Q_INVOKABLE void OnOkClicked() { BeginPrompt(); }

private:
    ScreenTask BeginPrompt();
};

}
