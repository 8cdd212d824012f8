#pragma once

#include <cstdint>

#include "commands/pipeline/player_command.h"
#include "player/rules/grant_manager.h"

namespace schema {
class ActivateSeasonalAchievementCommand;
class ExtendSeasonalAchievementCommand;
class SeasonalLeaderboardCommand;
enum SeasonalLeaderboardCommandType : int;
}

namespace Zedoza::Game {

// Makes the season of that year the player's. A leaderboard needs its event's id; an achievement starts from
// nothing.
struct ActivateSeasonalAchievementCommand {
    static PlayerCommand Create(std::int32_t seasonEtid, std::int64_t eventInstanceId,
                                std::int32_t startDateYear);
    [[nodiscard]] static bool CanActivate(const Player& player, std::int32_t seasonEtid,
                                          std::int64_t eventInstanceId, std::int32_t startDateYear);
    static PlayerCommandResult ExecuteCommand(const schema::ActivateSeasonalAchievementCommand& command,
                                              const CommandContext& context);
};

// Buys the last chance of a season that has ended, for coins. Waits for the dialogs of a season's end.
struct ExtendSeasonalAchievementCommand {
    static PlayerCommand Create(std::int32_t seasonEtid);
    static PlayerCommandResult ExecuteCommand(const schema::ExtendSeasonalAchievementCommand& command,
                                              const CommandContext& context);
};

// A season's leaderboard has shown itself, or pays. It pays as often as it is sent: ask CanReward.
struct SeasonalLeaderboardCommand {
    static PlayerCommand Create(schema::SeasonalLeaderboardCommandType type, std::int32_t seasonEtid,
                                const GrantList& rewards = {});
    static bool HasLeaderboard(const Player& player, std::int32_t seasonEtid);
    [[nodiscard]] static bool CanReward(const Player& player, std::int32_t seasonEtid);
    static PlayerCommandResult ExecuteCommand(const schema::SeasonalLeaderboardCommand& command,
                                              const CommandContext& context);
};

}
