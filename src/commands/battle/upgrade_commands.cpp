/*
 * Sells the next upgrade level of an entity template and the next star of a tower class. Both
 * handlers check the request, then take the price, and raise the level or the stars last, so a
 * refused purchase raises nothing. Refusals come back as an Error.
 */
#include "commands/battle/upgrade_commands.h"

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "runtime/logging/logger.h"
#include "schema/commands/battle_commands.pb.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

PlayerCommand UpgradeLevelCommand::Create(std::int32_t etid) {
    schema::UpgradeLevelCommand command;
    command.set_etid(etid);
    return PlayerCommand(command);
}

PlayerCommandResult UpgradeLevelCommand::ExecuteCommand(const schema::UpgradeLevelCommand& command,
                                                        const CommandContext& context) {
    Logger("Zedoza.Game.UpgradeLevelCommand").Info("Executing upgrade level command.");
    Player& player = context.player;
    const std::int32_t etid = command.etid();
    const schema::EntityTemplate* item = player.GetEntityTemplateById(etid);
    if (!item || !item->components().has_upgrade_cost())
        return Error(Text("There is no UpgradeCost with the given etid ", etid));
    if (player.IsMaxUpgradeLevel(etid)) return Error("Upgrade level is maxed out");
    // The spending itself decides whether the player can afford the level, so there is no separate
    // check of the balance before it.
    if (!player.SpendUpgradeCosts(etid)) return Error(Text("Failed upgrading the level for ", etid));
    player.IncreaseUpgradeLevel(etid);
    return OK();
}

PlayerCommand UpgradeClassCommand::Create(schema::TowerClass towerClass) {
    schema::UpgradeClassCommand command;
    command.set_towerclass(towerClass);
    return PlayerCommand(command);
}

// A balance equal to the cost is enough: 40 scrolls buy a star that costs 40. ExecuteCommand
// passes the time of the command, so the check and the charge use the same moment.
bool UpgradeClassCommand::CanUpgrade(const Player& player, schema::TowerClass towerClass, DateTime time) {
    return player.GetResourceValue(KnownETs::Scrolls, time, true) >=
           player.GetTowerClassUpgradeCost(towerClass);
}

PlayerCommandResult UpgradeClassCommand::ExecuteCommand(const schema::UpgradeClassCommand& command,
                                                        const CommandContext& context) {
    Logger("Zedoza.Game.UpgradeClassCommand").Info("Executing UpgradeClassCommand.");
    Player& player = context.player;
    if (!CanUpgrade(player, command.towerclass(), context.commandTime)) return Error("Not enough scrolls");
    // The cost is asked for before the stars go up, so it is still the one that CanUpgrade
    // compared.
    player.GrantResource(KnownETs::Scrolls, -player.GetTowerClassUpgradeCost(command.towerclass()),
                         context.commandTime, GrantContextType::UpgradeClass);
    player.IncTowerClassStars(command.towerclass());
    return OK();
}

}
