/*
 * Asks the current player about the feature; while there is none, everything counts as locked.
 */
#include "commands/rules/feature.h"

#include "player/player.h"
#include "runtime/game_state.h"

namespace Zedoza::Game::Feature {

bool IsUnlocked(std::int32_t featureEtid) {
    return GameState::Player && GameState::Player->IsFeatureUnlocked(featureEtid);
}

}
