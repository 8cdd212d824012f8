#pragma once

#include "commands/pipeline/player_command.h"

namespace schema {
class GrantOfflineCoinsCommand;
class SetOfflineTimestampCommand;
}

namespace Zedoza {
class BigDouble;
}

namespace Zedoza::Game {

// Pays for the time away, or the bonus for watching a video about it.
struct GrantOfflineCoinsCommand {
    static PlayerCommand Create(const BigDouble& amount, bool isRewardedGrant);
    static PlayerCommandResult ExecuteCommand(const schema::GrantOfflineCoinsCommand& command,
                                              const CommandContext& context);
};

// The next time away counts from now.
struct SetOfflineTimestampCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::SetOfflineTimestampCommand&,
                                              const CommandContext& context);
};

}
