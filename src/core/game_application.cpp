#include "core/game_application.h"

#include <QGuiApplication>

#include "core/main_game.h"
#include "presentation/asset_manager.h"
#include "runtime/application.h"
#include "runtime/device/device_preferences.h"
#include "runtime/game_state.h"
#include "runtime/tasks.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

GameApplication::GameApplication(const std::filesystem::path& dataFolder, std::function<void()> startBackend)
    : startBackend_(std::move(startBackend)) {
    Application::SetDataFolder(dataFolder);
    DevicePreferences::Open(dataFolder / "preferences.json");
    animations_.install();
    window_.OnFrame = [this](double frameTime) { Step(frameTime); };
    window_.OnBackKey = [this] { game_->OnEscapePressed(); };
    BeginGame();

    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, &window_,
                     [this](Qt::ApplicationState state) { OnStateChanged(state); });
}

GameApplication::~GameApplication() {
    window_.OnFrame = {};
    game_->OnQuit();
    EndGame();
    DevicePreferences::Save();
    DevicePreferences::Open({});
    animations_.uninstall();
}

void GameApplication::OnStateChanged(Qt::ApplicationState state) {
    if (state == Qt::ApplicationSuspended) {
        isSuspended_ = true;
        game_->OnPause();
    } else if (state == Qt::ApplicationActive && std::exchange(isSuspended_, false)) {
        game_->OnResume();  // coming back from a notification alone is no return
    }
}

void GameApplication::BeginGame() {
    if (startBackend_) startBackend_();
    AssetManager assets;
    auto* scene = assets.CreateAsset<SceneBindings>("SceneElements/Main/Main");
    window_.ShowScene(scene);
    game_ = std::make_unique<MainGame>(*scene);
}

void GameApplication::EndGame() {
    GameState::IsRestarting = true;
    EndRun();
    game_.reset();
    delete SceneBindings::Instance();
}

void GameApplication::Step(double frameTime) {
    if (game_->IsRestartWanted()) {
        EndGame();
        BeginGame();
    }
    AdvanceFrame();
    game_->Update(frameTime);
    animations_.Advance(frameTime);
}

}
