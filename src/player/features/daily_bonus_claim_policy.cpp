#include "player/features/daily_bonus_claim_policy.h"

#include <chrono>

#include "content/requirements/requirement_manager.h"
#include "player/player.h"
#include "player/record_values.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_manager.h"
#include "runtime/device/device_clock.h"
#include "runtime/service_locator.h"
#include "schema/content/daily_bonus.pb.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using namespace std::chrono;

DateTime DailyBonusClaimPolicy::TodaysClaimDate(DateTime now) const {
    if (bonus_.has_time_of_day()) return NextTimeOfDay() - days(1);
    if (bonus_.has_experimental_cooldown() && state_ && NextClaimDate(now) >= now)
        return ToDateTime(state_->state_generation_date());
    return now;
}

DateTime DailyBonusClaimPolicy::NextClaimDate(DateTime now) const {
    if (bonus_.has_time_of_day()) return NextTimeOfDay();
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

static TimeSpan DevelopersOffset() {
    const auto& time = ServiceLocator::Time;
    return time ? time->GameTime() - time->GetGameTime() : TimeSpan();
}

// By the device's clock, in the time zone in which the game was started.
DateTime DailyBonusClaimPolicy::NextTimeOfDay() const {
    const seconds utcOffset(player_.Record().utc_offset_seconds());
    const hours claimHour(bonus_.time_of_day().local_hour());
    TimeSpan local = DeviceClock::Current().UtcNow().sinceYearOne + DevelopersOffset() + utcOffset;
    if (local % days(1) >= claimHour) local += hours(bonus_.time_of_day().reward_frequency_hours());
    return DateTime{floor<days>(local) + claimHour} - utcOffset;
}

}
