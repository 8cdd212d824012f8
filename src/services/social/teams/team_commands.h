/*
 * Declares one builder for each action, all free functions that return a ServiceCommand for
 * TeamManager to post. They hold no state and may be called in any order. What counts is which
 * player an id stands for, and that differs from one builder to the next.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "services/social/teams/team.h"
#include "services/transport/service_command.h"

// The requests that the team service knows. A level or a score is the asking player's own.
namespace Zedoza::Services::Social {

// What a leader decides.
struct TeamSettings {
    // Without any suffix: TeamManager compares it with TeamNameWithoutSuffix to see whether a
    // change was made.
    std::string teamName;
    std::string emblem;
    TeamJoinPolicy joinPolicy = TeamJoinPolicy::TeamPolicyOpen;  // the service takes a closed one for open
    std::int32_t minLevel = 0;
};

ServiceCommand RegisterForTeamsCommand(std::int32_t progressionScore);
ServiceCommand RefreshTeamCommand();
ServiceCommand CreateTeamCommand(const TeamSettings& team, std::int32_t progressionScore, std::int32_t level);
// Takes no score, unlike creating.
ServiceCommand EditTeamCommand(const TeamSettings& team, std::int32_t level);
ServiceCommand JoinTeamCommand(std::int64_t teamId, std::int32_t level, std::int32_t progressionScore);
ServiceCommand LeaveTeamCommand(std::int32_t progressionScore);

ServiceCommand KickPlayerCommand(std::int64_t playerId);
// Names the next leader.
ServiceCommand AbdicateLeadershipCommand(std::int64_t playerId);
// Names the player who asked to join.
ServiceCommand ApprovePendingInviteCommand(std::int64_t playerId);
ServiceCommand IgnorePendingInvitesCommand(const std::vector<std::int64_t>& playerIds);

ServiceCommand SearchForTeamsCommand(const std::string& searchTerm, std::int32_t count, std::int32_t offset);
ServiceCommand RecommendTeamsCommand(std::int32_t level, std::int32_t count, std::int32_t offset);
ServiceCommand GetTeamSummariesCommand(const std::vector<std::int64_t>& teamIds);

using GameSpecificData = std::optional<std::string>;  // the service only keeps it
ServiceCommand CreateRequestCommand(const std::string& requestType, const GameSpecificData& data);
// The request must outlive only the call itself, as its fields are read while the command is
// built.
ServiceCommand ClickRequestCommand(const TeamMemberRequest& request, const GameSpecificData& data);
// clickingPlayerId is the one who answered, not the one who asked for help.
ServiceCommand ClaimRequestRewardCommand(const TeamMemberRequest& request, std::int64_t clickingPlayerId,
                                         const GameSpecificData& data);

}
