#pragma once

namespace Zedoza::Game {

// Once the player is loaded: the managers of achievements, seasons, the piggy bank, regeneration and tasks.
void CreateMetaGameManagers();

// At the end of the start-up, once the day is marked.
void StartMetaGame();

}
