#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "commands/player_command.h"

namespace google::protobuf {
class Descriptor;
class FieldDescriptor;
}

namespace Zedoza::Game {

struct CommandType {
    int commandCase;          // of the envelope
    std::string name;         // "MergeTowers"; content waits for commands by it
    std::string messageName;  // "MergeTowersCommand"
    bool isUrgent;            // a success is saved at once
    std::function<PlayerCommandResult(const schema::PlayerCommand&, const CommandContext&)> execute;
};

// Throws for a command that is missing in the table.
const CommandType& GetCommandType(const schema::PlayerCommand& command);

// The envelope's case for a message. Throws for a message that is no command.
const google::protobuf::FieldDescriptor& GetCommandCase(const google::protobuf::Descriptor& message);

// The case merge_towers is known as "MergeTowers".
std::string GetCommandName(std::string_view caseName);

}
