#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"
#include "ui/lists/list_model.h"
#include "ui/widgets/price.h"

namespace Zedoza::Game {

struct LeagueBoosterTier {
    Q_GADGET

public:
    FIELD(QString, phase);  // "Inactive" below the one that is "Active", "Buy" for the next, "Lock" above
    FIELD(QString, percent);
    FIELD(QString, duration);
    FIELD(Price, price);
    FIELD(QString, lockedText);
    FIELD(QString, timeLeft);
};

// The ladder of boosters for league points: each can be bought while the one below it runs.
class LeagueBoosterDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel* tiers MEMBER tiers_ CONSTANT)

public:
    static QCoro::Task<> Display();

    void Show();
    Q_INVOKABLE void OnBuyTapped(int index) { Buy(index); }

private:
    void Render();
    ScreenTask Buy(int index);

    ListModel<LeagueBoosterTier> tiers_;
};

}
