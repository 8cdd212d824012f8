#pragma once

#include <memory>
#include <vector>

#include "common/subscription.h"
#include "player/rules/grant_manager.h"
#include "runtime/screen_task.h"
#include "ui/scenes/base_scene.h"

namespace schema {
class WaveUpdateModelEvent;
}

namespace Zedoza::Game {

class WaveBar;

// The battle screen: what lies around the board, and what follows a wave.
class GameScene : public BaseScene {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(WaveBar* waveBar MEMBER waveBar_)
    Q_PROPERTY(bool isWaveContinueShown MEMBER isWaveContinueShown_ NOTIFY waveContinueChanged)
    Q_PROPERTY(bool isRetry MEMBER isRetry_ NOTIFY waveContinueChanged)              // the last wave was lost
    Q_PROPERTY(QString hyperModeText MEMBER hyperModeText_ NOTIFY hyperModeChanged)  // empty while it is off

public:
    QCoro::Task<> Setup(std::shared_ptr<BaseSceneArguments> arguments) override;
    QCoro::Task<> CleanUp() override;

    void SetupProgressBar();

    Q_INVOKABLE void OnSettingsClicked();
    Q_INVOKABLE void OnWaveContinueButtonClicked();
    Q_INVOKABLE void OnHyperModeButtonClicked();
    Q_INVOKABLE void OnReplayBoss();

signals:
    void waveContinueChanged();
    void hyperModeChanged();
    void waveWon(int waveNumber);
    void waveLost();

private:
    ScreenTask FollowBattle();
    void OnWaveUpdate(const schema::WaveUpdateModelEvent& event);
    ScreenTask PresentWin(GrantList grants);
    void OfferNextStage();  // if the current one is complete
    ScreenTask ReplayBoss();
    void UpdateHyperMode();

    WaveBar* waveBar_ = nullptr;
    std::vector<Subscription> modelEvents_;
    bool isWaveContinueShown_ = false;
    bool isRetry_ = false;
    bool isReplayingBoss_ = false;
    QString hyperModeText_;
};

}
