/*
 * Answers when timed things of a player end, and starts or prolongs them. The save holds one map
 * from id to end time; boosters use their enum value as the id, so their methods are thin layers
 * over the cooldown ones. A booster is prolonged by adding its duration to the end that is already
 * set, and the number of stacks is not stored but worked out from the time left. An active
 * subscription or full automation can stand in for a running timer.
 */
#include <cmath>

#include "common/numbers/integer.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/subscriptions.h"
#include "runtime/clock/game_time.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_constants.h"
#include "runtime/logging/logger.h"
#include "runtime/service_locator.h"
#include "schema/content/battle_config.pb.h"
#include "schema/player/booster.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.Player");

bool Player::IsCooldownActive(std::int32_t id) const { return WasCooldownActive(id, GameTime::Now()); }

// The end itself no longer counts as active, nor does an id that has no entry.
bool Player::WasCooldownActive(std::int32_t id, DateTime time) const {
    const auto end = record_->cooldowns().find(id);
    return end != record_->cooldowns().end() && time < ToDateTime(end->second);
}

// An id without an entry gives the present time, so that nothing remains to wait for. An entry
// that has run out still gives its old end, which lies in the past.
DateTime Player::GetCooldown(std::int32_t id) const {
    const auto end = record_->cooldowns().find(id);
    return end == record_->cooldowns().end() ? GameTime::Now() : ToDateTime(end->second);
}

// Counts from now and overwrites the end that was set. To add to a running one, use IncCooldown.
void Player::SetCooldown(std::int32_t id, float seconds) {
    (*record_->mutable_cooldowns())[id] = ToTimestamp(GameTime::Now() + FromSeconds(seconds));
}

void Player::IncCooldown(std::int32_t id, float seconds) {
    // A running cooldown grows from its end: with 5 minutes left, 10 more make 15. One that has
    // run out starts from now, as the time since its end would otherwise be taken off.
    if (IsCooldownActive(id))
        (*record_->mutable_cooldowns())[id] = ToTimestamp(GetCooldown(id) + FromSeconds(seconds));
    else SetCooldown(id, seconds);
}

// An empty slot has no etid, which protobuf reads as 0, so the search for 0 finds the first free
// one.
bool Player::HasEmptyPowerUpSlot() const { return GetPowerUpSlot(0) != -1; }

// Active means that it sits in a slot; its cooldown plays no part.
bool Player::IsPowerUpActive(std::int32_t powerUpEtid) const { return GetPowerUpSlot(powerUpEtid) != -1; }

std::int32_t Player::GetPowerUpSlot(std::int32_t powerUpEtid) const {
    for (int i = 0; i < record_->power_up_slot_states_size(); ++i)
        if (record_->power_up_slot_states(i).power_up_etid() == powerUpEtid) return i;
    return -1;
}

bool Player::IsSubscriptionActive() const {
    return HasActiveSubscription(*this, GameConstants::MainSubscriptionGroupId);
}

bool Player::IsBoosterActive(schema::Booster booster) const {
    return WasBoosterActive(booster, GameTime::Now());
}

// A subscription counts as a running booster even when the booster has no cooldown entry.
bool Player::WasBoosterActive(schema::Booster booster, DateTime time) const {
    return LocalPlayer().IsSubscriptionActive() || WasCooldownActive(booster, time);
}

DateTime Player::GetBoosterCooldown(schema::Booster booster) const { return GetCooldown(booster); }

TimeSpan Player::GetBoosterRemainingDuration(schema::Booster booster) const {
    return GetBoosterCooldown(booster) - GameTime::Now();
}

// In seconds, for one activation. GetBoosterStacks tells how many of them may be piled up.
float Player::GetBoosterDuration(schema::Booster booster) const {
    const schema::GeneralConfigComponent& config = GeneralConfig();
    switch (booster) {
        case schema::BoosterCoins: return config.coin_boost_duration();
        case schema::BoosterTowers: return config.tower_boost_duration();
        case schema::BoosterAutoMerge: return config.auto_merge_duration();
        default: log.Error("Unknown booster: ", static_cast<int>(booster)); return 0;
    }
}

std::int32_t Player::GetBoosterStacks(schema::Booster booster) const {
    const schema::GeneralConfigComponent& config = GeneralConfig();
    switch (booster) {
        case schema::BoosterCoins: return config.coin_boost_stack();
        case schema::BoosterTowers: return config.tower_boost_stack();
        case schema::BoosterAutoMerge: return 1;
        default: log.Error("Unknown booster: ", static_cast<int>(booster)); return 0;
    }
}

std::int32_t Player::GetBoosterActiveStacks(schema::Booster booster) const {
    if (!IsBoosterActive(booster)) return 0;
    const auto remaining = static_cast<float>(ToSeconds(GetBoosterRemainingDuration(booster)));
    // A stack that has begun counts in full: with a duration of 600 seconds, 900 left give 1.5 and
    // so 2 stacks.
    return ToInteger<std::int32_t>(std::ceil(remaining / GetBoosterDuration(booster)));
}

// With two stacks of 600 seconds, 900 left refuse another one and 600 left allow it. The time left
// thus never grows beyond stacks times duration by this way. A subscriber with no time left on the
// booster's own cooldown can still add to it.
bool Player::CanActiveBooster(schema::Booster booster) const {
    return !IsBoosterActive(booster) || GetBoosterActiveStacks(booster) < GetBoosterStacks(booster);
}

void Player::ActivateBooster(schema::Booster booster) {
    if (CanActiveBooster(booster)) IncCooldown(booster, GetBoosterDuration(booster));
}

bool Player::IsAutoMergeEnabled() const {
    // These two ignore the player's preference, which matters only for the booster below.
    if (IsFullAutomationEnabled() || IsFeatureUnlocked(KnownETs::AutoAutoMerge)) return true;
    return IsBoosterActive(schema::BoosterAutoMerge) && ServiceLocator::Preferences &&
           ServiceLocator::Preferences->AutoMergeEnabled();
}

}
