#pragma once

#include "commands/pipeline/player_command.h"

namespace schema {
class CompleteFTUEScriptCommand;
class EntityTemplate;
}

namespace Zedoza::Game {

// Ends a tutorial for good and gives what it promised.
struct CompleteFTUEScriptCommand {
    static PlayerCommand Create(const schema::EntityTemplate& script);
    static PlayerCommandResult ExecuteCommand(const schema::CompleteFTUEScriptCommand& command,
                                              const CommandContext& context);
};

}
