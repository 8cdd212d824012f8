/*
 * Builds and applies the commands of the rewarded-play service. A Create packs its arguments into
 * a schema message and wraps that in a PlayerCommand; the ExecuteCommand of the same struct later
 * reads the message and changes the player it finds in the context. The handlers answer OK
 * whatever the message holds, so the result doesn't tell a caller whether anything changed.
 */
#include "commands/ads/rewarded_play_commands.h"

#include "player/features/progressive_ltv_bar.h"
#include "player/player.h"
#include "schema/commands/ad_commands.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

PlayerCommand RewardedAppInitCommand::Create() { return PlayerCommand(schema::RewardedAppInitCommand()); }

PlayerCommandResult RewardedAppInitCommand::ExecuteCommand(const schema::RewardedAppInitCommand&,
                                                           const CommandContext& context) {
    // No command here sets it back to false, so running this twice is the same as once.
    context.player.Record().set_rewarded_user_ever_init(true);
    return OK();
}

PlayerCommand RewardedAppDetailsCommand::Create(std::string email, std::string name) {
    schema::RewardedAppDetailsCommand command;
    command.set_email(std::move(email));
    command.set_name(std::move(name));
    return PlayerCommand(command);
}

PlayerCommandResult RewardedAppDetailsCommand::ExecuteCommand(
    const schema::RewardedAppDetailsCommand& command, const CommandContext& context) {
    // Both values are replaced on each run, so an empty argument overwrites what the save held.
    context.player.Record().set_rewarded_app_email(command.email());
    context.player.Record().set_rewarded_app_name(command.name());
    return OK();
}

PlayerCommand RewardedAppOfferCelebratedCommand::Create(std::int32_t offerId) {
    schema::RewardedAppOfferCelebratedCommand command;
    command.set_offer_id(offerId);
    return PlayerCommand(command);
}

// Offers are kept as a map from id to flag. Indexing adds a missing entry, so celebrating offer 7
// twice still leaves one entry for 7, set to true.
PlayerCommandResult RewardedAppOfferCelebratedCommand::ExecuteCommand(
    const schema::RewardedAppOfferCelebratedCommand& command, const CommandContext& context) {
    (*context.player.Record().mutable_rewarded_offers_celebrated())[command.offer_id()] = true;
    return OK();
}

PlayerCommand RewardedInitProgressiveLtvCommand::Create() {
    return PlayerCommand(schema::RewardedInitProgressiveLtvCommand());
}

// The message is left unread: InitProgressiveLtv gets nothing but the player to work from.
PlayerCommandResult RewardedInitProgressiveLtvCommand::ExecuteCommand(
    const schema::RewardedInitProgressiveLtvCommand&, const CommandContext& context) {
    InitProgressiveLtv(context.player);
    return OK();
}

PlayerCommand RewardedIncrementProgressiveLtvCommand::Create(bool clearStoredEvents) {
    schema::RewardedIncrementProgressiveLtvCommand command;
    command.set_clearstoredevents(clearStoredEvents);
    return PlayerCommand(command);
}

PlayerCommandResult RewardedIncrementProgressiveLtvCommand::ExecuteCommand(
    const schema::RewardedIncrementProgressiveLtvCommand& command, const CommandContext& context) {
    // Without the flag the queued events stay for a later run. The flag drops the whole queue at
    // once.
    if (command.clearstoredevents()) context.player.Record().clear_rewarded_progressive_queued_events();
    return OK();
}

PlayerCommand TrackAccumulatedLtvCommand::Create(bool reset, float ltv) {
    schema::TrackAccumulatedLtvCommand command;
    command.set_reset(reset);
    command.set_ltv(ltv);
    return PlayerCommand(command);
}

PlayerCommandResult TrackAccumulatedLtvCommand::ExecuteCommand(const schema::TrackAccumulatedLtvCommand&,
                                                               const CommandContext&) {
    return OK();
}

}
