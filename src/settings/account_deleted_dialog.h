#pragma once

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Tells that the account is gone. It can't be closed; its button starts over with a new one.
class AccountDeletedDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static void Display();

    Q_INVOKABLE void OnStartOverClicked();
    void OnEscapePressed() override {}
};

}
