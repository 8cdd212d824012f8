/*
 * Turns the service's JSON into teams, members, join requests, summaries and limits, and answers
 * lookups on them. Most Parse methods read the fields first, with defaults for what is missing,
 * and then refuse the record with a logged reason if a needed field is empty or too low.
 * TeamConfiguration::Parse refuses nothing and only skips bad entries. A Team is strict about its
 * own fields but lenient with its members, whose seats it keeps. The stats functions at the end
 * work on a TeamSummary, so a full Team is first reduced to one.
 */
#include "services/social/teams/team.h"

#include <algorithm>

#include "runtime/logging/stats.h"
#include "services/social/teams/team_member_request.h"
#include "services/social/transport/social_transport.h"
#include "services/transport/record_reading.h"

namespace Zedoza::Services::Social {

using namespace DictionaryExtensions;
using Game::StatsProp;

static const Logger log("Zedoza.Services.Social.Team");

std::optional<TeamMember> TeamMember::Parse(const Json& record) {
    TeamMember read{.playerId = SafeGetLong(record, "PlayerId"),
                    .role = TeamRole{SafeGetInt(record, "Role")},
                    .joinedOn = SafeGetLong(record, "JoinedOn"),
                    .gameSpecificData = SafeGetString(record, "GameSpecificData")};
    // A missing id reads as 0, so asking for at least 1 catches that too.
    if (read.playerId < 1) return Refuse(log, "Failed to load player id for team member");
    // Roles are compared by their order, so Member has to stay the lowest role that somebody on a
    // roster can have.
    if (read.role < TeamRole::Member) return Refuse(log, "Failed to load role for team member");
    // A request that can't be read is left out, and the member is kept without it.
    for (const Json& item : ListAt(record, "OutstandingRequests")) {
        if (!item.is_object()) log.Error("Failed to parse request, was not an object");
        else if (auto request = TeamMemberRequest::Parse(item))
            read.outstandingRequests.push_back(std::make_shared<TeamMemberRequest>(std::move(*request)));
    }
    return read;
}

// Hands out the held request itself, not a copy, so clickers that TeamManager adds to it show up
// in the roster. Null when the member has no request with this id.
std::shared_ptr<TeamMemberRequest> TeamMember::GetTeamMemberRequest(const std::string& uniqueId) const {
    const auto found = std::ranges::find(outstandingRequests, uniqueId, &TeamMemberRequest::uniqueId);
    return found == outstandingRequests.end() ? nullptr : *found;
}

std::optional<TeamJoinRequest> TeamJoinRequest::Parse(const Json& record) {
    const TeamJoinRequest read{SafeGetLong(record, "PlayerId")};
    // An id of 0 passes here, unlike in TeamMember::Parse.
    if (read.playerId < 0) return Refuse(log, "Failed to parse pending join request, had no player id");
    return read;
}

std::optional<TeamSummary> TeamSummary::Parse(const Json& record) {
    const TeamSummary read{.teamId = SafeGetLong(record, "TeamId"),
                           .teamName = SafeGetString(record, "TeamName"),
                           .teamEmblem = SafeGetString(record, "TeamEmblem"),
                           .teamLanguage = SafeGetString(record, "TeamLanguage"),
                           .teamCountry = SafeGetString(record, "TeamCountry"),
                           .teamMemberCount = SafeGetInt(record, "MemberCount"),
                           .teamMemberCapacity = SafeGetInt(record, "MemberCapacity"),
                           .joinPolicy = TeamJoinPolicy{SafeGetInt(record, "TeamJoinPolicy")},
                           .minLevel = SafeGetInt(record, "MinLevel"),
                           .totalProgressionScore = SafeGetInt(record, "TotalProgressionScore"),
                           .weeklyHelps = SafeGetInt(record, "WeeklyRequestVolume"),
                           .isNewbieGuild = SafeGetBool(record, "IsNewbie"),
                           .isAwaiting = SafeGetBool(record, "IsAwaiting")};
    // Whatever the lines say, of the numbers only negative ones are refused: a missing one reads as 0.
    if (read.teamId < 0) return Refuse(log, "Team summary missing team id");
    if (read.teamName.empty()) return Refuse(log, "Team summary missing team name");
    if (read.teamMemberCount < 0) return Refuse(log, "Team summary missing member count");
    if (read.teamMemberCapacity < 0) return Refuse(log, "Team summary missing member capacity");
    if (read.teamLanguage.empty()) return Refuse(log, "Team summary missing language");
    if (read.teamEmblem.empty()) return Refuse(log, "Team summary missing emblem");
    // SafeGetBool can't tell a missing flag from false, so the record itself is asked whether the
    // key is there.
    if (!record.contains("IsNewbie")) return Refuse(log, "Team missing newbie declaration");
    if (read.joinPolicy < TeamJoinPolicy::TeamPolicyOpen) return Refuse(log, "Team missing join policy");
    if (read.totalProgressionScore < 0) return Refuse(log, "Team summary missing total progression score");
    return read;
}

std::string TeamSummary::TeamNameWithoutSuffix() const { return WithoutSuffix(teamName); }

// A team's record names several fields differently from a summary's: Emblem for TeamEmblem,
// JoinPolicy for TeamJoinPolicy, NewbieGuild for IsNewbie. The two can't share their reading code
// as it stands.
std::optional<Team> Team::Parse(const Json& record) {
    Team read{.teamId = SafeGetLong(record, "TeamId"),
              .appId = SafeGetLong(record, "AppId"),
              .teamName = SafeGetString(record, "TeamName"),
              .emblem = SafeGetString(record, "Emblem"),
              .language = SafeGetString(record, "Language"),
              .country = SafeGetString(record, "Country"),
              .maxCapacity = SafeGetInt(record, "MaxCapacity"),
              .joinPolicy = TeamJoinPolicy{SafeGetInt(record, "JoinPolicy")},
              .minLevel = SafeGetInt(record, "MinLevel"),
              .totalProgressionScore = SafeGetInt(record, "TotalProgressionScore"),
              .recentHelps = SafeGetInt(record, "WeeklyRequestVolume"),
              .isNewbieGuild = SafeGetBool(record, "NewbieGuild")};
    // Stricter than the summary: ids and capacity have to be at least 1, so a missing one, read as
    // 0, is refused.
    if (read.teamId < 1) return Refuse(log, "Failed to parse team, no team id was set");
    if (read.appId < 1) return Refuse(log, "Failed to parse team, no app id was set");
    if (read.language.empty()) return Refuse(log, "Failed to parse team - no language was provided");
    if (read.teamName.empty()) return Refuse(log, "Failed to parse team - no team name was provided");
    if (read.emblem.empty()) return Refuse(log, "Failed to parse team - no emblem was provided");
    if (read.maxCapacity < 1) return Refuse(log, "failed to parse team - no max capacity was provided");
    if (read.joinPolicy < TeamJoinPolicy::TeamPolicyOpen)
        return Refuse(log, "Failed to parse team, no join policy was set");
    // Only the roster has to be there. PendingRequests has no such check.
    if (!SafeGetList(record, "Roster")) return Refuse(log, "Team was missing roster!");
    // An entry that is no object has no player id to keep a seat under, so it costs the whole
    // team. Both lists are checked before either is parsed.
    for (const char* key : {"PendingRequests", "Roster"})
        if (!std::ranges::all_of(ListAt(record, key), &Json::is_object))
            return Refuse(log, "Failed to parse team - an entry of ", key, " was not an object");

    read.pendingRequests = ParseEach<TeamJoinRequest>(record, "PendingRequests");
    for (const Json& item : ListAt(record, "Roster")) {
        // If one of 20 entries has a bad role, the roster still gets 20 members and ToSummary
        // counts 20. The bad one has just its player id, with defaults for the rest, so GetMember
        // and MemberIds still find it.
        const auto member = TeamMember::Parse(item);
        if (!member) log.Error("Failed to parse a team member");
        // One that can't be read still takes a seat.
        read.roster.push_back(member.value_or(TeamMember{SafeGetLong(item, "PlayerId")}));
    }
    return read;
}

std::string Team::TeamNameWithoutSuffix() const { return WithoutSuffix(teamName); }

std::vector<std::int64_t> Team::MemberIds() const {
    std::vector<std::int64_t> ids;
    for (const TeamMember& member : roster) ids.push_back(member.playerId);
    return ids;
}

// The pointer leads into the roster's vector, so it must not be kept past a change to the roster.
// Null for a player who isn't on it.
const TeamMember* Team::GetMember(std::int64_t playerId) const {
    const auto found = std::ranges::find(roster, playerId, &TeamMember::playerId);
    return found == roster.end() ? nullptr : &*found;
}

TeamMember* Team::GetMember(std::int64_t playerId) {
    // The cast only takes back the const that as_const added, since this overload runs on a Team
    // that isn't const.
    return const_cast<TeamMember*>(std::as_const(*this).GetMember(playerId));
}

// NotAMember stands for a player who isn't on the roster, so callers needn't look them up first.
TeamRole Team::GetRole(std::int64_t playerId) const {
    const TeamMember* member = GetMember(playerId);
    return member ? member->role : TeamRole::NotAMember;
}

// The member count is taken from the roster as it is now, and weeklyHelps from recentHelps, which
// TeamManager raises as clicks come in. A Team knows nothing of isAwaiting, so that keeps its
// default.
TeamSummary Team::ToSummary() const {
    return {.teamId = teamId,
            .teamName = teamName,
            .teamEmblem = emblem,
            .teamLanguage = language,
            .teamCountry = country,
            .teamMemberCount = static_cast<std::int32_t>(roster.size()),
            .teamMemberCapacity = maxCapacity,
            .joinPolicy = joinPolicy,
            .minLevel = minLevel,
            .totalProgressionScore = totalProgressionScore,
            .weeklyHelps = recentHelps,
            .isNewbieGuild = isNewbieGuild};
}

// Returns a configuration whatever the record holds, so callers have no failure to handle. Missing
// numbers read as 0.
TeamConfiguration TeamConfiguration::Parse(const Json& record) {
    TeamConfiguration read{.allowNewbieTeams = SafeGetBool(record, "AllowNewbieGuilds"),
                           .maxTeamSizeDefault = SafeGetInt(record, "MaxGuildSizeDefault"),
                           .newbieTeamSize = SafeGetInt(record, "NewbieGuildSize")};
    // Each key is a request type and its value the limits for it. A type with only a
    // ReceiverLimitCount of 5 gets 5 there and 0 for the other three, and one whose value is no
    // object is skipped without harm to the others.
    for (const auto& [type, limits] : ObjectAt(record, "TeamRequestConfiguration").items()) {
        if (!limits.is_object()) {
            log.Error("Failed to parse request type ", Redacted(type), " was not an object");
            continue;
        }
        read.requestConfigurations[type] = {.receiverLimitCount = SafeGetInt(limits, "ReceiverLimitCount"),
                                            .receiverLimitFreq = SafeGetInt(limits, "ReceiverLimitFreq"),
                                            .clickerLimitCount = SafeGetInt(limits, "ClickerLimitCount"),
                                            .clickerLimitFreq = SafeGetInt(limits, "ClickerLimitFreq")};
    }
    return read;
}

// Takes a Team or a TeamSummary, since both call the flag isNewbieGuild. Renaming it in one of
// them breaks this.
static std::string TypeOf(const auto& team) {
    return team.isNewbieGuild ? Game::Stats::PhylumNewbie : Game::Stats::PhylumRegular;
}

std::string GetTeamType(const Team* team) { return team ? TypeOf(*team) : "none"; }

Game::StatsProps GetTeamStatsProps(const TeamSummary& team, const std::string& source) {
    return {{StatsProp::team_type, TypeOf(team)},
            {StatsProp::team_policy, EnumText(team.joinPolicy)},
            {StatsProp::source, source}};
}

// Without a team it still fills the same three properties, with type "none" and policy "unknown",
// so events look alike in both cases. With one, it goes through ToSummary to share the other
// overload.
Game::StatsProps GetTeamStatsProps(const Team* team, const std::string& source) {
    if (team) return GetTeamStatsProps(team->ToSummary(), source);
    return {{StatsProp::team_type, GetTeamType(team)},
            {StatsProp::team_policy, "unknown"},
            {StatsProp::source, source}};
}

}
