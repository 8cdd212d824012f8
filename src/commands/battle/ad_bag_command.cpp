/*
 * Opens an ad bag: the bag's type decides whether its amount is paid as coins, as merge levels for
 * a random tower or as upgrade currency. Create stores type, id and amount in the message, and
 * ExecuteCommand pays them out and then raises a model event.
 */
#include "commands/battle/ad_bag_command.h"

#include "common/numbers/integer.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/random_manager.h"
#include "player/record_values.h"
#include "runtime/game_state.h"
#include "runtime/logging/logger.h"
#include "schema/commands/battle_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

// The id of the tower that rose; empty for a player without towers.
static std::string RaiseRandomTower(Player& player, const BigDouble& mergeLevels) {
    auto& towers = *player.Record().mutable_tower_states();
    // An empty list has no index to roll. With three towers the roll gives 0, 1 or 2, as the upper
    // bound is left out.
    if (towers.empty()) return {};
    schema::TowerState& tower = towers[player.Random().RollExclusive(0, towers.size())];
    // The sum is made in 64 bits so that it can't overflow before Saturate narrows it: 2147483647
    // plus 5 wouldn't fit into 32. Usually it is plain addition, level 4 and an amount of 3 giving
    // 7.
    tower.set_merge_level(
        Saturate(std::int64_t{tower.merge_level()} + ToInteger<std::int32_t>(mergeLevels.ToDouble())));
    return tower.tower_id();
}

// The type travels as its number, so the order of the members of AdBagType matters to stored
// messages: Coins is 0, MergeLevel 1 and UpgradeCurrency 2.
PlayerCommand AdBagCommand::Create(AdBagType adBagType, std::int32_t adBagId, const BigDouble& amount) {
    schema::AdBagCommand command;
    command.set_ad_bag_type(static_cast<std::int32_t>(adBagType));
    command.set_ad_bag_id(adBagId);
    *command.mutable_ad_value() = ToBigDoubleValue(amount);
    return PlayerCommand(command);
}

PlayerCommandResult AdBagCommand::ExecuteCommand(const schema::AdBagCommand& command,
                                                 const CommandContext& context) {
    Logger("Zedoza.Game.AdBagCommand").Info("Executing ad bag command.");
    Player& player = context.player;
    const BigDouble amount = ToBigDouble(command.ad_value());

    schema::AdBagModelEvent event;
    event.set_ad_bag_id(command.ad_bag_id());
    switch (static_cast<AdBagType>(command.ad_bag_type())) {
        case AdBagType::Coins:
            player.GrantBigResource(KnownETs::Coins, amount, context.commandTime, GrantContextType::AdBag);
            break;
        case AdBagType::MergeLevel: event.set_tower_id(RaiseRandomTower(player, amount)); break;
        case AdBagType::UpgradeCurrency:
            player.GrantResource(KnownETs::UpgradeCurrency, amount, context.commandTime,
                                 GrantContextType::AdBag);
            break;
    }
    // Raised after the payment, so that whoever handles the event finds the reward already
    // applied.
    AdBagModelEvent::Raise(player, event);
    return OK();
}

// The two currencies are named by their templates, which needs GameState::Player to be set; merge
// levels have a fixed name.
std::string AdBagCommand::GetCurrencyName(AdBagType adBagType) {
    switch (adBagType) {
        case AdBagType::Coins: return GameState::Player->GetEntityTemplateName(KnownETs::Coins);
        case AdBagType::MergeLevel: return "tower_merge_level";
        case AdBagType::UpgradeCurrency:
            return GameState::Player->GetEntityTemplateName(KnownETs::UpgradeCurrency);
    }
    return "Unknown";
}

}
