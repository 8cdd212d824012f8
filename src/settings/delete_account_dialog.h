#pragma once

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Deletes the account once the player has typed the word for it. The restart then shows AccountDeletedDialog.
class DeleteAccountDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString inputText MEMBER inputText_ NOTIFY changed)
    Q_PROPERTY(bool canDeleteAccount READ CanDeleteAccount NOTIFY changed)
    SHOWN(QString, deleteWord);  // in the player's language

public:
    static void Display();

    void Show();
    [[nodiscard]] bool CanDeleteAccount() const;

    Q_INVOKABLE void OnDeleteAccountClicked() { DeleteAccount(); }
    Q_INVOKABLE void OnCancelClicked() { OnEscapePressed(); }
    void OnEscapePressed() override;

private:
    ScreenTask DeleteAccount();

    QString inputText_;
};

}
