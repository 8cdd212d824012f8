#pragma once

#include <cstdint>
#include <string>

#include "commands/pipeline/player_command.h"

namespace schema {
class RewardedAppDetailsCommand;
class RewardedAppInitCommand;
class RewardedAppOfferCelebratedCommand;
class RewardedIncrementProgressiveLtvCommand;
class RewardedInitProgressiveLtvCommand;
class TrackAccumulatedLtvCommand;
}

namespace Zedoza::Game {

// The rewarded-play service knows the player.
struct RewardedAppInitCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::RewardedAppInitCommand& command,
                                              const CommandContext& context);
};

// Where a cash-out goes.
struct RewardedAppDetailsCommand {
    static PlayerCommand Create(std::string email, std::string name);
    static PlayerCommandResult ExecuteCommand(const schema::RewardedAppDetailsCommand& command,
                                              const CommandContext& context);
};

// The save keeps the low 32 bits of the service's id.
struct RewardedAppOfferCelebratedCommand {
    static PlayerCommand Create(std::int32_t offerId);
    static PlayerCommandResult ExecuteCommand(const schema::RewardedAppOfferCelebratedCommand& command,
                                              const CommandContext& context);
};

// The bar itself is in player/features/progressive_ltv_bar.h.
struct RewardedInitProgressiveLtvCommand {
    static PlayerCommand Create();
    static PlayerCommandResult ExecuteCommand(const schema::RewardedInitProgressiveLtvCommand& command,
                                              const CommandContext& context);
};

// The bar's queued events have been presented.
struct RewardedIncrementProgressiveLtvCommand {
    static PlayerCommand Create(bool clearStoredEvents);
    static PlayerCommandResult ExecuteCommand(const schema::RewardedIncrementProgressiveLtvCommand& command,
                                              const CommandContext& context);
};

// Changes nothing. Waits for offers that go by revenue.
struct TrackAccumulatedLtvCommand {
    static PlayerCommand Create(bool reset, float ltv);
    static PlayerCommandResult ExecuteCommand(const schema::TrackAccumulatedLtvCommand& command,
                                              const CommandContext& context);
};

}
