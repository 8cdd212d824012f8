#pragma once

#include <memory>
#include <vector>

#include "common/subscription.h"
#include "player/rules/grant_manager.h"
#include "runtime/tasks/screen_task.h"
#include "ui/base_scene.h"

namespace schema {
class ChestOpenedModelEvent;
class WaveUpdateModelEvent;
}

namespace Zedoza::Game {

class BattlePanel;
class PowerUpSlots;
class TowerMenu;
class WaveBar;

// The battle screen: what lies around the board, the panels that cover it, and what follows a wave.
class GameScene : public BaseScene {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(WaveBar* waveBar MEMBER waveBar_)
    Q_PROPERTY(PowerUpSlots* powerUpSlots MEMBER powerUpSlots_)
    Q_PROPERTY(TowerMenu* towerMenu MEMBER towerMenu_)
    Q_PROPERTY(BattlePanel* shopMenu MEMBER shopMenu_ NOTIFY changed)  // without one, its button is hidden
    Q_PROPERTY(BattlePanel* map MEMBER map_)
    Q_PROPERTY(bool isWaveContinueShown MEMBER isWaveContinueShown_ NOTIFY waveContinueChanged)
    Q_PROPERTY(int waveNumber MEMBER waveNumber_ NOTIFY waveContinueChanged)  // that it starts

public:
    QCoro::Task<> Setup(std::shared_ptr<BaseSceneArguments> arguments) override;
    QCoro::Task<> CleanUp() override;
    void OnEscapePressed() override;
    bool CanStartUXScript() const override;

    void SetupProgressBar();
    void BeginAnew();  // at the first wave
    void HideOpenPanel();

    Q_INVOKABLE void OnSettingsClicked();
    Q_INVOKABLE void OnWaveContinueButtonClicked();
    Q_INVOKABLE void OnReplayBoss();

signals:
    void waveContinueChanged();
    void waveWon(int waveNumber, bool comesAgain);
    void waveLost();
    void begunAnew();

private:
    BattlePanel* GetOpenPanel() const;  // the one that the back key closes first
    bool IsPlayerBusy() const;
    void OnChestOpened(const schema::ChestOpenedModelEvent& event);
    ScreenTask FollowBattle();
    void OnWaveUpdate(const schema::WaveUpdateModelEvent& event);
    void OnEnemyKilled();
    void BeginAfterWave();  // won or lost
    void EndAfterWave(bool mayPrompt);
    ScreenTask PresentWin(GrantList grants);
    ScreenTask PresentLoss(schema::WaveUpdateModelEvent event);

    WaveBar* waveBar_ = nullptr;
    PowerUpSlots* powerUpSlots_ = nullptr;
    TowerMenu* towerMenu_ = nullptr;
    BattlePanel* shopMenu_ = nullptr;
    BattlePanel* map_ = nullptr;
    std::vector<Subscription> modelEvents_;
    std::vector<schema::ChestOpenedModelEvent> wonChests_;  // not shown yet
    Subscription lessonBegins_;
    bool hadLesson_ = false;  // in this fight, or since the last one
    bool isDragging_ = false;
    bool isNextStageDue_ = false;  // by the last wave
    bool isWaveContinueShown_ = false;
    int waveNumber_ = 0;
};

}
