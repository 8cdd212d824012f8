#pragma once

#include <cstdint>

#include "commands/pipeline/player_command.h"

namespace schema {
class AcknowledgeLevelUpCommand;
class ClaimDailyBonusCommand;
class ClaimSingleTimeRewardCommand;
class ClaimSubscriberRewardsCommand;
class Grant;
class UpdateDailyBonusStateCommand;
}

namespace Zedoza::Game {

// Pays for all the levels that the player has reached and not yet seen.
struct AcknowledgeLevelUpCommand {
    static PlayerCommand Create(std::int32_t levelConfigId);
    [[nodiscard]] static bool CanAcknowledge(const Player& player, std::int32_t levelConfigId);
    static PlayerCommandResult ExecuteCommand(const schema::AcknowledgeLevelUpCommand& command,
                                              const CommandContext& context);
};

// Deals new cards or resets the ladder, if that is due. No bonus can be claimed before its first update.
struct UpdateDailyBonusStateCommand {
    static PlayerCommand Create(std::int32_t dailyBonusEtid);
    static PlayerCommandResult ExecuteCommand(const schema::UpdateDailyBonusStateCommand& command,
                                              const CommandContext& context);
};

// Takes a card, a rung or DailyBonusManager::FreeRewardIndex, and answers the grants. Only CanClaim asks
// whether the bonus is open and its free reward due.
struct ClaimDailyBonusCommand {
    static PlayerCommand Create(std::int32_t dailyBonusEtid, const schema::Grant* claimedGrant,
                                std::int32_t claimedIndex);
    [[nodiscard]] static bool CanClaim(const Player& player, std::int32_t dailyBonusEtid,
                                       std::int32_t claimedIndex);
    static PlayerCommandResult ExecuteCommand(const schema::ClaimDailyBonusCommand& command,
                                              const CommandContext& context);
};

// A second claim pays nothing.
struct ClaimSingleTimeRewardCommand {
    static PlayerCommand Create(std::int32_t rewardEtid);
    [[nodiscard]] static bool CanClaim(const Player& player, std::int32_t rewardEtid);
    static PlayerCommandResult ExecuteCommand(const schema::ClaimSingleTimeRewardCommand& command,
                                              const CommandContext& context);
};

// Pays today's gift, however many days have passed.
struct ClaimSubscriberRewardsCommand {
    static PlayerCommand Create(std::int32_t cycleCount);
    [[nodiscard]] static bool CanClaim(const Player& player);
    static PlayerCommandResult ExecuteCommand(const schema::ClaimSubscriberRewardsCommand& command,
                                              const CommandContext& context);
};

}
