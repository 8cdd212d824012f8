#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/files/json.h"
#include "common/texts/named_enum.h"
#include "runtime/logging/stats.h"

// Names and emblems are what a team's founder sent: show them as plain text, and make no path of them
// unchecked.
namespace Zedoza::Services::Social {

struct TeamMemberRequest;

// Both keep a number that names no member.
enum class TeamRole { NotAMember = -1, Member, Officer, Admin, SecretAdmin };
NAMED_ENUM(TeamJoinPolicy, TeamPolicyOpen, TeamPolicyApproval, TeamPolicyClosed)

struct TeamMember {
    std::int64_t playerId = 0;
    TeamRole role = TeamRole::Member;
    std::int64_t joinedOn = 0;  // Unix seconds
    std::string gameSpecificData = {};
    std::vector<std::shared_ptr<TeamMemberRequest>> outstandingRequests = {};

    [[nodiscard]] static std::optional<TeamMember> Parse(const Json& record);

    std::shared_ptr<TeamMemberRequest> GetTeamMemberRequest(const std::string& uniqueId) const;  // or null
};

// A player who waits for an officer's yes.
struct TeamJoinRequest {
    std::int64_t playerId = 0;

    [[nodiscard]] static std::optional<TeamJoinRequest> Parse(const Json& record);
};

// A team as lists show it.
struct TeamSummary {
    std::int64_t teamId = 0;
    std::string teamName;
    std::string teamEmblem;
    std::string teamLanguage;
    std::string teamCountry;
    std::int32_t teamMemberCount = 0;
    std::int32_t teamMemberCapacity = 0;
    TeamJoinPolicy joinPolicy = TeamJoinPolicy::TeamPolicyOpen;
    std::int32_t minLevel = 0;
    std::int32_t totalProgressionScore = 0;
    std::int32_t weeklyHelps = 0;
    bool isNewbieGuild = false;
    bool isAwaiting = false;  // the player has asked to join it

    [[nodiscard]] static std::optional<TeamSummary> Parse(const Json& record);

    std::string TeamNameWithoutSuffix() const;
};

// The player's own team, whole. Each reply that carries it brings a new object.
struct Team {
    std::int64_t teamId = 0;
    std::int64_t appId = 0;
    std::string teamName;
    std::string emblem;
    std::string language;
    std::string country;
    std::int32_t maxCapacity = 0;
    TeamJoinPolicy joinPolicy = TeamJoinPolicy::TeamPolicyOpen;
    std::int32_t minLevel = 0;
    std::int32_t totalProgressionScore = 0;
    std::int32_t recentHelps = 0;  // this week's
    bool isNewbieGuild = false;
    std::vector<TeamMember> roster = {};
    std::vector<TeamJoinRequest> pendingRequests = {};

    [[nodiscard]] static std::optional<Team> Parse(const Json& record);

    std::string TeamNameWithoutSuffix() const;
    std::vector<std::int64_t> MemberIds() const;
    const TeamMember* GetMember(std::int64_t playerId) const;  // or null
    TeamMember* GetMember(std::int64_t playerId);
    TeamRole GetRole(std::int64_t playerId) const;
    TeamSummary ToSummary() const;
};

// How often a player may ask for one type of help, and give it: so many times within so many seconds.
struct TeamRequestConfiguration {
    std::int32_t receiverLimitCount = 0;
    std::int32_t receiverLimitFreq = 0;
    std::int32_t clickerLimitCount = 0;
    std::int32_t clickerLimitFreq = 0;
};

struct TeamConfiguration {
    std::map<std::string, TeamRequestConfiguration> requestConfigurations = {};  // by request type
    bool allowNewbieTeams = false;
    std::int32_t maxTeamSizeDefault = 0;
    std::int32_t newbieTeamSize = 0;

    [[nodiscard]] static TeamConfiguration Parse(const Json& record);
};

// What analytics is told of a team; the source is where the player came from.
std::string GetTeamType(const Team* team);  // "none", "newbie" or "regular"
Game::StatsProps GetTeamStatsProps(const TeamSummary& team, const std::string& source);
Game::StatsProps GetTeamStatsProps(const Team* team, const std::string& source);

}
