#pragma once

#include <cstdint>

#include "commands/pipeline/player_command.h"

namespace schema {
class ActivatePowerUpCommand;
class SetPowerUpSlotCommand;
}

namespace Zedoza::Game {

// A power-up was used: its slot cools down.
struct ActivatePowerUpCommand {
    static PlayerCommand Create(std::int32_t powerUpEtid);
    static PlayerCommandResult ExecuteCommand(const schema::ActivatePowerUpCommand& command,
                                              const CommandContext& context);
};

// Puts a power-up into a slot; 0 empties it.
struct SetPowerUpSlotCommand {
    static PlayerCommand Create(std::int32_t slotIndex, std::int32_t powerUpEtid);
    static PlayerCommandResult ExecuteCommand(const schema::SetPowerUpSlotCommand& command,
                                              const CommandContext& context);
};

}
