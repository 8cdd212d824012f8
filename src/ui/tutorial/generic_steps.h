#pragma once

namespace Zedoza::Game {

class UXScriptManager;

// The actions and the criterion that know nothing of the battle.
void AddGenericSteps(UXScriptManager& manager);

}
