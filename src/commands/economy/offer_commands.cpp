/*
 * Keeps the player's state for three kinds of offers: limited-time offers, the progressive offer
 * with its steps, and the piggy bank. The handlers check the request against the content first and
 * then write to the player's record. Limited-time offers refuse with an Error, while a missing
 * step or bank is logged and answered with OK. The helpers at the top make sure that a state
 * exists in the record before a handler changes it.
 */
#include "commands/economy/offer_commands.h"

#include <algorithm>
#include <chrono>

#include "commands/pipeline/command_result.h"
#include "common/texts/text.h"
#include "content/templates/components.h"
#include "player/features/limited_time_offers.h"
#include "player/features/piggy_bank.h"
#include "player/features/progressive_iap_manager.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "schema/commands/economy_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// An empty Refusal means that the offer passed; otherwise it holds the text for the Error.
Refusal CheckIsOffer(const Player& player, std::int32_t etid) {
    const schema::EntityTemplate* offer = player.GetEntityTemplateById(etid);
    if (!offer) return Text("Couldn't find an LTO by id ", etid);
    if (!offer->components().has_lto()) return "Provided entity template wasn't an LTO";
    return {};
}

Refusal CheckStart(const Player& player, std::int32_t etid, DateTime time) {
    // Has to come first: it rules out the null template that the next line would dereference.
    if (Refusal refusal = CheckIsOffer(player, etid)) return refusal;
    if (!CanOffer(*player.GetEntityTemplateById(etid), player, time)) return "Could not start LTO";
    return {};
}

// The map's operator[] adds an empty state for an offer seen for the first time and finds the old
// one otherwise, so completion_count lives on from one run of the offer to the next. The reference
// points into the record, so changes need no saving.
schema::LTOState& KeepOfferState(Player& player, std::int32_t etid) {
    schema::LTOState& state = (*player.Record().mutable_lto_state())[etid];
    state.set_entity_template_id(etid);
    return state;
}

// Saves the player's bank and answers its terms; null for a player who has none.
const schema::PiggyBankComponent* KeepPiggyBank(Player& player) {
    const schema::PiggyBankComponent* bank = PiggyBank::GetComponent(player);
    if (!bank) {
        Logger("Zedoza.Game.PiggyBankManager").Error("The player has no piggy bank");
        return nullptr;
    }
    // Copied before mutable_piggy_bank_state creates the field, so that GetState still sees the
    // record as it was.
    const schema::PiggyBankState state = *PiggyBank::GetState(player);
    *player.Record().mutable_piggy_bank_state() = state;
    return bank;
}

}

PlayerCommand StartLTOCommand::Create(std::int32_t offerEtid) {
    schema::StartLTOCommand command;
    command.set_lto_entity_template_id(offerEtid);
    return PlayerCommand(command);
}

// Asks for the present moment, while ExecuteCommand checks again with the time of the command. An
// offer near the edge of its period can therefore pass here and be refused there.
bool StartLTOCommand::CanStart(const Player& player, std::int32_t offerEtid) {
    return !CheckStart(player, offerEtid, GameTime::Now());
}

PlayerCommandResult StartLTOCommand::ExecuteCommand(const schema::StartLTOCommand& command,
                                                    const CommandContext& context) {
    const std::int32_t etid = command.lto_entity_template_id();
    Logger("Zedoza.Game.StartLTOCommand").Info("Starting LTO ", etid);
    if (const Refusal refusal = CheckStart(context.player, etid, context.commandTime)) return Error(*refusal);

    const std::chrono::seconds duration(ComponentsOf(context.player, etid).lto().duration_seconds());
    schema::LTOState& state = KeepOfferState(context.player, etid);
    // Opens a new run of the offer: started at 12:00:00 with a duration of 3600 seconds, it
    // expires at 13:00:00. The count and time of earlier completions stay.
    state.set_current_is_completed(false);
    *state.mutable_expires_on() = ToTimestamp(context.commandTime + duration);
    return OK();
}

PlayerCommand MarkLTOCompleteCommand::Create(std::int32_t offerEtid) {
    schema::MarkLTOCompleteCommand command;
    command.set_lto_entity_template_id(offerEtid);
    return PlayerCommand(command);
}

bool MarkLTOCompleteCommand::CanComplete(const Player& player, std::int32_t offerEtid) {
    return !CheckIsOffer(player, offerEtid);
}

PlayerCommandResult MarkLTOCompleteCommand::ExecuteCommand(const schema::MarkLTOCompleteCommand& command,
                                                           const CommandContext& context) {
    const std::int32_t etid = command.lto_entity_template_id();
    Logger("Zedoza.Game.MarkLTOCompleteCommand").Info("Marking LTO ", etid, " Complete!");
    if (const Refusal refusal = CheckIsOffer(context.player, etid)) return Error(*refusal);

    // The offer need not have been started: the state is created here if there is none.
    schema::LTOState& state = KeepOfferState(context.player, etid);
    state.set_completion_count(state.completion_count() + 1);
    *state.mutable_last_completed_on() = ToTimestamp(context.commandTime);
    state.set_current_is_completed(true);
    return OK();
}

