#pragma once

#include "runtime/tasks/screen_task.h"

namespace Zedoza::Game {

// What waits for a player who comes to the village, one thing after the other: a new level, news of
// achievements, the messages of the day. A season that is due begins.
struct VillageGreeting {
    static inline bool IsSilent = false;  // for a program that plays the game: no dialogs

    static ScreenTask Play(const QObject& village);  // ends with the village
};

}
