#pragma once

#include <QtQml/qqmlregistration.h>

#include "battle/dialogs/video_offer_dialog.h"
#include "common/numbers/big_double.h"

namespace Zedoza::Game {

// Welcomes the player back with what the towers earned meanwhile, which is paid already. A video pays it
// again.
class OfflineCoinsDialog : public VideoOfferDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, message);
    SHOWN(QString, coins);
    SHOWN(QString, doubleCoins);
    SHOWN(bool, canDouble);

public:
    static QCoro::Task<> Display(BigDouble offlineCoins);

    void Show(const BigDouble& offlineCoins);
    Q_INVOKABLE void OnDoubleClicked() { StartDoubleCoinsFlow(); }

private:
    void OnClosing() override;
    ScreenTask StartDoubleCoinsFlow();

    BigDouble bonusCoins_;
};

}
