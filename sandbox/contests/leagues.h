#pragma once

#include "sandbox/core/call.h"

namespace Zedoza::Sandbox {

// Adds to a profile the player's tier and points, and to the caller's own how its seasons have ended.
void DescribeLeaguePlayer(Call& call, PlayerId player, Json& profile);

}
