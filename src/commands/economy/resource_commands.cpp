/*
 * Changes a player's resource balances by direct grants, offer wall rewards, conversions between
 * resources and regeneration over time. Each command type packs its arguments in Create and
 * applies them in ExecuteCommand at the context's command time. Direct grants and conversions are
 * checked first by helpers that return a reason for refusal, so a refused command leaves the
 * balance alone. Regeneration keeps one due time per resource in the player's record, and works
 * out from it how many periods have passed since the last run.
 */
#include "commands/economy/resource_commands.h"

#include <algorithm>
#include <chrono>
#include <variant>

#include "commands/pipeline/command_result.h"
#include "commands/rules/resource_conversion_manager.h"
#include "common/texts/text.h"
#include "content/templates/components.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/grant_manager.h"
#include "runtime/logging/logger.h"
#include "runtime/logging/stats.h"
#include "schema/commands/economy_commands.pb.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

namespace {

// The amount may be negative, which takes resources away; the balance may fall to 0 but not below.
// With 30 held, -30 passes and -40 is refused.
Refusal CheckGrant(const Player& player, std::int32_t etid, std::int32_t amount, DateTime time) {
    if (!ComponentsOf(player, etid).has_resource()) return Text(etid, " is not a resource");
    // The sum is made in 64 bits, because two large 32-bit values could overflow and look
    // negative.
    if (std::int64_t{player.GetResourceValue(etid, time, true)} + amount < 0)
        return Text("Adjusting resource ", etid, " by ", amount, " will make it negative");
    return {};
}

// Returns either an offer that can be carried out or the text that explains why not, so the caller
// needs no second check.
std::variant<ResourceConversionOffer, std::string> FindOfferOrRefusal(const Player& player,
                                                                      std::int32_t desiredEtid,
                                                                      std::int32_t amount,
                                                                      std::int32_t payingEtid,
                                                                      DateTime time) {
    if (amount < 1) return "Can't convert to non positive number";
    const auto offer =
        ResourceConversionManager::GetResourceOffer(player, desiredEtid, amount, payingEtid, time);
    // No offer and an offer that can't be completed are told apart, so the message shows whether
    // the conversion or the balance was the obstacle.
    if (!offer) return Text("Couldn't convert resource ", desiredEtid, " ", amount);
    if (!offer->Completeable()) return Text("Couldn't afford resource ", desiredEtid, " ", amount);
    // A price below 1 would hand out the resource for nothing, or even pay the player for taking
    // it.
    if (offer->currencyToPayAmount < 1)
        return Text("Bad currency conversion amount returned ", offer->currencyToPayAmount, " x ",
                    payingEtid);
    return *offer;
}

void Regenerate(Player& player, std::int32_t etid, DateTime time) {
    const schema::ResourceComponent& resource = ComponentsOf(player, etid).resource();
    const std::chrono::seconds period(resource.regenerate_resource_seconds());
    // A period below one second means that the resource does not regenerate. Leaving here also
    // keeps the division below from dividing by zero.
    if (period.count() < 1) return;
    const std::int32_t cap = player.GetRegeneratingResourceMaxValue(etid);
    const std::int64_t missing = std::int64_t{cap} - player.GetResourceValue(etid, time, true);
    // At or above the cap there is nothing to add, and the timer is neither read nor moved.
    if (missing < 1) return;

    auto& timers = *player.Record().mutable_regenerating_resource_state();
    // Without a stored timer the first period starts now, so this run grants nothing and only
    // records when it ends.
    const DateTime due = ToDateTime(ValueOr(timers, etid, ToTimestamp(time + period)));
    // At least 1, as it is a divisor below. The periods needed are rounded up: 25 missing in steps
    // of 10 take 3 periods, not 2.
    const std::int64_t step = std::max(resource.regenerate_resource_amount(), 1);
    // Counts the due times that lie strictly before now. With a period of 60 seconds and a due
    // time of 100, time 100 gives 0, 101 and 160 give 1, and 161 gives 2. Taking off one tick is
    // what keeps a due time equal to now from counting.
    std::int64_t periods = due < time ? (time - due - Ticks(1)) / period + 1 : 0;
    // A cap above what the wallet holds is never reached, and the timer runs on.
    if (cap <= resource.max_value()) periods = std::min(periods, (missing + step - 1) / step);
    // Moves on by whole periods from the old due time, not from now, so time already waited counts
    // towards the next one: 2 periods of 60 from 100 give 220. It is stored even for 0 periods, or
    // a new timer would never start.
    timers[etid] = ToTimestamp(due + periods * period);
    if (periods == 0) return;

    // After a very long absence the count can be huge. Limiting it before the multiplication keeps
    // the product within 64 bits, and the outer call then fits it to the 32-bit amount.
    const std::int32_t amount = Saturate(Saturate(periods) * step);
    player.GrantResource(etid, amount, time, GrantContextType::RegeneratingResource);
    Logger("Zedoza.Game.RegenerateResourcesCommand")
        .Info("granted ", amount, " ", player.GetEntityTemplateName(etid));
}

}

