#include "core/game_application.h"

#include <QGuiApplication>

#include "core/main_game.h"
#include "presentation/asset_manager.h"
#include "runtime/device/device_preferences.h"
#include "runtime/game_state.h"
#include "runtime/network/backend.h"
#include "runtime/network/trusted_authority.h"
#include "runtime/resources.h"
#include "runtime/settings.h"
#include "runtime/tasks.h"
#include "sandbox/server.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

GameApplication::GameApplication(const std::filesystem::path& dataFolder) {
    MainGame::SetDataFolder(dataFolder);
    DevicePreferences::Open(dataFolder / "preferences.json");
    if (Settings::Current().backendHost.empty()) {
        sandbox_ = std::make_unique<Sandbox::Server>(dataFolder / "sandbox", ProgramFolder() / "../content");
        SetBackendAddress("https://" + sandbox_->Host());
        TrustAuthority(sandbox_->CertificateAuthority());
    }
    animations_.install();
    window_.OnFrame = [this](double frameTime) { Step(frameTime); };
    BeginGame();

    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, &window_,
                     [this](Qt::ApplicationState state) {
                         if (state == Qt::ApplicationSuspended) game_->OnPause();
                         else if (state == Qt::ApplicationActive) game_->OnResume();
                     });
}

GameApplication::~GameApplication() {
    window_.OnFrame = {};
    game_->OnQuit();
    EndGame();
    DevicePreferences::Save();
    DevicePreferences::Open({});
    animations_.uninstall();
}

void GameApplication::BeginGame() {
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
