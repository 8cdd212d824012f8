/*
 * Runs the whole game inside the test's process, in steps that the test takes, against a sandbox
 * backend and a clock that moves when told. A step advances the clock, the backend's time and the
 * game together, then lets events, replies and layouts settle before it finishes the frame. The
 * waiting methods repeat such steps until a condition holds. Launch starts a run and Close ends
 * it, while the data folder carries what the device keeps from one run to the next.
 */
#include "play/played_game.h"

#include <QEventLoop>
#include <QGuiApplication>
#include <QQuickItem>
#include <QThread>
#include <private/qwindow_p.h>
#include <stdexcept>

#include "battle/board/game_board.h"
#include "battle/board/viewport_manager.h"
#include "commands/pipeline/simulation_manager.h"
#include "core/main_game.h"
#include "core/main_loading_screen.h"
#include "play/device_files.h"
#include "play/quiet_adverts.h"
#include "player/player.h"
#include "prompts/village_greeting.h"
#include "runtime/game_state.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/background.h"
#include "runtime/tasks/tasks.h"
#include "schema/content/entity_template.pb.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "social/teams/game_chat_manager.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

namespace {

// Drawing takes most of a frame's time, so most frames go without.
class RareDrawing : public QObject {
public:
    explicit RareDrawing(QWindow& window) : QObject(&window) { window.installEventFilter(this); }

private:
    bool eventFilter(QObject* window, QEvent* event) override {
        constexpr int DrawnFrames = 200;
        // While OnFrame is set, as when drawings are counted, no request is held back.
        if (event->type() != QEvent::UpdateRequest || static_cast<GameWindow*>(window)->OnFrame) return false;
        // True swallows the request: the first 199 are dropped and the 200th goes through.
        return ++frames_ % DrawnFrames != 0;
    }

    int frames_ = 0;
};

}

PlayedGame::PlayedGame(std::filesystem::path dataFolder, Closed)
    : Content(ProgramFolder() / "../content"), dataFolder_(std::move(dataFolder)) {
    VillageGreeting::IsSilent = true;
    KeepAdvertsQuiet();
}

PlayedGame::PlayedGame(std::filesystem::path dataFolder) : PlayedGame(std::move(dataFolder), Closed{}) {
    Open();
}

PlayedGame::~PlayedGame() = default;

void PlayedGame::Open() {
    Launch(backend_);
    WaitForBattle();
}

void PlayedGame::Given(const std::function<void(Player&)>& change) {
    if (!application_) Launch(backend_);
    WaitUntil([] { return GameState::Player != nullptr; });
    PassTime(std::chrono::seconds(2));
    // Changed in the running game, so a restart must follow for whatever was built from the old
    // record.
    change(ActivePlayer());
    Restart();
}

void PlayedGame::Launch(const Sandbox::Behaviour& backend) {
    Close();
    application_ = std::make_unique<GameApplication>(dataFolder_, [this] { sandbox_.Start(Content); });
    // Both reach only a running sandbox, so they come after the application, which is handed the
    // call that starts it.
    SetBackend(backend);
    SetBackendTime();
    Window().OnFrame = {};  // the test steps the frames
    Window().RestingFrame = 0;
    new RareDrawing(Window());
    // A unit of the design is a pixel, so that touches lose nothing to rounding.
    Window().resize(GameWindow::DesignWidth, GameWindow::DesignHeight);
    Window().show();
}

void PlayedGame::SetBackend(const Sandbox::Behaviour& backend) {
    backend_ = backend;
    if (sandbox_.Running()) Backend().SetBehaviour(backend);
}

void PlayedGame::StartBackend() {
    sandbox_.Start(Content);
    SetBackendTime();
}

void PlayedGame::SetBackendTime() {
    if (!sandbox_.Running()) return;
    Backend().SetTime(beginning_ + FromSeconds(clock_.SecondsSinceStart()));
}

GameWindow& PlayedGame::Window() const {
    if (!application_) throw std::runtime_error("The game is not open");
    return application_->Window();
}

void PlayedGame::WaitUntil(const std::function<bool()>& isSo) {
    // Patience is counted in frames, not in real time. With WaitsForReplies the first 121 frames
    // run without a pause, and from then on each gives the network a millisecond, so giving up
    // takes about 20 seconds or more.
    constexpr int haste = 120;        // frames
    constexpr int patience = 20'000;  // frames
    for (int frames = 0; !isSo(); ++frames) {
        if (frames == patience) throw std::runtime_error("It never came");
        if (frames > haste || !WaitsForReplies) QThread::msleep(1);  // what is pushed comes in real time
        Step();
    }
}

