#pragma once

#include <cstdint>

#include "commands/pipeline/player_command.h"

namespace schema {
class UpgradeClassCommand;
class UpgradeLevelCommand;
enum TowerClass : int;
}

namespace Zedoza::Game {

// Buys the next level of a tower, a power-up or a utility of the board. Ask Player::CanUpgrade first.
struct UpgradeLevelCommand {
    static PlayerCommand Create(std::int32_t etid);
    static PlayerCommandResult ExecuteCommand(const schema::UpgradeLevelCommand& command,
                                              const CommandContext& context);
};

// Buys a star for a class of towers.
struct UpgradeClassCommand {
    static PlayerCommand Create(schema::TowerClass towerClass);
    static PlayerCommandResult ExecuteCommand(const schema::UpgradeClassCommand& command,
                                              const CommandContext& context);

    [[nodiscard]] static bool CanUpgrade(const Player& player, schema::TowerClass towerClass, DateTime time);
};

}
