/*
 * Decides from an offer's requirements and the saved state of its last run whether it may start,
 * without changing either.
 */
#include "player/features/limited_time_offers.h"

#include <chrono>

#include "content/requirements/requirement_manager.h"
#include "player/player.h"
#include "player/record_values.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

bool CanOffer(const schema::EntityTemplate& offer, const Player& player, DateTime time) {
    const schema::LimitedTimeOfferComponent& lto = offer.components().lto();
    if (!offer.components().has_lto() ||
        !RequirementManager::CheckVisibleAndUnlocked(GetRequirements(lto), player, time))
        return false;

    const auto found = player.Record().lto_state().find(offer.entity_template_id());
    if (found == player.Record().lto_state().end()) return true;
    const schema::LTOState& state = found->second;
    // An earlier purchase counts as well, even if the latest run expired unbought.
    const bool wasBought = state.completion_count() > 0 || state.current_is_completed();
    if (!lto.can_recur() || (wasBought && !lto.can_recur_success())) return false;

    // The pause runs from the purchase or else from the expiry. With 3600 seconds, an offer that
    // expired at 12:00 may return just after 13:00, not at it.
    const DateTime end =
        ToDateTime(state.current_is_completed() ? state.last_completed_on() : state.expires_on());
    if (!state.current_is_completed() && end >= time) return false;
    return end + std::chrono::seconds(lto.recur_frequency_seconds()) < time;
}

}
