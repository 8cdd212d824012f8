#pragma once

namespace Zedoza::Game {

// Marks the player's day in the save and in analytics: at its first start, or at midnight in a game that is
// left open.
void BeginDayIfNew();

}
