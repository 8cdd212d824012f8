/*
 * Drives the start-up steps frame by frame. Execute() only arms the run and hands back a task;
 * Update() then moves steps from queue_ to inProgress_, and OnCompleted() or OnFailed() takes
 * their reports. End() settles the results and completes the task, and state_ keeps that to once
 * per run. The results point to actions that the executor owns, so it must outlive their use.
 */
#include "core/startup/parallel_dependency_executor.h"

#include <algorithm>

#include "analytics/bug_snag_manager.h"
#include "runtime/device/real_time.h"
#include "runtime/diagnostics/trace.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ParallelDependencyExecutor");

constexpr auto DefaultHeader = "load step failed";

static std::string DefaultBody() { return Loc::alize(schema::System, "load_failed_body"); }

// A longer gap between two frames is an absence.
constexpr double LongestHitch = 10;  // seconds

// Only for intervals, and so not the device's date: a phone that has just come online corrects that.
DateTime ParallelDependencyExecutor::Now() const { return DateTime{} + FromSeconds(RealTime() - away_); }

void ParallelDependencyExecutor::AddDependency(std::unique_ptr<BaseDependencyAction> action) {
    action->Executor = this;
    queue_.push_back(action.get());
    actions_.push_back(std::move(action));
}

QCoro::Task<DependencyExecutionResults> ParallelDependencyExecutor::Execute(ProgressCallback onProgress) {
    onProgress_ = std::move(onProgress);
    lastUpdate_ = RealTime();
    results_.StartTime = Now();
    results_.TasksRequested = static_cast<int>(queue_.size());
    state_ = State::Running;
    return ended_.Task();
}

void ParallelDependencyExecutor::Update() {
    const double gap = RealTime() - std::exchange(lastUpdate_, RealTime());
    // Example: a step starts at 100 s, one frame comes at 102 s and the next at 132 s. The gap of
    // 30 s goes into away_, so Now() still reads 102 s and the step is 2 s old, not 32.
    if (gap > LongestHitch) away_ += gap;
    if (state_ != State::Running) return;
    if (const BaseDependencyAction* late = FindTimedOut())
        return OnFailed(*late, {DefaultHeader, DefaultBody(), Text(late->GetDescription(), " timed out"),
                                PanicSolution::Restart, true});
    if (inProgress_.size() >= mostAtOnce_) return;

    const auto next = std::ranges::find_if(queue_, [this](const auto* action) { return CanRun(*action); });
    if (next != queue_.end()) {
        BaseDependencyAction& action = **next;
        // The step leaves the queue before it begins, since it may complete inside Begin(), and
        // EndIfDone() must then find the queue empty after the last one.
        queue_.erase(next);
        Begin(action);
    } else if (inProgress_.empty()) {
        // Nothing runs and nothing can start: no step was added, or those left wait for a type
        // that never completes or for each other. Without this the run would hang.
        log.Error("Failed to find a new action to execute, likely an error with wiring of actions");
        End(StartupFailure{DefaultHeader, DefaultBody(), "Failed to find a new action to execute",
                           PanicSolution::Restart});
    }
}

bool ParallelDependencyExecutor::CanBeginMore() const {
    return state_ == State::Running && inProgress_.size() < mostAtOnce_ &&
           std::ranges::any_of(queue_, [this](const auto* action) { return CanRun(*action); });
}

BaseDependencyAction* ParallelDependencyExecutor::FindTimedOut() const {
    const auto late = std::ranges::find_if(inProgress_, [now = Now()](const auto* action) {
        return ToSeconds(now - action->StartTime) > action->TimeOutSeconds();
    });
    return late == inProgress_.end() ? nullptr : *late;
}

bool ParallelDependencyExecutor::CanRun(const BaseDependencyAction& action) const {
    return std::ranges::all_of(action.GetDependencies(),
                               [this](auto type) { return completed_.contains(type); });
}

