#pragma once

#include <cstdint>

// The local player's daily bonuses, by their template ids.
namespace Zedoza::Game::DailyBonus {

bool IsOpen(std::int32_t etid);
bool IsReady(std::int32_t etid);  // something in it is free, or new cards are due
bool IsAnyReady();                // of those that are open

// Deals the cards or resets the ladder of an open bonus, if that is due.
void UpdateIfRequired(std::int32_t etid);
void UpdateAllIfRequired();

}
