#pragma once

#include <cstdint>

#include "commands/pipeline/player_command.h"
#include "player/rules/grant_manager.h"

namespace schema {
class LogEventRewardClaimedCommand;
class MarkMOTDRewardedCommand;
}

namespace Zedoza::Game {

// Pays an event's final reward once, and each of its tiers once, which must come in rising order.
struct LogEventRewardClaimedCommand {
    static constexpr std::int32_t FinalReward = -1;  // in place of a tier's threshold id

    static PlayerCommand Create(std::int64_t eventId, const GrantList& grants, std::int32_t thresholdId);
    [[nodiscard]] static bool CanClaim(const Player& player, std::int64_t eventId, std::int32_t thresholdId);
    static PlayerCommandResult ExecuteCommand(const schema::LogEventRewardClaimedCommand& command,
                                              const CommandContext& context);
};

// Pays once for each message of the day.
struct MarkMOTDRewardedCommand {
    static PlayerCommand Create(std::int64_t messageId, const GrantList& rewards);
    [[nodiscard]] static bool CanClaim(const Player& player, std::int64_t messageId);
    static PlayerCommandResult ExecuteCommand(const schema::MarkMOTDRewardedCommand& command,
                                              const CommandContext& context);
};

}
