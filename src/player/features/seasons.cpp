/*
 * Turns a season's date in the content and a year into its start and end, and tests its terms and
 * progress. GetNominalEnd rests on GetStart and that on ReadStartDate, so an unreadable date comes
 * out as an empty result from each.
 */
#include "player/features/seasons.h"

#include <chrono>
#include <stdexcept>

#include "common/texts/date_text.h"
#include "content/date.h"
#include "schema/content/seasonal_achievement.pb.h"
#include "schema/player/achievement_state.pb.h"
#include "schema/values.pb.h"

namespace Zedoza::Game::Seasons {

static std::optional<DateTime> ReadStartDate(const schema::SeasonalAchievementComponent& season,
                                             std::int32_t year) {
    schema::Date date = season.start_date();
    date.set_year(year);
    if (date.month() == 2 && date.day() == 29 && !std::chrono::year(year).is_leap()) date.set_day(28);
    // Callers get an empty result for such a date and needn't catch anything.
    try {
        return Date::ToDateTime(date);
    } catch (const std::invalid_argument&) {
        return {};
    }
}

std::optional<DateTime> GetStart(const schema::SeasonalAchievementComponent& season, std::int32_t year) {
    const auto start = ReadStartDate(season, year);
    // Only a date marked as local is converted; others are taken as UTC already.
    return start && season.start_date().type() == schema::DateType_Local ? ToUniversalTime(*start) : start;
}

std::optional<DateTime> GetNominalEnd(const schema::SeasonalAchievementComponent& season, std::int32_t year) {
    const auto start = GetStart(season, year);
    if (!start) return {};
    return *start + std::chrono::seconds(season.duration_seconds());
}

bool HasLastChanceTerms(const schema::SeasonalAchievementComponent& season) {
    return season.last_chance_coin_cost() > 0 && season.last_chance_seconds() > 0;
}

// A tier above the first counts even with a score of 0.
bool HasProgress(const schema::AchievementState& state) {
    return state.score() > 0 || state.tier_index() > 0;
}

}
