#pragma once

#include <QQuickItem>

namespace Zedoza::Game {

struct GameLoopState;

// Under the merge board: sells the next tower, and takes back the ones that are dropped on it.
class BuyTowerButton : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString towerCostText MEMBER towerCostText_ NOTIFY changed)
    Q_PROPERTY(QString sellText MEMBER sellText_ NOTIFY changed)
    Q_PROPERTY(bool canBuy MEMBER canBuy_ NOTIFY changed)
    Q_PROPERTY(bool isCarrying MEMBER isCarrying_ NOTIFY changed)  // a tower, if only to another place
    Q_PROPERTY(bool isInviting MEMBER isInviting_ NOTIFY changed)
    Q_PROPERTY(Side side MEMBER side_ NOTIFY changed)

public:
    enum Side {
        Buying,
        ShelfFull,   // no room for another tower
        Selling,     // a tower is carried and can be dropped here
        SellingNow,  // it hangs over the basket
    };
    Q_ENUM(Side)

    void UpdateState(const GameLoopState& state);

signals:
    void changed();
    void clicked();

private:
    QString towerCostText_, sellText_;
    bool canBuy_ = false;
    bool isCarrying_ = false;
    bool isInviting_ = false;
    Side side_ = Buying;
};

}
