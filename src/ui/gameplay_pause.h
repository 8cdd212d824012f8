#pragma once

#include <functional>

namespace Zedoza::Game {

// Holds the battle still while it lives.
class GameplayPause {
public:
    // The battle's own operations, once there is a battle to pause. Pausing names the battle, 0 for none;
    // that battle alone gets the pause back.
    static inline std::function<int()> PauseGamePlay;
    static inline std::function<void(int battle)> ResumeGamePlay;

    GameplayPause() : battle_(PauseGamePlay ? PauseGamePlay() : 0) {}
    ~GameplayPause() {
        if (battle_ && ResumeGamePlay) ResumeGamePlay(battle_);
    }
    GameplayPause(const GameplayPause&) = delete;
    GameplayPause& operator=(const GameplayPause&) = delete;

private:
    int battle_;
};

}
