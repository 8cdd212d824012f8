/*
 * Reads and changes the resources in the player's record: ordinary ones as 32-bit amounts, big
 * ones as BigDouble, and expiring units as a list of end dates. GrantResource sends big resources
 * to GrantBigResource; for the others it lets expiring units cover a shortfall and leaves the rest
 * to SetResourceValue. Those two clamp the amount to the limits in the content, store it and
 * report the change that really took place. Callers pass the time in, and it decides which
 * expiring units still count.
 */
#include <algorithm>
#include <chrono>

#include "content/configuration/universal_game_configuration_manager.h"
#include "content/member_name.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/model_events.h"
#include "player/player.h"
#include "player/player_surroundings.h"
#include "player/record_values.h"
#include "player/rules/level_manager.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Player");

namespace {

using Expirations = google::protobuf::RepeatedPtrField<google::protobuf::Timestamp>;

// A unit that ends exactly at the given time is gone, which agrees with GetExpiringResourceValue,
// where a unit must end later to count.
void DropExpired(Expirations& units, DateTime time) {
    units.erase(std::remove_if(units.begin(), units.end(),
                               [&](const auto& expiration) { return ToDateTime(expiration) <= time; }),
                units.end());
}

// The count must not exceed the number of units. Expired ones have to be dropped beforehand, or
// they would sort to the front and be taken in place of live ones.
void DropFirstToExpire(Expirations& units, std::int32_t count) {
    // Sorting the pointers reorders the units without copying the messages.
    std::sort(units.pointer_begin(), units.pointer_end(),
              [](const auto* a, const auto* b) { return ToDateTime(*a) < ToDateTime(*b); });
    units.DeleteSubrange(0, count);
}

// Regeneration counts from the moment in which the resource is no longer full, expiring units included.
void RestartRegenerationIfFull(Player& player, std::int32_t etid, DateTime time) {
    // Callers have already found the resource component, so the template exists.
    const schema::EntityTemplate& et = *player.GetEntityTemplateById(etid);
    // This compares the amount before spending, so it must run before the wallet changes. A
    // resource already below its maximum keeps its running timer; otherwise each further spending
    // would push the next unit back.
    if (!HasTag(et, schema::RegeneratingResource) ||
        player.GetResourceValue(etid, time, true) < player.GetRegeneratingResourceMaxValue(etid))
        return;
    const std::chrono::seconds period(et.components().resource().regenerate_resource_seconds());
    (*player.Record().mutable_regenerating_resource_state())[etid] = ToTimestamp(time + period);
}

}

const schema::ResourceComponent* Player::TryGetResourceComponent(std::int32_t etid) const {
    const schema::EntityTemplate* et = GetEntityTemplateById(etid);
    // An unknown etid answers null without a log entry, unlike a template that exists but is no
    // resource.
    if (!et) return nullptr;
    if (et->components().has_resource()) return &et->components().resource();
    log.Error(etid, " wasn't a resource");
    return nullptr;
}

std::int32_t Player::GetResourceValue(std::int32_t etid, DateTime time, bool includeExpiring) const {
    const schema::ResourceComponent* resource = TryGetResourceComponent(etid);
    if (!resource) return 0;
    // A big resource has no expiring units counted here, whatever the caller asked for.
    if (resource->is_big()) return Saturate(GetBigResourceValue(etid));
    if (resource->storage() != schema::WalletStorageLocation) {
        log.Error("Unsupported resource location ", MemberName(resource->storage()));
        return 0;
    }
    // Until something is stored, the amount is the initial value from the content.
    const std::int64_t lasting = ValueOr(record_->wallet(), etid, resource->initial_value());
    // The sum is made in 64 bits and then cut to the 32-bit range, so it can't wrap around.
    return Saturate(lasting + (includeExpiring ? GetExpiringResourceValue(etid, time) : 0));
}

BigDouble Player::GetBigResourceValue(std::int32_t etid) const {
    const schema::ResourceComponent* resource = TryGetResourceComponent(etid);
    if (!resource) return {};
    if (!resource->is_big()) {
        log.Error("Resource ", etid, " is not a big resource");
        return {};
    }
    const auto amount = record_->wallet_big().find(etid);
    return amount == record_->wallet_big().end() ? BigDouble(resource->initial_value())
                                                 : ToBigDouble(amount->second);
}

// Without a coin resource in the content the purse is never full.
bool Player::HasFullPurse() const {
    const schema::ResourceComponent* coins = TryGetResourceComponent(KnownETs::Coins);
    return coins && GetBigResourceValue(KnownETs::Coins) >= coins->max_value();
}