void PlayedGame::WaitFor(std::string_view name) try {
    WaitUntil([&] { return IsOnScreen(name); });
} catch (const std::runtime_error& error) {
    throw std::runtime_error(Text(name, ": ", error.what(), "; the top dialog is '", TopDialog(), "'"));
}

void PlayedGame::WaitForBattle() {
    WaitUntil([this] {
        // A panic that wants a restart may still end in a battle, so the wait goes on; one that
        // doesn't would just use up the patience.
        if (Game().IsPanicked() && !Game().IsRestartWanted()) throw std::runtime_error("The game stopped");
        return Game().IsLoaded() && !Game().IsRestartWanted() && Find("settingsButton") &&
               !SceneBindings::Instance()->findChild<MainLoadingScreen*>()->isVisible();
    });
    // A battle that no frame has touched yet.
    ServiceLocator::GameLoopManager->SetupForSinglePlayer();
}

void PlayedGame::Restart() {
    Game().Restart();
    WaitForBattle();
}

void PlayedGame::WaitForScene(std::string_view name) {
    WaitUntil(
        [&] { return ServiceLocator::UI->IsSceneActive(name) && !ServiceLocator::UI->IsLoadingScene(); });
}

void PlayedGame::GoToVillage() {
    WaitFor("villageButton");
    Tap("villageButton");
    WaitForScene("HomeScene");
}

void PlayedGame::AllowForSlowMachine() {
    if (WaitsForReplies) application_->QuitPatience = std::chrono::minutes(1);
}

void PlayedGame::Leave() {
    AllowForSlowMachine();
    emit qGuiApp->applicationStateChanged(Qt::ApplicationSuspended);
}

void PlayedGame::ComeBack() {
    emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);
    Step();
}

void PlayedGame::LeaveFor(double seconds) {
    Leave();
    clock_.Advance(seconds);
    ComeBack();
}

// Unlike LeaveFor it signals no change of state: the clock jumps, and the application is told
// through NoticeAbsence.
void PlayedGame::SleepFor(double seconds) {
    clock_.Advance(seconds);
    application_->NoticeAbsence();
    Step();
}

void PlayedGame::PassTime(TimeSpan time) {
    clock_.Advance(ToSeconds(time));
    if (!application_) return;
    Step();
    if (Game().IsRestartWanted()) WaitForBattle();
}

void PlayedGame::Close() {
    if (application_) {
        // Just if a game is open, so that a behaviour set before opening outlasts the Close within
        // Launch.
        backend_ = {};
        AllowForSlowMachine();
    }
    application_.reset();
    // After the application, which may still speak to the backend as it shuts down.
    sandbox_ = {};
}

void PlayedGame::Kill() {
    const QTemporaryDir written;
    const std::filesystem::path device = written.path().toStdString();
    // A killed game saves nothing as it dies, but closing it might. So the files are copied
    // before, saving is switched off, and the copy is put back over the folder afterwards.
    CopyDevice(dataFolder_, device);
    if (ServiceLocator::SimulationManager) ServiceLocator::SimulationManager->PersistenceEnabled = false;
    Close();
    CopyDevice(device, dataFolder_);
}

std::filesystem::path PlayedGame::OtherDevice() {
    // The first call makes the other device a copy of this one; later calls leave it as it has
    // become.
    const bool isNew = !otherDevice_;
    if (isNew) otherDevice_.emplace();
    const std::filesystem::path other = otherDevice_->path().toStdString();
    if (isNew) CopyDevice(dataFolder_, other);
    return other;
}

void PlayedGame::ChangeDevice() {
    Close();
    const QTemporaryDir left;
    const std::filesystem::path device = left.path().toStdString();
    CopyDevice(dataFolder_, device);
    CopyDevice(OtherDevice(), dataFolder_);
    CopyDevice(device, OtherDevice());
}

