#pragma once

#include "platform/haptics/haptic_feedback.h"

namespace Zedoza::Game {

// What the player's fingers feel, unless the player has turned that off.
class HapticsManager {
public:
    void Init();
    void PlayExpression(HapticsExpression expression);
};

}
