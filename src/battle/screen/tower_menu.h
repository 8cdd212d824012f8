#pragma once

#include "battle/screen/battle_panel.h"

namespace Zedoza::Game {

// Everything that the player can level up: the towers by class, the power-ups and the utilities.
class TowerMenu : public BattlePanel {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QList<int> towerClasses READ TowerClasses CONSTANT)
    Q_PROPERTY(
        bool isPageComplete MEMBER isPageComplete_ WRITE SetPageComplete)  // its sections come a frame apart
    SHOWN(QList<int>, utilityEtids);
    SHOWN(QList<int>, powerUpEtids);

public:
    QList<int> TowerClasses() const;
    // Opens with that entry in its middle, or at the top for none.
    void ShowAt(std::int32_t etid);
    Q_INVOKABLE void ShowFirstUpgradable();

    void SetPageComplete(bool isComplete);

    Q_INVOKABLE void OnUtilitiesListItemClicked(int etid);
    Q_INVOKABLE void OnPowerUpListItemClicked(int etid);

private:
    void OnShowing() override;
    void ScrollToWanted();

    bool isPageComplete_ = false;
    std::int32_t wantedEtid_ = 0;
};

}
