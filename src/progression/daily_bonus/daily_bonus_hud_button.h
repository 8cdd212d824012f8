#pragma once

#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Game {

// Opens a daily bonus of either kind, and calls while it has something for free.
class DailyBonusHUDButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int dailyBonusEtid MEMBER etid_)
    SHOWN(bool, isCalling);

public:
    bool CanShow() const override;
    void Render() override;

    Q_INVOKABLE void OnClicked();

private:
    bool HasCards() const;

    int etid_ = 0;
};

}
