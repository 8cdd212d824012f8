/*
 * Notes in the player's record which messages were seen and which attribution label applies. Seen
 * ids pile up without duplicates, while the label is a single text that the latest command
 * overwrites.
 */
#include "commands/session/record_commands.h"

#include <algorithm>

#include "player/player.h"
#include "schema/commands/session_commands.pb.h"
#include "schema/commands/social_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand MarkMOTDSeenCommand::Create(std::int64_t messageId) {
    schema::MarkMOTDSeenCommand command;
    command.set_motd_id(messageId);
    return PlayerCommand(command);
}

PlayerCommandResult MarkMOTDSeenCommand::ExecuteCommand(const schema::MarkMOTDSeenCommand& command,
                                                        const CommandContext& context) {
    auto& seen = *context.player.Record().mutable_seen_motds();
    // Searches the whole list first: with 7 and 9 seen, another 7 changes nothing and 12 is added
    // at the end. Ids thus stand in the order in which they were first marked.
    if (std::ranges::find(seen, command.motd_id()) == seen.end()) seen.Add(command.motd_id());
    return OK();
}

PlayerCommand UpdateAdjustLabelCommand::Create(std::string adjustLabel) {
    schema::UpdateAdjustLabelCommand command;
    command.set_adjust_label(std::move(adjustLabel));
    return PlayerCommand(command);
}

PlayerCommandResult UpdateAdjustLabelCommand::ExecuteCommand(const schema::UpdateAdjustLabelCommand& command,
                                                             const CommandContext& context) {
    // No history is kept; an empty label replaces the old one too.
    context.player.Record().set_adjust_attribution_label(command.adjust_label());
    return OK();
}

}
