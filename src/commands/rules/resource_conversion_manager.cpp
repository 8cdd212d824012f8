/*
 * Prices an amount of one resource in another and carries out the exchange. GetResourceOffer looks
 * for a fixed gem price first and otherwise leaves the matter to GetResourcePrice, which goes
 * through the strategies of the desired resource and keeps the cheapest. Either way the answer is
 * an offer that changes nothing until ExecuteOffer is called on it. ExecuteOffer doesn't look at
 * netExtra, so Completeable has to be asked before. An offer may point at a discount inside the
 * content and must not outlive it.
 */
#include "commands/rules/resource_conversion_manager.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "commands/rules/costs.h"
#include "common/numbers/integer.h"
#include "common/texts/text.h"
#include "content/configuration/universal_game_configuration_manager.h"
#include "content/member_name.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "runtime/clock/game_time.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.ResourceConversionManager");

namespace {

// Gems for one power-up; 0 for players outside the test group.
std::int32_t FindTestGroupPrice(const Player& player, std::int32_t powerUpEtid) {
    const auto& testGroup = ServiceLocator::UniversalGameConfiguration;
    if (!testGroup || !player.Experiments() || !testGroup->IsEnabledForPlayer(*player.Experiments()))
        return 0;
    // A cost that isn't configured gives 0 like an unknown power-up, and the caller then falls
    // back to the price in the content.
    switch (powerUpEtid) {
        case KnownETs::Powerup1: return testGroup->PowerupCost1().value_or(0);
        case KnownETs::Powerup2: return testGroup->PowerupCost2().value_or(0);
        case KnownETs::Powerup3: return testGroup->PowerupCost3().value_or(0);
        case KnownETs::Powerup4: return testGroup->PowerupCost4().value_or(0);
    }
    return 0;
}

// None for a price that no wallet could hold.
std::optional<std::int32_t> CalcPrice(const schema::ResourceConversionStrategy& strategy,
                                      std::int32_t amount) {
    // An unknown kind of strategy throws, unlike a price that is too high, which only rules out
    // this one strategy.
    if (strategy.conversion_type() != schema::LinearResourceConversionStrategy)
        throw std::invalid_argument(
            Text("Unsupported conversion type ", MemberName(strategy.conversion_type())));
    // Fractions are dropped in the player's favour: a multiplier of 0.25 makes 10 units cost 2,
    // not 2.5.
    const float price = std::floor(strategy.conversion_multiplier() * static_cast<float>(amount));
    // 0x1p31f is 2147483648, the first value beyond an int32. The negated comparison also turns
    // away NaN, which a plain >= would let through to the conversion.
    if (!(price < 0x1p31f)) return {};
    // The floor is the lowest price: with a floor of 5, a calculated 2 becomes 5, and even an
    // amount of 0 costs 5.
    return std::max(ToInteger<std::int32_t>(price), strategy.conversion_floor());
}

// The result points into the strategy, or is null when the player meets the requirements of no
// discount.
const schema::ResourceConversionDiscount* FindBestDiscount(const schema::ResourceConversionStrategy& strategy,
                                                           const Player& player, DateTime time) {
    const schema::ResourceConversionDiscount* best = nullptr;
    for (const schema::ResourceConversionDiscount& discount : strategy.discounts()) {
        // A discount that can't beat the best one is skipped before its requirements are checked.
        // Among equals the first in the content stays.
        if (best && discount.discount_percentage() <= best->discount_percentage()) continue;
        if (RequirementManager::CheckRequirements(discount.requirements(), player, time)) best = &discount;
    }
    return best;
}

// The percentage is a fraction of one. With 0.25, a price of 10 gives 2.5 and is reduced by 2,
// while a price of 14 gives 3.5 and is reduced by 4.
std::int32_t CalcReduction(const schema::ResourceConversionDiscount& discount, std::int32_t price) {
    // Halves go to the even neighbour.
    return ToInteger<std::int32_t>(
        std::nearbyint(discount.discount_percentage() * static_cast<float>(price)));
}

}

std::optional<ResourceConversionOffer> ResourceConversionManager::GetResourceOffer(const Player& player,
                                                                                   std::int32_t desiredEtid,
                                                                                   std::int32_t amount,
                                                                                   std::int32_t payingEtid,
                                                                                   DateTime time) {
    // Only payment in premium currency can have a fixed price; 0 stands for none and leads to the
    // strategies below.
    const std::int32_t unitPrice =
        payingEtid == KnownETs::PremiumCurrency ? FindTestGroupPrice(player, desiredEtid) : 0;
    if (unitPrice < 1) return GetResourcePrice(player, desiredEtid, amount, payingEtid, time);
    // The product is tried in 64 bits first, because 50000 units at 50000 each make 2500000000,
    // more than an int32 holds. After this check the 32-bit multiplication below can't overflow.
    if (amount < 0 || !std::in_range<std::int32_t>(std::int64_t{amount} * unitPrice)) {
        log.Error(desiredEtid, " could not be purchased with ", payingEtid);
        return {};
    }
    const std::int32_t price = amount * unitPrice;
    const std::int64_t held = player.GetResourceValue(payingEtid, GameTime::Now(), true);
    // A fixed price knows no discount, so both prices are the same and ExecuteOffer has no further
    // costs to take.
    return ResourceConversionOffer{desiredEtid, amount, payingEtid, price, price, nullptr, held - price};
}

