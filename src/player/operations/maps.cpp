/*
 * Keeps a player's small named values (counters, flags, timestamps, client timers) in maps inside
 * the player record. Getters look a name up without adding it, and setters create or overwrite the
 * entry. Script completion and single-time reward claims are built on the same maps, under keys
 * made from an etid.
 */
#include "player/player.h"
#include "player/record_values.h"
#include "player/saved_names.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

std::int32_t Player::GetCounterValue(std::string_view name) const {
    return ValueOr(record_->counters(), std::string(name), 0);
}

void Player::SetCounter(std::string_view name, std::int32_t value) {
    (*record_->mutable_counters())[std::string(name)] = value;
}

// The old value is widened to 64 bits before the addition, so the sum cannot overflow before
// Saturate narrows it: 2147483647 plus 1 reaches it as 2147483648.
std::int32_t Player::IncrementCounter(std::string_view name, std::int32_t amount) {
    const std::int32_t value = Saturate(std::int64_t{GetCounterValue(name)} + amount);
    SetCounter(name, value);
    return value;
}

// The caller chooses the fallback; FlagRequirement passes -1, which tells an unset flag from a
// stored 0.
std::int32_t Player::GetFlag(std::string_view name, std::int32_t defaultValue) const {
    return ValueOr(record_->flags(), std::string(name), defaultValue);
}

// The default applies only when there is no entry. A stored flag must exceed the threshold: with
// threshold 0, a stored 1 gives true and a stored 0 gives false even if defaultValue is true.
bool Player::CheckFlag(std::string_view name, bool defaultValue, std::int32_t threshold) const {
    const auto flag = record_->flags().find(std::string(name));
    return flag == record_->flags().end() ? defaultValue : flag->second > threshold;
}

DateTime Player::GetTimestamp(std::string_view name) const {
    const auto timestamp = record_->timestamps().find(std::string(name));
    return timestamp == record_->timestamps().end() ? DateTime() : ToDateTime(timestamp->second);
}

void Player::SetTimestamp(std::string_view name, DateTime time) {
    (*record_->mutable_timestamps())[std::string(name)] = ToTimestamp(time);
}

std::optional<DateTime> Player::TryGetTimerDateTime(std::string_view name) const {
    const auto timer = record_->client_timers().find(std::string(name));
    // An empty optional tells a missing timer from one stored as 0, which is a real time.
    if (timer == record_->client_timers().end()) return {};
    return DateTime::FromUnixSeconds(timer->second);
}

bool Player::IsUXScriptComplete(std::int32_t etid) const { return CheckFlag(SavedFlags::LessonLearnt(etid)); }

void Player::MarkUXScriptComplete(std::int32_t etid) {
    (*record_->mutable_flags())[SavedFlags::LessonLearnt(etid)] = 1;
}

bool Player::HasClaimedSingleTimeReward(std::int32_t etid) const {
    return GetCounterValue(SavedCounters::SingleTimeRewards(etid)) > 0;
}

void Player::MarkSingleRewardClaimed(std::int32_t etid) {
    IncrementCounter(SavedCounters::SingleTimeRewards(etid), 1);
}

}
