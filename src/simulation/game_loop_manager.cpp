/*
 * Drives the battle: Update makes one Step, in which the systems go through PreUpdate, Update and
 * Finally over one shared GameLoopState. Init must come first, since it builds the systems and
 * their surroundings; each setup then fills participants_ and ends in Reset, which puts a new
 * state in place. The pointer in state_ also tells battles apart: a step or a setup that finds
 * another one there gives up its remaining work.
 */
#include "simulation/game_loop_manager.h"

#include "player/player.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/systems/ad_bag_game_system.h"
#include "simulation/systems/auto_merge_game_system.h"
#include "simulation/systems/drag_game_system.h"
#include "simulation/systems/enemy_game_system.h"
#include "simulation/systems/multiplayer_bot_game_system.h"
#include "simulation/systems/path_effect_game_system.h"
#include "simulation/systems/power_up_game_system.h"
#include "simulation/systems/projectile_game_system.h"
#include "simulation/systems/stage_game_system.h"
#include "simulation/systems/tower_game_system.h"
#include "simulation/systems/wave_spawn_game_system.h"
#include "simulation/view/battle_view.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.GameLoopManager");

// Defined here, where GameSystem and BattleSurroundings are complete types, as the unique_ptr
// members need to destroy them.
GameLoopManager::GameLoopManager() = default;
GameLoopManager::~GameLoopManager() = default;

void GameLoopManager::AddGameSystems(BattleView& view) {
    // Comes before the systems, which are built with a reference to it.
    surroundings_ = std::make_unique<BattleSurroundings>(
        BattleSurroundings{view, touches_, [this](const GameEvent& event) { OnGameEvent(event); }});
    const auto add = [&]<class... Systems>() {
        (gameSystems_.push_back(std::make_unique<Systems>(*surroundings_)), ...);
    };
    // This order is the running order within every phase and the order in which events arrive,
    // because the fold appends from left to right.
    add.operator()<StageGameSystem, WaveSpawnGameSystem, EnemyGameSystem, TowerGameSystem, DragGameSystem,
                   ProjectileGameSystem, AutoMergeGameSystem, PowerUpGameSystem, PathEffectGameSystem,
                   MultiplayerBotGameSystem, AdBagGameSystem>();
}

QCoro::Task<> GameLoopManager::Init(BattleView& view) {
    AddGameSystems(view);
    if (const auto& preferences = ServiceLocator::Preferences)
        testModeChanged_ = preferences->OnDebugTestModeChanged.Subscribe([this](bool isEnabled) {
            state_->towerTestMode = isEnabled;
            SendEvent(GameEvents::ResetWave{});
        });
    co_await SetupForSinglePlayer();
}

QCoro::Task<> GameLoopManager::SetupForSinglePlayer() {
    participants_ = {{0, GameState::Player->Record().cur_stage_etid()}};
    return Reset();
}

QCoro::Task<> GameLoopManager::SetupForMultiplayer(std::vector<std::int64_t> playerIds,
                                                   std::vector<std::int32_t> stageEtids) {
    participants_.clear();
    // The lists are paired by index, so each player needs a stage at the same place. Reset on its
    // own plays the same participants again.
    for (std::size_t i = 0; i < playerIds.size(); ++i) participants_.push_back({playerIds[i], stageEtids[i]});
    return Reset();
}

QCoro::Task<> GameLoopManager::Reset() {
    // Makes older pause numbers stale: a pause answered with 3 can no longer be resumed once this
    // is 4.
    ++battle_;
    pauseCounter_ = 0;
    isSuspended_ = false;
    touches_.LoseAll();
    surroundings_->view.OnResumed();
    surroundings_->view.CleanUp();

    // The local copy keeps this battle's state alive during the wait below and shows afterwards
    // whether it is still the current one.
    const std::shared_ptr<GameLoopState> state = state_ = CreateGameLoopState();
    for (const auto& system : gameSystems_) system->Initialize(*state);
    Step(0, false);  // the view's first sight has the towers in place

    co_await surroundings_->view.Setup(state);
    // During the wait another Reset may have replaced the state, or SuspendGamePlay may have
    // cleared the view, which must then not be filled again.
    if (state_ == state && !isSuspended_) surroundings_->view.UpdateState(*state);
}

