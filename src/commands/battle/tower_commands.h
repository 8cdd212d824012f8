#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "commands/pipeline/player_command.h"

namespace schema {
class BuyTowerCommand;
class MergeTowersCommand;
class MoveTowerCommand;
class SellTowerCommand;
class SetActiveTowerCommand;
enum TowerClass : int;
}

namespace Zedoza::Game {

// Puts a new tower of a random active class on a free cell of the merge board.
struct BuyTowerCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::BuyTowerCommand&, const CommandContext& context);

    [[nodiscard]] static bool CanBuy(const Player& player);
};

// Moves a tower to another cell or placement. The tower that stands there takes its old place.
struct MoveTowerCommand {
    static PlayerCommand Create(std::string towerId, std::int32_t toIndex, bool onMergeBoard);
    static PlayerCommandResult ExecuteCommand(const schema::MoveTowerCommand& command,
                                              const CommandContext& context);
};

// Joins two equal towers: the first rises a merge level, the second leaves the board.
struct MergeTowersCommand {
    static PlayerCommand Create(std::string tower1Id, std::string tower2Id);
    static PlayerCommandResult ExecuteCommand(const schema::MergeTowersCommand& command,
                                              const CommandContext& context);

    [[nodiscard]] static bool CanMerge(const Player& player, std::string_view tower1Id,
                                       std::string_view tower2Id);
};

// Pays the same for every tower: what counts is the wave.
struct SellTowerCommand {
    static PlayerCommand Create(std::string towerId);
    static PlayerCommandResult ExecuteCommand(const schema::SellTowerCommand& command,
                                              const CommandContext& context);

    // Not the last tower, if no other could be bought: without one there is no coin to earn.
    static bool CanSell(const Player& player);
};

// Chooses the tower that a class stands for, on the board as well.
struct SetActiveTowerCommand {
    static PlayerCommand Create(schema::TowerClass towerClass, std::int32_t index);
    static PlayerCommandResult ExecuteCommand(const schema::SetActiveTowerCommand& command,
                                              const CommandContext& context);
};

}
