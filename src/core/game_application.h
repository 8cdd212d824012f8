#pragma once

#include <filesystem>
#include <functional>
#include <memory>

#include "core/game_window.h"
#include "presentation/qml/frame_animation_driver.h"

namespace Zedoza::Game {

class MainGame;

// The program: a window, and the running game, which a restart replaces.
class GameApplication {
public:
    // A program that brings its own backend hands in how to start it; that is asked before each run.
    explicit GameApplication(const std::filesystem::path& dataFolder,
                             std::function<void()> startBackend = {});
    ~GameApplication();

    GameWindow& Window() { return window_; }
    MainGame& Game() { return *game_; }

    // What happens before each drawing. A test calls it as fast as it likes.
    void Step(double frameTime);  // seconds

private:
    void BeginGame();
    void EndGame();
    void OnStateChanged(Qt::ApplicationState state);

    FrameAnimationDriver animations_;
    GameWindow window_;
    std::function<void()> startBackend_;
    std::unique_ptr<MainGame> game_;
    bool isSuspended_ = false;
};

}
