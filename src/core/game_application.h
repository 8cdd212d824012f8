#pragma once

#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>

#include "analytics/loggly_appender.h"
#include "core/data_folder_claim.h"
#include "core/game_window.h"
#include "presentation/qml/frame_animation_driver.h"
#include "runtime/diagnostics/engine_log.h"

namespace Zedoza::Game {

class MainGame;

// The program: a window, and the running game, which a restart replaces.
class GameApplication : private QObject {
public:
    // A program that brings its own backend hands in how to start it; that is asked before each run.
    // Throws a StartRefused.
    explicit GameApplication(const std::filesystem::path& dataFolder,
                             std::function<void()> startBackend = {});
    ~GameApplication() override;

    GameWindow& Window() { return window_; }
    MainGame& Game() { return *game_; }

    // What happens in each frame. A test calls it as fast as it likes.
    void Step(double frameTime);  // seconds

    // A computer that sleeps tells nobody: its frames just stop. While the window makes the frames, this
    // comes before every event, so that nothing acts on a player who has been away.
    void NoticeAbsence();

    // How long the last save may take to reach the cloud once the player has left.
    std::chrono::milliseconds QuitPatience{1200};

private:
    enum class Presence { Here, Suspended, WithoutFrames };

    void BeginGame();
    void EndGame();
    void AwaitLastSave();
    void OnStateChanged(Qt::ApplicationState state);
    void Return();
    void SilenceWhileAway();
    bool eventFilter(QObject* watched, QEvent* event) override;

    DataFolderClaim claim_;
    EngineLog engineLog_;
    LogglyAppender loggly_;
    FrameAnimationDriver animations_;
    GameWindow window_;
    std::function<void()> startBackend_;
    std::unique_ptr<MainGame> game_;
    Presence presence_ = Presence::Here;
    double lastFrameAt_;  // seconds since start
    bool isInFrame_ = false;
};

}