void ParallelDependencyExecutor::Begin(BaseDependencyAction& action) {
    // The step is listed and timed before Run(), because one that never waits completes within it.
    // onProgress_ sees the results without this step: with 3 of 10 complete, PercentageComplete()
    // gives 0.3.
    inProgress_.push_back(&action);
    if (onProgress_) onProgress_(action, results_);
    action.StartTime = Now();
    Run(action);
}

void ParallelDependencyExecutor::Run(BaseDependencyAction& action) {
    // The action is a parameter, not a capture: the coroutine can outlive the temporary lambda,
    // and captures would be gone after the first wait. The action itself lives on in actions_.
    TaskExtensions::WrapErrors([](BaseDependencyAction& action) -> QCoro::Task<> {
        try {
            co_await action.Execute();
        } catch (const std::exception& error) {
            log.Error("Dependency action ", action.ShortName(), " threw an exception ", error.what());
            action.OnFailed(Text(action.ShortName(), " Failed"), error.what(), error.what(),
                            PanicSolution::Restart);
        }
    }(action));
}

void ParallelDependencyExecutor::NoteCompleted(BaseDependencyAction& action) {
    std::erase(inProgress_, &action);
    action.CompleteTime = Now();
    results_.SuccessfulActions.push_back(&action);
    // typeid gives the action's concrete type, the key that CanRun() looks up. Two actions of one
    // type share it, so the first to complete frees the steps that wait for it.
    completed_.insert(typeid(action));
}

void ParallelDependencyExecutor::OnCompleted(BaseDependencyAction& action) {
    NoteCompleted(action);
    const std::string name = action.FullName();
    const double elapsedMs = ToSeconds(action.CompleteTime - action.StartTime) * 1000;
    log.Info(name, " completed after ", elapsedMs, " ms ", results_.PercentageComplete());
    Trace::Log(Text("Init Complete - ", name, " Took ", elapsedMs, " ms"));
    Stats::Count(StatsAction::load_step_complete, StatsProp::action, name);
    EndIfDone();
}

void ParallelDependencyExecutor::EndIfDone() {
    if (state_ == State::Running && queue_.empty() && inProgress_.empty()) End({});
}

void ParallelDependencyExecutor::OnFailed(const BaseDependencyAction& action, const StartupFailure& failure) {
    const std::string name = action.FullName();
    log.Error(name, " Failed ", failure.message);
    Trace::Log(Text("Init FAILED - ", name, " - ", failure.message));
    Stats::Count(StatsAction::load_step_failed, StatsProp::action, name, StatsProp::message, failure.message);
    if (state_ != State::Running) return;
    results_.FirstFailedAction = &action;
    End(failure);
}

void ParallelDependencyExecutor::End(std::optional<StartupFailure> failure) {
    state_ = State::Ended;
    results_.Failure = std::move(failure);
    results_.EndTime = Now();
    ended_.SetResult(results_);
}

void DependencyExecutor::Run(BaseDependencyAction& action) {
    // The bootstrap step is what creates BugSnag, so the slot can still be empty when that step
    // begins.
    if (ServiceLocator::BugSnag) ServiceLocator::BugSnag->LogBreadCrumb(action.FullName());
    ParallelDependencyExecutor::Run(action);
}

void FakeDependencyExecutor::Update() {
    constexpr std::chrono::milliseconds TimePerTask{50};
    // The loop runs over a copy because NoteCompleted() erases from inProgress_.
    for (BaseDependencyAction* action : std::vector(inProgress_))
        if (Now() - action->StartTime >= TimePerTask) NoteCompleted(*action);
    // This has to come before the base Update(), which would take an empty queue with nothing in
    // progress for a wiring error and report a failure.
    EndIfDone();
    ParallelDependencyExecutor::Update();
}

void FakeDependencyExecutor::EndFakeLoad() {
    for (BaseDependencyAction* action : std::vector(inProgress_)) NoteCompleted(*action);
    // Dependencies are not asked for here. Emptying queue_ lets EndIfDone() end the run.
    for (BaseDependencyAction* action : std::exchange(queue_, {})) NoteCompleted(*action);
    EndIfDone();
}

}
