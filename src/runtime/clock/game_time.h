#pragma once

#include <chrono>
#include <cstdint>

#include "common/date_time.h"

// The only clock and the only calendar of game rules. The server sets the clock; the player's own midnight
// begins the day. What the device's date says decides nothing.
namespace Zedoza::Game::GameTime {

DateTime Now();
DateTime NowLocal();  // as a clock on the player's wall shows it
DateTime NowToday();  // the local midnight at which today began

// The moment at which that day begins, or a time of it: 1 for tomorrow.
DateTime Midnight(std::int32_t daysAhead, TimeSpan timeOfDay = {});

// Whoever travels meets the next day sooner, but one who only changes the time zone gets none an hour.
constexpr std::chrono::hours ShortestDay{12};

}
