#pragma once

namespace Zedoza::Game {

// Once the player is known: makes the tutorial's manager, and joins it to the battle, the dialogs and those
// who count its scripts.
void CreateUXScriptManager();

}
