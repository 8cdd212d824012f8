#pragma once

#include "commands/pipeline/player_command.h"

namespace schema {
class ActivateBoosterCommand;
class SetHyperModeCommand;
enum Booster : int;
}

namespace Zedoza::Game {

// Starts a booster or makes it last longer. Ask Player::CanActiveBooster first.
struct ActivateBoosterCommand {
    static PlayerCommand Create(schema::Booster booster);
    static PlayerCommandResult ExecuteCommand(const schema::ActivateBoosterCommand& command,
                                              const CommandContext& context);

    static std::string GetBoosterName(schema::Booster booster);  // "Coins", as the statistics know it
};

// Developers only: lets the battle run faster.
struct SetHyperModeCommand {
    static PlayerCommand Create(bool enabled, float multiplier);
    static PlayerCommandResult ExecuteCommand(const schema::SetHyperModeCommand& command,
                                              const CommandContext& context);
};

}
