/*
 * Keeps the record of matches played for gems, from opening through the buy-in to the conclusion.
 * Each match is an entry in the player's high stakes state under its match id, and its flags for
 * deposited and concluded stop a repeated command from moving gems twice. Repeats are logged and
 * answered with OK; an Error is kept for a player who cannot afford the buy-in. Opening normally
 * comes first, but a deposit opens the match itself if needed, while a conclusion requires an
 * opened match. A separate counter tallies bot matches.
 */
#include "commands/social/match_commands.h"

#include "common/texts/text.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/features/high_stakes.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/device_clock.h"
#include "runtime/logging/logger.h"
#include "schema/commands/social_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// Null when the player has no match under this id, which the commands use to tell a first opening
// from a repeat.
const schema::HighStakesMatchState* FindMatch(const Player& player, const std::string& matchId) {
    return GetMatchState(player.Record().high_stakes(), matchId);
}

// Null, and an error line, for a template that is no table.
const schema::StakesTableComponent* FindTable(const Player& player, std::int32_t etid) {
    const schema::ComponentSet& components = ComponentsOf(player, etid);
    if (components.has_table_stakes()) return &components.table_stakes();
    Logger("Zedoza.Game.HighStakesState").Error("There is no stakes table with the etid ", etid);
    return nullptr;
}

// Indexing the map creates the entry or hands back an existing one, whose values would then be
// overwritten. Callers therefore make sure through FindMatch that the match is new.
void OpenMatch(Player& player, const std::string& matchId, std::int32_t tableEtid,
               const schema::StakesTableComponent& table) {
    schema::HighStakesState& stakes = *player.Record().mutable_high_stakes();
    schema::HighStakesMatchState& match = (*stakes.mutable_matches())[matchId];
    *match.mutable_created_date() = ToTimestamp(DeviceClock::Current().UtcNow());
    match.set_match_id(matchId);
    match.set_table_entity_template_id(tableEtid);
    // Both amounts are copied from the table at opening, so the entry keeps them even if the
    // table's tuning changes later. The reward is provisional: the conclusion replaces it with the
    // gems that were really awarded.
    match.set_reward_amount(table.reward_amount());
    match.set_stakes_amount(table.buy_in());
    RecordAuditTrail(stakes, Text("Initialized high stakes state ", matchId, " - for gems ", table.buy_in()));
}

}

PlayerCommand InitializeHighStakesMatchCommand::Create(std::string matchId, std::int32_t tableEtid,
                                                       std::int32_t stakesAmount) {
    schema::InitializeHighStakesMatchCommand command;
    command.set_match_id(std::move(matchId));
    command.set_entity_template_id(tableEtid);
    command.set_stakes_amount(stakesAmount);
    return PlayerCommand(command);
}

PlayerCommandResult InitializeHighStakesMatchCommand::ExecuteCommand(
    const schema::InitializeHighStakesMatchCommand& command, const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.InitializeHighStakesMatchCommand");
    log.Info("BEGIN EXECUTE");
    // An existing match is left as it is, so a late repeat can't disturb its dates, amounts or
    // flags. An unknown table opens nothing either, and FindTable has logged it by then.
    if (FindMatch(context.player, command.match_id())) {
        log.Error("Already found state? wtf? ", command.match_id());
    } else if (const auto* table = FindTable(context.player, command.entity_template_id())) {
        OpenMatch(context.player, command.match_id(), command.entity_template_id(), *table);
        log.Info("Saved state under ", command.match_id());
    }
    return OK();
}

PlayerCommand DepositTableStakesCommand::Create(std::string matchId, std::int32_t tableEtid) {
    schema::DepositTableStakesCommand command;
    command.set_match_id(std::move(matchId));
    command.set_entity_template_id(tableEtid);
    return PlayerCommand(command);
}

bool DepositTableStakesCommand::CanDeposit(const Player& player, const std::string& matchId,
                                           std::int32_t tableEtid) {
    const schema::HighStakesMatchState* match = FindMatch(player, matchId);
    const schema::StakesTableComponent* table = FindTable(player, tableEtid);
    // A match that isn't opened yet doesn't stand in the way, since execution can open it. A
    // balance equal to the buy-in is enough: with a buy-in of 50, a player with 50 gems may enter
    // and one with 49 may not. Asking about an unknown table answers false and also writes
    // FindTable's error line.
    return table && !(match && match->has_deposited()) && player.GetCash(GameTime::Now()) >= table->buy_in();
}

