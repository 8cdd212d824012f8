/*
 * Gathers the handlers of the social commands into one list for the command table. Commands that
 * give a reward go in with PaysOnce, which takes a second function beside the handler: it looks at
 * the player and the message and tells whether that reward has been given already. The others need
 * just their handler.
 */
#include "commands/pipeline/command_table.h"
#include "commands/social/contest_points_commands.h"
#include "commands/social/event_reward_commands.h"
#include "commands/social/league_commands.h"
#include "commands/social/match_commands.h"
#include "commands/social/team_commands.h"
#include "schema/commands/social_commands.pb.h"

namespace Zedoza::Game {

CommandList ListSocialCommands() {
    return {
        PaysOnce(LogEventRewardClaimedCommand::ExecuteCommand,
                 [](const Player& player, const auto& prize) {
                     // The question is turned round: CanClaim says that the prize is still open,
                     // but PaysOnce wants true when it's gone. Without the negation an unclaimed
                     // prize would pass for a paid one. Any other reason for which CanClaim says
                     // no counts as gone too.
                     return !LogEventRewardClaimedCommand::CanClaim(player, prize.event_id(),
                                                                    prize.threshold_id());
                 }),
        PaysOnce(MarkMOTDRewardedCommand::ExecuteCommand,
                 [](const Player& player, const auto& gift) {
                     // A gift is known by its message id alone.
                     return !MarkMOTDRewardedCommand::CanClaim(player, gift.motd_id());
                 }),
        On(ActivateLeagueBoosterCommand::ExecuteCommand),
        PaysOnce(ClaimLeagueRewardsCommand::ExecuteCommand,
                 [](const Player& player, const auto& chest) {
                     // Asked by season, so the chest of one season doesn't stand in the way of the
                     // next.
                     return !ClaimLeagueRewardsCommand::CanClaim(player, chest.season());
                 }),
        On(InitializeHighStakesMatchCommand::ExecuteCommand),
        On(DepositTableStakesCommand::ExecuteCommand),
        On(ConcludeStakesMatchCommand::ExecuteCommand),
        On(RecordBotMatchCreatedCommand::ExecuteCommand),
        On(RecordTeamCreatedCommand::ExecuteCommand),
        PaysOnce(RecordRequestClickedCommand::ExecuteCommand,
                 [](const Player& player, const auto& help) {
                     // HasHelpPaid already answers in the sense that PaysOnce wants, hence no
                     // negation. Request and player together name the help.
                     return HasHelpPaid(player, help.request_id(), help.player_id());
                 }),
        PaysOnce(RecordRequestClaimedCommand::ExecuteCommand,
                 [](const Player& player, const auto& help) {
                     // The same question as for the click above, so both commands go by one answer
                     // for the same request and player.
                     return HasHelpPaid(player, help.request_id(), help.player_id());
                 }),
        On(ProfilePictureReportedCommand::ExecuteCommand),
        On(EarnContestPointsCommand::ExecuteCommand),
        On(SettleContestPointsCommand::ExecuteCommand),
        On(TeamEventBeginCommand::ExecuteCommand),
        On(TeamEventCleanupCommand::ExecuteCommand),
    };
}

}
