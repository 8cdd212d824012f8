/*
 * Carries one run of the game from its loading screen to the wish for a restart. The constructor
 * builds the boot screens, subscribes to the events and starts BeginLoad, whose success sets
 * isLoaded_. Update then steps the services each frame, and the simulation too once loaded, while
 * OnPause, OnResume and OnQuit pay adverts' rewards, save and keep the reminders. The flags
 * isLoaded_, isAway_, isPanicked_ and isRestartWanted_ decide between them what a frame or an
 * event may still do. Restart rebuilds nothing itself, and what must outlast one MainGame is
 * static.
 */
#include "core/main_game.h"

#include <QCoreApplication>
#include <QScopedValueRollback>
#include <QThread>
#include <algorithm>
#include <cmath>

#include "ads/display/ad_break.h"
#include "ads/display/ad_presenters.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "ads/mediation/ad_rules.h"
#include "ads/offer_wall/offer_wall_sign_up.h"
#include "analytics/analytics_manager.h"
#include "commands/pipeline/simulation_manager.h"
#include "commands/rules/feature.h"
#include "common/guid.h"
#include "content/experiments/experiment_names.h"
#include "content/templates/known_ets.h"
#include "core/main_loading_screen.h"
#include "core/panic_popup.h"
#include "core/startup/new_day.h"
#include "core/startup/parallel_dependency_executor.h"
#include "core/startup/startup_actions.h"
#include "platform/addresses/address_opener.h"
#include "platform/memory/memory_warnings.h"
#include "platform/notifications/local_notif_manager.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "progression/reminder_schedule.h"
#include "prompts/interstitial_planner.h"
#include "runtime/application.h"
#include "runtime/clock/time_manager.h"
#include "runtime/clock/update_manager.h"
#include "runtime/configuration/environment.h"
#include "runtime/configuration/logging_configuration_manager.h"
#include "runtime/configuration/settings.h"
#include "runtime/device/device.h"
#include "runtime/device/device_clock.h"
#include "runtime/device/device_preferences.h"
#include "runtime/device/real_time.h"
#include "runtime/diagnostics/engine_log.h"
#include "runtime/diagnostics/log_spooler.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/network/back_off.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"
#include "schema/content/tutorial.pb.h"
#include "services/discovery/service_discovery.h"
#include "shop/dialog/shop_dialog.h"
#include "simulation/game_loop_manager.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/items/gameplay_pause.h"
#include "ui/items/ui_utils.h"
#include "ui/loading_screen.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.MainGame");

// Content and configuration may be a week old at most.
constexpr double MaxLifeTimeSeconds = 561'600;
// Later ones would tell support nothing new.
constexpr int MaxTraceException = 5;

// Null before the first MainGame and again after its destructor.
static MainGame* instance = nullptr;
// Set in CheckForReloadRequired alone. Until the first return from an absence it is a huge
// negative number, so whoever compares it with a minimum finds it too short.
static double lastSuspendDuration = std::numeric_limits<double>::lowest();  // seconds
// Static, because each failed start belongs to a MainGame of its own and a member would forget the
// count with it. BeginLoad clears it, RestartOnceOnline adds to it.
static BackOff ownRestarts;  // since the last start that succeeded

static void OnLowMemory(const HeapUse& heap) {
    const Device& device = Device::Current();
    // With nothing reserved the share is 0 instead of a division by zero.
    const float share = heap.reservedMB > 0 ? heap.usedMB / heap.reservedMB : 0;
    log.Error("Received low memory alert, system memory: ", device.systemMemorySize,
              " MB, graphics memory: ", device.graphicsMemorySize, " MB, GC total memory: ", heap.usedMB,
              " MB, heap in use: ", heap.usedMB, " MB, heap reserved: ", heap.reservedMB,
              " MB, heap used: ", share);
    Stats::Count(StatsAction::low_memory_alert, {{StatsProp::system_memory, device.systemMemorySize},
                                                 {StatsProp::graphics_memory, device.graphicsMemorySize},
                                                 {StatsProp::managed_memory_current, heap.usedMB},
                                                 {StatsProp::managed_memory_max, heap.reservedMB},
                                                 {StatsProp::managed_memory_percent_used, share},
                                                 {StatsProp::gc_memory_max, heap.usedMB}});
}

MainGame* MainGame::Instance() { return instance; }

