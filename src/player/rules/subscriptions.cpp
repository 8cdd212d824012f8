#include "player/rules/subscriptions.h"

#include <algorithm>
#include <chrono>

#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "runtime/clock/time_utils.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.SubscriptionState");

namespace {

const schema::IAPComponent* FindProduct(const Player& player, std::int32_t productEtid) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(productEtid);
    return et && et->components().has_iap() ? &et->components().iap() : nullptr;
}

const schema::Subscription* FindActive(const Player& player, std::string_view groupId) {
    for (const schema::Subscription& subscription : player.Record().subscriptions().active_subscriptions()) {
        const schema::IAPComponent* product = FindProduct(player, subscription.entity_template_id());
        if (product && product->subscription_group_id() == groupId) return &subscription;
    }
    return nullptr;
}

void RememberLastSubscription(Player& player) {
    const schema::Subscription* active = FindActive(player, GameConstants::MainSubscriptionGroupId);
    schema::SubscriptionState& state = *player.Record().mutable_subscriptions();
    state.set_last_subscription_active(active != nullptr);
    if (!active) return;
    const schema::IAPComponent& product = *FindProduct(player, active->entity_template_id());
    state.set_last_subscription_msrp(product.msrp_pennies());
    state.set_last_subscription_duration_days(product.subscription_duration_days());
    state.set_last_subscription_free_promotion_days(product.free_promotion_duration_days());
}

using Subscriptions = google::protobuf::RepeatedPtrField<schema::Subscription>;

// Whether there was any to move.
bool MoveIf(Subscriptions& from, Subscriptions& to, auto isChosen) {
    const int before = to.size();
    for (const schema::Subscription& subscription : from)
        if (isChosen(subscription)) *to.Add() = subscription;
    from.erase(std::remove_if(from.begin(), from.end(), isChosen), from.end());
    return to.size() > before;
}

void OnStatusChanged(Player& player) {
    RememberLastSubscription(player);
    player.SubscriptionStatusChanged.Raise(player.IsSubscriptionActive());
}

}

bool HasActiveSubscription(const Player& player, std::string_view groupId) {
    return FindActive(player, groupId) != nullptr;
}

bool IsSubscriptionOnTrial(const Player& player, DateTime now) {
    const schema::Subscription* active = FindActive(player, GameConstants::MainSubscriptionGroupId);
    if (!active) return false;
    const std::chrono::days trial(
        FindProduct(player, active->entity_template_id())->free_promotion_duration_days());
    return now < ToDateTime(active->first_created()) + trial;
}

void ActivateSubscription(Player& player, std::int32_t productEtid, const std::string& subscriptionId,
                          DateTime expiresOn, DateTime now) {
    const schema::IAPComponent* product = FindProduct(player, productEtid);
    if (!product) {
        log.Error("There is no subscription with the etid ", productEtid);
        return;
    }
    const auto verified = ToTimestamp(now);
    Subscriptions& active = *player.Record().mutable_subscriptions()->mutable_active_subscriptions();
    Subscriptions& lapsed = *player.Record().mutable_subscriptions()->mutable_inactive_subscriptions();

    // A renewal that is heard of late goes on with the same subscription, and begins no second trial.
    const auto isThisOne = [&](const schema::Subscription& other) {
        return other.subscription_id() == subscriptionId;
    };
    if (expiresOn <= now && std::ranges::any_of(lapsed, isThisOne)) return;
    const bool hadLapsed = MoveIf(lapsed, active, isThisOne);
    const auto known = std::ranges::find_if(active, isThisOne);
    if (known != active.end()) {
        log.Info("Renewed subscription successfully ", productEtid);
        const bool isRenewed = ToDateTime(known->expires_on()).UnixSeconds() != expiresOn.UnixSeconds();
        *known->mutable_last_verified() = verified;
        *known->mutable_expires_on() = ToTimestamp(expiresOn);
        if (isRenewed) TrackSubscriptionPurchase(player, productEtid);
        if (hadLapsed) OnStatusChanged(player);
        return;
    }

    schema::Subscription& added = *active.Add();
    added.set_entity_template_id(productEtid);
    added.set_subscription_id(subscriptionId);
    *added.mutable_first_created() = verified;
    *added.mutable_last_verified() = verified;
    *added.mutable_expires_on() = ToTimestamp(expiresOn);
    if (product->free_promotion_duration_days() < 1) TrackSubscriptionPurchase(player, productEtid);
    player.Record().clear_subscriber_rewards();  // the first is due at once
    OnStatusChanged(player);
}

bool HasExpired(const schema::Subscription& subscription, DateTime expiredBy) {
    return subscription.has_expires_on() && ToDateTime(subscription.expires_on()) <= expiredBy;
}

void LapseSubscriptions(Player& player, DateTime expiredBy) {
    schema::SubscriptionState& state = *player.Record().mutable_subscriptions();
    const auto hasExpired = [&](const auto& subscription) { return HasExpired(subscription, expiredBy); };
    if (MoveIf(*state.mutable_active_subscriptions(), *state.mutable_inactive_subscriptions(), hasExpired))
        OnStatusChanged(player);
}

bool HasPremiumAccount(const Player& player) {
    return player.Record().gratis_account() || player.IsSubscriptionActive();
}

void SetGratis(Player& player, bool isOn) {
    player.Record().set_gratis_account(isOn);
    if (isOn) player.Record().clear_subscriber_rewards();
    player.GratisStatusChanged.Raise(isOn);
}

std::optional<PendingSubscriberGrant> CheckForSubscriberGrants(const Player& player, DateTime time) {
    using DateTimeExtensions::DayIndex;
    if (!HasPremiumAccount(player)) return {};
    std::int32_t days = 1;
    if (player.Record().has_subscriber_rewards()) {
        const DateTime last = ToDateTime(player.Record().subscriber_rewards().last_reward_date());
        days = DayIndex(ToLocalTime(time)) - DayIndex(ToLocalTime(last));
    }
    if (days < 1) return {};
    return PendingSubscriberGrant{
        days, GetSubscriberGrants(player, player.Tuning().subscriber_reward_grant_list())};
}

GrantList GetSubscriberGrants(const Player& player, std::int32_t grantListEtid) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(grantListEtid);
    return et ? SumResourceGrants(et->components().grant_list().grants()) : GrantList();
}

}
