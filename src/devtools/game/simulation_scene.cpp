/*
 * Runs battles that stand in for the player's own and then brings the player's battle back.
 * BeginDuel loads the scene with DuelArguments, Setup remembers that, and OnDisplayed then starts
 * the two-player battle and the regular Render. ProgressWaves loads the same scene without them,
 * so no duel starts while the command skips the waves. Both ways end in ReturnToOwnBattle, the
 * duel's by way of OnEscapePressed.
 */
#include "devtools/game/simulation_scene.h"

#include "commands/pipeline/multiplayer_manager.h"
#include "commands/session/admin_command.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "presentation/qml/qml_type.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "ui/texts/format.h"
#include "ui/tutorial/ux_script_manager.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<SimulationScene> registered;

namespace {

// Carries no data: its type alone tells Setup that the scene was opened for a duel.
struct DuelArguments : BaseSceneArguments {};

// It would wait for towers that are gone, and hold the next battle's enemies back meanwhile.
void EndLesson() {
    if (!UXScriptManager::IsScriptRunning()) return;
    ServiceLocator::UXScripts->ForceCompleteCurrentScript();
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::SetSpawnDisabled{false});
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::SetEnemiesDisabled{false});
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::SetFiringDisabled{false});
}

QCoro::Task<> ReturnToOwnBattle() {
    co_await ServiceLocator::GameLoopManager->SetupForSinglePlayer();
    // Taken once the single-player battle is set up and held until the coroutine ends, so that the
    // battle does not run on while its scene is still loading.
    const GameplayPause untilItIsSeen;
    co_await ServiceLocator::UI->LoadScene("GameScene");
}

QString CoinsOf(std::int64_t playerId) {
    return Format::Short(GameState::GetPlayer(playerId)->GetBigResourceValue(KnownETs::Coins));
}

}

QCoro::Task<> SimulationScene::BeginDuel() {
    co_await ServiceLocator::UI->LoadScene("SimulationScene", std::make_shared<DuelArguments>());
}

QCoro::Task<> SimulationScene::ProgressWaves(std::int32_t waveNumber) {
    co_await ServiceLocator::UI->LoadScene("SimulationScene");
    co_await Delay(3ms);
    // The scene is up but has no duel to run, and the battle stays suspended while the command
    // works through the waves.
    ServiceLocator::GameLoopManager->SuspendGamePlay();
    co_await PlayerCommand::Enqueue(AdminCommand::ProgressWaves(waveNumber));
    co_await ReturnToOwnBattle();
}

QCoro::Task<> SimulationScene::Setup(std::shared_ptr<BaseSceneArguments> arguments) {
    EndLesson();
    // The cast gives null for missing arguments as well as for another type, and both mean that
    // this is no duel.
    isDuel_ = std::dynamic_pointer_cast<DuelArguments>(arguments) != nullptr;
    emit changed();
    co_return;
}

// Not sooner: the scene before puts the board out of sight as it leaves.
QCoro::Task<> SimulationScene::OnDisplayed() {
    if (!isDuel_) co_return;
    KeepFresh([this] { Render(); }, 100ms);
    co_await ServiceLocator::GameLoopManager->SetupForMultiplayer(
        {MultiplayerManager::PlayerId, MultiplayerManager::BotId},
        {KnownETs::MultiplayerTestStage1A, KnownETs::MultiplayerTestStage1B});
}

void SimulationScene::Render() {
    wave_ = ToQt(GameState::GetPlayer(MultiplayerManager::PlayerId)->CurWaveString());
    playerCoins_ = CoinsOf(MultiplayerManager::PlayerId);
    botCoins_ = CoinsOf(MultiplayerManager::BotId);
    // The button belongs to the one state in which the loop waits for the PlayerInputReceived
    // event that a click sends.
    isWaveContinueShown_ =
        ServiceLocator::GameLoopManager->State()->waveState == WaveState::PendingPlayerInput;
}

void SimulationScene::OnWaveContinueButtonClicked() {
    ServiceLocator::GameLoopManager->SendEvent(GameEvents::PlayerInputReceived{});
}

void SimulationScene::OnEscapePressed() {
    // While waves are being skipped isDuel_ is false, so Escape cannot cut ProgressWaves short.
    if (!isDuel_ || ServiceLocator::UI->IsLoadingScene()) return;
    // Cleared before the return starts: setting up the single-player battle comes before the scene
    // load, so IsLoadingScene alone would not stop a second press in between.
    isDuel_ = false;
    emit changed();
    TaskExtensions::WrapErrors(ReturnToOwnBattle());
}

}

#include "moc_simulation_scene.cpp"
