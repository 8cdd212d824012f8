#pragma once

#include <string>
#include <vector>

#include "sandbox/core/call.h"

namespace Zedoza::Sandbox {

using TeamId = std::int64_t;  // 0 is no team

enum class Role { Member, Officer, Admin };

struct TeamSettings {
    std::string name;
    std::string emblem;
    int minLevel = 0;
    bool needsApproval = false;
};

TeamId FoundTeam(Call& call, const TeamSettings& settings);
void Enlist(Call& call, TeamId team, PlayerId player, Role role);

TeamId TeamOf(Database& db, PlayerId player);
std::vector<PlayerId> MembersOf(Database& db, TeamId team);
std::string RoomOf(TeamId team);

// Adds to a profile the player's team, and to the caller's own what it has asked and given there.
void DescribeTeamMember(Call& call, PlayerId player, Json& profile);

}
