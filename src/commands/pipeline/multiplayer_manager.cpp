/*
 * Sets up the two sides of a duel, each with its own local simulation that saves nothing, and
 * looks them up by id. Init runs a simulation for each id, equips the resulting player and stores
 * both as one participant. Find serves both getters, and GameState::GetPlayer reaches them through
 * the ServiceLocator.
 */
#include "commands/pipeline/multiplayer_manager.h"

#include "commands/pipeline/local_simulation_manager.h"
#include "player/player.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

constexpr int MinTowerPlacements = 5;

static void Equip(Player& player) {
    // Only tops the list up: two states gain three more, while five or more stay as they are.
    while (player.Record().tower_placement_states_size() < MinTowerPlacements)
        player.Record().add_tower_placement_states();
    for (const schema::EntityTemplate* tower : player.GetAllTowers())
        if (tower->components().tower().tower_class() != schema::AntiAir)
            player.UnlockItem(tower->entity_template_id());
}

QCoro::Task<> MultiplayerManager::Init() {
    for (const std::int64_t id : {PlayerId, BotId}) {
        const auto simulation = std::make_shared<LocalSimulationManager>(templates_, std::filesystem::path());
        simulation->PersistenceEnabled = false;
        // There is no save whose version could matter.
        const SimulationInitializationResult started = co_await simulation->Init(id, "0.0.0", nullptr, true);
        Equip(*started.playerState);
        // Entered only once its Init has ended, so until then a lookup of this id gives null.
        participants_[id] = {simulation, started.playerState};
    }
}

MultiplayerManager::Participant MultiplayerManager::Find(std::int64_t playerId) const {
    const auto participant = participants_.find(playerId);
    return participant == participants_.end() ? Participant() : participant->second;
}

std::shared_ptr<Player> MultiplayerManager::GetPlayer(std::int64_t playerId) const {
    return Find(playerId).player;
}

std::shared_ptr<ISimulationManager> MultiplayerManager::GetSimulation(std::int64_t playerId) const {
    return Find(playerId).simulation;
}

// Id 0 means the game's own player; other ids need a duel and give null without one.
std::shared_ptr<Player> GameState::GetPlayer(std::int64_t playerId) {
    if (playerId == 0) return Player;
    const auto& duel = ServiceLocator::MultiplayerManager;
    return duel ? duel->GetPlayer(playerId) : nullptr;
}

}
