#pragma once

#include <cstdint>

#include "commands/pipeline/player_command.h"

namespace schema {
class CompleteTaskCommand;
class DecorationWorldCompletedCommand;
}

namespace Zedoza::Game {

// Both pay as often as they are sent, and only their checks ask whether it is due. TaskManager sends them.

// Takes the task's price and pays its rewards. By force it asks for neither price nor level.
struct CompleteTaskCommand {
    static PlayerCommand Create(std::int32_t taskEtid, bool force);
    [[nodiscard]] static bool CanComplete(const Player& player, std::int32_t taskEtid);
    static PlayerCommandResult ExecuteCommand(const schema::CompleteTaskCommand& command,
                                              const CommandContext& context);
};

// Records a world whose tasks are done and answers its rewards.
struct DecorationWorldCompletedCommand {
    static PlayerCommand Create(std::int32_t worldEtid);
    [[nodiscard]] static bool CanComplete(const Player& player, std::int32_t worldEtid);
    static PlayerCommandResult ExecuteCommand(const schema::DecorationWorldCompletedCommand& command,
                                              const CommandContext& context);
};

}
