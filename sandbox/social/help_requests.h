#pragma once

#include "sandbox/social/teams.h"

// Members ask their team for coins; the asker and each helper get some.
namespace Zedoza::Sandbox {

Json HelpLimits();           // by type of request
Json HelpState(Call& call);  // when the caller has lately asked and helped

Json OutstandingRequests(Call& call, PlayerId member);
std::int64_t WeeklyHelps(Call& call, TeamId team);

// The bots of the caller's team answer its requests, one a minute.
void LetBotsHelp(Call& call);
// For a member who leaves.
void CloseHelpRequests(Call& call, PlayerId member);

}
