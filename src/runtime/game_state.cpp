/*
 * Stores whether the subscription status is verified, then tells subscribers, even without a
 * change.
 */
#include "runtime/game_state.h"

namespace Zedoza::Game {

void GameState::SetHasVerifiedSubscriptionStatus(bool isVerified) {
    hasVerifiedSubscriptionStatus_ = isVerified;
    OnSubscriptionVerifyStatusChanged.Raise(isVerified);
}

}
