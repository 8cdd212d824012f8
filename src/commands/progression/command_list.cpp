/*
 * Gathers the executors of the progression commands into the list that the command table works
 * with. The order of the calls at run time depends on the commands sent, not on this list.
 */
#include "commands/pipeline/command_table.h"
#include "commands/progression/achievement_commands.h"
#include "commands/progression/reward_commands.h"
#include "commands/progression/season_commands.h"
#include "commands/progression/task_commands.h"
#include "schema/commands/progression_commands.pb.h"

namespace Zedoza::Game {

// Only the ExecuteCommand functions are entered, as senders call the Create functions themselves.
// The achievement and reward executors each take a message type of their own, which tells their
// entries apart. A new progression command needs its line here as well.
CommandList ListProgressionCommands() {
    return {
        On(CreateAchievementStateCommand::ExecuteCommand),
        On(ScoreAchievementCommand::ExecuteCommand),
        On(ResetAchievementScoreCommand::ExecuteCommand),
        On(AchievementNotificationSeenCommand::ExecuteCommand),
        On(ClaimAchievementTierRewardsCommand::ExecuteCommand),
        On(ActivateAchievementGroupCommand::ExecuteCommand),
        On(ClearAchievementGroupCommand::ExecuteCommand),
        On(AcknowledgeLevelUpCommand::ExecuteCommand),
        On(UpdateDailyBonusStateCommand::ExecuteCommand),
        On(ClaimDailyBonusCommand::ExecuteCommand),
        On(ClaimSingleTimeRewardCommand::ExecuteCommand),
        On(ClaimSubscriberRewardsCommand::ExecuteCommand),
        On(ActivateSeasonalAchievementCommand::ExecuteCommand),
        On(ExtendSeasonalAchievementCommand::ExecuteCommand),
        On(SeasonalLeaderboardCommand::ExecuteCommand),
        On(CompleteTaskCommand::ExecuteCommand),
        On(DecorationWorldCompletedCommand::ExecuteCommand),
    };
}

}
