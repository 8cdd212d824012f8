#pragma once

#include <QtQml/qqmlregistration.h>

#include "common/numbers/big_double.h"
#include "ui/dialogs/base_dialog.h"

namespace Zedoza::Game {

// Welcomes the player back with what the towers earned meanwhile, which is paid already.
class OfflineCoinsDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString message MEMBER message_ NOTIFY changed)
    Q_PROPERTY(QString coins MEMBER coins_ NOTIFY changed)

public:
    static QCoro::Task<> Display(BigDouble offlineCoins);

    void Show(const BigDouble& offlineCoins);

signals:
    void changed();

protected:
    void OnClosing() override;

private:
    QString message_;
    QString coins_;
};

}
