#pragma once

#include "ui/base_scene.h"

namespace Zedoza::Game {

// The hollow's village, where the features have their buttons. It has no rules of its own.
class HomeScene : public BaseScene {
    Q_OBJECT
    QML_ELEMENT

public:
    QCoro::Task<> OnDisplayed() override;
    void OnEscapePressed() override { OnBattleClicked(); }

    Q_INVOKABLE void OnBattleClicked();
    Q_INVOKABLE void OnSettingsClicked();
};

}
