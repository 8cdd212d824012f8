/*
 * Starts boosters and switches hyper mode. An activation is checked, applied, counted towards a
 * chain that pays a grant list when full, and then reported to the statistics. Hyper mode sets two
 * values on the player and raises an event about them.
 */
#include "commands/battle/booster_commands.h"

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/rules/grant_manager.h"
#include "player/saved_names.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/commands/battle_commands.pb.h"

namespace Zedoza::Game {

// Cuts seven characters off the schema's name, so BoosterAutoMerge becomes AutoMerge. Only the
// length of the prefix counts, not its text, so each value of the enum has to begin with it.
std::string ActivateBoosterCommand::GetBoosterName(schema::Booster booster) {
    return std::string(schema::Booster_Name(booster)).erase(0, std::string_view("Booster").size());
}

PlayerCommand ActivateBoosterCommand::Create(schema::Booster booster) {
    schema::ActivateBoosterCommand command;
    command.set_booster(booster);
    return PlayerCommand(command);
}

PlayerCommandResult ActivateBoosterCommand::ExecuteCommand(const schema::ActivateBoosterCommand& command,
                                                           const CommandContext& context) {
    Logger("Zedoza.Game.ActivateBoosterCommand").Info("Executing activate booster command.");
    Player& player = context.player;
    const schema::Booster booster = command.booster();
    // Refuses before anything has changed: no chain step and no statistics for a booster that
    // can't start.
    if (!player.CanActiveBooster(booster))
        return Error(Text("Cannot active booster: ", GetBoosterName(booster)));

    player.ActivateBooster(booster);
    const bool countsForChain = booster != schema::BoosterAutoMerge;
    // The order of the conditions matters: for auto-merge the first one fails and IncrementCounter
    // never runs, so it doesn't move the chain. If BoosterChainAmt were 3, a returned 3 would
    // empty the counter and pay.
    if (countsForChain &&
        player.IncrementCounter(SavedCounters::BoosterChain, 1) >= Player::BoosterChainAmt) {
        player.SetCounter(SavedCounters::BoosterChain, 0);
        GrantManager::ProcessGrantList(KnownETs::BoosterChainGrant, player, context.commandTime,
                                       GrantContextType::ActivateBooster);
    }
    // Comes after ActivateBooster, so that the stacks are those that include this activation.
    Stats::Count(StatsAction::booster_activated, StatsProp::booster_name, GetBoosterName(booster),
                 StatsProp::stacks, std::to_string(player.GetBoosterActiveStacks(booster)));
    return OK();
}

PlayerCommand SetHyperModeCommand::Create(bool enabled, float multiplier) {
    schema::SetHyperModeCommand command;
    command.set_enabled(enabled);
    command.set_multiplier(multiplier);
    return PlayerCommand(command);
}

PlayerCommandResult SetHyperModeCommand::ExecuteCommand(const schema::SetHyperModeCommand& command,
                                                        const CommandContext& context) {
    Logger("Zedoza.Game.SetHyperModeCommand").Info("Executing set hyper mode command.");
    // The multiplier goes in first, so that it is already in place when the mode turns on. It is
    // replaced even by a command that turns the mode off.
    context.player.SetHyperModeMultiplier(command.multiplier());
    context.player.SetHyperModeEnabled(command.enabled());

    // The event carries the values as the command sent them; they aren't read back from the
    // player.
    schema::HyperModeUpdatedModelEvent event;
    event.set_enabled(command.enabled());
    event.set_multiplier(command.multiplier());
    HyperModeUpdatedModelEvent::Raise(context.player, event);
    return OK();
}

}
