#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Explains the system's question about tracking before it comes. Answers whether the player wants to go on.
class ATTSoftPromptDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<bool> Display();

    Q_INVOKABLE void OnConfirmClicked() { CloseWith(true); }
    Q_INVOKABLE void OnCancelClicked() { CloseWith(false); }
};

// Invites the player to connect their social network. Answers whether it is connected then.
class FacebookConnectPromptDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<bool> Display();

    Q_INVOKABLE void OnOkClicked() { Connect(); }

private:
    ScreenTask Connect();
};

}
