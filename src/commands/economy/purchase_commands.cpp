/*
 * Turns payments and codes vouched for by their sender into changes to the player's record. Each
 * command type packs its arguments into a message in Create and carries them out in
 * ExecuteCommand, which returns an error before changing anything if its own checks fail. A
 * purchase settles on one list of grants, pays it, books the price and then settles the offers
 * that sold the product. Repeats are caught through the record itself: a timestamp for each named
 * store transaction and a list of upper-case promotion codes. Subscriptions are handed to the
 * shared subscription rules.
 */
#include "commands/economy/purchase_commands.h"

#include <QString>
#include <algorithm>

#include "commands/economy/offer_commands.h"
#include "commands/pipeline/command_result.h"
#include "commands/pipeline/receipts.h"
#include "common/texts/text.h"
#include "content/templates/components.h"
#include "player/features/piggy_bank.h"
#include "player/features/progressive_iap_manager.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "player/rules/subscriptions.h"
#include "player/saved_names.h"
#include "runtime/logging/logger.h"
#include "schema/commands/economy_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

// What the bank holds by the time it is paid for, where that is more than was ordered.
static GrantList EmptyPiggyBank(Player& player, const schema::PiggyBankComponent& bank, GrantList ordered) {
    // The amount is copied out first, because the state it comes from is cleared below, whichever
    // list is returned.
    const std::int32_t savings = PiggyBank::GetState(player)->amount();
    // The savings must reach both the bank's purchase amount and the first ordered grant to
    // replace the order. With a purchase amount of 500 and an order of 600, savings of 550 leave
    // the order as it was, while 700 pays 700. An empty order counts as 0 and may come back empty;
    // the caller then falls back on the product's own grants.
    const std::int32_t least =
        std::max(bank.purchase_amount(), ordered.empty() ? 0 : ordered[0].grant_amount());
    player.Record().clear_piggy_bank_state();
    return savings < least ? std::move(ordered) : MakeResourceGrants(bank.resource_etid(), savings);
}

// Runs the offer commands directly in the purchase's own context, after its grants were paid.
// Their results are dropped, so a refusal there does not undo or fail the purchase.
static void SettleOffers(std::int32_t productEtid, const CommandContext& context) {
    // An offer already marked complete is passed over, so buying its product again does not
    // complete it twice.
    if (const auto* offer = context.player.TryGetLtoStateMatchingIAPEtid(productEtid);
        offer && !offer->current_is_completed()) {
        schema::MarkLTOCompleteCommand sold;
        sold.set_lto_entity_template_id(offer->entity_template_id());
        MarkLTOCompleteCommand::ExecuteCommand(sold, context);
    }
    // Only the step that is next right now can be claimed. A product that belongs to a later step
    // leaves the progressive offer where it is.
    if (const auto* step = ProgressiveIapManager::GetNextItem(context.player);
        step && step->iap_etid() == productEtid)
        ClaimNextProgressiveIapRewardsCommand::ExecuteCommand({}, context);
}

PlayerCommand ApplyTrustedPurchaseCommand::Create(std::int32_t productEtid, const GrantList& overrideGrants,
                                                  std::string transactionId) {
    schema::ApplyTrustedPurchaseCommand command;
    command.set_entity_template_id(productEtid);
    *command.mutable_override_grants() = overrideGrants;
    // An empty id is allowed. It means that the purchase is neither checked for repeats nor given
    // a receipt.
    command.set_transaction_id(std::move(transactionId));
    return PlayerCommand(command);
}

bool ApplyTrustedPurchaseCommand::CanApply(const Player& player, std::int32_t productEtid) {
    return ComponentsOf(player, productEtid).has_iap();
}

// A transaction that was never stored reads back as the default DateTime, so any other time means
// that it has been paid.
bool ApplyTrustedPurchaseCommand::WasApplied(const Player& player, std::string_view transactionId) {
    return player.GetTimestamp(SavedTimes::Transaction(transactionId)) != DateTime();
}

PlayerCommandResult ApplyTrustedPurchaseCommand::ExecuteCommand(
    const schema::ApplyTrustedPurchaseCommand& command, const CommandContext& context) {
    Player& player = context.player;
    Logger("Zedoza.Game.ApplyTrustedPurchaseCommand")
        .Info("Apply a trusted purchase for player ", player.Id());
    const std::int32_t etid = command.entity_template_id();
    const schema::EntityTemplate* product = player.GetEntityTemplateById(etid);
    // The product is checked before the transaction, so an unknown product is an error even if its
    // transaction was paid earlier.
    if (!product) return Error(Text("Failed to find a purchase to apply ", etid));
    if (!CanApply(player, etid)) return Error(Text("Provided ET had no IAP ", etid));
    const std::string& transaction = command.transaction_id();
    // A repeat succeeds without grants, so a sender that tries again sees no failure and the
    // player is not paid twice.
    if (!transaction.empty() && WasApplied(player, transaction)) return OK();

    // The grants are chosen in order: those given by the command, then the piggy bank's savings if
    // they are larger, then the product's own if the list is still empty.
    GrantList grants = command.override_grants();
    if (const auto* bank = PiggyBank::GetComponent(player); bank && bank->iap_etid() == etid)
        grants = EmptyPiggyBank(player, *bank, std::move(grants));
    if (grants.empty()) grants = product->components().iap().grants();
    // What was received is kept apart from what was asked for: the receipt below stores the
    // former, the command's result names the latter.
    const GrantResult granted =
        GrantManager::ProcessGrants(grants, player, context.commandTime, GrantContextType::IAP);
    TrackPurchase(player, etid);
    SettleOffers(etid, context);
    if (transaction.empty()) return OKWithGrants(grants);

    // This is the mark that WasApplied looks for. It is set only once the grants are paid, so the
    // early returns above leave the transaction open for another try.
    player.SetTimestamp(SavedTimes::Transaction(transaction), context.commandTime);
    // The receipt is a copy of the command whose grants are replaced by those received, so it also
    // holds what came from the bank or from the product's template.
    schema::ApplyTrustedPurchaseCommand payment = command;
    *payment.mutable_override_grants() = granted.Received();
    Receipts::Add(payment, context);
    return OKWithGrants(grants);
}

