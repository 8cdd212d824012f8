#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// A tower, a power-up or a utility as the tower menu and the upgrade dialogs show it. It follows the player.
class CardUpgradeView : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int etid READ Etid WRITE SetEtid NOTIFY changed)
    SHOWN(QString, templateName);  // tutorials know its buttons by it
    SHOWN(QString, nameText);
    SHOWN(QString, descText);
    SHOWN(QString, icon);
    SHOWN(int, level);
    SHOWN(int, cards);
    SHOWN(int, cardsCost);
    SHOWN(int, hammersCost);
    SHOWN(bool, lacksHammers);
    SHOWN(bool, isMaxLevel);
    SHOWN(bool, isUnlocked);
    SHOWN(bool, canUpgrade);
    SHOWN(bool, isActive);  // its class's tower, or in a power-up slot
    // Of a tower alone.
    SHOWN(int, rarity);
    SHOWN(QString, rarityText);
    SHOWN(QString, powerText);

public:
    int Etid() const { return etid_; }
    void SetEtid(int etid);

    Q_INVOKABLE void OnUpgradeClicked() { Upgrade(); }

signals:
    void upgraded();

protected:
    void componentComplete() override;

private:
    void Refresh();
    ScreenTask Upgrade();

    int etid_ = 0;
};

// One page of the tower upgrade dialog.
class TowerUpgradePanel : public CardUpgradeView {
    Q_OBJECT
    QML_ELEMENT

public:
    Q_INVOKABLE void OnSetActiveClicked();
};

// What every upgrade sounds like.
void PlayUpgradeSound();

}
