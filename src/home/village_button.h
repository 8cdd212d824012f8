#pragma once

#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Game {

// Leads to the village, unless a scene is already on its way. The battle waits meanwhile.
QCoro::Task<> LoadHomeScene();

// Calls while a reward waits in the village.
class VillageButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, isCalling);

public:
    void Render() override;
    Q_INVOKABLE void OnClicked();
};

}
