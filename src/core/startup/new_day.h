#pragma once

namespace Zedoza::Game {

// Marks the player's day in the save and in analytics: at its first start, at midnight in a game that is left
// open, or on the return after it.
void BeginDayIfNew();

}
