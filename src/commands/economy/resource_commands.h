#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "commands/pipeline/player_command.h"

namespace schema {
class Grant;
class GrantResourceCommand;
class OfferWallGrantCommand;
class RegenerateResourcesCommand;
class ResourceConversionCommand;
}

namespace Zedoza::Game {

// Gives an amount or takes one, never below zero. Answers the grant as it was asked for.
struct GrantResourceCommand {
    static PlayerCommand Create(std::int32_t resourceEtid, std::int32_t amount, std::string source,
                                std::string exchangedEtName = {});
    static PlayerCommandResult ExecuteCommand(const schema::GrantResourceCommand& command,
                                              const CommandContext& context);
};

struct OfferWallGrantCommand {
    static PlayerCommand Create(const schema::Grant& grant);
    static PlayerCommandResult ExecuteCommand(const schema::OfferWallGrantCommand& command,
                                              const CommandContext& context);
};

// Buys one resource with another, at the price of ResourceConversionManager::GetResourceOffer. Waits for a
// screen that sells so.
struct ResourceConversionCommand {
    static PlayerCommand Create(std::int32_t desiredEtid, std::int32_t desiredAmount, std::string source,
                                std::int32_t payingEtid);
    static PlayerCommandResult ExecuteCommand(const schema::ResourceConversionCommand& command,
                                              const CommandContext& context);
};

// Pays the periods that have passed, up to each resource's cap, and starts the timers that are missing.
struct RegenerateResourcesCommand {
    static PlayerCommand Create(const std::vector<std::int32_t>& resourceEtids);
    static PlayerCommandResult ExecuteCommand(const schema::RegenerateResourcesCommand& command,
                                              const CommandContext& context);
};

}
