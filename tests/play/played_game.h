#pragma once

#include <QTemporaryDir>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>

#include "core/game_application.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/logging/log_recorder.h"
#include "runtime/tasks/await.h"
#include "sandbox/built_in_backend.h"
#include "simulation/newcomer.h"
#include "ui/screen.h"

namespace Zedoza::Game {

class GameBoard;
class MainGame;

// What the game says at error level whenever a new device registers for push notifications.
inline constexpr char EverydayError[] = "Registration successful";

// The whole game in its window, played by touches as fast as this machine can. No time passes while a request
// is under way, so a slow machine plays the same game as a fast one.
class PlayedGame : public Screen, public Finger {
public:
    explicit PlayedGame(std::filesystem::path dataFolder);  // and opens it
    ~PlayedGame() override;

    void Open();   // and waits until a battle runs
    void Close();  // as the window's close button does
    void Kill();   // as a system does that needs the memory: the device has what was written by then
    // What the player's second device holds. At first that is a backup of this one.
    std::filesystem::path OtherDevice();
    void ChangeDevice();  // closes the game; the next one runs on the other
    // Opens or restarts the game with a save that was changed so.
    void Given(const std::function<void(Player&)>& change);

    // Opens as well, but waits for nothing: something is wrong with the backend.
    void Launch(const Sandbox::Behaviour& backend = {});
    void SetBackend(const Sandbox::Behaviour& backend);  // also before it opens; until it closes
    Sandbox::Server& Backend() const { return *sandbox_.Running(); }
    void StopBackend() { sandbox_ = {}; }  // under the running game
    void StartBackend();                   // again, at the same address
    std::filesystem::path Content;         // the release that it serves from its next start on
    bool WaitsForReplies = true;           // false: frames go on while a request is under way
    bool PlaysTutorials = false;           // else every player begins as one who has had them all

    void WaitForBattle();
    void WaitUntil(const std::function<bool()>& isSo);  // throws when it never comes
    void WaitFor(std::string_view name);                // until that is on screen
    void WaitForScene(std::string_view name);
    void GoToVillage();
    void Leave();  // to another application
    void ComeBack();
    void LeaveFor(double seconds);
    void SleepFor(double seconds);  // as a computer does: without a word
    void Restart();                 // and waits for the battle
    // For the device and the backend alike, within one frame or while the game is closed. A game that has
    // run for six and a half days restarts.
    void PassTime(TimeSpan time);

    // Plays on until the task has its answer.
    template <class T>
    T Finish(QCoro::Task<T> task) {
        WaitUntil([&] { return task.isReady(); });
        return Await(std::move(task));
    }

    Player& ActivePlayer() override;
    const GameLoopState& State() override;
    void Drag(Vector2 from, Vector2 to) override;
    void Carry(Vector2 from, Vector2 to);  // a drag without its end
    void Release(Vector2 at);
    void TapBuyButton() override { Tap("buyTowerButton"); }
    void TapContinueButton() override { Tap("waveContinueButton"); }
    void Wait(double seconds) override;  // of battle: dialogs that stop it are read and closed

    // Lets the window make the frames and decide what it draws, as in play. Answers how many it drew.
    int CountDrawings(double seconds);

    SteppedClock& Clock() { return clock_; }
    GameBoard& Board() const;
    QPoint InWindow(Vector2 onBoard) const;
    GameWindow& Window() const override;
    MainGame& Game() const { return application_->Game(); }

protected:
    struct Closed {};
    PlayedGame(std::filesystem::path dataFolder, Closed);

private:
    void StepFrame() override;
    void StepBattle();
    void Advance();
    void FinishStep();
    void PassTutorials();
    void AwaitReplies();
    void AllowForSlowMachine();
    void SetBackendTime();

    std::filesystem::path dataFolder_;
    std::optional<QTemporaryDir> otherDevice_;
    SteppedClock clock_;
    const DateTime beginning_ = clock_.UtcNow();  // the backend's time doesn't follow the device's date
    Sandbox::Behaviour backend_;
    Sandbox::BuiltInBackend sandbox_;
    std::unique_ptr<GameApplication> application_;
    std::weak_ptr<Player> pastTutorials_;
};

}
