#pragma once

#include "sandbox/core/call.h"

namespace Zedoza::Sandbox {

// Adds to a profile who follows whom, and to the caller's own its login to the social network.
void DescribeFriendships(Call& call, PlayerId player, Json& profile);

}
