/*
 * Keeps the player's subscriptions in two lists of the save, active and inactive, and moves them
 * between the two as news from the store arrives. Activation adds or revives an entry by its id,
 * and lapsing puts it aside where a late renewal can find it again. Changes of status go through
 * one helper that updates the remembered state and then raises the event. The daily subscriber
 * gift builds on the same state: checking for it changes nothing, and remembering it closes the
 * day.
 */
#include "player/rules/subscriptions.h"

#include <algorithm>
#include <chrono>

#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/spending.h"
#include "player/saved_names.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_utils.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.SubscriptionState");

constexpr std::chrono::days GraceElsewhere{7};

namespace {

// None once the plan has left the content. Whoever pays for it stays a member.
const schema::IAPComponent* FindPlan(const Player& player, std::int32_t planEtid) {
    const schema::EntityTemplate* et = planEtid ? player.GetEntityTemplateById(planEtid) : nullptr;
    return et && et->components().has_iap() ? &et->components().iap() : nullptr;
}

// A subscription without a group counts for the main one. That includes one whose plan was unknown
// when it was added, since its group is then left empty.
std::string_view GroupOf(const schema::Subscription& subscription) {
    if (subscription.group_id().empty()) return GameConstants::MainSubscriptionGroupId;
    return subscription.group_id();
}

// The pointer leads into the active list, so it must not be kept across a move between the lists.
const schema::Subscription* FindActive(const Player& player, std::string_view groupId) {
    const auto& active = player.Record().subscriptions().active_subscriptions();
    const auto found = std::ranges::find(active, groupId, GroupOf);
    return found == active.end() ? nullptr : &*found;
}

void RememberLastSubscription(Player& player) {
    const schema::Subscription* active = FindActive(player, GameConstants::MainSubscriptionGroupId);
    schema::SubscriptionState& state = *player.Record().mutable_subscriptions();
    // The flag is written every time, but price and duration only when a plan is found. After a
    // lapse they still describe the last known plan.
    state.set_last_subscription_active(active != nullptr);
    const schema::IAPComponent* plan = active ? FindPlan(player, active->entity_template_id()) : nullptr;
    if (!plan) return;
    state.set_last_subscription_msrp(plan->msrp_pennies());
    state.set_last_subscription_duration_days(plan->subscription_duration_days());
}

using Subscriptions = google::protobuf::RepeatedPtrField<schema::Subscription>;

// Whether there was any to move.
bool MoveIf(Subscriptions& from, Subscriptions& to, auto isChosen) {
    const int before = to.size();
    // The chosen ones are copied before they are erased. The test runs once in each pass and must
    // answer alike both times, or an entry could be lost or doubled.
    for (const schema::Subscription& subscription : from)
        if (isChosen(subscription)) *to.Add() = subscription;
    from.erase(std::remove_if(from.begin(), from.end(), isChosen), from.end());
    return to.size() > before;
}

void OnStatusChanged(Player& player) {
    // Comes before the event, so that listeners find the remembered state up to date.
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
    // The length of the trial is the one stored when the main subscription was added. With 7 days,
    // one created on the 1st at noon is on trial until the 8th at noon; with 0 the trial ends as
    // it starts.
    const std::chrono::days trial(player.Record().subscriptions().last_subscription_free_promotion_days());
    return now < ToDateTime(active->first_created()) + trial;
}

bool HasPaidTimeLeft(const Player& player, DateTime now) {
    const auto& active = player.Record().subscriptions().active_subscriptions();
    return std::ranges::any_of(active, [&](const schema::Subscription& subscription) {
        // Handing in the subscription's own store keeps the grace for other stores out of it, so
        // only the date in the save counts.
        return GroupOf(subscription) == GameConstants::MainSubscriptionGroupId &&
               !HasExpired(subscription, now, subscription.store());
    });
}

void ActivateSubscription(Player& player, std::int32_t planEtid, const std::string& subscriptionId,
                          DateTime expiresOn, DateTime now, const std::string& store,
                          std::optional<std::int32_t> trialDays) {
    const auto verified = ToTimestamp(now);
    Subscriptions& active = *player.Record().mutable_subscriptions()->mutable_active_subscriptions();
    Subscriptions& lapsed = *player.Record().mutable_subscriptions()->mutable_inactive_subscriptions();

    // A renewal that is heard of late goes on with the same subscription.
    const auto isThisOne = [&](const schema::Subscription& other) {
        return other.subscription_id() == subscriptionId;
    };
    // Has to come before the search, which looks only through the active list. The result also
    // tells whether the player's status changes below.
    const bool hadLapsed = MoveIf(lapsed, active, isThisOne);
    const auto known = std::ranges::find_if(active, isThisOne);
    if (known != active.end()) {
        log.Info("Renewed subscription successfully ", known->entity_template_id());
        const DateTime end = ToDateTime(known->expires_on());
        // Only news of a period that is already over and ends before the known one is dropped. An
        // earlier end that still lies ahead is taken over, and so is any date for a subscription
        // that had lapsed.
        if (!hadLapsed && expiresOn < end && expiresOn <= now) return;  // an earlier period, told late
        // Compared in whole seconds, so that a smaller difference between the dates isn't booked
        // as another payment.
        const bool isRenewed = end.UnixSeconds() < expiresOn.UnixSeconds();
        *known->mutable_last_verified() = verified;
        *known->mutable_expires_on() = ToTimestamp(expiresOn);
        known->set_store(store);
        if (isRenewed && known->entity_template_id())
            TrackSubscriptionPurchase(player, known->entity_template_id());
        // A renewal of a subscription that was active all along changes no status, so no event is
        // raised for it.
        if (hadLapsed) OnStatusChanged(player);
        return;
    }

    schema::Subscription& added = *active.Add();
    added.set_entity_template_id(planEtid);
    added.set_subscription_id(subscriptionId);
    added.set_store(store);
    *added.mutable_first_created() = verified;
    *added.mutable_last_verified() = verified;
    *added.mutable_expires_on() = ToTimestamp(expiresOn);
    if (const schema::IAPComponent* plan = FindPlan(player, planEtid))
        added.set_group_id(plan->subscription_group_id());
    // True only when 0 days were explicitly given. Without a value nothing is booked, and neither
    // is it for a trial of 7 days, whose first payment is booked when a later end is reported.
    if (trialDays == 0) TrackSubscriptionPurchase(player, planEtid);
    // IsSubscriptionOnTrial looks at the main group alone, so other groups must not overwrite its
    // days. A missing value stores 0 and thereby clears the trial of an earlier subscription.
    if (GroupOf(added) == GameConstants::MainSubscriptionGroupId)
        player.Record().mutable_subscriptions()->set_last_subscription_free_promotion_days(
            trialDays.value_or(0));
    player.Record().clear_subscriber_rewards();  // the first is due at once
    OnStatusChanged(player);
}

bool HasExpired(const schema::Subscription& subscription, DateTime expiredBy, std::string_view store) {
    const bool isOfThisStore = subscription.store().empty() || subscription.store() == store;
    const TimeSpan grace = isOfThisStore ? std::chrono::days(0) : GraceElsewhere;
    // The moment of expiry itself already counts as expired. A subscription without a date never
    // expires here and can lapse only by being revoked.
    return subscription.has_expires_on() && ToDateTime(subscription.expires_on()) + grace <= expiredBy;
}

void LapseSubscriptions(Player& player, DateTime expiredBy, std::string_view store,
                        const std::vector<std::string>& revokedIds) {
    schema::SubscriptionState& state = *player.Record().mutable_subscriptions();
    const auto isOver = [&](const schema::Subscription& subscription) {
        return HasExpired(subscription, expiredBy, store) ||
               std::ranges::count(revokedIds, subscription.subscription_id()) > 0;
    };
    // The event is raised once however many have lapsed, and not at all if none has.
    if (MoveIf(*state.mutable_active_subscriptions(), *state.mutable_inactive_subscriptions(), isOver))
        OnStatusChanged(player);
}

bool HasPremiumAccount(const Player& player) {
    return player.Record().gratis_account() || player.IsSubscriptionActive();
}

void SetGratis(Player& player, bool isOn) {
    player.Record().set_gratis_account(isOn);
    // Without a remembered gift the next check finds one due straight away.
    if (isOn) player.Record().clear_subscriber_rewards();
    player.GratisStatusChanged.Raise(isOn);
}

// Midnight is found on the local calendar and then turned back into universal time. At two hours
// ahead, 23:30 on the 1st is 01:30 on the 2nd, whose beginning is 22:00 universal time on the 1st.
static DateTime BeginningOfDay(DateTime time) {
    return ToUniversalTime({std::chrono::floor<std::chrono::days>(ToLocalTime(time).sinceYearOne)});
}

std::optional<PendingSubscriberGrant> CheckForSubscriberGrants(const Player& player, DateTime time) {
    using DateTimeExtensions::DayIndex;
    if (!HasPremiumAccount(player)) return {};
    // Stays 1 for a player who has no gift on record, so the first needs no wait.
    std::int32_t days = 1;
    if (player.Record().has_subscriber_rewards()) {
        const DateTime last = ToDateTime(player.Record().subscriber_rewards().last_reward_date());
        // Counts calendar days, not hours: a gift at 23:00 and a visit at 01:00 the next morning
        // are 1 day apart.
        days = DayIndex(ToLocalTime(time)) - DayIndex(ToLocalTime(last));
        // The two days must also begin at least ShortestDay apart. Otherwise a change of time zone
        // could turn the calendar early and bring another gift too soon.
        if (BeginningOfDay(time) < player.GetTimestamp(SavedTimes::SubscriberGiftDay) + GameTime::ShortestDay)
            return {};
    }
    // Covers a second visit on the same day, and a clock that has been set back to before the last
    // gift.
    if (days < 1) return {};
    return PendingSubscriberGrant{
        days, GetSubscriberGrants(player, player.Tuning().subscriber_reward_grant_list())};
}

// Writes both dates that CheckForSubscriberGrants reads. Until it is called after paying, the same
// gift keeps being offered.
void RememberSubscriberGrant(Player& player, DateTime time) {
    *player.Record().mutable_subscriber_rewards()->mutable_last_reward_date() = ToTimestamp(time);
    player.SetTimestamp(SavedTimes::SubscriberGiftDay, BeginningOfDay(time));
}

GrantList GetSubscriberGrants(const Player& player, std::int32_t grantListEtid) {
    const schema::EntityTemplate* et = player.GetEntityTemplateById(grantListEtid);
    // A grant list that the content doesn't know gives an empty list, so a pending gift can hold
    // no grants.
    return et ? SumResourceGrants(et->components().grant_list().grants()) : GrantList();
}

}
