#pragma once

#include <cstdint>
#include <string>

#include "commands/pipeline/player_command.h"

namespace schema {
class ConcludeStakesMatchCommand;
class DepositTableStakesCommand;
class InitializeHighStakesMatchCommand;
class RecordBotMatchCreatedCommand;
}

namespace Zedoza::Game {

// The books of a match for stakes: opened, bought into and concluded, each once however often it is sent.

struct InitializeHighStakesMatchCommand {
    static PlayerCommand Create(std::string matchId, std::int32_t tableEtid, std::int32_t stakesAmount);
    static PlayerCommandResult ExecuteCommand(const schema::InitializeHighStakesMatchCommand& command,
                                              const CommandContext& context);
};

// Takes the table's buy-in in gems.
struct DepositTableStakesCommand {
    static PlayerCommand Create(std::string matchId, std::int32_t tableEtid);
    [[nodiscard]] static bool CanDeposit(const Player& player, const std::string& matchId,
                                         std::int32_t tableEtid);  // false once it is paid, too
    static PlayerCommandResult ExecuteCommand(const schema::DepositTableStakesCommand& command,
                                              const CommandContext& context);
};

// Pays the gems that the sender has worked out: a prize, a refund or none.
struct ConcludeStakesMatchCommand {
    static PlayerCommand Create(std::string matchId, std::int32_t tableEtid, bool didWin,
                                std::string disposition, std::int32_t gemRewardAmount,
                                bool didBothPlayersDeposit);
    static PlayerCommandResult ExecuteCommand(const schema::ConcludeStakesMatchCommand& command,
                                              const CommandContext& context);
};

struct RecordBotMatchCreatedCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::RecordBotMatchCreatedCommand& command,
                                              const CommandContext& context);
};

}
