/*
 * Sets named flags and timers in the player's record, creating an entry at its first use and
 * overwriting it after that. A flag's value is fixed when the command is made, but a timer's time
 * is read when the command runs.
 */
#include "commands/session/flag_commands.h"

#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "runtime/tasks/tasks.h"
#include "schema/commands/session_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand SetFlagCommand::Create(std::string flagName, std::int32_t value) {
    schema::SetFlagCommand command;
    command.set_flag_name(std::move(flagName));
    command.set_value(value);
    return PlayerCommand(command);
}

PlayerCommand SetFlagCommand::CreateIncrement(const Player& player, std::string flagName,
                                              std::int32_t amount) {
    // Added in 64 bits, since 2147483647 + 1 wouldn't fit in 32. The name is read here, before the
    // next line moves it away. Two increments made while the flag is 3 both carry 4, so the flag
    // ends at 4, not 5; let the first one run before making the second.
    const std::int32_t value = Saturate(std::int64_t{player.GetFlag(flagName)} + amount);
    return Create(std::move(flagName), value);
}

void SetFlagCommand::Send(std::string_view flagName, std::int32_t value) {
    // Copies the name, so the sender's text needn't outlive the call. The outcome goes to
    // WrapErrors, and the sender learns nothing of it.
    TaskExtensions::WrapErrors(PlayerCommand::Enqueue(Create(std::string(flagName), value)));
}

PlayerCommandResult SetFlagCommand::ExecuteCommand(const schema::SetFlagCommand& command,
                                                   const CommandContext& context) {
    Logger("Zedoza.Game.SetFlagCommand")
        .Info("Processing set player flag command ", command.flag_name(), " ", command.value());
    (*context.player.Record().mutable_flags())[command.flag_name()] = command.value();
    return OK();
}

PlayerCommand SetTimerCommand::Create(std::string timerName) {
    schema::SetTimerCommand command;
    command.set_timer_name(std::move(timerName));
    return PlayerCommand(command);
}

// Stores Unix seconds and replaces the timer's earlier stamp. Time spent between Create and this
// call is therefore not part of what the timer measures.
PlayerCommandResult SetTimerCommand::ExecuteCommand(const schema::SetTimerCommand& command,
                                                    const CommandContext& context) {
    (*context.player.Record().mutable_client_timers())[command.timer_name()] = GameTime::Now().UnixSeconds();
    return OK();
}

}