// The order matters: BeginLoad comes last because a QCoro task runs at once, up to its first wait,
// while still inside this constructor. A step that fails that early calls Panic, which needs the
// popup, and the subscriptions have to be in place by then too.
MainGame::MainGame(SceneBindings& scene) : scene_(scene), startTime_(RealTime()) {
    instance = this;
    GameState::LoadComplete = false;
    GameState::IsRestarting = false;
    GameState::SessionId = NewGuid();
    GameState::TraceMode = 1;
    GameState::ApplicationStartTime = DeviceClock::Current().UtcNow();
    LogSpooler::Init(Application::DataFolder());
    Trace::Init();
    Trace::Log("Session Start");

    AssetManager assets;  // the services' own comes with the bootstrap
    loadingScreen_ = assets.CreateAsset<MainLoadingScreen>("UI/Boot/MainLoadingScreen");
    loadingScreen_->AddSteps = [this](auto& executor) { AddStartupActions(executor, WriteLog, sessions_); };
    loadingScreen_->OnFailure = [this](const StartupFailure& failure) {
        Panic(failure);
        if (failure.solution == PanicSolution::Restart)
            TaskExtensions::WrapErrors(RestartOnceOnline(failure.isLate));
    };
    UIUtils::SetParent(*loadingScreen_, *scene_.BootCanvas);
    panicPopup_ = assets.CreateAsset<PanicPopup>("UI/Boot/PanicPopup");
    UIUtils::SetParent(*panicPopup_, *scene_.BootCanvas);  // only system dialogs lie above it
    QObject::connect(panicPopup_, &PanicPopup::updateWanted, [this] { GoToStore(); });
    QObject::connect(panicPopup_, &PanicPopup::restartWanted, [this] { Restart(); });

    restarts_ = Application::OnRestartWanted.Subscribe([this] { Restart(); });
    // Unlike a failed start, this goes to Panic directly, so nothing waits for the backend to
    // answer. The popup stays until its restart button is pressed.
    panics_ = Application::OnPanic.Subscribe([this](const std::string& header, const std::string& message) {
        Panic({header, message, message, PanicSolution::Restart});
    });
    memoryWarnings_ = MemoryWarnings::Current().OnLowMemory.Subscribe(OnLowMemory);
    deepLinks_.Init();
    deepLinks_.Activate();
    adsReady_ =
        AdMediationManager::OnReady.Subscribe([this] { TaskExtensions::WrapErrors(ShowAppOpenAd(false)); });
    shopClosings_ = ShopDialog::OnShopClosed.Subscribe(InterstitialPlanner::OnShopClosed);
    TaskExtensions::WrapErrors(BeginLoad());
}

// The services go first, so whatever they do on their way out still finds Instance(). The next
// MainGame must not be built before this one is gone, or the last line would clear the pointer
// that the next one has set.
MainGame::~MainGame() {
    ServiceLocator::TearDown();
    UpdateManager::DeregisterAll();
    instance = nullptr;
}

// They are for whoever is away. Each absence schedules them anew.
static void TakeBackReminders() {
    if (const auto& reminders = ServiceLocator::LocalNotifs) reminders->ClearAllScheduledLocalNotifs();
}

QCoro::Task<> MainGame::BeginLoad() {
    // A failure is dealt with by OnFailure, set in the constructor. Here it only ends the
    // coroutine.
    const bool hasSucceeded = co_await loadingScreen_->BeginLoad();
    // True after a failed load as well. Whether the game can be played is told by isLoaded_, which
    // stays false then.
    GameState::LoadComplete = true;
    log.Info("Load sequence completed - successful? ", hasSucceeded);
    if (!hasSucceeded) co_return;
    while (IsVideoAdRunning()) co_await NextFrame();
    // From here on UpdateFrame steps the simulation, which is why an advert still running is
    // waited for first.
    isLoaded_ = true;
    ownRestarts.Note(true);
    // The player may have left while the game was loading. OnPause then made its schedule before
    // the load was done, so it is made again. For a player who is here the reminders go.
    isAway_ ? DoFullSchedule() : TakeBackReminders();
    TaskExtensions::WrapErrors(LoadGameScene());
    TaskExtensions::WrapErrors(offlineGains_.CheckOfflineGains());
}

static std::chrono::milliseconds PauseOf(const BackOff& pace) {
    constexpr double UsualPause = 5;  // seconds
    // Rounded to whole milliseconds: a stretch to 7.5 seconds gives 7500.
    return std::chrono::milliseconds(std::lround(1000 * pace.Stretch(UsualPause)));
}

