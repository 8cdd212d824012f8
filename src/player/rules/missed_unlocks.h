#pragma once

namespace Zedoza::Game {

class Player;

// A wave pays once. So what opens something would never reach a player behind whose back an update has put
// it: a tower class, a placement, a power-up, a place on shelf or belt. Neither would the places with which
// everybody begins. Each start makes up for it. Asks for the experiments.
void GrantMissedUnlocks(Player& player);

}
