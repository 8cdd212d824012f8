#pragma once

#include <cstdint>
#include <optional>

#include "common/date_time.h"
#include "player/features/daily_bonus_claim_policy.h"
#include "player/rules/grant_manager.h"

namespace schema {
class DailyBonusState;
}

namespace Zedoza::Game {

class Player;

// A player's daily bonuses, each named by its template: two picks among cards, or a free reward beside a
// ladder of rewarded videos. A template that is no bonus is logged and offers nothing.
class DailyBonusManager {
public:
    static constexpr std::int32_t FreeRewardIndex = -1;  // in place of a rung

    // Null until the first deal.
    static const schema::DailyBonusState* GetState(const Player& player, std::int32_t etid);
    static DailyBonusClaimPolicy GetClaimPolicy(const Player& player, std::int32_t etid);

    // A bonus that was never dealt shows as ready, though it counts no rewards yet.
    static bool HasClaimableFreeReward(const Player& player, std::int32_t etid, DateTime time);
    static bool HasClaimableReward(const Player& player, std::int32_t etid, DateTime time);
    static std::int32_t GetNumClaimableRewards(const Player& player, std::int32_t etid, DateTime time);
    static TimeSpan TimeUntilClaimable(const Player& player, std::int32_t etid, DateTime time);

    // New cards or a ladder from its foot are due: time for an UpdateDailyBonusStateCommand.
    static bool DailyBonusUpdateRequired(const Player& player, std::int32_t etid, DateTime time);
    // The next card wherever it lies, the free reward when it is due, or the next rung.
    [[nodiscard]] static bool CanClaim(const Player& player, std::int32_t etid, DateTime time,
                                       std::int32_t claimedIndex);

    // For the executors. A claim answers the resources first; none when there was nothing to claim.
    static void DoUpdate(Player& player, std::int32_t etid, DateTime time);
    static std::optional<GrantList> ClaimDailyBonusReward(Player& player, std::int32_t etid, DateTime time,
                                                          std::int32_t claimedIndex);
};

}
