#pragma once

#include <QtQml/qqmlregistration.h>

#include "ui/base_scene.h"

namespace Zedoza::Game {

// Where the battle is not the player's own: a duel against the bot, or the wait while waves are skipped.
class SimulationScene : public BaseScene {
    Q_OBJECT
    QML_ELEMENT
    SHOWN(bool, isDuel);
    SHOWN(QString, wave);
    SHOWN(QString, playerCoins);
    SHOWN(QString, botCoins);
    SHOWN(bool, isWaveContinueShown);

public:
    static QCoro::Task<> BeginDuel();
    // As if every earlier wave had been won; ends in the player's battle.
    static QCoro::Task<> ProgressWaves(std::int32_t waveNumber);

    QCoro::Task<> Setup(std::shared_ptr<BaseSceneArguments> arguments) override;
    QCoro::Task<> OnDisplayed() override;
    bool CanStartUXScript() const override { return false; }
    void OnEscapePressed() override;  // leaves the duel

    Q_INVOKABLE void OnWaveContinueButtonClicked();

private:
    void Render();
};

}
