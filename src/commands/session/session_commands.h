#pragma once

#include <cstdint>
#include <string_view>

#include "commands/pipeline/player_command.h"

namespace schema {
class BankSessionTimeCommand;
class LogDAUCommand;
class StartSessionCommand;
}

namespace Zedoza::Game {

// Play time counts from now.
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

// Begins the player's day: its counters, and a visit for the achievements to count.
struct LogDAUCommand {
    // Whether the player's own midnight has passed since the last one.
    static bool IsNewDay(const Player& player);
    static PlayerCommand Create(std::int32_t dayIndex);
    static PlayerCommandResult ExecuteCommand(const schema::LogDAUCommand& command,
                                              const CommandContext& context);
};

}
