#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

enum class ConfirmDisposition { Unknown, Neutral, Positive, Warning };

// Asks the player to confirm something.
class ConfirmDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, header);
    SHOWN(QString, body);
    SHOWN(QString, confirmText);
    SHOWN(QString, cancelText);
    SHOWN(bool, isWarning);

public:
    // Answers whether the player confirmed. Buttons without a text say "Okay" and "Cancel" in the player's
    // language.
    static QCoro::Task<bool> Display(ConfirmDisposition disposition, std::string header, std::string body,
                                     std::string confirmText = {}, std::string cancelText = {},
                                     bool isSystemDialog = false);
    static QCoro::Task<bool> DisplayWarning(std::string body);  // "Are You Sure?"

    void Show(ConfirmDisposition disposition, const std::string& header, const std::string& body,
              const std::string& confirmText, const std::string& cancelText);
    Q_INVOKABLE void OnConfirmClicked() { CloseWith(true); }
    Q_INVOKABLE void OnCancelClicked() { CloseWith(false); }
};

}
