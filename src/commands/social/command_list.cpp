#include "commands/pipeline/command_table.h"
#include "commands/social/event_reward_commands.h"
#include "commands/social/league_commands.h"
#include "commands/social/match_commands.h"
#include "commands/social/team_commands.h"
#include "schema/commands/social_commands.pb.h"

namespace Zedoza::Game {

CommandList ListSocialCommands() {
    return {
        On(LogEventRewardClaimedCommand::ExecuteCommand),
        On(MarkMOTDRewardedCommand::ExecuteCommand),
        On(ActivateLeagueBoosterCommand::ExecuteCommand),
        On(ClaimLeagueRewardsCommand::ExecuteCommand),
        On(InitializeHighStakesMatchCommand::ExecuteCommand),
        On(DepositTableStakesCommand::ExecuteCommand),
        On(ConcludeStakesMatchCommand::ExecuteCommand),
        On(RecordBotMatchCreatedCommand::ExecuteCommand),
        On(RecordTeamCreatedCommand::ExecuteCommand),
        On(RecordRequestClickedCommand::ExecuteCommand),
        On(RecordRequestClaimedCommand::ExecuteCommand),
        On(ProfilePictureReportedCommand::ExecuteCommand),
        On(TeamEventBeginCommand::ExecuteCommand),
        On(TeamEventCleanupCommand::ExecuteCommand),
    };
}

}
