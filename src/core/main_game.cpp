#include "core/main_game.h"

#include <QCoreApplication>
#include <QUuid>
#include <algorithm>

#include "analytics/analytics_manager.h"
#include "battle/screen/offline_coins_dialog.h"
#include "battle/simulation/game_loop_manager.h"
#include "commands/battle/offline_coin_commands.h"
#include "commands/pipeline/simulation_manager.h"
#include "commands/rules/feature.h"
#include "content/templates/known_ets.h"
#include "core/main_loading_screen.h"
#include "core/panic_popup.h"
#include "core/startup/parallel_dependency_executor.h"
#include "platform/addresses/address_opener.h"
#include "player/player.h"
#include "player/progression.h"
#include "player/record_values.h"
#include "presentation/asset_manager.h"
#include "runtime/application.h"
#include "runtime/clock/device_clock.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_manager.h"
#include "runtime/clock/update_manager.h"
#include "runtime/device/device_preferences.h"
#include "runtime/environment.h"
#include "runtime/game_state.h"
#include "runtime/logging/log_spooler.h"
#include "runtime/logging/logging_configuration_manager.h"
#include "runtime/logging/stats.h"
#include "runtime/logging/trace.h"
#include "runtime/service_locator.h"
#include "runtime/settings.h"
#include "runtime/tasks.h"
#include "schema/content/battle_config.pb.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"
#include "ui/gameplay_pause.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/ui_manager.h"
#include "ui/ui_utils.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.MainGame");

// Content and configuration may be a week old at most.
constexpr double MaxLifeTimeSeconds = 561'600;
// Later ones would tell support nothing new.
constexpr int MaxTraceException = 5;

static MainGame* instance = nullptr;

static double RealTime() { return DeviceClock::Current().SecondsSinceStart(); }

MainGame* MainGame::Instance() { return instance; }

MainGame::MainGame(SceneBindings& scene) : scene_(scene), startTime_(RealTime()) {
    instance = this;
    GameState::LoadComplete = false;
    GameState::IsRestarting = false;
    GameState::SessionId = QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString();
    GameState::TraceMode = 1;
    GameState::ApplicationStartTime = DeviceClock::Current().UtcNow();
    LogSpooler::Init(Application::DataFolder());
    Trace::Init();
    Trace::Log("Session Start");

    AssetManager assets;  // the services' own comes with the bootstrap
    loadingScreen_ = assets.CreateAsset<MainLoadingScreen>("UI/Boot/MainLoadingScreen");
    UIUtils::SetParent(*loadingScreen_, *scene_.BootCanvas);
    panicPopup_ = assets.CreateAsset<PanicPopup>("UI/Boot/PanicPopup");
    UIUtils::SetParent(*panicPopup_, scene_);  // above every canvas

    restarts_ = Application::OnRestartWanted.Subscribe([this] { Restart(); });
    panics_ = Application::OnPanic.Subscribe([this](const std::string& header, const std::string& message) {
        Panic({header, message, message, PanicSolution::Restart});
    });
    TaskExtensions::WrapErrors(BeginLoad());
}

MainGame::~MainGame() {
    ServiceLocator::TearDown();
    UpdateManager::DeregisterAll();
    instance = nullptr;
}

QCoro::Task<> MainGame::BeginLoad() {
    const bool hasSucceeded = co_await loadingScreen_->BeginLoad();
    GameState::LoadComplete = true;
    log.Info("Load sequence completed - successful? ", hasSucceeded);
    if (!hasSucceeded) co_return;
    isLoaded_ = true;
    TaskExtensions::WrapErrors(LoadGameScene());
    TaskExtensions::WrapErrors(CheckOfflineGains());
}

QCoro::Task<> MainGame::LoadGameScene() { co_await ServiceLocator::UI->LoadScene("GameScene"); }

void MainGame::Update(double frameTime) {
    try {
        UpdateFrame(frameTime);
    } catch (const std::exception& error) {
        log.Error("Uncaught exception ", error.what());
        static int traced = 0;
        if (traced++ < MaxTraceException) Trace::Log(Text("Uncaught exception ", error.what()));
    }
}

void MainGame::UpdateFrame(double frameTime) {
    fpsTracker_.Update();
    if (loadingScreen_) loadingScreen_->Update();
    if (ServiceLocator::Time) ServiceLocator::Time->Update();
    if (ServiceLocator::Analytics) ServiceLocator::Analytics->Update();
    sessions_.Update();
    UpdateManager::Update();
    Trace::Pump();
    if (isPanicked_) return;

    if (std::exchange(isReloadCheckDue_, false)) CheckForReloadRequired();
    if (RealTime() - startTime_ > MaxLifeTimeSeconds) Restart();
    if (!isLoaded_ || isRestartWanted_) return;
    OfflineTimestampUpdate();
    ServiceLocator::GameLoopManager->Update(static_cast<float>(frameTime));
}