PlayerCommand ActivateTrustedSubscriptionCommand::Create(std::int32_t planEtid, std::string subscriptionId,
                                                         DateTime expiresOn, std::string store,
                                                         std::optional<std::int32_t> trialDays) {
    schema::ActivateTrustedSubscriptionCommand command;
    command.set_entity_template_id(planEtid);
    command.set_subscription_id(std::move(subscriptionId));
    command.set_store(std::move(store));
    *command.mutable_subscription_expires_date() = ToTimestamp(expiresOn);
    // Left unset when there is no value, so that a trial of 0 days stays distinct from no trial.
    // ExecuteCommand turns the unset field back into nullopt.
    if (trialDays) command.set_trial_days(*trialDays);
    return PlayerCommand(command);
}

PlayerCommandResult ActivateTrustedSubscriptionCommand::ExecuteCommand(
    const schema::ActivateTrustedSubscriptionCommand& command, const CommandContext& context) {
    Logger("Zedoza.Game.ActivateTrustedSubscriptionCommand")
        .Info("Activating a subscription for player ", context.player.Id());
    // The expiry is read in whole seconds; a fraction of a second in the message is ignored.
    ActivateSubscription(context.player, command.entity_template_id(), command.subscription_id(),
                         DateTime::FromUnixSeconds(command.subscription_expires_date().seconds()),
                         context.commandTime, command.store(),
                         command.has_trial_days() ? std::optional(command.trial_days()) : std::nullopt);
    return OK();
}

PlayerCommand LapseSubscriptionsCommand::Create(DateTime expiredBy, std::string store,
                                                const std::vector<std::string>& revokedIds) {
    schema::LapseSubscriptionsCommand command;
    command.set_store(std::move(store));
    *command.mutable_expired_by() = ToTimestamp(expiredBy);
    command.mutable_revoked_ids()->Add(revokedIds.begin(), revokedIds.end());
    return PlayerCommand(command);
}

// Looks at expiry alone and stops at the first match. Revoked ids play no part, so false does not
// mean that a command carrying such ids would do nothing.
bool LapseSubscriptionsCommand::CanLapse(const Player& player, DateTime expiredBy, std::string_view store) {
    return std::ranges::any_of(
        player.Record().subscriptions().active_subscriptions(),
        [&](const schema::Subscription& subscription) { return HasExpired(subscription, expiredBy, store); });
}

PlayerCommandResult LapseSubscriptionsCommand::ExecuteCommand(
    const schema::LapseSubscriptionsCommand& command, const CommandContext& context) {
    LapseSubscriptions(context.player, ToDateTime(command.expired_by()), command.store(),
                       {command.revoked_ids().begin(), command.revoked_ids().end()});
    return OK();
}

PlayerCommand ApplyTrustedPromotionCodeCommand::Create(std::string code, const GrantList& grants,
                                                       bool isGratis) {
    schema::ApplyTrustedPromotionCodeCommand command;
    command.set_promotion_code(std::move(code));
    *command.mutable_grants() = grants;
    command.set_is_gratis(isGratis);
    return PlayerCommand(command);
}

// Only the typed code is converted here. The comparison relies on ExecuteCommand storing codes in
// upper case: "Spring5" and "spring5" both look for "SPRING5".
bool ApplyTrustedPromotionCodeCommand::CanApply(const Player& player, std::string_view code) {
    return std::ranges::count(player.Record().applied_promotion_codes(), ToUpper(code)) == 0;
}

PlayerCommandResult ApplyTrustedPromotionCodeCommand::ExecuteCommand(
    const schema::ApplyTrustedPromotionCodeCommand& command, const CommandContext& context) {
    Player& player = context.player;
    Logger("Zedoza.Game.ApplyTrustedPromotionCodeCommand")
        .Info("Apply a trusted promotion code for player ", player.Id());
    if (!CanApply(player, command.promotion_code())) return Error("Duplicate promotion code applied!");

    // Stored in the same form that CanApply searches for, and before the grants are paid.
    player.Record().add_applied_promotion_codes(ToUpper(command.promotion_code()));
    // The mark is only ever set here; a code without the flag leaves an earlier one in place.
    if (command.is_gratis()) SetGratis(player, true);
    Receipts::Pay(command, context, GrantContextType::PromoCode);
    return OK();
}

std::string ApplyTrustedPromotionCodeCommand::ToUpper(std::string_view code) {
    // The text is decoded from UTF-8 before it is converted, so letters beyond ASCII change as
    // whole characters: "é" becomes "É". Converting byte by byte would miss them.
    return QString::fromUtf8(code).toUpper().toStdString();
}

}
