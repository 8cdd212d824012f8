#pragma once

namespace Zedoza::Game {

// Holds the battle still while it lives, if there is one. A later battle is not its concern.
class GameplayPause {
public:
    GameplayPause();
    ~GameplayPause();
    GameplayPause(const GameplayPause&) = delete;
    GameplayPause& operator=(const GameplayPause&) = delete;

private:
    int battle_ = 0;  // none
};

}
