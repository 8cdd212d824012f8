#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Tells the player, once, that towers merge by themselves from now on.
class AutoMergeUnlockedDialog : public AnsweringDialog<bool> {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<bool> Display();

    void Show() { SetAnswer(true); }

protected:
    void OnClosing() override;
};

}
