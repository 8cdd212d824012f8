#pragma once

#include "common/texts/named_enum.h"
#include "platform/sdk.h"

namespace Zedoza::Game {

NAMED_ENUM(HapticsExpression, SelectionChange, ImpactLight, ImpactMedium, ImpactHeavy, NotificationSuccess,
           NotificationWarning, NotificationFailure)

// The device's vibrations. The game goes through HapticsManager, which knows whether they are wanted.
class HapticFeedback : public Sdk<HapticFeedback> {
public:
    static std::unique_ptr<HapticFeedback> MakeDesktopForm();

    virtual void Generate(HapticsExpression pattern) = 0;  // nothing where the device can't
};

}
