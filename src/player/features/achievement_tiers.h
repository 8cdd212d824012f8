#pragma once

#include <cstdint>

#include "common/date_time.h"

namespace schema {
class AchievementState;
class AchievementTierGoal;
}

namespace Zedoza::Game {

class Player;

// Where a player stands in an achievement. Of a tier's goals, the one counts whose requirements pass now.
namespace AchievementTiers {

// All defaults for an achievement that has none yet.
const schema::AchievementState& GetAchievementState(const Player& player, std::int32_t etid);
schema::AchievementState& GetOrCreateAchievementState(Player& player, std::int32_t etid);

// Null for a tier that is missing or has no goals.
const schema::AchievementTierGoal* GetValidTierGoal(const Player& player, std::int32_t etid,
                                                    std::int32_t tierIndex);
const schema::AchievementTierGoal* GetCurrentTierGoal(
    const Player& player, std::int32_t etid);  // the last one stays when all are claimed
const schema::AchievementTierGoal* GetPreviousTierGoal(const Player& player, std::int32_t etid);  // unused

std::int32_t GetTierCount(const Player& player, std::int32_t etid);
// The first goal above the score, else the last one; -1 without any. Unused.
std::int32_t GetNextTierGoalScore(const Player& player, std::int32_t etid, std::int32_t score);
// The highest tier that the score reaches, claimed or not; -1 for none.
std::int32_t GetMaxClaimableTierIndex(const Player& player, std::int32_t etid);

bool IsTierClaimable(const Player& player, std::int32_t etid);
bool IsComplete(const Player& player, std::int32_t etid);  // every tier is claimed

}

}
