#include "core/game_application.h"

#include <QGuiApplication>
#include <QScopedValueRollback>

#include "commands/pipeline/simulation_manager.h"
#include "core/main_game.h"
#include "core/start_refused.h"
#include "presentation/asset_manager.h"
#include "presentation/drawing_buffers.h"
#include "presentation/qml/sight.h"
#include "presentation/sound_manager.h"
#include "runtime/application.h"
#include "runtime/configuration/environment.h"
#include "runtime/configuration/settings.h"
#include "runtime/device/device_preferences.h"
#include "runtime/device/heap.h"
#include "runtime/device/real_time.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

// A longer gap between two frames is an absence.
constexpr double LongestHitch = 10;  // seconds

// Once the new one has taken what it needs.
static QCoro::Task<> ReturnTheOldRunsMemory(const MainGame& game) {
    while (!game.IsLoaded()) co_await NextFrame();
    co_await Delay(std::chrono::seconds(2));
    co_await EndOfFrame();  // so that no drawing waits for it
    ReturnFreedMemory();
}

GameApplication::GameApplication(const std::filesystem::path& dataFolder, std::function<void()> startBackend)
    : claim_(dataFolder), startBackend_(std::move(startBackend)), lastFrameAt_(RealTime()) {
    if (const std::string& file = Settings::Current().unreadableFile; !file.empty())
        throw StartRefused("No settings", "settings_file_body", {{"file", file}});
    Application::SetDataFolder(dataFolder);
    DevicePreferences::Open(dataFolder / "preferences.json");
    animations_.install();
    window_.OnFrame = [this](double frameTime) { Step(frameTime); };
    window_.IsInHurry = [this] { return game_->HasLoadStepWaiting(); };
    window_.OnBackKey = [this] { game_->OnEscapePressed(); };
    // A sleep may also begin in the midst of a frame, where no event tells of it.
    ISimulationManager::HasOverslept = [this] {
        return isInFrame_ && RealTime() - lastFrameAt_ > Environment::SuspendReloadSeconds();
    };
    BeginGame();

    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, &window_,
                     [this](Qt::ApplicationState state) {
                         OnStateChanged(state);
                         if (state == Qt::ApplicationSuspended) AwaitLastSave();
                     });
    qGuiApp->installEventFilter(this);
}

GameApplication::~GameApplication() {
    qGuiApp->removeEventFilter(this);  // it asks the window, which sends events while it is destroyed
    window_.OnFrame = {};
    window_.hide();
    game_->OnQuit();
    if (ServiceLocator::Requests) ServiceLocator::Requests->WaitForReplies(QuitPatience);
    EndGame();
    ISimulationManager::HasOverslept = [] { return false; };
    // Qt puts some of it off. A text that outlives the application aborts for want of fonts.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    DevicePreferences::Save();
    DevicePreferences::Open({});
    animations_.uninstall();
}

// Some phones run nothing of the game any more once it has heard that it is left.
void GameApplication::AwaitLastSave() {
    constexpr std::chrono::milliseconds Moment{50};  // after which the player may be back
    const auto requests = ServiceLocator::Requests;
    for (auto left = QuitPatience; left > left.zero() && presence_ == Presence::Suspended; left -= Moment) {
        if (!requests || !requests->IsAwaitingReply()) return;
        requests->WaitForReplies(Moment);
    }
}

void GameApplication::OnStateChanged(Qt::ApplicationState state) {
    if (state == Qt::ApplicationSuspended) {
        if (std::exchange(presence_, Presence::Suspended) == Presence::Here) game_->OnPause();
    } else if (state == Qt::ApplicationActive && presence_ == Presence::Suspended) {
        Return();  // coming back from a notification alone is no return
    }
    SilenceWhileAway();
}

void GameApplication::SilenceWhileAway() {
    if (const auto& sound = ServiceLocator::Sound)
        sound->SetAway(presence_ == Presence::Suspended || !window_.isExposed());
}

bool GameApplication::eventFilter(QObject*, QEvent*) {
    if (window_.OnFrame && !isInFrame_) NoticeAbsence();
    return false;
}

void GameApplication::NoticeAbsence() {
    if (presence_ != Presence::Here) return game_->WhileAway();
    if (const double gap = RealTime() - lastFrameAt_; gap > LongestHitch) {
        presence_ = Presence::WithoutFrames;
        game_->OnPause(gap);
    }
}

void GameApplication::Return() {
    presence_ = Presence::Here;
    lastFrameAt_ = RealTime();
    game_->OnResume();
}

void GameApplication::BeginGame() {
    if (startBackend_) startBackend_();
    AssetManager assets;
    auto* scene = assets.CreateAsset<SceneBindings>("SceneElements/Main/Main");
    window_.ShowScene(scene);
    DropDrawingBuffersAfter(*scene);
    game_ = std::make_unique<MainGame>(*scene);
}

void GameApplication::EndGame() {
    GameState::IsRestarting = true;
    EndRun();
    game_.reset();
    delete SceneBindings::Instance();
}

void GameApplication::Step(double frameTime) {
    const QScopedValueRollback inFrame(isInFrame_, true);
    lastFrameAt_ = RealTime();
    if (presence_ == Presence::WithoutFrames) Return();
    if (game_->IsRestartWanted()) {
        WriteToConsole(LogLevel::Error, "Restarting game");
        EndGame();
        BeginGame();
        if (presence_ == Presence::Suspended) game_->OnPause();  // its player is still away
        TaskExtensions::WrapErrors(ReturnTheOldRunsMemory(*game_));
    }
    if (window_.IsAtRest()) game_->OnRest();
    SilenceWhileAway();
    Sight::Breathe(window_.SecondsSinceTouch());
    AdvanceFrame();
    game_->Update(frameTime);
    if (!game_->IsPanicked()) loggly_.Update();
    animations_.Advance(frameTime);
}

}
