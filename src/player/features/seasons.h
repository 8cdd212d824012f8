#pragma once

#include <cstdint>
#include <optional>

#include "common/date_time.h"

namespace schema {
class AchievementState;
class SeasonalAchievementComponent;
}

namespace Zedoza::Game {

// The calendar of seasonal achievements. A season is known by its template and the year in which it starts.
namespace Seasons {

// In UTC; 29 February is the 28th in other years. None where the content gives no date.
std::optional<DateTime> GetStart(const schema::SeasonalAchievementComponent& season, std::int32_t year);

// Without an extension.
std::optional<DateTime> GetNominalEnd(const schema::SeasonalAchievementComponent& season, std::int32_t year);

// Whether it can be had for coins after its end, and whether the player's progress is worth it.
bool HasLastChanceTerms(const schema::SeasonalAchievementComponent& season);
bool HasProgress(const schema::AchievementState& state);

}

}
