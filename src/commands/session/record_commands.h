#pragma once

#include <cstdint>
#include <string>

#include "commands/pipeline/player_command.h"

namespace schema {
class MarkMOTDSeenCommand;
class UpdateAdjustLabelCommand;
}

namespace Zedoza::Game {

// The player has read a message of the day.
struct MarkMOTDSeenCommand {
    static PlayerCommand Create(std::int64_t messageId);
    static PlayerCommandResult ExecuteCommand(const schema::MarkMOTDSeenCommand& command,
                                              const CommandContext& context);
};

// The link through which attribution says that the player came.
struct UpdateAdjustLabelCommand {
    static PlayerCommand Create(std::string adjustLabel);
    static PlayerCommandResult ExecuteCommand(const schema::UpdateAdjustLabelCommand& command,
                                              const CommandContext& context);
};

}