// Where the start has failed because nobody answers. What is refused would be refused again.
QCoro::Task<> MainGame::RestartOnceOnline(bool isLate) {
    // The start may have failed before there was anything to ask with.
    if (!ServiceLocator::Requests) co_return;
    // The request that ended last is the one that failed the start, unless a step has waited for too long.
    if (!isLate && ServiceLocator::Requests->WasLastAnswered()) co_return;
    // Any status from 200 to 299 ends the loop, since 204 / 100 is 2 while 503 / 100 is 5. The
    // first knock comes without a pause, and each one that fails lengthens the next pause.
    for (BackOff pace; co_await Services::Discovery::Knock(Environment::AppId) / 100 != 2;) {
        pace.Note(false);
        co_await Delay(PauseOf(pace));
    }
    // A backend that is too slow for a start may still answer this.
    if (ownRestarts.HasFailed()) co_await Delay(PauseOf(ownRestarts));
    // Noted after the wait above, so the first restart of this kind follows at once and only those
    // after it are held back, until a start succeeds.
    ownRestarts.Note(false);
    Restart();
}

QCoro::Task<> MainGame::LoadGameScene() {
    co_await ServiceLocator::UI->LoadScene("GameScene");
    UXScriptManager::Ask(schema::GameScriptContext);
    co_await InterstitialPlanner::PromptAtStart();
}

bool MainGame::HasLoadStepWaiting() const { return loadingScreen_ && loadingScreen_->HasStepWaiting(); }

// An exception costs the rest of its frame, not the game: the steps after the one that threw are
// left out and the next frame begins anew.
void MainGame::Update(double frameTime) {
    try {
        UpdateFrame(frameTime);
    } catch (const std::exception& error) {
        log.Error("Uncaught exception ", error.what());
        EngineLog::Report({.text = error.what(), .type = EngineErrorType::Exception});
        // Counts over the whole process, restarts included. The values 0 to 4 are traced; from the
        // sixth exception on only the log and the engine's report tell of it.
        static int traced = 0;
        if (traced++ < MaxTraceException) Trace::Log(Text("Uncaught exception ", error.what()));
    }
}

// Runs from the first frame, before the services exist, hence the tests for null. Those that
// report come before the test for a panic, so that logs and traces still leave while the popup
// shows. The age limit of 561,600 seconds is six and a half days.
void MainGame::UpdateFrame(double frameTime) {
    fpsTracker_.Update();
    if (loadingScreen_) loadingScreen_->Update();
    if (ServiceLocator::Time) ServiceLocator::Time->Update();
    if (ServiceLocator::Analytics) ServiceLocator::Analytics->Update();
    sessions_.Update();
    UpdateManager::Update();
    Trace::Pump();
    if (isPanicked_) return;

    // Whoever is away for so long returns to a new start anyway.
    if (!isAway_ && RealTime() - startTime_ > MaxLifeTimeSeconds) Restart();
    // Tested after the age limit, so a restart wanted just above already stops the simulation in
    // this frame, and nothing changes after Restart has suspended it.
    if (!isLoaded_ || isRestartWanted_) return;
    ServiceLocator::SimulationManager->Update();
    TellOfRefusedSaves();
    if (isAway_) return;  // some systems let the game run on behind another, which nobody sees
    BeginDayIfNew();
    offlineGains_.OfflineTimestampUpdate();
    ServiceLocator::GameLoopManager->Update(static_cast<float>(frameTime));
}

void MainGame::TellOfRefusedSaves() {
    const ISimulationManager& saves = *ServiceLocator::SimulationManager;
    // Empty while the device takes saves, and also while it is not known whether the cloud does.
    // No message is shown in either case.
    const auto isInCloud = saves.IsDeviceRefusingSaves() ? saves.IsCloudTakingSaves() : std::nullopt;
    // Each of the two messages comes once at most. Whoever has read that the cloud still takes the
    // saves is told again if it stops doing so, since false and true have a mark each. An empty
    // value sets no mark.
    if (!isInCloud || std::exchange(hasToldOfRefusedSaves_[*isInCloud], true)) return;
    TaskExtensions::WrapErrors(AlertDialog::Display(
        Loc::alize(schema::System, "save_failed_header"),
        Loc::alize(schema::System, *isInCloud ? "save_failed_body" : "save_lost_body"), {}, true));
}

