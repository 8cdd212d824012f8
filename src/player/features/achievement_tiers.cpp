/*
 * Works out a player's tier in an achievement from two sources: the state in the player's record,
 * with its score and tier_index, and the tiers in the content. Goals are looked up through
 * GetValidTierGoal, which picks the one that fits the player now, so an answer can change when
 * requirements do, even with the same score. Only GetOrCreateAchievementState changes the record.
 */
#include "player/features/achievement_tiers.h"

#include <algorithm>

#include "content/requirements/requirement_manager.h"
#include "content/templates/components.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game::AchievementTiers {

static const Logger log("Zedoza.Game.AchievementsManager");

const schema::AchievementState& GetAchievementState(const Player& player, std::int32_t etid) {
    const auto& states = player.Record().achievement_states();
    const auto state = states.find(etid);
    // The default instance is shared and lives as long as the program, so the reference stays
    // valid, and reading adds nothing to the record.
    return state == states.end() ? schema::AchievementState::default_instance() : state->second;
}

schema::AchievementState& GetOrCreateAchievementState(Player& player, std::int32_t etid) {
    auto& states = *player.Record().mutable_achievement_states();
    if (!states.contains(etid)) {
        // A new state differs from the default instance: its notif_tier_index is -1, and it has a
        // creation time.
        states[etid].set_notif_tier_index(-1);
        *states[etid].mutable_created_at() = ToTimestamp(GameTime::Now());
    }
    return states[etid];
}

const schema::AchievementTierGoal* GetValidTierGoal(const Player& player, std::int32_t etid,
                                                    std::int32_t tierIndex) {
    const auto& tiers = ComponentsOf(player, etid).achievement().tiers();
    if (tierIndex < 0 || tierIndex >= tiers.size()) return nullptr;
    const auto& goals = tiers[tierIndex].goals();
    if (goals.empty()) {
        log.Error("There are not goals set for tier ", tierIndex, " in ", player.GetEntityTemplateName(etid));
        return nullptr;
    }
    // The first goal that passes wins, so the order of goals in the content matters. If none
    // passes, the first goal is used, so a tier with goals never gives null.
    for (const schema::AchievementTierGoal& goal : goals)
        if (RequirementManager::CheckRequirements(goal.requirements(), player, GameTime::Now())) return &goal;
    log.Error("Could not find a goal for tier ", tierIndex, " in ", player.GetEntityTemplateName(etid),
              ", returning first one");
    return &goals[0];
}

const schema::AchievementTierGoal* GetCurrentTierGoal(const Player& player, std::int32_t etid) {
    return GetValidTierGoal(
        player, etid,
        std::min(GetAchievementState(player, etid).tier_index(), GetTierCount(player, etid) - 1));
}

const schema::AchievementTierGoal* GetPreviousTierGoal(const Player& player, std::int32_t etid) {
    return GetValidTierGoal(player, etid, GetAchievementState(player, etid).tier_index() - 1);
}

std::int32_t GetTierCount(const Player& player, std::int32_t etid) {
    return ComponentsOf(player, etid).achievement().tiers_size();
}

// With goals of 10, 50 and 100, a score of 50 gives 100, since a goal just reached is passed over.
// A score of 100 or more also gives 100.
std::int32_t GetNextTierGoalScore(const Player& player, std::int32_t etid, std::int32_t score) {
    std::int32_t goalScore = -1;
    for (std::int32_t tier = 0; tier < GetTierCount(player, etid); ++tier) {
        const auto* goal = GetValidTierGoal(player, etid, tier);
        if (!goal) continue;
        goalScore = goal->score();
        if (goalScore > score) break;
    }
    return goalScore;
}

std::int32_t GetMaxClaimableTierIndex(const Player& player, std::int32_t etid) {
    const std::int32_t score = GetAchievementState(player, etid).score();
    // Searched from the top: with goals of 10, 50 and 100 and a score of 60, tier 2 fails and tier
    // 1 is returned. A tier without a goal is skipped.
    for (std::int32_t tier = GetTierCount(player, etid) - 1; tier >= 0; --tier)
        if (const auto* goal = GetValidTierGoal(player, etid, tier); goal && goal->score() <= score)
            return tier;
    return -1;
}

bool IsTierClaimable(const Player& player, std::int32_t etid) {
    const schema::AchievementState& state = GetAchievementState(player, etid);
    // Looks only at the tier that tier_index points to. Once all are claimed it lies past the end,
    // the goal is null and nothing is claimable.
    const auto* goal = GetValidTierGoal(player, etid, state.tier_index());
    return goal && state.score() >= goal->score();
}

bool IsComplete(const Player& player, std::int32_t etid) {
    // tier_index equals the tier count once the last one is claimed. An achievement without tiers
    // is complete from index 0.
    return GetAchievementState(player, etid).tier_index() >= GetTierCount(player, etid);
}

}