PlayerCommandResult DepositTableStakesCommand::ExecuteCommand(
    const schema::DepositTableStakesCommand& command, const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.DepositTableStakesCommand");
    Player& player = context.player;
    const std::string& matchId = command.match_id();
    const std::int32_t tableEtid = command.entity_template_id();
    const schema::StakesTableComponent* table = FindTable(player, tableEtid);
    if (!table) return OK();
    const schema::HighStakesMatchState* match = FindMatch(player, matchId);
    // This must come before CanDeposit, which is false both for a paid match and for a poor
    // player. Without it a repeated deposit would be answered with an Error instead of OK.
    if (match && match->has_deposited()) {
        log.Error("Attempting to deposit when a player has already deposited, returning ok");
        return OK();
    }
    // The table exists and the match is unpaid at this point, so the one reason left for a false
    // answer is a lack of gems.
    if (!CanDeposit(player, matchId, tableEtid))
        return Error("Failed to buy in, player didn't have enough gems");

    // A deposit that overtakes the opening still gets an entry, so that the flag below has
    // somewhere to go. The opening command, when it arrives later, finds this entry and leaves it
    // alone.
    if (!match) {
        log.Error("Table stakes were deposited before the match was correctly initialized ", matchId);
        OpenMatch(player, matchId, tableEtid, *table);
    }
    // A negative amount takes gems: a buy-in of 50 is granted as -50.
    player.GrantResource(KnownETs::PremiumCurrency, -table->buy_in(), context.commandTime,
                         GrantContextType::DepositTableStakes);
    schema::HighStakesState& stakes = *player.Record().mutable_high_stakes();
    // Looked up afresh by id, because match is still null when the entry was opened just above.
    // The entry is sure to exist here, which at depends on.
    stakes.mutable_matches()->at(matchId).set_has_deposited(true);
    RecordAuditTrail(stakes, Text("Bought into match ", matchId, " - for gems ", table->buy_in()));
    return OK();
}

PlayerCommand ConcludeStakesMatchCommand::Create(std::string matchId, std::int32_t tableEtid, bool didWin,
                                                 std::string disposition, std::int32_t gemRewardAmount,
                                                 bool didBothPlayersDeposit) {
    schema::ConcludeStakesMatchCommand command;
    command.set_match_id(std::move(matchId));
    command.set_entity_template_id(tableEtid);
    command.set_did_win(didWin);
    command.set_disposition(std::move(disposition));
    command.set_gem_reward_amount(gemRewardAmount);
    command.set_did_both_players_deposit(didBothPlayersDeposit);
    return PlayerCommand(command);
}

PlayerCommandResult ConcludeStakesMatchCommand::ExecuteCommand(
    const schema::ConcludeStakesMatchCommand& command, const CommandContext& context) {
    Player& player = context.player;
    const std::string& matchId = command.match_id();
    // The initializer keeps opened within this check. A missing match is tested first, so
    // did_conclude is not read through a null pointer, and either case ends here without a
    // payment.
    if (const auto* opened = FindMatch(player, matchId); !opened || opened->did_conclude()) {
        Logger("Zedoza.Game.ConcludeStakesMatchCommand")
            .Error(
                opened
                    ? "Match was already concluded"
                    : "Tried to conclude a match, but we couldn't find match state - this should not happen");
        return OK();
    }
    // The sum comes from the command and not from the table, so a refund can differ from the
    // table's reward.
    const std::int32_t gems = command.gem_reward_amount();
    schema::HighStakesState& stakes = *player.Record().mutable_high_stakes();
    schema::HighStakesMatchState& match = stakes.mutable_matches()->at(matchId);
    // This flag closes the match for good, and a second conclusion stops at the check above
    // whatever result it carries.
    match.set_did_conclude(true);
    *match.mutable_ended_date() = ToTimestamp(DeviceClock::Current().UtcNow());
    match.set_ending_disposition(command.disposition());
    match.set_reward_amount(gems);
    match.set_did_win(command.did_win());

    // A result of 0 still concludes the match and is entered in the audit trail, but makes no
    // grant. The test also keeps a negative sum from taking gems away.
    if (gems > 0)
        player.GrantResource(KnownETs::PremiumCurrency, gems, context.commandTime,
                             GrantContextType::WinStakesMatch);
    RecordAuditTrail(stakes, Text("Match concluded ", matchId, " - reward gems ", gems,
                                  " - disposition: ", command.disposition()));
    return OK();
}

PlayerCommand RecordBotMatchCreatedCommand::Create() {
    return PlayerCommand(schema::RecordBotMatchCreatedCommand());
}

PlayerCommandResult RecordBotMatchCreatedCommand::ExecuteCommand(const schema::RecordBotMatchCreatedCommand&,
                                                                 const CommandContext& context) {
    schema::Player& record = context.player.Record();
    // A plain tally that starts from protobuf's default of 0. Each execution adds one, and no
    // match id is kept.
    record.set_bot_match_create_count(record.bot_match_create_count() + 1);
    return OK();
}

}
