/*
 * Runs the start-up's steps and turns their progress into the properties that QML reads. The owner
 * sets AddSteps and OnFailure first, then calls BeginLoad once and Update on each frame, which
 * drives both executors. Success moves the phase from Loading to Leaving, and DisableLoadingScreen
 * moves it to Gone; a failure leaves it at Loading and goes to OnFailure. The fake load around an
 * advert takes the same steps into a second executor and shares the progress display, but never
 * passes through Leaving.
 */
#include "core/main_loading_screen.h"

#include <algorithm>

#include "analytics/adjust_manager.h"
#include "common/texts/qt_text.h"
#include "core/startup/early_actions.h"
#include "core/startup/parallel_dependency_executor.h"
#include "presentation/qml/qml_type.h"
#include "runtime/configuration/environment.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/game_state.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"
#include "services/identity/user_account.h"
#include "ui/texts/format.h"

namespace Zedoza::Game {

static const QmlType<MainLoadingScreen> registered;

constexpr std::chrono::milliseconds LongOperationPause{500};

// Defined here, where the executor types are complete: the header only declares them, and a
// unique_ptr can't delete an incomplete type.
MainLoadingScreen::MainLoadingScreen() = default;
MainLoadingScreen::~MainLoadingScreen() = default;

QCoro::Task<bool> MainLoadingScreen::BeginLoad() {
    executor_ = std::make_unique<ParallelDependencyExecutor>();
    AddSteps(*executor_);
    const DependencyExecutionResults results = co_await executor_->Execute(
        [this](const auto& started, const auto& soFar) { OnProgressCallback(started, soFar); });
    LoadSequenceCompleted(results);
    co_return results.ExecutionSucceeded();
}

void MainLoadingScreen::Update() {
    if (executor_) executor_->Update();
    if (fakeExecutor_) fakeExecutor_->Update();
}

bool MainLoadingScreen::HasStepWaiting() const { return executor_ && executor_->CanBeginMore(); }

void MainLoadingScreen::BeginFakeLoad() {
    phase_ = Phase::Loading;
    currentTask_.clear();
    // The signal sent in here also announces the phase and the emptied task set above.
    ShowAdLoadingText();
    fakeExecutor_ = std::make_unique<FakeDependencyExecutor>();
    AddSteps(*fakeExecutor_);
    // Not awaited, since it runs on until EndFakeLoad. The callback passes over the step's name,
    // so currentTask_ stays empty.
    TaskExtensions::WrapErrors(
        fakeExecutor_->Execute([this](const auto&, const auto& soFar) { ShowProgress(soFar); }));
}

QCoro::Task<> MainLoadingScreen::EndFakeLoad(std::chrono::milliseconds delay) {
    if (!fakeExecutor_) co_return;
    co_await Delay(delay);
    // Looked at again, because another call may have ended the fake load during the delay. The
    // member is emptied first, so Update no longer reaches the executor, while the local keeps it
    // alive until the call returns.
    if (const auto ended = std::exchange(fakeExecutor_, nullptr)) ended->EndFakeLoad();
    DisableLoadingScreen();
}

void MainLoadingScreen::ShowAdLoadingText() {
    isAdComing_ = true;
    emit changed();
}

void MainLoadingScreen::OnProgressCallback(const BaseDependencyAction& started,
                                           const DependencyExecutionResults& soFar) {
    // Texts exist once the bootstrap is complete.
    const auto isBootstrap = [](const BaseDependencyAction* action) {
        // Dereferenced so that typeid gives the step's actual class and not the base.
        return typeid(*action) == typeid(BootstrapDependencyAction);
    };
    // Each time, since the language may have come meanwhile.
    if (std::ranges::any_of(soFar.SuccessfulActions, isBootstrap))
        caption_ = ToQt(Loc::alize(schema::System, "loading_text_ellipsis"));

    currentTask_ = ToQt(started.GetDescription());
    ShowProgress(soFar);
}

// Changes reach QML through updatePolish, which Qt calls once before the next drawing, however
// many steps ended in between.
void MainLoadingScreen::ShowProgress(const DependencyExecutionResults& soFar) {
    progress_ = soFar.PercentageComplete();
    percent_ = Format::Percent(progress_);
    polish();  // most steps are over before a drawing could show them
}

void MainLoadingScreen::LoadSequenceCompleted(const DependencyExecutionResults& results) {
    const double seconds = ToSeconds(results.TotalTime());
    Trace::Log(Text("Load sequence completed in ", seconds * 1000, "ms"));
    // The cast drops the fraction: 12.9 seconds are logged above as 12900 ms but counted as 12.
    // Failed loads are counted too.
    Stats::Count(StatsAction::load_complete, StatsProp::load_time, static_cast<std::int32_t>(seconds));
    if (ServiceLocator::Adjust) ServiceLocator::Adjust->LogEvent(AdjustEvent::load_complete);

    if (results.ExecutionSucceeded()) {
        phase_ = Phase::Leaving;
        emit changed();
    } else {
        // Failure is dereferenced unchecked, so the results must hold one whenever they report no
        // success.
        OnFailure(*results.Failure);
    }
}

// Not a coroutine itself: the panel is switched at the call, and the returned task is only the
// pause after it.
QCoro::Task<> MainLoadingScreen::DisplayLongOperation(std::string title, std::string body) {
    longOperationTitle_ = ToQt(title);
    longOperationBody_ = ToQt(body);
    isInLongOperation_ = true;
    emit changed();
    return Delay(LongOperationPause);
}

QCoro::Task<> MainLoadingScreen::HideLongOperation() {
    isInLongOperation_ = false;
    emit changed();
    return Delay(LongOperationPause);
}

// Empty until the environment is known. With version 1.2.3 and account 42 it gives "1.2.3 - 42",
// and without an account just "1.2.3".
QString MainLoadingScreen::Version() const {
    if (!Environment::Current) return {};
    std::string version = Environment::Current->AppVersion.ToVersionString();
    if (GameState::GameAccount) version += Text(" - ", GameState::GameAccount->gameAccountId);
    return ToQt(version);
}

void MainLoadingScreen::DisableLoadingScreen() {
    phase_ = Phase::Gone;
    emit changed();
}

}

#include "moc_main_loading_screen.cpp"
