/*
 * Plays haptic expressions on the device, as long as the player's preferences allow it.
 */
#include "presentation/haptics_manager.h"

#include "runtime/device/player_preferences_manager.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.HapticsManager");

void HapticsManager::Init() { log.Info("Initializing haptics manager in a log only context"); }

void HapticsManager::PlayExpression(HapticsExpression expression) {
    // Asked at each call, so the preferences must be registered by then.
    if (ServiceLocator::Preferences->HapticsEnabled()) HapticFeedback::Current().Generate(expression);
}

}
