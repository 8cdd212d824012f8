#pragma once

#include "content/requirements/requirement_manager.h"
#include "runtime/logging/stats.h"

namespace Zedoza::Game {

class Player;

// Takes the resources of the list and starts its timers. False, and nothing taken, when a resource falls
// short.
bool AssessCosts(const RequirementList& costs, Player& player, StatsProps properties = {});

}