void MainGame::OnEscapePressed() {
    const auto ui = ServiceLocator::UI;
    if (!ui) return QCoreApplication::quit();
    if (IsVideoAdRunning()) return;  // a dialog that waits for its reward stays
    // What lies under the panic popup is out of reach.
    const bool hasSystemDialog =
        std::ranges::any_of(scene_.SystemCanvas->childItems(), [](const QQuickItem* item) {
            // Null for an item that is no dialog, which then doesn't count.
            const auto* dialog = qobject_cast<const BaseDialog*>(item);
            return dialog && dialog->isVisible();
        });
    // A visible system dialog lies above the panic popup and can be reached, so it gets the key
    // through the usual way. Without one, the key offers to quit.
    if (isPanicked_ && !hasSystemDialog) TaskExtensions::WrapErrors(ui->BeginPromptQuit());
    else ui->OnEscapePressed();
}

// --- Away and back

void MainGame::OnPause(double secondsAgo) {
    isAway_ = true;
    // An absence noticed late is dated back: at 1000 seconds, with secondsAgo 300, it began at
    // 700.
    lastSuspendTime_ = RealTime() - secondsAgo;
    if (secondsAgo > 0) sessions_.OnSuspendedUnnoticed();
    // Before Suspend further down, because an absence dated back may be too long already, and then
    // the simulation has to be abandoned first.
    WhileAway();
    Application::OnSuspend.Raise();
    sessions_.OnSuspend();
    Stats::Count(StatsAction::application_suspend);
    DoFullSchedule();
    if (ServiceLocator::SimulationManager) ServiceLocator::SimulationManager->Suspend();
    if (ServiceLocator::Analytics) ServiceLocator::Analytics->OnPause();
    Trace::PauseStatusChanged(true);
    DevicePreferences::Save();
}

bool MainGame::IsAwayTooLong() const {
    // An absence of exactly the limit still counts as short. The start of the last absence is kept
    // after the return, so the answer means something only from OnPause until OnResume has dealt
    // with it.
    return RealTime() - lastSuspendTime_ > Environment::SuspendReloadSeconds();
}

// The game may be ended before the player closes the advert.
static void PayEarnedReward() {
    if (ServiceLocator::Ads) ServiceLocator::Ads->Videos.PayEarned();
}

// Saving again would bury what another device has saved since. Only what an advert has earned still goes in.
void MainGame::WhileAway() {
    PayEarnedReward();
    // The last test stops a second entry: an event that giving up the advert brings may lead here
    // again, and that call goes no further than paying the reward.
    if (!IsAwayTooLong() || !ServiceLocator::SimulationManager || isEndingAdvert_) return;
    if (IsVideoAdRunning()) {
        const QScopedValueRollback ending(isEndingAdvert_, true);  // it brings events of its own
        ServiceLocator::Ads->Videos.GiveUp();
        AdvanceFrame();  // whoever waits for the reward is answered then
    }
    // Only after the advert has been given up and a frame has passed, so that its reward is in
    // before the simulation is let go.
    ServiceLocator::SimulationManager->Abandon();
}

void MainGame::OnResume() {
    isAway_ = false;
    fpsTracker_.OnResume();
    // After a long absence a restart follows, so the clock is left alone.
    if (ServiceLocator::Time && !IsAwayTooLong()) ServiceLocator::Time->Update();
    Stats::Count(StatsAction::application_resume);
    if (ServiceLocator::Analytics) ServiceLocator::Analytics->OnResume();
    Trace::PauseStatusChanged(false);
    // What follows is for short absences only. Otherwise the reminders stay until the next start
    // has loaded, and nobody is told of a return to a game that is about to go.
    if (CheckForReloadRequired()) return;
    if (isLoaded_) TakeBackReminders();
    sessions_.OnResume();
    Application::OnResume.Raise();
    TaskExtensions::WrapErrors(TryShowingAppOpenAd());
    if (isLoaded_ && !isPanicked_) TaskExtensions::WrapErrors(OfferWallCheck());
}

QCoro::Task<> MainGame::TryShowingAppOpenAd() {
    // On a phone an advert is an absence too, and so is the store's sheet.
    if (!isLoaded_ || isPanicked_ || IsVideoAdRunning() || LoadingScreen::Shown()) co_return;
    if (Feature::IsUnlocked(KnownETs::FeatureAppOpenAds)) co_await ShowAppOpenAd(true);
    else co_await TryShowingIttAppOpenAd(PlayerVariant(ExperimentNames::AppOpenAds));
}