int PlayedGame::CountDrawings(double seconds) {
    constexpr int LeadIn = 4;  // frames, in which the window catches up with what went undrawn
    // Starts at -4, and drawings count from frame 1 on, so the lead-in stays out of the result.
    int frame = -LeadIn, drawings = 0;
    QEventLoop loop;
    QObject::connect(&Window(), &QQuickWindow::beforeRendering, &loop, [&] { drawings += frame > 0; });
    Window().OnFrame = [&](double) {
        Advance();
        // Qt passes a wish for a drawing on after five real milliseconds, which these frames would outrun.
        if (QWindowPrivate::get(&Window())->updateRequestPending) QThread::msleep(6);
        if (++frame * FrameTime >= seconds) loop.quit();
    };
    clock_.Advance(FrameTime);
    QCoreApplication::postEvent(&Window(), new QEvent(QEvent::UpdateRequest));
    loop.exec();
    // It must go before the locals that it refers to, and RareDrawing then holds drawings back
    // again.
    Window().OnFrame = {};
    return drawings;
}

void PlayedGame::StepFrame() {
    Advance();
    FinishStep();
}

void PlayedGame::Advance() {
    // The clock goes first, so that the backend and the game's step see the same moment.
    clock_.Advance(FrameTime);
    SetBackendTime();
    PassTutorials();
    application_->Step(FrameTime);
}

// In time, since no script begins before the battle screen has faded in.
void PlayedGame::PassTutorials() {
    const auto player = GameState::Player;
    // Done once for a Player object; when a restart loads a new one, its scripts are marked again.
    if (PlaysTutorials || !ServiceLocator::UXScripts || pastTutorials_.lock() == player) return;
    pastTutorials_ = player;
    for (const schema::EntityTemplate* script : player->GetEntityTemplatesByTag(schema::UXScript))
        player->MarkUXScriptComplete(script->entity_template_id());
}

void PlayedGame::FinishStep() {
    QCoreApplication::processEvents();
    AwaitReplies();
    // processEvents leaves deferred deletions alone outside an event loop, so without this,
    // objects due to go would pile up.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    ArrangeLayouts();
    FinishFrame();
}

static bool IsAwaitingReply() {
    if (UnfinishedBackgroundWork > 0) return true;
    if (ServiceLocator::Requests && ServiceLocator::Requests->IsAwaitingReply()) return true;
    return ServiceLocator::Chat && ServiceLocator::Chat->Service().IsAwaitingReply();
}

// Every request ends, at the latest by its own limit of silence; the sandbox's chat answers or hangs up.
void PlayedGame::AwaitReplies() {
    // Game time stands still here: events are handled in real time but the clock isn't advanced,
    // so a slow reply costs the game no frames.
    while (WaitsForReplies && IsAwaitingReply()) {
        QThread::usleep(100);
        QCoreApplication::processEvents();
    }
}

// Steps until the battle has had a turn, dismissing what pauses it. If it was paused before the
// frame and still is after, another follows; if it was running before, one frame is enough, even
// if a pause begins in it. Call it when a pause, if there is one, can end by these buttons, these
// offers or the passing of frames.
void PlayedGame::StepBattle() {
    const auto isPaused = [] { return ServiceLocator::GameLoopManager->IsGamePaused(); };
    for (bool hasMoved = false; !hasMoved;) {
        const bool wasPaused = isPaused();
        for (const char* button : {"continueButton", "collectButton", "nextStageButton"})
            if (wasPaused && IsOnScreen(button)) Tap(button);
        for (const char* offer : {"ActivateBossBoosterDialog", "ActivateTowerBoosterDialog",
                                  "ActivateCoinBoosterDialog", "PrestigeDialog"})
            if (wasPaused && TopDialog() == offer) PressBack();
        Advance();
        hasMoved = !wasPaused || !isPaused();  // a pause may end just before the battle's turn
        FinishStep();
    }
}

void PlayedGame::Wait(double seconds) {
    // Counts turns of the battle, not frames: a turn behind a pause may take several frames.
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

// The finger stays down afterwards, until Release. Over a distance of 100 units the moves go to 1,
// 50 and 100, with a turn of the battle after each.
void PlayedGame::Carry(Vector2 from, Vector2 to) {
    SendTouch(Touch::Press, InWindow(from));
    StepBattle();
    for (const float share : {0.01f, 0.5f, 1.0f}) {
        SendTouch(Touch::Move, InWindow(from + (to - from) * share));
        StepBattle();
    }
}

void PlayedGame::Release(Vector2 at) { SendTouch(Touch::Release, InWindow(at)); }

}
