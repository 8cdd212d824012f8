#pragma once

#include <cstdint>
#include <string>

#include "shop/store/store_listing.h"

// What a player reads of a plan before subscribing.
namespace Zedoza::Game::SubscriptionDialogUtils {

std::string GetDurationLabel(std::int32_t days);          // "month"; empty for an odd period
std::string GetPromoText(const StoreListing& plan);       // "$7.99/month"
std::string GetDisclaimerText(const StoreListing& plan);  // markup, with links

}
