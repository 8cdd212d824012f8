/*
 * Gives code that expects an ISimulationManager a plain CommandQueue for one player. Init, Suspend
 * and Reset leave the queue alone, so a command can be enqueued right after construction.
 */
#pragma once

#include "commands/pipeline/command_queue.h"
#include "commands/pipeline/simulation_manager.h"

namespace Zedoza::Game {

// Runs a player's commands like the game does, but never saves.
class UnsavedSimulation final : public ISimulationManager {
public:
    explicit UnsavedSimulation(std::shared_ptr<Player> player) { queue_->SetPlayer(std::move(player)); }

    QCoro::Task<SimulationInitializationResult> Init(std::int64_t, std::string,
                                                     std::shared_ptr<ISaveStateManager>, bool) override {
        co_return {};
    }
    QCoro::Task<PlayerCommandResult> Enqueue(PlayerCommand command) override {
        return queue_->Enqueue(std::move(command));
    }
    void Suspend() override {}
    QCoro::Task<bool> Reset() override { co_return false; }

private:
    // Initialised here so that it exists before the constructor's body hands it the player.
    std::shared_ptr<CommandQueue> queue_ = std::make_shared<CommandQueue>([](bool) {});
};

}
