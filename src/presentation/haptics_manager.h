#pragma once

#include "common/texts/named_enum.h"

namespace Zedoza::Game {

NAMED_ENUM(HapticsExpression, SelectionChange, ImpactLight, ImpactMedium, ImpactHeavy, NotificationSuccess,
           NotificationWarning, NotificationFailure)

// What the player's fingers feel. A desktop has nothing that could shake, so here it only goes to the log.
class HapticsManager {
public:
    void Init();
    void PlayExpression(HapticsExpression expression);
};

}
