#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "commands/pipeline/player_command.h"

namespace schema {
class SetFlagCommand;
class SetTimerCommand;
}

namespace Zedoza::Game {

struct SetFlagCommand {
    static PlayerCommand Create(std::string flagName, std::int32_t value);
    // Adds to the value that the flag has now, not when the command runs.
    static PlayerCommand CreateIncrement(const Player& player, std::string flagName, std::int32_t amount);
    static void Send(std::string_view flagName, std::int32_t value);  // for a sender who doesn't wait
    static PlayerCommandResult ExecuteCommand(const schema::SetFlagCommand& command,
                                              const CommandContext& context);
};

// Stamps a timer with the present game time.
struct SetTimerCommand {
    static PlayerCommand Create(std::string timerName);
    static PlayerCommandResult ExecuteCommand(const schema::SetTimerCommand& command,
                                              const CommandContext& context);
};

}
