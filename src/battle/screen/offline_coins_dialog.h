#pragma once

#include <QtQml/qqmlregistration.h>

#include "common/numbers/big_double.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Welcomes the player back with what the towers earned meanwhile, which is paid already.
class OfflineCoinsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, message);
    SHOWN(QString, coins);

public:
    static QCoro::Task<> Display(BigDouble offlineCoins);

    void Show(const BigDouble& offlineCoins);

protected:
    void OnClosing() override;
};

}
