#pragma once

#include <filesystem>
#include <memory>

#include "core/game_window.h"
#include "presentation/qml/frame_animation_driver.h"

namespace Zedoza::Sandbox {
class Server;
}

namespace Zedoza::Game {

class MainGame;

// The program: a window, the backend if none is configured, and the running game, which a restart replaces.
class GameApplication {
public:
    explicit GameApplication(const std::filesystem::path& dataFolder);
    ~GameApplication();

    GameWindow& Window() { return window_; }
    MainGame& Game() { return *game_; }
    Sandbox::Server* Backend() { return sandbox_.get(); }  // null if another one is configured

    // What happens before each drawing. A test calls it as fast as it likes.
    void Step(double frameTime);  // seconds

private:
    void StartSandbox();
    void BeginGame();
    void EndGame();
    void OnStateChanged(Qt::ApplicationState state);

    FrameAnimationDriver animations_;
    GameWindow window_;
    std::unique_ptr<Sandbox::Server> sandbox_;
    std::unique_ptr<MainGame> game_;
    bool isSuspended_ = false;
};

}