BigDouble Player::GrantResource(std::int32_t etid, const BigDouble& amount, DateTime time,
                                const GrantContext& context) {
    const schema::ResourceComponent* resource = TryGetResourceComponent(etid);
    if (!resource) return {};
    // Must come before any expiring units are removed below, as they count towards being full.
    if (amount < 0) RestartRegenerationIfFull(*this, etid, time);
    if (resource->is_big()) return GrantBigResource(etid, amount, time, context);
    log.Info("Granting ", etid, " x", amount);
    const std::int64_t change = Saturate(amount);
    // This may lie outside the limits for now; SetResourceValue clamps it at the end.
    const std::int64_t lasting = GetResourceValue(etid, time, false) + change;

    // Prices are compared with expiring units counted in, so these pay what the lasting ones can't.
    const std::int64_t shortfall = std::min(resource->min_value() - lasting, -change);
    // With 5 lasting units, 3 expiring, a minimum of 0 and a price of 7, lasting becomes -2 and
    // the shortfall is min(2, 7) = 2, so two expiring units go. A grant has a negative -change,
    // which keeps it from using any up.
    if (const auto spent = std::min(Saturate(shortfall), GetExpiringResourceValue(etid, time)); spent > 0) {
        // The entry exists, because a positive count of live units can only come from it.
        Expirations& units = *record_->mutable_expiring_wallet()->at(etid).mutable_expirations();
        DropExpired(units, time);
        DropFirstToExpire(units, spent);
        RaiseResourceChanged(etid, -spent);
        PlayerSurroundings::Current().OnResourceChanged(etid, units.size(), -spent, context, true);
    }
    // In the example above, -2 is clamped to 0 and reported as a change of -5, which together with
    // the -2 for the expiring units makes the full price of 7.
    return SetResourceValue(etid, lasting, time, context);
}

BigDouble Player::GrantBigResource(std::int32_t etid, const BigDouble& amount, DateTime,
                                   const GrantContext& context) {
    const schema::ResourceComponent* resource = TryGetResourceComponent(etid);
    if (!resource) return {};
    if (!resource->is_big()) {
        log.Error("Resource ", etid, " is not a big resource");
        return {};
    }
    log.Info("Granting ", etid, " x", amount);
    const BigDouble present = GetBigResourceValue(etid);
    // With 90 held, 20 granted and a maximum of 100, the value is 100 and the reported change 10.
    // The minimum is applied last, so it wins if the two limits contradict each other.
    const BigDouble value = Max(Min(present + amount, resource->max_value()), resource->min_value());
    (*record_->mutable_wallet_big())[etid] = ToBigDoubleValue(value);
    // The event carries the change cut to 32 bits, while the surroundings receive it in full.
    RaiseResourceChanged(etid, Saturate(value - present));
    PlayerSurroundings::Current().OnResourceChanged(etid, value, value - present, context, false);
    return value;
}

std::int32_t Player::SetResourceValue(std::int32_t etid, std::int64_t value, DateTime time,
                                      const GrantContext& context) {
    const schema::ResourceComponent* resource = TryGetResourceComponent(etid);
    if (!resource) return 0;
    // A big resource is set by granting the difference to what is held, so the same limits and
    // reports apply.
    if (resource->is_big())
        return Saturate(GrantBigResource(etid, BigDouble(value) - GetBigResourceValue(etid), time, context));
    // Clamped while still 64 bits wide, so that a value beyond the 32-bit range ends at a limit
    // and doesn't wrap when narrowed.
    const auto amount = static_cast<std::int32_t>(
        std::max<std::int64_t>(std::min<std::int64_t>(value, resource->max_value()), resource->min_value()));
    // Expiring units are left out, since just the lasting amount is replaced. For unsupported
    // storage this is 0, so the whole amount counts as change.
    const std::int32_t present = GetResourceValue(etid, time, false);
    const std::int32_t change = Saturate(std::int64_t{amount} - present);

    const schema::EntityTemplate& et = *GetEntityTemplateById(etid);
    // A gain cut to nothing by the maximum marks no collectible and adds nothing to levels.
    if (change > 0) {
        if (HasTag(et, schema::Collectible))
            (*record_->mutable_collectible_timestamps())[etid] = Saturate(time.UnixSeconds());
        LevelManager::OnResourceAdded(*this, etid, change, time);
    }
    // Has to precede the write to the wallet, as it looks at the amount held before the loss.
    if (change < 0) RestartRegenerationIfFull(*this, etid, time);

    // Raised also for a change of 0.
    RaiseResourceChanged(etid, change);
    // What the wallet doesn't hold still counts for levels and for those who listen.
    if (resource->storage() != schema::WalletStorageLocation) {
        log.Error("Unsupported resource location ", MemberName(resource->storage()));
        return 0;
    }
    (*record_->mutable_wallet())[etid] = amount;
    PlayerSurroundings::Current().OnResourceChanged(etid, amount, change, context, false);
    return amount;
}

