#pragma once

#include <cstdint>

#include "commands/pipeline/player_command.h"

namespace schema {
class BankSessionTimeCommand;
class LogDAUCommand;
class StartSessionCommand;
}

namespace Zedoza::Game {

// Play time counts from now, and subscriptions that expired meanwhile lapse.
struct StartSessionCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::StartSessionCommand&,
                                              const CommandContext& context);
};

// Adds the play time since the last call to the player's total.
struct BankSessionTimeCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::BankSessionTimeCommand&,
                                              const CommandContext& context);
};

// Begins the day's counters on the first start of a day.
struct LogDAUCommand {
    static PlayerCommand Create(std::int32_t dayIndex);
    static PlayerCommandResult ExecuteCommand(const schema::LogDAUCommand& command,
                                              const CommandContext& context);
};

}
