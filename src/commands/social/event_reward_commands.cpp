/*
 * Records that a player has had an event reward or a message reward, and pays the grants that the
 * command carries. Create packs its arguments into a message, and ExecuteCommand later applies
 * that message to the player's record. Each execution asks its own CanClaim first, so a command
 * that arrives again pays nothing and still answers OK.
 */
#include "commands/social/event_reward_commands.h"

#include <algorithm>

#include "commands/pipeline/receipts.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/logging/logger.h"
#include "schema/commands/social_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand LogEventRewardClaimedCommand::Create(std::int64_t eventId, const GrantList& grants,
                                                   std::int32_t thresholdId) {
    schema::LogEventRewardClaimedCommand command;
    command.set_event_id(eventId);
    *command.mutable_grants() = grants;
    command.set_threshold_id(thresholdId);
    return PlayerCommand(command);
}

bool LogEventRewardClaimedCommand::CanClaim(const Player& player, std::int64_t eventId,
                                            std::int32_t thresholdId) {
    const schema::Player& record = player.Record();
    // The map keeps one number for each event, the last tier claimed, and an event without an
    // entry counts as 0. After tier 3, tiers 1 to 3 are refused and 4 is accepted, so claiming 3
    // first closes 1 and 2 as well. A threshold id of 0 or below, such as FinalReward, looks in
    // the separate list of final rewards instead.
    return thresholdId > 0 ? ValueOr(record.claimed_event_reward_thresholds(), eventId, 0) < thresholdId
                           : std::ranges::count(record.claimed_event_rewards(), eventId) == 0;
}

PlayerCommandResult LogEventRewardClaimedCommand::ExecuteCommand(
    const schema::LogEventRewardClaimedCommand& command, const CommandContext& context) {
    const bool isTier = command.threshold_id() > 0;
    if (!CanClaim(context.player, command.event_id(), command.threshold_id())) {
        Logger("Zedoza.Game.LogEventRewardClaimedCommand")
            .Error(isTier ? "Duplicate threshold claimed" : "Duplicate event claimed");
        return OK();
    }
    schema::Player& record = context.player.Record();
    // The tier replaces the event's earlier one, while a final reward is appended to its list.
    // CanClaim reads both.
    if (isTier)
        (*record.mutable_claimed_event_reward_thresholds())[command.event_id()] = command.threshold_id();
    else record.add_claimed_event_rewards(command.event_id());
    Receipts::Pay(command, context, GrantContextType::Event);
    return OK();
}

PlayerCommand MarkMOTDRewardedCommand::Create(std::int64_t messageId, const GrantList& rewards) {
    schema::MarkMOTDRewardedCommand command;
    command.set_motd_id(messageId);
    *command.mutable_grants() = rewards;
    return PlayerCommand(command);
}

bool MarkMOTDRewardedCommand::CanClaim(const Player& player, std::int64_t messageId) {
    return std::ranges::count(player.Record().rewarded_motds(), messageId) == 0;
}

PlayerCommandResult MarkMOTDRewardedCommand::ExecuteCommand(const schema::MarkMOTDRewardedCommand& command,
                                                            const CommandContext& context) {
    // A repeated message is dropped without a log line, unlike a repeated event reward.
    if (!CanClaim(context.player, command.motd_id())) return OK();
    Receipts::Pay(command, context, GrantContextType::MOTD);
    context.player.Record().add_rewarded_motds(command.motd_id());
    return OK();
}

}
