#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Asks for stars and answers whether they were five. After fewer it offers to write to support.
class RateAppSoftPromptDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, appName);
    SHOWN(int, stars);  // 0 until they are given

public:
    static QCoro::Task<bool> Display();

    void Show();
    void OnEscapePressed() override;
    Q_INVOKABLE void OnStarsClicked(int stars);
    Q_INVOKABLE void OnFeedbackClicked();
};

}
