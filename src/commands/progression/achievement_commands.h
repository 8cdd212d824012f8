#pragma once

#include <cstdint>

#include "commands/pipeline/player_command.h"

namespace schema {
class AchievementNotificationSeenCommand;
class ActivateAchievementGroupCommand;
class ClaimAchievementTierRewardsCommand;
class ClearAchievementGroupCommand;
class CreateAchievementStateCommand;
class ResetAchievementScoreCommand;
class ScoreAchievementCommand;
}

namespace Zedoza::Game {

// AchievementsManager sends these.

struct CreateAchievementStateCommand {
    static PlayerCommand Create(std::int32_t achievementEtid);
    static PlayerCommandResult ExecuteCommand(const schema::CreateAchievementStateCommand& command,
                                              const CommandContext& context);
};

// Adds to the score, and puts off its reset at the end of a day.
struct ScoreAchievementCommand {
    static PlayerCommand Create(std::int32_t achievementEtid, std::int32_t score);
    static PlayerCommandResult ExecuteCommand(const schema::ScoreAchievementCommand& command,
                                              const CommandContext& context);
};

// The score falls back to the highest goal that it has reached.
struct ResetAchievementScoreCommand {
    static PlayerCommand Create(std::int32_t achievementEtid);
    static PlayerCommandResult ExecuteCommand(const schema::ResetAchievementScoreCommand& command,
                                              const CommandContext& context);
};

// The player was told of every tier reached so far.
struct AchievementNotificationSeenCommand {
    static PlayerCommand Create(std::int32_t achievementEtid);
    static PlayerCommandResult ExecuteCommand(const schema::AchievementNotificationSeenCommand& command,
                                              const CommandContext& context);
};

// Pays the next tier and answers its grants. Only CanClaim looks at the score.
struct ClaimAchievementTierRewardsCommand {
    static PlayerCommand Create(std::int32_t achievementEtid);
    [[nodiscard]] static bool CanClaim(const Player& player, std::int32_t achievementEtid);
    static PlayerCommandResult ExecuteCommand(const schema::ClaimAchievementTierRewardsCommand& command,
                                              const CommandContext& context);
    // Before an achievement starts anew: what was won the last time and never claimed.
    static void PayReachedTiers(std::int32_t achievementEtid, const CommandContext& context);
};

// Makes the achievement its group's goal, from nothing, until the Unix time.
struct ActivateAchievementGroupCommand {
    static PlayerCommand Create(std::int32_t groupEtid, std::int32_t achievementEtid,
                                std::int32_t refreshTimestamp);
    static PlayerCommandResult ExecuteCommand(const schema::ActivateAchievementGroupCommand& command,
                                              const CommandContext& context);
};

// Leaves the group without a goal until the Unix time.
struct ClearAchievementGroupCommand {
    static PlayerCommand Create(std::int32_t groupEtid, std::int32_t refreshTimestamp);
    static PlayerCommandResult ExecuteCommand(const schema::ClearAchievementGroupCommand& command,
                                              const CommandContext& context);
};

}
