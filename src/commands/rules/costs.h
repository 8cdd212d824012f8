#pragma once

#include "content/requirements/requirement_manager.h"
#include "runtime/logging/stats.h"

namespace Zedoza::Game {

class Player;

// Whether the player holds the resources of the list; its timers don't count.
[[nodiscard]] bool CanAfford(const RequirementList& costs, const Player& player);

// Takes the resources of the list and starts its timers. False, and nothing taken, when a resource falls
// short.
bool AssessCosts(const RequirementList& costs, Player& player, StatsProps properties = {});

}
