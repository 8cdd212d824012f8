#pragma once

#include <QCoroTask>
#include <functional>
#include <memory>

#include "ui/items/modal_item.h"

namespace Zedoza::Game {

class BaseDependencyAction;
class FakeDependencyExecutor;
class ParallelDependencyExecutor;
struct DependencyExecutionResults;
struct StartupFailure;

// Covers the game while it starts, runs the start-up's steps and shows how far they are.
class MainLoadingScreen : public ModalItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Phase phase READ CurrentPhase NOTIFY changed)
    Q_PROPERTY(float progress MEMBER progress_ NOTIFY changed)
    Q_PROPERTY(QString percent MEMBER percent_ NOTIFY changed)
    Q_PROPERTY(QString caption MEMBER caption_ NOTIFY changed)
    Q_PROPERTY(QString currentTask MEMBER currentTask_ NOTIFY changed)
    Q_PROPERTY(bool isInLongOperation MEMBER isInLongOperation_ NOTIFY changed)
    Q_PROPERTY(QString longOperationTitle MEMBER longOperationTitle_ NOTIFY changed)
    Q_PROPERTY(QString longOperationBody MEMBER longOperationBody_ NOTIFY changed)
    SHOWN(bool, isAdComing);
    Q_PROPERTY(QString version READ Version NOTIFY changed)

public:
    enum class Phase { Loading, Leaving, Gone };
    Q_ENUM(Phase)

    MainLoadingScreen();
    ~MainLoadingScreen() override;

    std::function<void(ParallelDependencyExecutor&)> AddSteps;
    std::function<void(const StartupFailure&)> OnFailure;

    // Answers whether the game can begin. A failure has already been told.
    QCoro::Task<bool> BeginLoad();
    void Update();
    bool HasStepWaiting() const;  // for nothing but the next frame

    // Covers the game again around an app-open advert.
    void BeginFakeLoad();
    QCoro::Task<> EndFakeLoad(std::chrono::milliseconds delay);
    void ShowAdLoadingText();

    // A panel for work that takes minutes. Both end once it has had the time to fade.
    // Waits for a download that takes minutes, like the next.
    QCoro::Task<> DisplayLongOperation(std::string title, std::string body);
    QCoro::Task<> HideLongOperation();

    Phase CurrentPhase() const { return phase_; }
    QString Version() const;  // with the account, once it is known
    Q_INVOKABLE void DisableLoadingScreen();

private:
    void updatePolish() override { emit changed(); }
    void OnProgressCallback(const BaseDependencyAction& started, const DependencyExecutionResults& soFar);
    void ShowProgress(const DependencyExecutionResults& soFar);
    void LoadSequenceCompleted(const DependencyExecutionResults& results);

    std::unique_ptr<ParallelDependencyExecutor> executor_;  // stays: some steps work on after they completed
    std::unique_ptr<FakeDependencyExecutor> fakeExecutor_;
    Phase phase_ = Phase::Loading;
    float progress_ = 0;  // 0 to 1
    QString percent_;
    QString caption_;
    QString currentTask_;
    bool isInLongOperation_ = false;
    QString longOperationTitle_;
    QString longOperationBody_;
};

}
