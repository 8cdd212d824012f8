/*
 * Works out where the player stands on each ladder from two stored values, the time at which the
 * period began and the tier reached. Nothing is reset when a period ends: the stored tier simply
 * stops counting and the ladder reads as tier 0. Init has to run before the questions about free
 * rewards and the reminders, which go by its list, while the static methods read the player
 * directly.
 */
#include "ads/rewards/ad_ladder_manager.h"

#include <algorithm>

#include "content/configuration/feature_manager.h"
#include "content/templates/components.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/ad_state.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.AdLadderManager");

// Empty for a ladder that has no state yet. Otherwise the start plus the ladder's duration, also
// when that is past: a start at 1000 with 86400 seconds ends at 87400.
static std::optional<DateTime> GetPeriodEnd(const Player& player, std::int32_t ladderEtid) {
    const schema::AdLadderState* state = GetAdLadderState(player, ladderEtid);
    if (!state) return {};
    return ToDateTime(state->begin_claim_time()) +
           std::chrono::seconds(ComponentsOf(player, ladderEtid).ad_ladder().duration_seconds());
}

// Counts as locked while there is no feature manager.
static bool IsUnlocked(std::int32_t ladderEtid) {
    return ServiceLocator::Features && ServiceLocator::Features->IsFeatureUnlocked(ladderEtid);
}

// Rebuilds the list from nothing, so it can be run again. Just templates with both components get
// in; a wrongly tagged one is logged and left out, and the others still load.
void AdLadderManager::Init(const Player& player) {
    ladders_.clear();
    for (const schema::EntityTemplate* et : player.GetEntityTemplatesByTag(schema::AdLadder, true)) {
        if (!et->components().has_ad_ladder())
            log.Error(et->entity_template_id(), " had a AdLadder tag but was not an ad ladder");
        else if (!et->components().has_feature())
            log.Error(et->entity_template_id(), " had a AdLadder tag but was not a feature");
        else ladders_[et->entity_template_id()] = &et->components().ad_ladder();
    }
}

void AdLadderManager::ScheduleLocalNotifs(const Player& player, const ScheduleReminder& schedule) const {
    // A ladder without a state has no end to remind of.
    for (const auto& [etid, ladder] : ladders_)
        if (const auto end = GetPeriodEnd(player, etid);
            end && ladder->has_period_reset_notif() && IsUnlocked(etid))
            schedule(*end, Loc::alize(ladder->period_reset_notif()), "");
}

bool AdLadderManager::IsFreeRewardAvailable(const Player& player, std::int32_t ladderEtid) const {
    if (!ladders_.contains(ladderEtid) || !IsUnlocked(ladderEtid)) return false;
    const auto& tiers = ladders_.at(ladderEtid)->tiers();
    const std::int32_t tier = GetCurrentTier(player, ladderEtid);
    // After the last claim the tier can equal the number of tiers, and then there is none to look
    // up.
    return tier < tiers.size() && tiers[tier].isfree();
}

bool AdLadderManager::HasFreeReward(const Player& player) const {
    return std::ranges::any_of(
        ladders_, [&](const auto& ladder) { return IsFreeRewardAvailable(player, ladder.first); });
}

std::optional<TimeSpan> AdLadderManager::GetRestOfPeriod(const Player& player, std::int32_t ladderEtid) {
    const auto end = GetPeriodEnd(player, ladderEtid);
    // The end itself no longer belongs to the period: at 87400 in the example above nothing is
    // left.
    if (!end || *end <= GameTime::Now()) return {};
    return *end - GameTime::Now();
}

std::int32_t AdLadderManager::GetCurrentTier(const Player& player, std::int32_t ladderEtid) {
    // The state can't be null here, as a rest exists only where GetPeriodEnd has found a state.
    return GetRestOfPeriod(player, ladderEtid) ? GetAdLadderState(player, ladderEtid)->current_tier() : 0;
}

}
