/*
 * Declares the QML item for one tower class, with texts and flags ready to bind to.
 */
#pragma once

#include <QColor>
#include <QtQml/qqmlregistration.h>

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// A class's section of the tower menu.
class TowerClassContainer : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int towerClass MEMBER towerClass_)
    Q_PROPERTY(QList<int> towerEtids MEMBER towerEtids_ NOTIFY towersChanged)
    SHOWN(QString, classNameText);
    SHOWN(QColor, classColor);
    SHOWN(QString, bonusDmgText);  // empty while there is no bonus to show
    SHOWN(QString, bonusDmgInfoText);
    SHOWN(bool, hasPrestiged);
    SHOWN(int, stars);
    SHOWN(QString, prestigeInfoText);
    // The cost as a bare number, without a word around it.
    SHOWN(QString, upgradeButtonText);
    SHOWN(bool, canUpgrade);

public:
    Q_INVOKABLE void OnTowerListItemClicked(int towerEtid);
    Q_INVOKABLE void OnUpgradeClicked();

signals:
    // Raised once, at completion; later updates leave the towers alone.
    void towersChanged();

protected:
    void componentComplete() override;

private:
    void UpdateTowerClassUI();

    // A schema::TowerClass kept as an int, so that QML can set it. It must be set before
    // completion.
    int towerClass_ = 0;
    QList<int> towerEtids_;
};

}
