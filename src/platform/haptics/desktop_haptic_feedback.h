#pragma once

#include <optional>

#include "platform/haptics/haptic_feedback.h"

namespace Zedoza::Game {

// A desktop has nothing that could shake.
class DesktopHapticFeedback : public HapticFeedback {
public:
    std::optional<HapticsExpression> Latest;

    void Generate(HapticsExpression pattern) override { Latest = pattern; }
};

}
