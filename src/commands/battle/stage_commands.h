#pragma once

#include <cstdint>

#include "commands/pipeline/player_command.h"

namespace schema {
class PrestigeCommand;
class SetStageCommand;
}

namespace Zedoza::Game {

// Begins a stage with its first wave.
struct SetStageCommand {
    static PlayerCommand Create(std::int32_t etid);
    static PlayerCommandResult ExecuteCommand(const schema::SetStageCommand& command,
                                              const CommandContext& context);
};

// Trades all progress for scrolls. Without `prestige` it only notes that the player has seen the offer.
struct PrestigeCommand {
    static constexpr std::int32_t PERCENT_COINS_TO_KEEP = 5;

    static PlayerCommand Create(bool prestige);
    static PlayerCommandResult ExecuteCommand(const schema::PrestigeCommand& command,
                                              const CommandContext& context);
};

}
