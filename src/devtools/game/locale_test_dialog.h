#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Shows what the device says of its locale, or every phrase as it was written. Can mask all translated texts.
class LocaleTestDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, debugLabel);
    SHOWN(bool, isTestStringMode);
    SHOWN(bool, isDebugMode);
    SHOWN(QString, activeLocSheetName);
    SHOWN(QString, activeLocKey);
    SHOWN(QString, localizedLabel);

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void ToggleTestMode();
    Q_INVOKABLE void ToggleDebugMode();
    Q_INVOKABLE void PressSheetLeft() { UpdateView(-1, 0); }
    Q_INVOKABLE void PressSheetRight() { UpdateView(1, 0); }
    Q_INVOKABLE void PressKeyLeft() { UpdateView(0, -1); }
    Q_INVOKABLE void PressKeyRight() { UpdateView(0, 1); }

private:
    void UpdateView(int sheetStep = 0, int keyStep = 0);
};

}
