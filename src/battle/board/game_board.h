#pragma once

#include <QQuickItem>
#include <QUrl>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/board/field_views.h"
#include "battle/board/motion/screen_shake.h"
#include "battle/board/towers/tower_views.h"
#include "common/subscription.h"
#include "simulation/view/battle_view.h"
#include "ui/items/gameplay_pause.h"

namespace schema {
class EntityTemplate;
}

namespace Zedoza::Game {

class BuyTowerButton;
class FrameClock;
class PathLine;
class Player;
class Swarm;
class TowerPlacement;
class WaveBeginText;

// The battle on screen. It follows the battle's state step by step, and hands the player's fingers to the
// battle. One board serves all battles of a run.
class GameBoard : public QQuickItem, public BattleView {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* world MEMBER world_)  // its origin is the board's, its y grows downward
    Q_PROPERTY(PathLine* pathLine MEMBER pathLine_)
    Q_PROPERTY(Swarm* swarm MEMBER swarm_)
    Q_PROPERTY(BuyTowerButton* buyTowerButton MEMBER buyTowerButton_)
    Q_PROPERTY(WaveBeginText* waveBeginText MEMBER waveBeginText_)
    Q_PROPERTY(QUrl armedPowerUp MEMBER armedPowerUp_ NOTIFY armedPowerUpChanged)  // its icon, or empty
    Q_PROPERTY(QPointF aim MEMBER aim_ NOTIFY aimChanged)  // a good one for it, in the world

public:
    GameBoard();
    ~GameBoard() override;

    static GameBoard* Instance();  // that of the running game; null before it has one

    // Once, when it has its place in the scene.
    void Initialize();
    // While another scene takes the battle's place, the battle waits. A new battle is in sight.
    void SetOutOfSight(bool isOutOfSight);

    QCoro::Task<> Setup(std::shared_ptr<const GameLoopState> state) override;
    void UpdateState(const GameLoopState& state) override;
    void CleanUp() override;
    void OnEvent(const GameEvent& event) override;
    void OnPaused() override;
    void OnResumed() override;
    void PlaySound(std::string_view name) override;
    float MergeAnimDuration() const override { return towers_.MergeAnimDuration; }
    bool IsOverPowerupButtons(Vector2 position) const override { return HasPowerupButtonAt(position); }

    // The screen around the board knows its buttons.
    std::function<bool(Vector2 position)> HasPowerupButtonAt = [](Vector2) { return false; };

    bool IsOnPath(Vector2 place) const;

    // For tutorials: the views that they point at, null while there is none.
    QQuickItem* GetTowerPosition(std::string_view towerId) const { return towers_.Find(towerId); }
    TowerPlacement* GetTowerPlacement(std::size_t index) const;
    static constexpr int NoPlacement = -1;
    std::optional<int> OnlyInvitingPlacement;  // while a lesson asks for it

signals:
    void armedPowerUpChanged();
    void aimChanged();

protected:
    void touchEvent(QTouchEvent* event) override;
    void touchUngrabEvent() override { LoseFingers(); }
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseUngrabEvent() override { LoseFingers(); }

private:
    void CreateStage(const GameLoopState& state);
    void UpdatePlaces(const GameLoopState& state);
    void UpdateEffects(const GameLoopState& state);
    void ShowArmedPowerUp(const schema::EntityTemplate* powerUp);
    void AimAtCrowd(const GameLoopState& state);
    void UpdateWave();
    void OnFrame(float seconds);
    void OnBuyTowerClicked();
    void InitAnimDurations(float multiplier);
    void PlaceWorld(Vector2 shake);
    static void LoseFingers();

    QQuickItem* world_ = nullptr;
    PathLine* pathLine_ = nullptr;
    Swarm* swarm_ = nullptr;
    BuyTowerButton* buyTowerButton_ = nullptr;
    WaveBeginText* waveBeginText_ = nullptr;

    std::shared_ptr<Player> activePlayer_;  // of the battle that is shown; null without one
    std::int64_t activePlayerId_ = -1;
    std::vector<Subscription> modelEvents_;
    Subscription mergeLevelRotationChanges_;
    std::vector<QQuickItem*> mergeBoards_, activeMbCells_;
    std::vector<TowerPlacement*> activeTowerPlacements_;
    TowerViews towers_;
    FieldViews field_;
    const schema::EntityTemplate* armedPowerUpEt_ = nullptr;
    QUrl armedPowerUp_;
    QPointF aim_{-420, -304};
    ScreenShake shake_;
    std::optional<GameplayPause> outOfSight_;
    std::unique_ptr<FrameClock> clock_;
};

}
