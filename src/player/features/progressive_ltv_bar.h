#pragma once

#include "common/date_time.h"

namespace Zedoza::Game {

class Player;

// Rewarded play's sequence of bars. Turns fill a bar segment by segment, a full bar completes an offer, and
// the next one is sized by what the player's adverts earn in a turn.

// Counts one turn. What the player should hear of waits in rewarded_progressive_queued_events.
void IncrementProgressiveLtv(Player& player, DateTime now);
// Leaves the bar one turn short of full.
void DEBUG_IncrementProgressiveLtvBarNearlyFull(Player& player, DateTime now);

// The history of ad revenue counts from the present total, unless it has begun already.
void InitProgressiveLtv(Player& player);
// Adds what adverts earned since the last call to that history.
void TrackAccumulatedLtvPeriod(Player& player);

}