void Player::RaiseResourceChanged(std::int32_t etid, std::int32_t change) {
    schema::ResourceChangedModelEvent event;
    event.set_resource_changed(std::to_string(etid));
    event.set_amount_changed(change);
    ResourceChangedModelEvent::Raise(*this, event, event.resource_changed());
}

void Player::AssertAllResourceInitialValues() {
    for (const schema::EntityTemplate* et : GetEntityTemplatesByTag(schema::ResourceWithIV)) {
        const schema::ResourceComponent& resource = et->components().resource();
        // Big resources need no entry, as GetBigResourceValue falls back to the initial value by
        // itself.
        if (resource.is_big()) continue;
        std::int32_t amount = resource.initial_value();
        if (et->entity_template_id() == KnownETs::PremiumCurrency) {
            // Without an entry GetResourceValue still answers the initial value, and a later call
            // can store the amount once the experiments exist.
            if (!experiments_) continue;  // they decide who starts with another amount
            const auto& testGroup = ServiceLocator::UniversalGameConfiguration;
            if (testGroup && testGroup->IsEnabledForPlayer(*experiments_))
                amount = testGroup->HardCurrencyStartingValue().value_or(amount);
        }
        // An existing entry is left alone, so repeated calls don't reset what the player has. Once
        // stored, the starting amount no longer follows changes in the content.
        record_->mutable_wallet()->insert({et->entity_template_id(), amount});
    }
}

std::int32_t Player::GetExpiringResourceValue(std::int32_t etid, DateTime time) const {
    const auto units = record_->expiring_wallet().find(etid);
    if (units == record_->expiring_wallet().end()) return 0;
    return static_cast<std::int32_t>(std::ranges::count_if(
        units->second.expirations(), [&](const auto& expiration) { return ToDateTime(expiration) > time; }));
}

void Player::GrantExpiringResource(std::int32_t etid, std::int32_t amount, TimeSpan lifetime, DateTime time,
                                   const GrantContext& context) {
    const schema::ResourceComponent* resource = TryGetResourceComponent(etid);
    if (!resource) return;
    Expirations& units = *(*record_->mutable_expiring_wallet())[etid].mutable_expirations();
    // Expired units would otherwise take up room below the maximum.
    DropExpired(units, time);
    // With a maximum of 10 and 8 live units, a grant of 5 adds 2. A negative amount adds none, and
    // the inner max keeps the upper bound from falling below the lower one, which clamp requires.
    // Lasting units don't use up this room.
    const std::int32_t added = std::clamp(amount, 0, std::max(resource->max_value() - units.size(), 0));
    for (std::int32_t i = 0; i < added; ++i) *units.Add() = ToTimestamp(time + lifetime);
    RaiseResourceChanged(etid, added);
    PlayerSurroundings::Current().OnResourceChanged(etid, units.size(), added, context, true);
}

// Clears expired discounts of any resource, then appends the new one. A running discount on the
// same resource stays beside it.
void Player::GrantDiscount(std::int32_t etid, std::int32_t percentage, TimeSpan lifetime, DateTime time) {
    auto& discounts = *record_->mutable_discounted_resources();
    discounts.erase(
        std::remove_if(discounts.begin(), discounts.end(),
                       [&](const auto& discount) { return ToDateTime(discount.expires_on()) <= time; }),
        discounts.end());
    schema::DiscountedResource& discount = *discounts.Add();
    discount.set_entity_template_id(etid);
    discount.set_percentage(percentage);
    *discount.mutable_expires_on() = ToTimestamp(time + lifetime);
}

std::int32_t Player::GetRegeneratingResourceMaxValue(std::int32_t etid) const {
    const schema::ResourceComponent* resource = TryGetResourceComponent(etid);
    if (!resource) return 0;
    const std::int32_t cap = resource->regenerate_resource_max_amount();
    // Content without a regeneration limit of its own fills up to the ordinary maximum.
    return cap > 0 ? cap : resource->max_value();
}

std::int32_t Player::GetCoins(DateTime time) const { return GetResourceValue(KnownETs::Coins, time, true); }

std::int32_t Player::GetCash(DateTime time) const {
    return GetResourceValue(KnownETs::PremiumCurrency, time, true);
}

const schema::LTOState* Player::TryGetLtoStateMatchingIAPEtid(std::int32_t iapEtid) const {
    const auto& states = record_->lto_state();
    // A protobuf map has no fixed order, so going by sorted keys makes the choice repeatable when
    // several offers share the purchase.
    for (const std::int32_t key : SortedKeys(states)) {
        const schema::LTOState& state = states.at(key);
        const schema::EntityTemplate* offer = GetEntityTemplateById(state.entity_template_id());
        if (offer && offer->components().has_lto() &&
            offer->components().lto().iap_entity_template_id() == iapEtid)
            return &state;
    }
    return nullptr;
}

std::int32_t Player::PlayerLevel() const {
    return LevelManager::GetLevel(*this, KnownETs::FeaturePlayerLevel);
}

}
