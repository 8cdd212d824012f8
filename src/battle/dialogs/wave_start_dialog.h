#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Announces the next wave. Its button runs the callback; the back key doesn't.
class WaveStartDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(int, waveNumber);

public:
    static QCoro::Task<> Display(std::function<void()> onStartCallback);

    void Show(std::function<void()> onStartCallback);
    Q_INVOKABLE void OnCloseClicked();

private:
    std::function<void()> onStartCallback_;
};

}