QCoro::Task<> MainGame::ShowAppOpenAd(bool isFakeLoad) {
    constexpr std::chrono::milliseconds Breath{200};
    AppOpenAd& advert = ServiceLocator::Ads->AppOpen;
    if (!advert.CanShowAppOpenAd(lastSuspendDuration)) co_return;
    // Lives in the coroutine's frame, across every wait below, so it ends only when the loading
    // screen has finished. Without an advert to show it never begins.
    const AdvertSilence silence;
    if (isFakeLoad) {
        loadingScreen_->BeginFakeLoad();
        co_await Delay(Breath);
    } else {
        loadingScreen_->ShowAdLoadingText();
    }
    co_await advert.ShowAppOpenAdIfReady(lastSuspendDuration);
    co_await loadingScreen_->EndFakeLoad(Breath);
}

void MainGame::OnQuit() {
    // First, so that the reward is in the game before Suspend is called below.
    PayEarnedReward();
    Application::OnQuit.Raise();
    sessions_.OnSuspend();
    DoFullSchedule();
    if (ServiceLocator::SimulationManager) ServiceLocator::SimulationManager->Suspend();
    Trace::HandleApplicationQuit();
}

bool MainGame::CheckForReloadRequired() {
    // Kept for short absences as well, since the adverts shown on return ask for it.
    lastSuspendDuration = RealTime() - lastSuspendTime_;
    if (!IsAwayTooLong()) {
        log.Info("We were suspended for ", lastSuspendDuration, "s so we will not reload - checked time is ",
                 Environment::SuspendReloadSeconds());
        return false;
    }
    Stats::Count(StatsAction::forced_restart, StatsProp::suspended_seconds,
                 static_cast<float>(lastSuspendDuration));
    // The call in OnPause usually came too early, when the absence had only begun. With a limit of
    // 600 seconds and a return after 900, the simulation is abandoned here, before Restart calls
    // Suspend.
    WhileAway();
    Restart();
    return true;
}

double MainGame::GetLastSuspendDuration() { return lastSuspendDuration; }

void MainGame::UpdateSuspendTime(double debugOffsetSeconds) {
    // A negative offset makes the absence longer: -3600 lets it begin an hour ago.
    lastSuspendTime_ = RealTime() + debugOffsetSeconds;
}

// --- The end of a run

void MainGame::Panic(const StartupFailure& failure) {
    // Logged and traced before the test below, so later reasons can still be read there though the
    // popup never shows them.
    log.Error("Panicking game for reason ", failure.message, " ", ToText(failure.solution));
    Trace::Log(Text("PANIC - ", failure.message));
    if (std::exchange(isPanicked_, true)) return;  // the first reason stands
    if (failure.solution == PanicSolution::Update) Stats::Count(StatsAction::version_update_required);
    if (failure.solution == PanicSolution::Restart)
        Stats::Count(StatsAction::panic, StatsProp::message, failure.message);
    LoadingScreen::HideImmediate();  // it would lie above the popup
    panicPopup_->Show(failure);
}

void MainGame::Restart() {
    // The mark is set before the panic is looked at, so a restart from the popup counts too; it
    // only skips the reward and the suspending. Further calls do nothing, whether they come from a
    // button, an event or the age limit.
    if (std::exchange(isRestartWanted_, true) || isPanicked_) return;
    PayEarnedReward();
    if (ServiceLocator::SimulationManager) ServiceLocator::SimulationManager->Suspend();
}

void MainGame::GoToStore() const { AddressOpener::Current().Open(Settings::Current().storePage); }

void MainGame::WriteLog(const Logger& logger, LogLevel level, const std::string& message) {
    const std::string line = Text("-[", logger.Name(), "] ", message);
    // A restart may be replacing all that is read further down. A sound's thread may outlive the application.
    if (!qApp || QThread::currentThread() != qApp->thread()) {
        if (level >= LogLevel::Error) LogSpooler::Log({.text = message});
        return WriteToConsole(level, line);
    }
    // Ahead of the sampling, so the spooler gets the lines that are dropped below.
    LogSpooler::Log(level, message);
    const auto& environment = Environment::Current;
    // Without an environment sampling applies, but it needs a player, whose id decides. Before
    // there is one, every line is written. A line that is sampled out reaches neither the console
    // nor the trace service nor the engine's log, whatever its level.
    const bool isSampled = !(environment && environment->UnsampleLogs);
    if (isSampled && GameState::Player &&
        !LoggingConfigurationManager::IsSampled(LoggingConfigurationManager::GetSampleRate(logger.Name()),
                                                GameState::Player->Id()))
        return;
    WriteToConsole(level, line);
    if (environment && environment->LogToTraceService) Trace::ErrorLog(line);
    if (level >= LogLevel::Error) EngineLog::Report({line, EngineLog::StackTrace()});
}

}