PlayerCommand ClaimNextProgressiveIapRewardsCommand::Create(std::optional<DateTime> offeredOn) {
    schema::ClaimNextProgressiveIapRewardsCommand command;
    if (offeredOn) *command.mutable_offered_on() = ToTimestamp(*offeredOn);
    return PlayerCommand(command);
}

bool ClaimNextProgressiveIapRewardsCommand::CanClaim(const Player& player) {
    return ProgressiveIapManager::GetNextItem(player) != nullptr;
}

PlayerCommandResult ClaimNextProgressiveIapRewardsCommand::ExecuteCommand(
    const schema::ClaimNextProgressiveIapRewardsCommand& command, const CommandContext& context) {
    constexpr Logger log("Zedoza.Game.ClaimNextProgressiveIapRewardsCommand");
    log.Info("Executing ClaimNextProgressiveIapRewards command.");
    Player& player = context.player;
    // One moment serves both GetNextItem and GetState below, so the step and the index are looked
    // up for the same time. Without a time in the command it is the present one.
    const DateTime offeredOn = command.has_offered_on() ? ToDateTime(command.offered_on()) : GameTime::Now();
    const schema::ProgressiveIapItem* item = ProgressiveIapManager::GetNextItem(player, offeredOn);
    if (!item) {
        log.Error("The progressive offer has no step to claim");
        return OK();
    }
    // The index is moved on and saved before the rewards are handed out, so anything that runs
    // during the grants already sees the next step.
    schema::ProgressiveIapState state = ProgressiveIapManager::GetState(player, offeredOn);
    state.set_index(state.index() + 1);
    *player.Record().mutable_progressive_iap_state() = state;
    // Only a step without an iap_etid is paid out here. For one that has it, this command just
    // moves the index on.
    if (item->iap_etid() == 0)
        GrantManager::ProcessGrants(item->rewards(), player, GameTime::Now(),
                                    GrantContextType::ProgressiveIAP);
    ClaimedNextProgressiveIapRewardsModelEvent::Raise(player);
    return OK();
}

PlayerCommand FillPiggyBankCommand::Create(std::int32_t amount) {
    schema::FillPiggyBankCommand command;
    command.set_amount(amount);
    return PlayerCommand(command);
}

PlayerCommandResult FillPiggyBankCommand::ExecuteCommand(const schema::FillPiggyBankCommand& command,
                                                         const CommandContext& context) {
    Logger("Zedoza.Game.FillPiggyBankCommand").Info("Executing FillPiggyBank command.");
    const schema::PiggyBankComponent* bank = KeepPiggyBank(context.player);
    if (!bank) return OK();
    schema::PiggyBankState& state = *context.player.Record().mutable_piggy_bank_state();
    // The sum is formed in 64 bits so that a large amount can't overflow, and is then capped: 90
    // plus 25 in a bank for 100 gives 100. The condition leaves a bank alone that already holds
    // more, say 120, which the cap alone would cut to 100.
    if (state.amount() < bank->fill_amount())
        state.set_amount(
            std::min(Saturate(std::int64_t{state.amount()} + command.amount()), bank->fill_amount()));
    return OK();
}

PlayerCommand ResetPiggyBankCommand::Create() { return PlayerCommand(schema::ResetPiggyBankCommand()); }

PlayerCommandResult ResetPiggyBankCommand::ExecuteCommand(const schema::ResetPiggyBankCommand&,
                                                          const CommandContext& context) {
    Logger("Zedoza.Game.ResetPiggyBankCommand").Info("Executing ResetPiggyBank command.");
    // Removes the whole state, the reminder's time included. KeepPiggyBank writes a state again at
    // the next fill or reminder.
    context.player.Record().clear_piggy_bank_state();
    return OK();
}

PlayerCommand ResetPiggyBankReminderCommand::Create() {
    return PlayerCommand(schema::ResetPiggyBankReminderCommand());
}

PlayerCommandResult ResetPiggyBankReminderCommand::ExecuteCommand(
    const schema::ResetPiggyBankReminderCommand&, const CommandContext& context) {
    Logger("Zedoza.Game.ResetPiggyBankReminderCommand").Info("Executing ResetPiggyBankReminder command.");
    // KeepPiggyBank stores the full state first; without it, setting the reminder on a record that
    // has none would create a state with nothing but that time. The cooldown runs from the present
    // moment, not from the time of the command.
    if (const schema::PiggyBankComponent* bank = KeepPiggyBank(context.player))
        *context.player.Record().mutable_piggy_bank_state()->mutable_next_purchase_reminder_at() =
            ToTimestamp(GameTime::Now() + std::chrono::seconds(bank->purchase_reminder_cooldown()));
    return OK();
}

}