std::shared_ptr<GameLoopState> GameLoopManager::CreateGameLoopState() const {
    auto state = std::make_shared<GameLoopState>();
    state->localPlayer = GameState::Player;
    state->generalConfig = &state->localPlayer->GeneralConfig();
    state->towerTestMode = ServiceLocator::Preferences && ServiceLocator::Preferences->DebugTestModeEnabled();

    for (const Participant& participant : participants_) {
        const schema::EntityTemplate* et = state->localPlayer->GetEntityTemplateById(participant.stageEtid);
        if (!et || !et->components().has_stage()) log.Error("There is no stage ", participant.stageEtid);
        PlayerInfo& playerInfo = state->playerInfos.emplace_back();
        playerInfo.playerId = participant.playerId;
        playerInfo.player = GameState::GetPlayer(participant.playerId);
        // An unknown stage is logged but still yields an empty default, which keeps the stage
        // pointer from being null.
        playerInfo.stage = et ? &et->components().stage() : &schema::StageComponent::default_instance();
    }
    return state;
}

void GameLoopManager::Update(float frameTime) {
    const bool isRunning = state_ && !IsGamePaused() && !isSuspended_;
    if (isRunning) Step(frameTime, true);
    // Runs in idle frames too, and tells the touches whether a step has used them.
    touches_.FinishFrame(isRunning);
}

void GameLoopManager::Step(float frameTime, bool isShown) {
    // A command may begin another battle in the middle of the step, which then ends.
    const std::shared_ptr<GameLoopState> state = state_;
    state->frameTime = frameTime;
    // A frame of 0.02 seconds at a multiplier of 2 gives a deltaTime of 0.04, while frameTime
    // stays 0.02.
    state->deltaTime = frameTime * state->localPlayer->GetHyperModeMultiplier();
    const auto run = [&](void (GameSystem::*phase)()) {
        // Compared before each system, so once the battle is replaced the later systems and phases
        // leave the new state alone.
        for (const auto& system : gameSystems_)
            if (state == state_) (system.get()->*phase)();
    };

    run(&GameSystem::PreUpdate);
    run(&GameSystem::Update);
    // Must stay ahead of Finally, which ends the step: the view still has to see removed things
    // and one-step flags.
    if (isShown && state == state_ && !isSuspended_) surroundings_->view.UpdateState(*state);
    run(&GameSystem::Finally);
}

int GameLoopManager::PauseGamePlay() {
    if (state_) SetPaused(true);
    return battle_;
}

void GameLoopManager::ResumeGamePlay(int battle) {
    // A resume without a pause is ignored as well, which keeps the counter from falling below 0.
    if (battle == battle_ && IsGamePaused()) SetPaused(false);
}

void GameLoopManager::SetPaused(bool isPaused) {
    pauseCounter_ += isPaused ? 1 : -1;
    if (pauseCounter_ == 1) surroundings_->view.OnPaused();
    // After two pauses a single resume leaves the count at 1, so the battle stays paused until the
    // second.
    if (pauseCounter_ == 0) surroundings_->view.OnResumed();
}

void GameLoopManager::SuspendGamePlay() {
    if (!state_) return;
    surroundings_->view.CleanUp();
    isSuspended_ = true;
}

void GameLoopManager::SendEvent(const GameEvent& event) {
    if (!state_) return;
    for (const auto& system : gameSystems_) system->OnEvent(event);
    surroundings_->view.OnEvent(event);
}

void GameLoopManager::OnGameEvent(const GameEvent& event) {
    // Systems and view come before the subscribers. What is sent through SendEvent directly does
    // not reach the subscribers.
    SendEvent(event);
    gameEventCallbacks_.Raise(event);
}

}
