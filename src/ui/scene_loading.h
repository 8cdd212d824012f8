#pragma once

#include <string>

namespace Zedoza::Game {

// For a button that leads to another scene: does nothing while one is being loaded.
void GoToScene(std::string name);

}
