#pragma once

#include <optional>
#include <string>

#include "commands/pipeline/player_command.h"
#include "player/rules/grant_manager.h"

namespace Zedoza::Game {

// What a command's result carries, for executors and senders who would rather not compile the envelope.

// Why a command would be refused: the text of its error.
using Refusal = std::optional<std::string>;

PlayerCommandResult OKWithGrants(GrantList grants);
PlayerCommandResult OKWithLeagueRewards(GrantList grants);
PlayerCommandResult OKWithTierRewards(GrantList grants);

bool Succeeded(const PlayerCommandResult& result);
// Of any of the three; empty for a result without grants.
GrantList GetGrants(const PlayerCommandResult& result);

}
