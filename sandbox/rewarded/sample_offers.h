#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "common/files/json.h"

// What rewarded play offers and pays out here. None of it is worth anything.
namespace Zedoza::Sandbox::SampleOffers {

constexpr std::int64_t ThisGame = 1, PartnerGame = 2;  // as the catalog numbers its apps
constexpr int CoinsPerPenny = 10;

struct Offer {
    enum Kind { Milestone, Bar, RepeatingBar };

    std::int64_t id;  // the game's content knows its own offers by it
    std::int64_t app;
    const char* description;
    int pennies;
    Kind kind = Milestone;
};
constexpr std::int64_t OfferSeconds = 30 * 24 * 60 * 60;

const Offer* Find(std::int64_t offerId);

// In cents, for a campaign or else a gift card; none if there is no such thing.
std::optional<int> MinimumOf(std::string_view campaignId, std::string_view productId);

Json Catalog(const std::string& host);
Json Config();

}