PlayerCommand GrantResourceCommand::Create(std::int32_t resourceEtid, std::int32_t amount, std::string source,
                                           std::string exchangedEtName) {
    schema::GrantResourceCommand command;
    command.set_resource_etid(resourceEtid);
    command.set_amount(amount);
    command.set_source(std::move(source));
    command.set_exchanged_et_name(std::move(exchangedEtName));
    return PlayerCommand(command);
}

PlayerCommandResult GrantResourceCommand::ExecuteCommand(const schema::GrantResourceCommand& command,
                                                         const CommandContext& context) {
    Logger("Zedoza.Game.GrantResourceCommand").Info("Executing GrantResourceCommand command.");
    // Checked at the same time that the grant uses, so both look at the same balance.
    if (const Refusal refusal =
            CheckGrant(context.player, command.resource_etid(), command.amount(), context.commandTime))
        return Error(*refusal);

    StatsProps properties{{StatsProp::additional_source, command.source()}};
    // The property is added only when there is a name, so the statistics carry no empty entry.
    if (!command.exchanged_et_name().empty())
        properties[StatsProp::exchanged_entity_template_name] = command.exchanged_et_name();
    context.player.GrantResource(command.resource_etid(), command.amount(), context.commandTime,
                                 {GrantContextType::GrantResourceCommand, std::move(properties)});
    // Names the amount from the command, which may be negative; it is not read back from the
    // balance.
    return OKWithGrants(MakeResourceGrants(command.resource_etid(), command.amount()));
}

PlayerCommand OfferWallGrantCommand::Create(const schema::Grant& grant) {
    schema::OfferWallGrantCommand command;
    *command.mutable_grant() = grant;
    return PlayerCommand(command);
}

PlayerCommandResult OfferWallGrantCommand::ExecuteCommand(const schema::OfferWallGrantCommand& command,
                                                          const CommandContext& context) {
    Logger("Zedoza.Game.OfferWallGrantCommand").Info("Executing OfferWallGrant command.");
    // The grant is passed on as it came, without CheckGrant, and the command's result does not
    // list it.
    GrantManager::ProcessGrant(command.grant(), context.player, context.commandTime,
                               GrantContextType::OfferWall);
    return OK();
}

PlayerCommand ResourceConversionCommand::Create(std::int32_t desiredEtid, std::int32_t desiredAmount,
                                                std::string source, std::int32_t payingEtid) {
    schema::ResourceConversionCommand command;
    command.set_currency_desired_etid(desiredEtid);
    command.set_currency_desired_amount(desiredAmount);
    command.set_source(std::move(source));
    command.set_currency_to_use_etid(payingEtid);
    return PlayerCommand(command);
}

PlayerCommandResult ResourceConversionCommand::ExecuteCommand(
    const schema::ResourceConversionCommand& command, const CommandContext& context) {
    const std::int32_t desiredEtid = command.currency_desired_etid();
    const std::int32_t payingEtid = command.currency_to_use_etid();
    Logger("Zedoza.Game.ResourceConversionCommand")
        .Info("Executing resource conversion command buying ", desiredEtid, " x ", payingEtid, " ");
    // This variable owns the offer, and the pointer taken from it below is used until the event is
    // raised, so it has to stay alive and unchanged until then.
    const auto found = FindOfferOrRefusal(context.player, desiredEtid, command.currency_desired_amount(),
                                          payingEtid, context.commandTime);
    const auto* offer = std::get_if<ResourceConversionOffer>(&found);
    if (!offer) return Error(std::get<std::string>(found));
    offer->ExecuteOffer(context.player, context.commandTime, command.source());

    // Raised only after the exchange was carried out. Both amounts come from the offer, so the
    // event tells what was agreed rather than what the command asked for.
    schema::ResourceConvertedModelEvent event;
    event.set_currency_desired_etid(desiredEtid);
    event.set_currency_desired_amount(offer->currencyDesiredAmount);
    event.set_currency_to_use_etid(payingEtid);
    event.set_currency_to_use_amount(offer->currencyToPayAmount);
    ResourceConvertedModelEvent::Raise(context.player, event, std::to_string(desiredEtid));
    return OK();
}

PlayerCommand RegenerateResourcesCommand::Create(const std::vector<std::int32_t>& resourceEtids) {
    schema::RegenerateResourcesCommand command;
    command.mutable_resources()->Add(resourceEtids.begin(), resourceEtids.end());
    return PlayerCommand(command);
}

PlayerCommandResult RegenerateResourcesCommand::ExecuteCommand(
    const schema::RegenerateResourcesCommand& command, const CommandContext& context) {
    // Each resource is handled on its own, so one that is full or does not regenerate does not
    // stop the rest. An id listed twice is worked through twice, the second time from the timer
    // that the first pass left.
    for (const std::int32_t etid : command.resources()) Regenerate(context.player, etid, context.commandTime);
    return OK();
}

}
