#include "play/played_game.h"

#include <QGuiApplication>
#include <QPointingDevice>
#include <QQuickItem>
#include <QTest>
#include <QThread>
#include <stdexcept>

#include "battle/board/game_board.h"
#include "battle/board/viewport_manager.h"
#include "battle/simulation/game_loop_manager.h"
#include "battle/simulation/game_loop_state.h"
#include "core/main_game.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

constexpr double FrameTime = 1 / 60.0;

PlayedGame::PlayedGame(std::filesystem::path dataFolder)
    : dataFolder_(std::move(dataFolder)), finger_(QTest::createTouchDevice()) {
    Open();
}

PlayedGame::~PlayedGame() = default;

void PlayedGame::Open() {
    Launch();
    WaitForBattle();
}

void PlayedGame::Launch(const Sandbox::Behaviour& backend) {
    application_ = std::make_unique<GameApplication>(dataFolder_);
    application_->Window().OnFrame = {};  // the test steps the frames
    application_->Window().installEventFilter(this);
    // A unit of the design is a pixel, so that touches lose nothing to rounding.
    application_->Window().resize(GameWindow::DesignWidth, GameWindow::DesignHeight);
    application_->Window().show();
    SetBackend(backend);
}

void PlayedGame::WaitUntil(const std::function<bool()>& isSo) {
    constexpr int patience = 20'000;  // frames
    for (int frames = 0; !isSo(); ++frames) {
        if (frames == patience) throw std::runtime_error("It never came");
        QThread::msleep(1);  // the backend answers in real time
        Step();
    }
}

void PlayedGame::WaitForBattle() {
    WaitUntil([this] {
        if (Game().IsPanicked() && !Game().IsRestartWanted()) throw std::runtime_error("The game stopped");
        return Game().IsLoaded() && !Game().IsRestartWanted() && IsOnScreen("settingsButton");
    });
    // A battle that no frame has touched yet.
    ServiceLocator::GameLoopManager->SetupForSinglePlayer();
}

bool PlayedGame::eventFilter(QObject*, QEvent* event) {
    constexpr int DrawnFrames = 60;
    return event->type() == QEvent::UpdateRequest && ++frames_ % DrawnFrames != 0;
}

void PlayedGame::Restart() {
    Game().Restart();
    WaitForBattle();
}

void PlayedGame::LeaveFor(double seconds) {
    emit qGuiApp->applicationStateChanged(Qt::ApplicationSuspended);
    clock_.Advance(seconds);
    emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);
    Step();
}

void PlayedGame::Close() { application_.reset(); }

void PlayedGame::Step() {
    Advance();
    FinishStep();
}

void PlayedGame::Advance() {
    clock_.Advance(FrameTime);
    application_->Step(FrameTime);
}

void PlayedGame::FinishStep() {
    QCoreApplication::processEvents();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    FinishFrame();
}

void PlayedGame::StepBattle() {
    const auto isPaused = [] { return ServiceLocator::GameLoopManager->IsGamePaused(); };
    for (bool hasMoved = false; !hasMoved;) {
        const bool wasPaused = isPaused();
        for (const char* button : {"continueButton", "collectButton", "nextStageButton"})
            if (wasPaused && IsOnScreen(button)) Tap(button);
        Advance();
        hasMoved = !wasPaused || !isPaused();  // a pause may end just before the battle's turn
        FinishStep();
    }
}

void PlayedGame::Wait(double seconds) {
    for (int steps = std::lround(seconds / FrameTime); steps > 0; --steps) StepBattle();
}

Player& PlayedGame::ActivePlayer() { return *GameState::Player; }

const GameLoopState& PlayedGame::State() { return *ServiceLocator::GameLoopManager->State(); }

GameBoard& PlayedGame::Board() const { return *SceneBindings::Instance()->findChild<GameBoard*>(); }

QPoint PlayedGame::InWindow(Vector2 onBoard) const {
    return Board().mapToScene(ServiceLocator::ViewportManager->ToScreen(onBoard)).toPoint();
}

void PlayedGame::Drag(Vector2 from, Vector2 to) {
    Carry(from, to);
    Release(to);
    StepBattle();
    StepBattle();
}

void PlayedGame::Carry(Vector2 from, Vector2 to) {
    QWindow* window = &application_->Window();
    QTest::touchEvent(window, finger_.get()).press(0, InWindow(from));
    StepBattle();
    for (const float share : {0.01f, 0.5f, 1.0f}) {
        QTest::touchEvent(window, finger_.get()).move(0, InWindow(from + (to - from) * share));
        StepBattle();
    }
}

void PlayedGame::Release(Vector2 at) {
    QTest::touchEvent(&application_->Window(), finger_.get()).release(0, InWindow(at));
}

bool PlayedGame::IsOnScreen(const char* name) const {
    const auto* item = SceneBindings::Instance()->findChild<QQuickItem*>(name);
    return item && item->isVisible() && item->isEnabled();
}

void PlayedGame::Tap(const char* name) {
    const auto* item = SceneBindings::Instance()->findChild<QQuickItem*>(name);
    if (!item) throw std::runtime_error(std::string("Nothing on screen is called ") + name);
    const QPoint middle = item->mapToScene(item->boundingRect().center()).toPoint();
    QWindow* window = &application_->Window();
    QTest::touchEvent(window, finger_.get()).press(0, middle);
    QTest::touchEvent(window, finger_.get()).release(0, middle);
}

std::string PlayedGame::Read(const char* name) const {
    const auto* label = SceneBindings::Instance()->findChild<QQuickItem*>(name);
    return label && label->isVisible() ? label->property("text").toString().toStdString() : "";
}

}
