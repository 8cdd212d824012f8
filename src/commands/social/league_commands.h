#pragma once

#include <cstdint>
#include <string>

#include "commands/pipeline/player_command.h"
#include "player/rules/grant_manager.h"

namespace schema {
class ActivateLeagueBoosterCommand;
class ClaimLeagueRewardsCommand;
}

namespace Zedoza::Game {

// Starts the booster's next tier for coins or, where the tier allows it, for a watched video.
struct ActivateLeagueBoosterCommand {
    static PlayerCommand Create(bool didWatchVideo);
    [[nodiscard]] static bool CanActivate(const Player& player, bool didWatchVideo);
    static PlayerCommandResult ExecuteCommand(const schema::ActivateLeagueBoosterCommand& command,
                                              const CommandContext& context);

    // The one after the tier that runs, else 0.
    static std::int32_t GetNextTierIndex(const Player& player, DateTime time);
};

// Pays once for each season, and answers the resources that it paid every time.
struct ClaimLeagueRewardsCommand {
    static PlayerCommand Create(std::int32_t seasonId, std::int32_t position, std::string note,
                                const GrantList& grants);
    [[nodiscard]] static bool CanClaim(const Player& player, std::int32_t seasonId);
    static PlayerCommandResult ExecuteCommand(const schema::ClaimLeagueRewardsCommand& command,
                                              const CommandContext& context);
};

}
