#pragma once

#include <QtQml/qqmlregistration.h>

#include "runtime/panic_solution.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Tells the player something; one button closes it.
class AlertDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, header);
    SHOWN(QString, body);
    SHOWN(QString, buttonText);

public:
    // Answers whether the button closed it. Without a text the button says "Okay" in the player's language.
    // What may turn out otherwise while it is read brings a check, by which the dialog goes again.
    static QCoro::Task<bool> Display(std::string header, std::string body, std::string buttonText = {},
                                     bool isSystemDialog = false, std::function<bool()> isStillSo = {});
    // Waits for buttons ahead of their features.
    static QCoro::Task<bool> ComingSoon(std::string_view featureName);

    void Show(const std::string& header, const std::string& body, const std::string& buttonText,
              const std::function<bool()>& isStillSo = {});
    // Of a fatal failure: only the text changes, to the one for players or the message for developers.
    void Show(const std::string& header, const std::string& body, const std::string& message,
              PanicSolution solution);
    Q_INVOKABLE void OnOkClicked() { CloseWith(true); }
};

}
