#pragma once

#include <QObject>
#include <filesystem>
#include <functional>
#include <memory>

#include "battle/newcomer.h"
#include "core/game_application.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/logging/log_recorder.h"
#include "sandbox/server.h"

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

    // Opens as well, but waits for nothing: something is wrong with the backend.
    void Launch(const Sandbox::Behaviour& backend = {});
    void SetBackend(const Sandbox::Behaviour& backend) { application_->Backend()->SetBehaviour(backend); }
    void WaitForBattle();
    void WaitUntil(const std::function<bool()>& isSo);  // throws when it never comes
    void LeaveFor(double seconds);                      // to another application
    void Restart();                                     // and waits for the battle

    Player& ActivePlayer() override;
    const GameLoopState& State() override;
    void Drag(Vector2 from, Vector2 to) override;
    void Carry(Vector2 from, Vector2 to);  // a drag without its end
    void Release(Vector2 at);
    void TapBuyButton() override { Tap("buyTowerButton"); }
    void TapContinueButton() override { Tap("waveContinueButton"); }
    void Wait(double seconds) override;  // of battle: dialogs that stop it are read and closed

    bool IsOnScreen(const char* name) const;
    void Tap(const char* name);
    std::string Read(const char* name) const;  // the text of a label on screen
    SteppedClock& Clock() { return clock_; }
    GameBoard& Board() const;
    GameWindow& Window() const { return application_->Window(); }
    MainGame& Game() const { return application_->Game(); }

protected:
    // Drawing takes most of a frame's time, so most frames go without.
    bool eventFilter(QObject* window, QEvent* event) override;

private:
    void StepBattle();
    void Advance();
    void FinishStep();
    QPoint InWindow(Vector2 onBoard) const;

    std::filesystem::path dataFolder_;
    SteppedClock clock_;
    int frames_ = 0;
    std::unique_ptr<GameApplication> application_;
    std::unique_ptr<QPointingDevice> finger_;
};

}
