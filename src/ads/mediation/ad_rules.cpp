/*
 * Answers whether adverts may be forced on the current player, and which experiment variant
 * applies; GameState::Player must be set before any call.
 */
#include "ads/mediation/ad_rules.h"

#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "runtime/clock/game_time.h"
#include "runtime/game_constants.h"
#include "runtime/game_state.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

std::int32_t PlayerVariant(std::string_view experiment) {
    return GameState::Player->GetExperimentVariant(experiment, 0);
}

// The comparison is strict, so at the exact end the time is over.
bool IsInAdFreeTime() { return ToDateTime(GameState::Player->Record().ad_free_date()) > GameTime::Now(); }

bool MayForceAds() {
    return !IsInAdFreeTime() && GameConstants::AreAdsEnabled && !AreAdsDisabled(*GameState::Player);
}

}
