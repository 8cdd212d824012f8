/*
 * Wraps a command's message in an envelope and hands it to the simulation of the player it is
 * meant for, and builds the results that executors answer. Id 0 goes to the ordinary simulation,
 * any other id to the duel's.
 */
#include "commands/pipeline/player_command.h"

#include "commands/pipeline/command_table.h"
#include "commands/pipeline/multiplayer_manager.h"
#include "commands/pipeline/simulation_manager.h"
#include "player/record_values.h"
#include "runtime/device/device_clock.h"
#include "runtime/service_locator.h"
#include "schema/commands/player_command.pb.h"

namespace Zedoza::Game {

PlayerCommandResult OK() {
    auto result = std::make_shared<schema::PlayerCommandResult>();
    result->set_successful(true);
    *result->mutable_created_on() = ToTimestamp(DeviceClock::Current().UtcNow());
    return result;
}

PlayerCommandResult Error(std::string message) {
    // OK makes a new result at each call, so changing this one touches no other, and an error
    // carries its time as well.
    PlayerCommandResult result = OK();
    result->set_successful(false);
    result->set_error_message(std::move(message));
    return result;
}

PlayerCommand::PlayerCommand(const google::protobuf::Message& message)
    : envelope_(std::make_shared<schema::PlayerCommand>()) {
    // The message's own type decides which field of the envelope is filled, so no caller has to
    // name it.
    const auto& commandCase = GetCommandCase(*message.GetDescriptor());
    envelope_->GetReflection()->MutableMessage(envelope_.get(), &commandCase)->CopyFrom(message);
}

PlayerCommand::PlayerCommand(const schema::PlayerCommand& envelope)
    : envelope_(std::make_shared<schema::PlayerCommand>(envelope)) {}

static std::shared_ptr<ISimulationManager> FindSimulation(std::int64_t playerId) {
    if (playerId == 0) return ServiceLocator::SimulationManager;
    const auto& duel = ServiceLocator::MultiplayerManager;
    return duel ? duel->GetSimulation(playerId) : nullptr;
}

QCoro::Task<PlayerCommandResult> PlayerCommand::Enqueue(PlayerCommand command, std::int64_t playerId) {
    const auto simulation = FindSimulation(playerId);
    // Without a simulation nothing is queued, and the sender gets an error instead of a null
    // result.
    if (!simulation) co_return Error("There is no player to command");
    co_return co_await simulation->Enqueue(std::move(command));
}

}
