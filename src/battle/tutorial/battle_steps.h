#pragma once

namespace Zedoza::Game {

class UXScriptManager;

// The tutorial's actions that switch the battle or guide the player's hand on its board, and the criteria
// that judge the towers.
void AddBattleSteps(UXScriptManager& manager);

}
