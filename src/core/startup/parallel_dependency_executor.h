#pragma once

#include <functional>
#include <memory>
#include <set>

#include "core/startup/base_dependency_action.h"
#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

struct StartupFailure {
    std::string header;
    std::string body;
    std::string message;
    PanicSolution solution;
    bool isLate = false;  // a step has waited for too long
};

// How a start-up went.
struct DependencyExecutionResults {
    DateTime StartTime;
    DateTime EndTime;
    int TasksRequested = 0;
    std::vector<const BaseDependencyAction*> SuccessfulActions;  // in the order in which they completed
    std::optional<StartupFailure> Failure;                       // the first one
    const BaseDependencyAction* FirstFailedAction = nullptr;     // none if no step could begin

    bool ExecutionSucceeded() const { return !Failure; }
    TimeSpan TotalTime() const { return EndTime - StartTime; }
    float PercentageComplete() const {  // 0 to 1
        return TasksRequested ? static_cast<float>(SuccessfulActions.size()) / TasksRequested : 0;
    }
};

// Runs the start-up: each frame it begins at most one step, the first whose dependencies are complete. The
// first failure ends the run; what still runs then goes on, but counts for nothing. No step is late because
// the player was away.
class ParallelDependencyExecutor {
public:
    using ProgressCallback =
        std::function<void(const BaseDependencyAction& started, const DependencyExecutionResults&)>;

    ParallelDependencyExecutor() = default;
    ParallelDependencyExecutor& operator=(ParallelDependencyExecutor&&) = default;
    virtual ~ParallelDependencyExecutor() = default;

    void AddDependency(std::unique_ptr<BaseDependencyAction> action);
    QCoro::Task<DependencyExecutionResults> Execute(ProgressCallback onProgress = {});
    virtual void Update();
    [[nodiscard]] bool CanBeginMore() const;

    void OnCompleted(BaseDependencyAction& action);
    void OnFailed(const BaseDependencyAction& action, const StartupFailure& failure);

protected:
    explicit ParallelDependencyExecutor(std::size_t mostAtOnce) : mostAtOnce_(mostAtOnce) {}

    DateTime Now() const;  // stands still while the player is away
    virtual void Run(BaseDependencyAction& action);
    void NoteCompleted(BaseDependencyAction& action);
    void EndIfDone();

    std::vector<BaseDependencyAction*> queue_;
    std::vector<BaseDependencyAction*> inProgress_;

private:
    enum class State { Waiting, Running, Ended };

    BaseDependencyAction* FindTimedOut() const;
    [[nodiscard]] bool CanRun(const BaseDependencyAction& action) const;
    void Begin(BaseDependencyAction& action);
    void End(std::optional<StartupFailure> failure);

    std::vector<std::unique_ptr<BaseDependencyAction>> actions_;  // in the order in which they were added
    std::set<std::type_index> completed_;
    DependencyExecutionResults results_;
    ProgressCallback onProgress_;
    CompletionSource<DependencyExecutionResults> ended_;
    State state_ = State::Waiting;
    double lastUpdate_ = 0;  // in seconds since start
    double away_ = 0;        // seconds
    std::size_t mostAtOnce_ = std::numeric_limits<std::size_t>::max();
};

// The same, one step at a time, so that a crash report can name the step.
class DependencyExecutor : public ParallelDependencyExecutor {
public:
    DependencyExecutor() : ParallelDependencyExecutor(1) {}

private:
    void Run(BaseDependencyAction& action) override;
};

// Goes through the steps for show, a moment each. It runs none of them and reports nothing.
class FakeDependencyExecutor : public ParallelDependencyExecutor {
public:
    void Update() override;
    void EndFakeLoad();  // completes all that is left

private:
    void Run(BaseDependencyAction&) override {}
};

}
