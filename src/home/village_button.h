#pragma once

#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Game {

// Leads to the village, unless a scene is already on its way. The battle waits meanwhile.
QCoro::Task<> LoadHomeScene();

class VillageButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT

public:
    Q_INVOKABLE void OnClicked();
};

}
