#pragma once

#include <cstdint>
#include <string>

#include "shop/store/store_listing.h"

// What a player reads of a plan before subscribing.
namespace Zedoza::Game::SubscriptionDialogUtils {

// A plan as the store would sell it to this player: a trial comes once in a lifetime.
StoreListing GetOffer(std::int32_t planEtid);

std::string GetDurationLabel(std::int32_t days);          // "month"; empty for an odd period
std::string GetPromoText(const StoreListing& plan);       // "$7.99/month"
std::string GetDisclaimerText(const StoreListing& plan);  // markup, with links

}
