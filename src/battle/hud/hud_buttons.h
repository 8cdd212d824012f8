#pragma once

#include "ui/widgets/hud_button_layout.h"

// The battle's own round buttons.
namespace Zedoza::Game {

// Counts down while its booster runs.
class BoosterButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Booster booster MEMBER booster_)
    SHOWN(bool, locked);
    SHOWN(bool, isActive);
    SHOWN(QString, cooldownTimerText);  // none for a subscriber, whose boosters never end

public:
    enum Booster { Coins, Towers, AutoMerge };  // as schema::Booster
    Q_ENUM(Booster)

    bool CanShow() const override;
    Q_INVOKABLE void OnClicked();

protected:
    void componentComplete() override;

private:
    ScreenTask FollowClock();

    Booster booster_ = Coins;
};

// Steps through the battle's speeds while hyper mode is on.
class HyperModeButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString hyperModeButtonText READ Text NOTIFY changed)

public:
    bool CanShow() const override;
    QString Text() const;
    Q_INVOKABLE void OnHyperModeButtonClicked();
};

class TowerMenuButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, upgradeIndicator);

public:
    void Render() override;
};

class ShopMenuButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, chestIndicator);  // one that costs nothing, or an advert, is ready

public:
    void Render() override;
};

// The merge level with which new towers come.
class MinMergeLevelSetter : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int minMergeLevel READ MinMergeLevel NOTIFY changed)

public:
    bool CanShow() const override;
    int MinMergeLevel() const;
};

}
