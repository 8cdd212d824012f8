#pragma once

#include "commands/pipeline/player_command.h"
#include "player/rules/grant_manager.h"

namespace schema {
class ModelEvent;
class Player;
}

namespace Zedoza::Game {

// What became the player's own from outside. Its payment marks the save with an id, and pays nothing to a
// save that has the mark. The receipt beside it lets another save of the same player have it, too.
namespace Receipts {

// For a command that PaysOnce: keeps it, with the goods as they arrived.
void Add(const google::protobuf::Message& payment, const CommandContext& context);

// Grants the command's goods, and adds it.
template <class Payment>
GrantResult Pay(Payment payment, const CommandContext& context, const GrantContext& reason) {
    const GrantResult granted =
        GrantManager::ProcessGrants(payment.grants(), context.player, context.commandTime, reason);
    *payment.mutable_grants() = granted.Received();
    Add(payment, context);
    return granted;
}

// Two devices may both have played on, and one save only is kept. This pays it what the other alone has had,
// and takes over what that has still to tell the contests. Answers what happened thereby, for those who
// listen to the player.
std::vector<schema::ModelEvent> CarryOver(const schema::Player& passedOver, Player& kept);

}

}
