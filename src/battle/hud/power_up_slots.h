#pragma once

#include <QtQml/qqmlregistration.h>

#include "common/numbers/vector2.h"
#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// Arms its power-up, and counts down until it can be used again.
class PowerUpSlot : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int index MEMBER index_ NOTIFY changed)
    SHOWN(int, powerUpEtid);  // 0: it is empty
    SHOWN(QString, displayNameText);
    SHOWN(QString, icon);
    SHOWN(QString, cooldownTimerText);
    SHOWN(bool, isArmed);

public:
    Q_INVOKABLE void OnSelected();

protected:
    void componentComplete() override;

private:
    std::int32_t GetCooldownId() const;
    void Setup(std::int32_t powerUpEtid);
    ScreenTask FollowBattle();

    int index_ = 0;
};

// The row of slots.
class PowerUpSlots : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* powerUpSlotContainer MEMBER powerUpSlotContainer_)
    SHOWN(int, count);

public:
    // A player without slots gets an empty one from wave 10 on, on request with a word about it.
    Q_INVOKABLE void UpdatePowerUpSlots(bool showPopup);
    bool IsOverPowerupButtons(Vector2 onBoard) const;

private:
    QQuickItem* powerUpSlotContainer_ = nullptr;
};

}
