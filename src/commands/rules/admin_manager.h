#pragma once

#include "commands/pipeline/player_command.h"

namespace schema {
class AdminCommand;
}

namespace Zedoza::Game {

// What developers may do to a player.
struct AdminManager {
    static PlayerCommandResult Execute(const schema::AdminCommand& command, const CommandContext& context);
};

}
