#pragma once

#include <map>
#include <string>

#include "commands/pipeline/player_command.h"

namespace schema {
class RecordDeviceTokenCommand;
class SetForeignGameStateCommand;
class SetForeignGameStateKeyCommand;
}

namespace Zedoza::Game {

// A token for push notifications; the player keeps each once. Waits for a backend that finds them in saves.
struct RecordDeviceTokenCommand {
    static PlayerCommand Create(std::string token);
    static PlayerCommandResult ExecuteCommand(const schema::RecordDeviceTokenCommand& command,
                                              const CommandContext& context);
};

// Replaces the texts that the save keeps for others. Waits for those others, like the next.
struct SetForeignGameStateCommand {
    static PlayerCommand Create(const std::map<std::string, std::string>& state);
    static PlayerCommandResult ExecuteCommand(const schema::SetForeignGameStateCommand& command,
                                              const CommandContext& context);
};

struct SetForeignGameStateKeyCommand {
    static PlayerCommand Create(std::string key, std::string value);
    static PlayerCommandResult ExecuteCommand(const schema::SetForeignGameStateKeyCommand& command,
                                              const CommandContext& context);
};

}
