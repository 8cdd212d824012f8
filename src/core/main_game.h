#pragma once

#include <QCoroTask>
#include <QPointer>
#include <limits>
#include <string>

#include "analytics/session_manager.h"
#include "battle/screen/offline_gains.h"
#include "common/date_time.h"
#include "common/subscription.h"
#include "core/client_surroundings.h"
#include "runtime/clock/fps_tracker.h"
#include "runtime/logging/logger.h"
#include "runtime/panic_solution.h"
#include "services/links/deep_link_manager.h"

namespace Zedoza::Game {

class MainLoadingScreen;
class PanicPopup;
class SceneBindings;
struct StartupFailure;

// The root of one run: starts the game, moves everything on each frame, and takes it down again. A restart
// makes a new one.
class MainGame {
public:
    // The canvases must outlive the game.
    explicit MainGame(SceneBindings& scene);
    ~MainGame();

    static MainGame* Instance();  // null while there is none

    // Each frame. An error ends the frame, not the game.
    void Update(double frameTime);  // seconds
    void OnEscapePressed();
    void OnPause(double secondsAgo = 0);
    void WhileAway();  // before anything that happens between pause and resume
    void OnResume();
    void OnRest() { fpsTracker_.OnResume(); }  // the few frames of a still screen say nothing of the device
    void OnQuit();

    // After a long absence the game starts anew, with the newest save of any device. Answers whether it does.
    bool CheckForReloadRequired();
    static double GetLastSuspendDuration();             // seconds, far below 0 at first; unused
    void UpdateSuspendTime(double debugOffsetSeconds);  // waits for developers' tools

    // Stops the game and tells the player why.
    void Panic(const StartupFailure& failure);
    bool IsPanicked() const { return isPanicked_; }
    void Restart();  // happens before the next frame, and keeps what was played
    bool IsRestartWanted() const { return isRestartWanted_; }
    void GoToStore() const;

    bool HasLoadStepWaiting() const;
    bool IsLoaded() const { return isLoaded_; }

    static void WriteLog(const Logger& logger, LogLevel level, const std::string& message);

private:
    QCoro::Task<> BeginLoad();
    QCoro::Task<> RestartOnceOnline(bool isLate);
    QCoro::Task<> LoadGameScene();
    QCoro::Task<> TryShowingAppOpenAd();
    QCoro::Task<> ShowAppOpenAd(bool isFakeLoad);
    void UpdateFrame(double frameTime);
    bool IsAwayTooLong() const;
    void TellOfRefusedSaves();

    ClientSurroundings surroundings_;
    SceneBindings& scene_;
    QPointer<MainLoadingScreen> loadingScreen_;
    QPointer<PanicPopup> panicPopup_;
    SessionManager sessions_;
    DeepLinkManager deepLinks_;
    FPSTracker fpsTracker_;
    OfflineGains offlineGains_;
    Subscription restarts_;
    Subscription panics_;
    Subscription memoryWarnings_;
    Subscription adsReady_;
    Subscription shopClosings_;

    bool isLoaded_ = false;
    bool isAway_ = false;
    bool isEndingAdvert_ = false;
    bool isPanicked_ = false;
    bool isRestartWanted_ = false;
    bool hasToldOfRefusedSaves_[2] = {};  // of those that go nowhere, and to the cloud
    double startTime_;                    // seconds since start, as is the next
    double lastSuspendTime_ = std::numeric_limits<double>::max();  // never
};

}
