#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Registers the device for push notifications, and has the backend send it three.
class PNTestDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, debugLabel);

public:
    static QCoro::Task<> Display();

    void Show() { WriteStatus("\n\nWaiting..."); }
    Q_INVOKABLE void OnRegisterClicked() { BeginRegister(); }
    Q_INVOKABLE void OnTestSendClicked() { BeginTestSend(); }

private:
    ScreenTask BeginRegister();
    ScreenTask BeginTestSend();
    void WriteStatus(const std::string& outcome);
};

}
