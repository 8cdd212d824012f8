#pragma once

#include <cstdint>
#include <string>

#include "commands/pipeline/player_command.h"

namespace schema {
class AdBagCommand;
}

namespace Zedoza {
class BigDouble;
}

namespace Zedoza::Game {

enum class AdBagType { Coins, MergeLevel, UpgradeCurrency };

// Opens a bag that an enemy dropped, once its video was watched.
struct AdBagCommand {
    // The amount counts coins, merge levels for one random tower, or upgrade currency.
    static PlayerCommand Create(AdBagType adBagType, std::int32_t adBagId, const BigDouble& amount);
    static PlayerCommandResult ExecuteCommand(const schema::AdBagCommand& command,
                                              const CommandContext& context);

    // The reward's name for the provider of the video.
    static std::string GetCurrencyName(AdBagType adBagType);
};

}
