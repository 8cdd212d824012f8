/*
 * Charges for new teams, pays both sides of an answered help request, and keeps small records of
 * reported pictures and team events. The two help commands differ only in a HelpSide and share
 * PayForHelp, which checks the signature, looks for an earlier payment, parses the payload, hands
 * out the grants and then leaves a mark in the player's record. HasHelpPaid reads those marks, so
 * whoever shows a request can ask the same question as the command. The event commands add and
 * erase entries in a map by event id, which makes them harmless to repeat.
 */
#include "commands/social/team_commands.h"

#include <QString>
#include <algorithm>

#include "commands/pipeline/command_result.h"
#include "commands/pipeline/receipts.h"
#include "commands/rules/costs.h"
#include "common/files/hash.h"
#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "content/grants/parse_utils.h"
#include "content/requirements/requirement_manager.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/rules/grant_manager.h"
#include "runtime/configuration/settings.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/commands/social_commands.pb.h"
#include "schema/content/global_tuning.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// A service lists help for two weeks, up to some 525 marks. Listed help without a mark is paid again.
constexpr int KeptHelpMarks = 600;

// Without a configured cost the list is empty, and the same list serves both the question in
// CanPay and the charge itself.
RequirementList GetTeamCost(const Player& player) {
    RequirementList costs;
    const schema::TeamTuning& teams = player.Tuning().teams();
    if (teams.has_team_create_cost()) *costs.Add() = teams.team_create_cost();
    return costs;
}

// Request "r7" and player 42 give "r7-42". Marks are stored in this form and compared as whole
// strings, so after a change of format the stored ones would no longer match and help already paid
// could be paid again.
std::string HelpMark(std::string_view requestId, std::int64_t otherPlayer) {
    return Text(requestId, "-", otherPlayer);
}

void AddHelpMark(const std::string& mark, schema::Player& record) {
    auto& marks = *record.mutable_recent_requests_clicked();
    *marks.Add() = mark;
    // New marks go to the end, so the oldest are cut from the front. With 601 marks one is
    // deleted; with 599 the difference is -1, which max turns into 0 because a negative count is
    // not allowed.
    marks.DeleteSubrange(0, std::max(0, marks.size() - KeptHelpMarks));
}

// What differs between the one who helped and the one who was helped.
struct HelpSide {
    // The log carries the name of the command that runs, so shared code still reports under the
    // right one.
    Logger log;
    bool isClicker;
    GrantContextType reason;
};

// The command's player is the other one.
template <class Command>
bool IsSigned(const Command& command, std::int64_t ownId, const HelpSide& side) {
    // The signature covers the owner first and the clicker second, whichever of them runs the
    // command. If player 10 asked and player 20 helped, the helper's command carries 10 and the
    // asker's carries 20, and both arrive at "10-20".
    const std::int64_t owner = side.isClicker ? command.player_id() : ownId;
    const std::int64_t clicker = side.isClicker ? ownId : command.player_id();
    // The parts, their order and the dashes between them must match what the signer hashed, down
    // to the character. Changing any of them here alone makes every signature fail.
    const std::string digest =
        HashUtils::CreateMD5(Text(command.payload(), "-", Settings::Current().helpIntegrityText, "-",
                                  command.request_id(), "-", owner, "-", clicker));
    // The comparison is exact, so the signature's hex letters are raised to the upper case that
    // the digest is expected in.
    const std::string signature = ToQt(command.signature()).toUpper().toStdString();
    if (signature == digest) side.log.Info("Hash success! proceeding with grant!");
    else  // the right signature would tell whoever forged the payload how to sign it
        side.log.Error("Hash check failed - expected ", signature, " but got another, input payload was ",
                       command.payload());
    return signature == digest;
}

// Each early return answers OK with no grants and leaves no mark, so a request that failed here
// can still be paid by a later valid command. The signature comes first, which means that a
// payload is parsed only after it has matched.
template <class Command>
PlayerCommandResult PayForHelp(const Command& command, const CommandContext& context, const HelpSide& side) {
    Player& player = context.player;
    if (!IsSigned(command, player.Id(), side)) return OK();

    const std::string mark = HelpMark(command.request_id(), command.player_id());
    // The other player is part of the mark, so one request answered by several players pays its
    // owner once for each of them.
    if (HasHelpPaid(player, command.request_id(), command.player_id())) {
        side.log.Error("Duplicate click for request ", mark);
        return OK();
    }
    const auto grants = ParseUtils::ParseGrantList(command.payload(), player);
    if (!grants) {
        side.log.Error("Failed to parse ", side.isClicker ? "clicker" : "receiver", " payload");
        return OK();
    }
    const GrantResult granted =
        GrantManager::ProcessGrants(*grants, player, context.commandTime, side.reason);
    // The mark is added only once the grants are handed out. From here on HasHelpPaid answers true
    // for this pair of request and player.
    AddHelpMark(mark, player.Record());
    // The grants came from the payload and were processed above, so this calls Receipts::Add where
    // commands that carry their own grants call Receipts::Pay.
    Receipts::Add(command, context);
    return OKWithGrants(granted.ResourcesThenOthers());
}

}

