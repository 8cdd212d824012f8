/*
 * Pays coins for time away and moves the timestamp from which the next time away is counted. An
 * ordinary payment runs the handler of SetOfflineTimestampCommand itself, so the caller needn't
 * send both commands. A rewarded payment leaves the timestamp as it was.
 */
#include "commands/battle/offline_coin_commands.h"

#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/commands/battle_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand GrantOfflineCoinsCommand::Create(const BigDouble& amount, bool isRewardedGrant) {
    schema::GrantOfflineCoinsCommand command;
    *command.mutable_coin_amount() = ToBigDoubleValue(amount);
    command.set_is_rewarded_grant(isRewardedGrant);
    return PlayerCommand(command);
}

PlayerCommandResult GrantOfflineCoinsCommand::ExecuteCommand(const schema::GrantOfflineCoinsCommand& command,
                                                             const CommandContext& context) {
    Logger("Zedoza.Game.GrantOfflineCoinsCommand").Info("Executing grant offline coins command.");
    // The grant bears the time of the command, but the timestamp bears the present. For a command
    // that waited 30 seconds, the new count starts 30 seconds after the time of the grant.
    context.player.GrantBigResource(KnownETs::Coins, ToBigDouble(command.coin_amount()), context.commandTime,
                                    GrantContextType::OfflineCoins);
    // With the payment, so that no kill between two saves pays the same time again.
    return command.is_rewarded_grant() ? OK() : SetOfflineTimestampCommand::ExecuteCommand({}, context);
}

PlayerCommand SetOfflineTimestampCommand::Create() {
    return PlayerCommand(schema::SetOfflineTimestampCommand());
}

// Reads nothing from its message, which is why GrantOfflineCoinsCommand can pass an empty one.
PlayerCommandResult SetOfflineTimestampCommand::ExecuteCommand(const schema::SetOfflineTimestampCommand&,
                                                               const CommandContext& context) {
    Logger("Zedoza.Game.SetOfflineTimestampCommand").Info("Executing set offline timestamp command.");
    // Not the time of the command, which may have waited behind others.
    *context.player.Record().mutable_offline_coin_gen_timestamp() = ToTimestamp(GameTime::Now());
    return OK();
}

}
