/*
 * Builds the commands that TeamManager posts for the player's team, for other teams and for
 * requests for help. Each function only names an action and fills in its fields; nothing is sent,
 * checked or remembered here. The field names are what goes out with the command, and they differ
 * between actions, so a new command can't simply borrow the names of its neighbour. TeamManager
 * turns the reply into state.
 */
#include "services/social/teams/team_commands.h"

#include "services/social/teams/team_member_request.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

// TeamManager::PostChange takes the value of a command's first query entry as the action's name,
// for logs of where a team change came from. Keep that entry first when the family changes.
constexpr CommandFamily TeamCommand{"Team", "TeamAction"};

// Only approval gives 1. Open and closed both give 0, so the two can't be told apart once sent.
static int NeedsApproval(const TeamSettings& team) {
    return team.joinPolicy == TeamJoinPolicy::TeamPolicyApproval ? 1 : 0;
}

ServiceCommand RegisterForTeamsCommand(std::int32_t progressionScore) {
    return TeamCommand("Register", {{"ProgressionScore", progressionScore}});
}

// Carries no fields. TeamManager::ApplyRefresh reads a successful reply without a team as having
// none.
ServiceCommand RefreshTeamCommand() { return TeamCommand("Refresh"); }

// The player's level goes out as "MyLevel" here and in Edit, but as "Level" in Join and Recommend.
ServiceCommand CreateTeamCommand(const TeamSettings& team, std::int32_t progressionScore,
                                 std::int32_t level) {
    return TeamCommand("Create", {{"TeamName", team.teamName},
                                  {"MinLevel", team.minLevel},
                                  {"Emblem", team.emblem},
                                  {"ProgressionScore", progressionScore},
                                  {"MyLevel", level},
                                  {"JoinPolicy", NeedsApproval(team)}});
}

// Sends every setting, changed or not, so the caller must fill in the whole of TeamSettings: a
// field left at its default is sent as that default.
ServiceCommand EditTeamCommand(const TeamSettings& team, std::int32_t level) {
    return TeamCommand("Edit", {{"TeamName", team.teamName},
                                {"MinLevel", team.minLevel},
                                {"Emblem", team.emblem},
                                {"MyLevel", level},
                                {"JoinPolicy", NeedsApproval(team)}});
}

ServiceCommand JoinTeamCommand(std::int64_t teamId, std::int32_t level, std::int32_t progressionScore) {
    return TeamCommand("Join",
                       {{"TeamId", teamId}, {"Level", level}, {"ProgressionScore", progressionScore}});
}

ServiceCommand LeaveTeamCommand(std::int32_t progressionScore) {
    return TeamCommand("Leave", {{"ProgressionScore", progressionScore}});
}

ServiceCommand KickPlayerCommand(std::int64_t playerId) {
    return TeamCommand("KickPlayer", {{"PlayerId", playerId}});
}

// The id is that of the member who takes over, not of the player who steps down.
ServiceCommand AbdicateLeadershipCommand(std::int64_t playerId) {
    return TeamCommand("Abdicate", {{"PlayerId", playerId}});
}

ServiceCommand ApprovePendingInviteCommand(std::int64_t playerId) {
    return TeamCommand("ApproveInvite", {{"PlayerId", playerId}});
}

ServiceCommand IgnorePendingInvitesCommand(const std::vector<std::int64_t>& playerIds) {
    return TeamCommand("IgnoreInvites", {{"PlayerIds", playerIds}});
}

ServiceCommand SearchForTeamsCommand(const std::string& searchTerm, std::int32_t count, std::int32_t offset) {
    return TeamCommand("Search", {{"SearchTerm", searchTerm}, {"Count", count}, {"Offset", offset}});
}

ServiceCommand RecommendTeamsCommand(std::int32_t level, std::int32_t count, std::int32_t offset) {
    return TeamCommand("Recommend", {{"Level", level}, {"Count", count}, {"Offset", offset}});
}

ServiceCommand GetTeamSummariesCommand(const std::vector<std::int64_t>& teamIds) {
    return TeamCommand("GetSummaries", {{"TeamIds", teamIds}});
}

// The data field is part of the command even when the caller gives none; OrNull decides what then
// stands in it.
ServiceCommand CreateRequestCommand(const std::string& requestType, const GameSpecificData& data) {
    return TeamCommand("CreateRequest", {{"RequestType", requestType}, {"GameSpecificData", OrNull(data)}});
}

ServiceCommand ClickRequestCommand(const TeamMemberRequest& request, const GameSpecificData& data) {
    return TeamCommand("ClickRequest", {{"RequestType", request.type},
                                        {"GameSpecificData", OrNull(data)},
                                        {"RequestId", request.uniqueId},
                                        {"OwningPlayerId", request.playerId}});
}

// Unlike a click, a claim sends neither the request's type nor its owner: the request's id and the
// clicking player pick out the reward.
ServiceCommand ClaimRequestRewardCommand(const TeamMemberRequest& request, std::int64_t clickingPlayerId,
                                         const GameSpecificData& data) {
    return TeamCommand("ClaimRequest", {{"ClickingPlayer", clickingPlayerId},
                                        {"GameSpecificData", OrNull(data)},
                                        {"RequestId", request.uniqueId}});
}

}
