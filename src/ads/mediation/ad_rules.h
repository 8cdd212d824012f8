#pragma once

#include <cstdint>
#include <string_view>

// Small things that every kind of advert needs.
namespace Zedoza::Game {

std::int32_t PlayerVariant(std::string_view experiment);  // 0 outside it

// The ad-free time that a reward has bought is still running.
bool IsInAdFreeTime();
// That is over, the operator has adverts on, and the player is neither a subscriber nor exempt.
bool MayForceAds();
}
