/*
 * Adds resource gains to level tracks and gathers the rewards of the levels reached.
 * OnResourceAdded puts the gain into the track's saved state, LevelUp turns it into as many levels
 * as it pays for, and AddRewards lays their grants aside in that state as unseen. Nothing is given
 * to the player here; the rewards wait there. An entry in the saved level states also marks a
 * track as begun, which IsUnlocked relies on.
 */
#include "player/rules/level_manager.h"

#include <algorithm>

#include "content/requirements/requirement_manager.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.LevelManager");

namespace {

constexpr int MostSeparateGrants = 3;  // more than these are summed up while they wait

// Null both for an unknown template and for one without level data. The pointer leads into the
// template.
const schema::LevelComponent* FindTrack(const Player& player, std::int32_t trackEtid) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(trackEtid);
    return et && et->components().has_level_config() ? &et->components().level_config() : nullptr;
}

// Looks up without creating an entry, since an entry would mark the track as begun. A track
// without one stands at index 0.
std::int32_t LevelIndex(const Player& player, std::int32_t trackEtid) {
    const auto state = player.Record().level_state().find(trackEtid);
    return state == player.Record().level_state().end() ? 0 : state->second.level_index();
}

bool IsUnlocked(const schema::EntityTemplate& track, const Player& player, DateTime time) {
    const schema::ComponentSet& components = track.components();
    if (!components.has_level_config()) {
        log.Error(track.entity_template_id(), " had a level config tag but was not an ad ladder");
        return false;
    }
    if (!components.has_feature()) {
        log.Error(track.entity_template_id(), " had a level config tag but was not a feature");
        return false;
    }
    // A track that has begun goes on, though the wave number falls with the map and with a prestige.
    return player.Record().level_state().contains(track.entity_template_id()) ||
           RequirementManager::CheckUnlock(GetRequirements(components.feature()), player, time).successful;
}

// Whatever is no resource first, then each resource once, then each expiring resource once for each lifetime.
void MergeGrants(GrantList& grants) {
    GrantList merged;
    for (const schema::Grant& grant : grants)
        if (grant.grant_type() != schema::ResourceGrant &&
            grant.grant_type() != schema::ExpiringResourceGrant)
            *merged.Add() = grant;
    merged.MergeFrom(SumResourceGrants(grants));

    // The search for an expiring sum starts here, so it never meets the other grants put in
    // before. 100 for 60 seconds, 50 for 60 seconds and 20 for 120 seconds of one resource become
    // 150 for 60 and 20 for 120.
    const int firstExpiring = merged.size();
    for (const schema::Grant& grant : grants) {
        if (grant.grant_type() != schema::ExpiringResourceGrant) continue;
        const auto sum =
            std::find_if(merged.begin() + firstExpiring, merged.end(), [&](const schema::Grant& other) {
                return other.grant_subject_id() == grant.grant_subject_id() &&
                       other.expiring_seconds() == grant.expiring_seconds();
            });
        if (sum == merged.end()) {
            schema::Grant& added = *merged.Add();
            added.set_grant_type(schema::ExpiringResourceGrant);
            added.set_grant_subject_id(grant.grant_subject_id());
            added.set_expiring_seconds(grant.expiring_seconds());
            added.set_grant_amount(grant.grant_amount());
        } else {
            sum->set_grant_amount(Saturate(std::int64_t{sum->grant_amount()} + grant.grant_amount()));
        }
    }
    grants.Swap(&merged);
}

// Three waiting grants stay as they are; a fourth makes the whole list be merged. Later rewards
// are then added to the merged list, which is merged again while it is still too long.
void AddRewards(schema::LevelState& state, const schema::LevelThreshold& level) {
    state.mutable_unseen_grants()->MergeFrom(level.rewards());
    if (state.unseen_grants_size() > MostSeparateGrants) MergeGrants(*state.mutable_unseen_grants());
}

// Whether the experience was enough for a new level.
bool LevelUp(schema::LevelState& state, const schema::LevelComponent& track) {
    const std::int32_t levelBefore = state.level_index();
    // The threshold of an entry is the price of reaching it from the level before, paid out of the
    // experience. With thresholds of 100 and 200 for the next two levels, 350 experience at index
    // 0 gives index 1 with 250 left, then index 2 with 50 left. At the last level experience goes
    // on gathering without effect.
    while (state.level_index() + 1 < track.levels_size()) {
        const schema::LevelThreshold& next = track.levels(state.level_index() + 1);
        if (state.xp_in_level() < next.threshold()) break;
        state.set_level_index(state.level_index() + 1);
        state.set_xp_in_level(state.xp_in_level() - next.threshold());
        AddRewards(state, next);
    }
    return state.level_index() > levelBefore;
}

}

void LevelManager::OnResourceAdded(Player& player, std::int32_t resourceEtid, std::int32_t amount,
                                   DateTime time) {
    for (const schema::EntityTemplate* track : player.GetEntityTemplatesByTag(schema::LevelConfig)) {
        const schema::LevelComponent& levels = track->components().level_config();
        if (!IsUnlocked(*track, player, time) || levels.xp_currency_id() != resourceEtid) continue;

        // The first gain creates the entry, and with it the track counts as begun from then on.
        schema::LevelState& state = (*player.Record().mutable_level_state())[track->entity_template_id()];
        state.set_xp_in_level(Saturate(std::int64_t{state.xp_in_level()} + amount));
        if (!LevelUp(state, levels)) continue;

        // Raised once for each track and gain, after all its levels and rewards are in place, even
        // if several levels were reached at once.
        schema::LevelUpModelEvent event;
        event.set_level_config_id(track->entity_template_id());
        LevelUpModelEvent::Raise(player, event);
        // The score is set to the player's level rather than raised, so it cannot drift from it
        // through repeated gains.
        player.SetResourceValue(KnownETs::ScoreCurrency, player.PlayerLevel(), time,
                                GrantContextType::LevelSyncing);
    }
}

void LevelManager::RenewUnseenRewards(Player& player, std::int32_t trackEtid) {
    const schema::LevelComponent* track = FindTrack(player, trackEtid);
    if (!track) return;
    // The track must have begun: at() creates no entry and does not tolerate a missing one.
    schema::LevelState& state = player.Record().mutable_level_state()->at(trackEtid);
    state.clear_unseen_grants();
    // The content may have fewer levels now than when the player reached this one, so the range
    // ends at the last that exists. With level 2 seen and 4 reached, the rewards of 3 and 4 are
    // gathered anew; level and experience stay untouched.
    const std::int32_t last = std::min(state.level_index(), track->levels_size() - 1);
    for (std::int32_t level = state.seen_level_index() + 1; level <= last; ++level)
        AddRewards(state, track->levels(level));
}

std::int32_t LevelManager::GetLevel(const Player& player, std::int32_t trackEtid) {
    return LevelIndex(player, trackEtid) + 1;
}

// Also 0 for an unknown track. The value is the full price of the next level, not what is still
// missing.
std::int32_t LevelManager::GetNextLevelTheshold(const Player& player, std::int32_t trackEtid) {
    const schema::LevelComponent* track = FindTrack(player, trackEtid);
    const std::int32_t next = LevelIndex(player, trackEtid) + 1;
    return track && next < track->levels_size() ? track->levels(next).threshold() : 0;
}

}
