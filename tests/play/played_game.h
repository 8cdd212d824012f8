#pragma once

#include <QObject>
#include <filesystem>
#include <memory>

#include "battle/newcomer.h"
#include "core/game_application.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/logging/log_recorder.h"

class QPointingDevice;

namespace Zedoza::Game {

class GameBoard;
class MainGame;

// The whole game in its window, played by touches as fast as this machine can.
class PlayedGame : public QObject, public Finger {
public:
    explicit PlayedGame(std::filesystem::path dataFolder);
    ~PlayedGame() override;

    void Open();   // and waits until a battle runs
    void Close();  // as the window's close button does
    void Step();   // one frame of 1/60 s

    Player& ActivePlayer() override;
    const GameLoopState& State() override;
    void Drag(Vector2 from, Vector2 to) override;
    void TapBuyButton() override { Tap("buyTowerButton"); }
    void TapContinueButton() override { Tap("waveContinueButton"); }
    void Wait(double seconds) override;  // of battle: dialogs that stop it are read and closed

    bool IsOnScreen(const char* name) const;
    void Tap(const char* name);
    GameBoard& Board() const;
    MainGame& Game() const { return application_->Game(); }

protected:
    // Drawing takes most of a frame's time, so most frames go without.
    bool eventFilter(QObject* window, QEvent* event) override;

private:
    void StepBattle();
    QPoint InWindow(Vector2 onBoard) const;

    std::filesystem::path dataFolder_;
    SteppedClock clock_;
    int frames_ = 0;
    std::unique_ptr<GameApplication> application_;
    std::unique_ptr<QPointingDevice> finger_;
};

}
