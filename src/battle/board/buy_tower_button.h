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
    Q_PROPERTY(bool isInviting MEMBER isInviting_ NOTIFY changed)
    Q_PROPERTY(bool isSelling MEMBER isSelling_ NOTIFY changed)  // takes towers back instead

public:
    void UpdateState(const GameLoopState& state);

signals:
    void changed();
    void clicked();

private:
    QString towerCostText_, sellText_;
    bool canBuy_ = false;
    bool isInviting_ = false;
    bool isSelling_ = false;
};

}