void MainGame::OnEscapePressed() {
    if (ServiceLocator::UI) ServiceLocator::UI->OnEscapePressed();
    else QCoreApplication::quit();
}

// --- Away and back

void MainGame::OnPause() {
    Application::OnSuspend.Raise();
    sessions_.OnSuspend();
    Stats::Count(StatsAction::application_suspend);
    if (ServiceLocator::SimulationManager) ServiceLocator::SimulationManager->Suspend();
    if (ServiceLocator::Analytics) ServiceLocator::Analytics->OnPause();
    Trace::PauseStatusChanged(true);
    DevicePreferences::Save();
    lastSuspendTime_ = RealTime();
}

void MainGame::OnResume() {
    sessions_.OnResume();
    Stats::Count(StatsAction::application_resume);
    if (ServiceLocator::Analytics) ServiceLocator::Analytics->OnResume();
    Trace::PauseStatusChanged(false);
    isReloadCheckDue_ = true;
    Application::OnResume.Raise();
}

void MainGame::OnQuit() {
    Application::OnQuit.Raise();
    sessions_.OnSuspend();
    if (ServiceLocator::SimulationManager) ServiceLocator::SimulationManager->Suspend();
    Trace::HandleApplicationQuit();
}

void MainGame::CheckForReloadRequired() {
    const int limit = Environment::SuspendReloadSeconds();
    const double away = RealTime() - lastSuspendTime_;
    if (away > limit) {
        Stats::Count(StatsAction::forced_restart, StatsProp::suspended_seconds, static_cast<float>(away));
        isRestartWanted_ = true;  // saving again would bury what another device has saved since
    } else {
        log.Info("We were suspended for ", away, "s so we will not reload - checked time is ", limit);
    }
}

QCoro::Task<> MainGame::CheckOfflineGains() {
    const Player& player = *GameState::Player;
    if (!Feature::IsUnlocked(KnownETs::OfflineCoinFeature) ||
        !player.Record().has_offline_coin_gen_timestamp())
        co_return;
    const auto& config = player.GeneralConfig();
    const DateTime leftAt = ToDateTime(player.Record().offline_coin_gen_timestamp());
    const auto inHours = [](TimeSpan span) { return static_cast<float>(ToSeconds(span) / 3600); };
    const float hours = inHours(GameTime::Now() - leftAt);
    if (hours < config.offline_coin_min_duration()) co_return;

    float boostedHours = 0;
    float boost = 0;
    if (player.WasBoosterActive(schema::BoosterCoins, leftAt)) {
        boostedHours = inHours(player.GetBoosterCooldown(schema::BoosterCoins) - leftAt);
        boost = config.coin_boost_multiplier();
    }
    const BigDouble coins =
        Progression::CalcOfflineCoins(player, std::min<float>(hours, config.offline_coin_max_duration()),
                                      player.CurWaveNumber(), boost, boostedHours);
    if (coins <= 0) co_return;
    co_await PlayerCommand::Enqueue(GrantOfflineCoinsCommand::Create(coins, false));
    co_await OfflineCoinsDialog::Display(coins);
}

void MainGame::OfflineTimestampUpdate() {
    const DateTime now = DeviceClock::Current().UtcNow();
    if (nextTimestampUpdate_ > now || !Feature::IsUnlocked(KnownETs::OfflineCoinFeature)) return;
    nextTimestampUpdate_ = now + std::chrono::minutes(1);
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(SetOfflineTimestampCommand::Create()));
}

// --- The end of a run

void MainGame::Panic(const StartupFailure& failure) {
    log.Error("Panicking game for reason ", failure.message, " ", ToText(failure.solution));
    Trace::Log(Text("PANIC - ", failure.message));
    if (std::exchange(isPanicked_, true)) return;  // the first reason stands
    if (failure.solution == PanicSolution::Update) Stats::Count(StatsAction::version_update_required);
    if (failure.solution == PanicSolution::Restart)
        Stats::Count(StatsAction::panic, StatsProp::message, failure.message);
    panicPopup_->Show(failure);
}

void MainGame::Restart() {
    if (std::exchange(isRestartWanted_, true) || isPanicked_) return;
    if (ServiceLocator::SimulationManager) ServiceLocator::SimulationManager->Suspend();
}

void MainGame::GoToStore() const { AddressOpener::Current().Open(Settings::Current().storePage); }

void MainGame::WriteLog(const Logger& logger, LogLevel level, const std::string& message) {
    LogSpooler::Log(level, message);
    const auto& environment = Environment::Current;
    const bool isSampled = !(environment && environment->UnsampleLogs);
    if (isSampled && GameState::Player &&
        !LoggingConfigurationManager::IsSampled(LoggingConfigurationManager::GetSampleRate(logger.Name()),
                                                GameState::Player->Id()))
        return;
    const std::string line = Text("-[", logger.Name(), "] ", message);
    WriteToConsole(level, line);
    if (environment && environment->LogToTraceService) Trace::ErrorLog(line);
}

}
