#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/dialogs/base_dialog.h"

namespace schema {
enum TowerClass : int;
}

// What the entries of the tower menu open. The menu follows the player by itself, so none reports back.
namespace Zedoza::Game {

// The towers of one class, a page each.
class TowerUpgradeDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QList<int> towerEtids MEMBER towerEtids_ NOTIFY changed)
    Q_PROPERTY(int activePanelIndex MEMBER activePanelIndex_ NOTIFY activePanelChanged)

public:
    static QCoro::Task<> Display(schema::TowerClass towerClass, std::int32_t focusTowerEtid);

    void Show(schema::TowerClass towerClass, std::int32_t focusTowerEtid);
    Q_INVOKABLE void MoveToPanel(int index);

    // One gesture turns one page at most.
    Q_INVOKABLE void OnBeginDrag() { isDragging_ = true; }
    Q_INVOKABLE void OnDrag(double distance);  // to the right, in units of the design

signals:
    void activePanelChanged();

private:
    QList<int> towerEtids_;
    int activePanelIndex_ = 0;
    bool isDragging_ = false;
};

class UtilityUpgradeDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(int, utilityEtid);

public:
    static QCoro::Task<> Display(std::int32_t utilityEtid);

    void Show(std::int32_t utilityEtid) { utilityEtid_ = utilityEtid; }
};

// Also puts the power-up into a slot, and takes it out.
class PowerUpUpgradeDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(int, powerUpEtid);
    SHOWN(QStringList, powerUpSwapSlots);  // their icons, while the player is to choose one
    SHOWN(QStringList, powerUpSwapNames);

public:
    static QCoro::Task<> Display(std::int32_t powerUpEtid);

    void Show(std::int32_t powerUpEtid) { powerUpEtid_ = powerUpEtid; }
    Q_INVOKABLE void OnActivateClicked();
    Q_INVOKABLE void OnDeactivateClicked();
    Q_INVOKABLE void OnPowerUpSwapClicked(int slotIndex);

private:
    void ShowSwapPowerUp();
    ScreenTask SwapPowerUps(int slotIndex);
};

// Spends scrolls on the stars of a class.
class ClassUpgradeDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(QString, classNameText);
    SHOWN(QString, towerIcon);
    SHOWN(int, stars);
    SHOWN(QString, starsText);
    SHOWN(QString, multiplierText);
    SHOWN(QString, scrollsAmountText);
    SHOWN(QString, upgradeButtonText);
    SHOWN(bool, canUpgrade);

public:
    static QCoro::Task<> Display(schema::TowerClass towerClass);

    void Show(schema::TowerClass towerClass);
    Q_INVOKABLE void OnUpgradeClicked() { Upgrade(); }

signals:
    void upgraded();

private:
    void SetupUI();
    ScreenTask Upgrade();

    schema::TowerClass towerClass_{};
};

// Says what an empty power-up slot is for.
class UnassignedPowerUpDialog : public BaseDialog {
    Q_OBJECT
    QML_ELEMENT

public:
    static QCoro::Task<> Display();
};

}
