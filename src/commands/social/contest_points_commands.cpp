/*
 * Keeps the points that are still owed to a service, gathered in the player's record under a
 * token. Earning adds to the token's entry, and settling removes it, so whatever is in the map is
 * still unsettled.
 */
#include "commands/social/contest_points_commands.h"

#include "common/numbers/integer.h"
#include "player/player.h"
#include "schema/commands/social_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand EarnContestPointsCommand::Create(std::string token, std::int64_t eventId, std::int32_t amount) {
    schema::EarnContestPointsCommand command;
    command.set_token(std::move(token));
    command.set_event_id(eventId);
    command.set_amount(amount);
    return PlayerCommand(command);
}

PlayerCommandResult EarnContestPointsCommand::ExecuteCommand(const schema::EarnContestPointsCommand& command,
                                                             const CommandContext& context) {
    // The first points of a token create its entry with amount 0; 10 and then 5 make 15.
    schema::DuePoints& due = (*context.player.Record().mutable_due_points())[command.token()];
    // The latest event wins for the whole entry, so a token must stay with one event.
    due.set_event_id(command.event_id());
    due.set_amount(Saturate(std::int64_t{due.amount()} + command.amount()));
    return OK();
}

PlayerCommand SettleContestPointsCommand::Create(std::string token) {
    schema::SettleContestPointsCommand command;
    command.set_token(std::move(token));
    return PlayerCommand(command);
}

PlayerCommandResult SettleContestPointsCommand::ExecuteCommand(
    const schema::SettleContestPointsCommand& command, const CommandContext& context) {
    // Drops the entire amount, so a token already sent to the service must take no further points.
    // Settling an unknown token changes nothing and succeeds.
    context.player.Record().mutable_due_points()->erase(command.token());
    return OK();
}

}
