#pragma once

#include <cstdint>
#include <string>

#include "commands/pipeline/player_command.h"

namespace schema {
class EarnContestPointsCommand;
class SettleContestPointsCommand;
}

namespace Zedoza::Game {

// Points of an event, or of the league as event 0, are due to its service from now on. Those of one token go
// out together.
struct EarnContestPointsCommand {
    static PlayerCommand Create(std::string token, std::int64_t eventId, std::int32_t amount);
    static PlayerCommandResult ExecuteCommand(const schema::EarnContestPointsCommand& command,
                                              const CommandContext& context);
};

// The service has counted or refused them.
struct SettleContestPointsCommand {
    static PlayerCommand Create(std::string token);
    static PlayerCommandResult ExecuteCommand(const schema::SettleContestPointsCommand& command,
                                              const CommandContext& context);
};

}
