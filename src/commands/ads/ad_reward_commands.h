#pragma once

#include <cstdint>
#include <optional>

#include "commands/pipeline/player_command.h"
#include "common/date_time.h"
#include "player/rules/grant_manager.h"

namespace schema {
class ClaimAdLadderRewardCommand;
class ClaimScratchCardCommand;
class ClaimW2EPromptReward;
class ClaimXPromoRewardCommand;
}

namespace Zedoza::Game {

// Pays the ladder's next tier. The first claim opens a period, after which the ladder starts over. The tier
// is the one that was next when it was offered: the period may run out during its video.
struct ClaimAdLadderRewardCommand {
    static PlayerCommand Create(std::int32_t ladderEtid, std::optional<DateTime> offeredOn = {});
    [[nodiscard]] static bool CanClaim(const Player& player, std::int32_t ladderEtid);
    static PlayerCommandResult ExecuteCommand(const schema::ClaimAdLadderRewardCommand& command,
                                              const CommandContext& context);
};

// The player answered the prompt that offers a reward for an advert. Declining is never refused. Waits for
// that prompt.
struct ClaimW2EPromptReward {
    static PlayerCommand Create(bool didAccept);
    [[nodiscard]] static bool CanClaim(Player& player);
    static PlayerCommandResult ExecuteCommand(const schema::ClaimW2EPromptReward& command,
                                              const CommandContext& context);
};

// Pays once for each cross-promotion.
struct ClaimXPromoRewardCommand {
    static PlayerCommand Create(std::int64_t xpromoId, const GrantList& rewards);
    [[nodiscard]] static bool CanClaim(const Player& player, std::int64_t xpromoId);
    static PlayerCommandResult ExecuteCommand(const schema::ClaimXPromoRewardCommand& command,
                                              const CommandContext& context);
};

// Pays the prize, and answers it, as often as it is sent: the card's screen guards against a second claim.
struct ClaimScratchCardCommand {
    static PlayerCommand Create(const schema::Grant& prize);
    static PlayerCommandResult ExecuteCommand(const schema::ClaimScratchCardCommand& command,
                                              const CommandContext& context);
};

}