std::optional<ResourceConversionOffer> ResourceConversionManager::GetResourcePrice(const Player& player,
                                                                                   std::int32_t desiredEtid,
                                                                                   std::int32_t amount,
                                                                                   std::int32_t payingEtid,
                                                                                   DateTime time) {
    // Each refusal logs its reason and gives the empty optional, so a caller can't tell the
    // reasons apart.
    const auto refuse = [](const auto&... reason) {
        log.Error(reason...);
        return std::nullopt;
    };
    // Either pointer may be null; the checks below must stay ahead of the first use of
    // components().
    const schema::EntityTemplate* desired = player.GetEntityTemplateById(desiredEtid);
    const schema::EntityTemplate* paying = player.GetEntityTemplateById(payingEtid);
    if (amount < 0) return refuse("Can't convert negative values ", amount);
    if (!desired) return refuse("Couldn't find entity template by id ", desiredEtid);
    if (!paying) return refuse("Couldn't find a using entity template by id ", payingEtid);
    if (!desired->components().has_resource()) return refuse("Desired etid was not a resource ", desiredEtid);
    const schema::ResourceComponent& resource = desired->components().resource();
    // Added up in 64 bits so that the sum itself can't overflow. Reaching the maximum is allowed:
    // with 90 held and a maximum of 100, 10 more pass and 11 are refused.
    if (std::int64_t{player.GetResourceValue(desiredEtid, time, true)} + amount > resource.max_value())
        return refuse("Purchasing this resource would cause the player to overflow ", desiredEtid, " ",
                      amount);
    if (!paying->components().has_resource()) return refuse("Source wasn't a resource ", payingEtid);

    std::optional<ResourceConversionOffer> cheapest;
    const std::int64_t held = player.GetResourceValue(payingEtid, time, true);
    for (const schema::ResourceConversionStrategy& strategy : resource.conversion_options()) {
        if (strategy.entity_template_id() != payingEtid) continue;
        if (!RequirementManager::CheckRequirements(strategy.requirements(), player, time)) continue;
        const auto fullPrice = CalcPrice(strategy, amount);
        // A price out of range drops this strategy only; another one may still do.
        if (!fullPrice) continue;
        const auto* discount = FindBestDiscount(strategy, player, time);
        // The reduction is taken from the full price after its floor was applied, so a discount
        // can go below the floor.
        const std::int32_t price = *fullPrice - (discount ? CalcReduction(*discount, *fullPrice) : 0);
        // At equal prices the earlier strategy stays, and with it its discount.
        if (cheapest && cheapest->currencyToPayAmount <= price) continue;
        // An offer the player can't pay is returned as well. A full price of 10 with a reduction
        // of 2 gives a price of 8, and with 5 held netExtra is -3.
        cheapest = {desiredEtid, amount, payingEtid, price, *fullPrice, discount, held - price};
    }
    if (!cheapest) return refuse(desiredEtid, " could not be purchased with ", payingEtid);
    return cheapest;
}

void ResourceConversionOffer::ExecuteOffer(Player& player, DateTime time, const std::string& source) const {
    // Each of the two grants names the other side of the exchange, so that analytics can join what
    // was gained with what was paid.
    const auto contextOf = [&](std::int32_t otherEtid, std::int32_t otherAmount) {
        return GrantContext(
            GrantContextType::ResourceConversion,
            {{StatsProp::additional_source, source},
             {StatsProp::exchanged_entity_template_name, player.GetEntityTemplateName(otherEtid)},
             {StatsProp::exchanged_quantity, otherAmount}});
    };
    player.GrantResource(currencyDesiredEtid, currencyDesiredAmount, time,
                         contextOf(currencyToPayEtid, currencyToPayAmount));
    // Payment is a grant of a negative amount, negated as a BigDouble.
    player.GrantResource(currencyToPayEtid, -BigDouble(currencyToPayAmount), time,
                         contextOf(currencyDesiredEtid, currencyDesiredAmount));
    // What a discount requires is also what it costs: its resources are taken and its timers
    // started, on top of the price.
    if (discount)
        AssessCosts(discount->requirements(), player,
                    {{StatsProp::additional_source, Text("ResourceConversionDiscount-", source)}});
}

}
