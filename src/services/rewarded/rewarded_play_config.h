#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "common/files/json.h"

namespace Zedoza::Services::Rewarded {

struct GiftCardProductImage {
    std::string ImageType;  // "logo", "card"
    std::string ImageUrl;
};

// A gift card, as its provider describes it.
struct GiftCardProduct {
    static constexpr std::int32_t kMinUsdPennies = 100;

    std::string ProductId;
    std::string Name;
    std::string Category;
    std::string Disclosure;
    std::string Description;
    std::vector<std::string> CurrencyCodes;
    std::int32_t MinUsdPennies = 0;
    std::int32_t MaxUsdPennies = 0;
    std::vector<std::string> CountryCodes;
    std::vector<GiftCardProductImage> Images;

    const GiftCardProductImage* GetLogo() const;  // else a picture of the card, else null

    [[nodiscard]] static std::optional<GiftCardProduct> ParseFrom(const Json& object);
};

// The ways to cash out. In a campaign the player chooses later, at the provider.
struct RewardedPlayGiftCardConfig {
    bool UseCustomProductIcons = false;
    std::string MultiProductCampaignId;
    std::int32_t MultiProductRewardMinValuePennies = 0;
    std::string DonationProductCampaignId;
    std::int32_t DonationProductRewardMinValuePennies = 0;
    std::vector<GiftCardProduct> Products;  // in the service's order

    std::int32_t LeastPayout() const;  // in cents; the largest number where there is nothing to choose

    // Also fetches the logos ahead of the screen that shows them.
    [[nodiscard]] static std::optional<RewardedPlayGiftCardConfig> Parse(const Json* object);
};

struct RewardedPlayConfig {
    std::int64_t RedeemRateSeconds = -1;
    std::int32_t CoinsPerPenny = -1;
    std::string ExtendedConfiguration;
    RewardedPlayGiftCardConfig RewardGiftCardConfig;

    // Rounded down. At a rate of 0 coins are worth nothing.
    std::int64_t ToPennies(std::int64_t coins) const;

    [[nodiscard]] static std::optional<RewardedPlayConfig> Parse(const Json* object);
};

}
