#include "player/features/daily_bonus_claim_policy.h"

#include <chrono>

#include "common/texts/date_text.h"
#include "content/requirements/requirement_manager.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "schema/content/daily_bonus.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using namespace std::chrono;

// Two starts set the game's clock a little differently.
constexpr minutes ClockError(1);

DateTime DailyBonusClaimPolicy::TodaysClaimDate(DateTime now) const {
    if (bonus_.has_time_of_day()) return LastTimeOfDay(now);
    if (bonus_.has_experimental_cooldown() && state_ && NextClaimDate(now) >= now)
        return ToDateTime(state_->state_generation_date());
    return now;
}

DateTime DailyBonusClaimPolicy::NextClaimDate(DateTime now) const {
    if (bonus_.has_time_of_day()) {
        const DateTime next = NextTimeOfDay(now);
        // After a flight that hour may come too soon for new cards.
        return !state_ || IsOfferOver(next) ? next : NextTimeOfDay(next);
    }
    if (bonus_.has_experimental_cooldown() && state_)
        return ToDateTime(state_->state_generation_date()) + seconds(SecondsBetweenClaims());
    if (bonus_.has_last_claim_cooldown() && state_ && state_->has_last_claim_date())
        return ToDateTime(state_->last_claim_date()) + seconds(SecondsBetweenClaims());
    return now;
}

// A cool-down is that of its last variant that is unlocked, else of its first; without any it is a day.
std::int32_t DailyBonusClaimPolicy::SecondsBetweenClaims() const {
    const auto& variants = bonus_.has_experimental_cooldown() ? bonus_.experimental_cooldown().variants()
                                                              : bonus_.last_claim_cooldown().variants();
    if (variants.empty()) return seconds(days(1)).count();
    const schema::DailyBonusCoolDownVariant* chosen = &variants[0];
    for (const schema::DailyBonusCoolDownVariant& variant : variants)
        if (RequirementManager::CheckUnlock(GetRequirements(variant), player_, GameTime::Now()))
            chosen = &variant;
    return chosen->reward_frequency_seconds();
}

bool DailyBonusClaimPolicy::IsOfferOver(DateTime now) const {
    const DateTime dealt = ToDateTime(state_->state_generation_date());
    if (dealt > now + ClockError) return true;
    const DateTime due = TodaysClaimDate(now);
    return bonus_.has_time_of_day() ? due >= dealt + GameTime::ShortestDay : due > dealt;
}

// Not a day before the next one: when clocks change, that is another hour.
DateTime DailyBonusClaimPolicy::LastTimeOfDay(DateTime now) const {
    const hours claimHour(bonus_.time_of_day().local_hour());
    return ToUniversalTime(DateTime{floor<days>(ToLocalTime(now).sinceYearOne - claimHour) + claimHour});
}

DateTime DailyBonusClaimPolicy::NextTimeOfDay(DateTime now) const {
    const hours claimHour(bonus_.time_of_day().local_hour());
    TimeSpan local = ToLocalTime(now).sinceYearOne;
    if (local % days(1) >= claimHour) local += hours(bonus_.time_of_day().reward_frequency_hours());
    return ToUniversalTime(DateTime{floor<days>(local) + claimHour});
}

}