// Scans the kept marks from the start, and also answers false for help whose mark has since been
// pushed out by newer ones.
bool HasHelpPaid(const Player& player, const std::string& requestId, std::int64_t otherPlayer) {
    return std::ranges::count(player.Record().recent_requests_clicked(), HelpMark(requestId, otherPlayer)) >
           0;
}

PlayerCommand RecordTeamCreatedCommand::Create() { return PlayerCommand(schema::RecordTeamCreatedCommand()); }

bool RecordTeamCreatedCommand::CanPay(const Player& player) {
    // Missing team tuning means no, although GetTeamCost would then return an empty list.
    // Execution treats that case as an error too.
    return player.Tuning().has_teams() && CanAfford(GetTeamCost(player), player);
}

PlayerCommandResult RecordTeamCreatedCommand::ExecuteCommand(const schema::RecordTeamCreatedCommand&,
                                                             const CommandContext& context) {
    Player& player = context.player;
    if (!player.Tuning().has_teams()) return Error("No team tuning was present");
    // A false answer from AssessCosts becomes an Error, unlike in the help commands, which answer
    // OK when they pay nothing.
    if (!AssessCosts(GetTeamCost(player), player,
                     {{StatsProp::additional_source, std::string("CreateTeamCost")}}))
        return Error("Failed to charge - couldn't meet requirements");
    return OK();
}

PlayerCommand RecordRequestClickedCommand::Create(std::string requestId, std::string clickerPayload,
                                                  std::int64_t owningPlayer, std::string signature) {
    schema::RecordRequestClickedCommand command;
    command.set_request_id(std::move(requestId));
    command.set_payload(std::move(clickerPayload));
    command.set_player_id(owningPlayer);
    command.set_signature(std::move(signature));
    return PlayerCommand(command);
}

PlayerCommandResult RecordRequestClickedCommand::ExecuteCommand(
    const schema::RecordRequestClickedCommand& command, const CommandContext& context) {
    return PayForHelp(command, context,
                      {.log = Logger("Zedoza.Game.RecordRequestClickedCommand"),
                       .isClicker = true,
                       .reason = GrantContextType::SocialResponse});
}

PlayerCommand RecordRequestClaimedCommand::Create(std::string requestId, std::string receiverPayload,
                                                  std::int64_t clickedPlayer, std::string signature) {
    schema::RecordRequestClaimedCommand command;
    command.set_request_id(std::move(requestId));
    command.set_payload(std::move(receiverPayload));
    command.set_player_id(clickedPlayer);
    command.set_signature(std::move(signature));
    return PlayerCommand(command);
}

PlayerCommandResult RecordRequestClaimedCommand::ExecuteCommand(
    const schema::RecordRequestClaimedCommand& command, const CommandContext& context) {
    return PayForHelp(command, context,
                      {.log = Logger("Zedoza.Game.RecordRequestClaimedCommand"),
                       .isClicker = false,
                       .reason = GrantContextType::SocialRequest});
}

PlayerCommand ProfilePictureReportedCommand::Create(std::int64_t playerId) {
    schema::ProfilePictureReportedCommand command;
    command.set_player_id(playerId);
    return PlayerCommand(command);
}

PlayerCommandResult ProfilePictureReportedCommand::ExecuteCommand(
    const schema::ProfilePictureReportedCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.ProfilePictureReportedCommand").Info("Executing ProfilePictureReported command.");
    // Reports are appended as they come, so reporting the same player twice leaves two entries.
    context.player.Record().add_profile_pictures_reported(command.player_id());
    return OK();
}

PlayerCommand TeamEventBeginCommand::Create(std::int64_t eventId) {
    schema::TeamEventBeginCommand command;
    command.set_event_id(eventId);
    return PlayerCommand(command);
}

// Indexing creates the event's state or finds the one that exists, so beginning twice keeps
// whatever else the state holds.
PlayerCommandResult TeamEventBeginCommand::ExecuteCommand(const schema::TeamEventBeginCommand& command,
                                                          const CommandContext& context) {
    (*context.player.Record().mutable_team_event_states())[command.event_id()].set_event_id(
        command.event_id());
    return OK();
}

PlayerCommand TeamEventCleanupCommand::Create(const std::vector<std::int64_t>& eventIds) {
    schema::TeamEventCleanupCommand command;
    command.mutable_event_ids()->Add(eventIds.begin(), eventIds.end());
    return PlayerCommand(command);
}

PlayerCommandResult TeamEventCleanupCommand::ExecuteCommand(const schema::TeamEventCleanupCommand& command,
                                                            const CommandContext& context) {
    // Erasing an id that isn't in the map does nothing, so unknown or repeated ids may be in the
    // list.
    for (const std::int64_t eventId : command.event_ids())
        context.player.Record().mutable_team_event_states()->erase(eventId);
    return OK();
}

}
