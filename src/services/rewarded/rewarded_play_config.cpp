/*
 * Reads how coins turn into money and which gift cards they can buy. Parsing goes from the play
 * config through the gift card config to each product and its lists, and it is all or nothing: one
 * refused product refuses everything above it. Dollar amounts become pennies while they are read,
 * so LeastPayout compares whole pennies. Reading the products also starts loading their logos,
 * unless custom icons are in use.
 */
#include "services/rewarded/rewarded_play_config.h"

#include <QImage>
#include <cmath>
#include <limits>

#include "common/numbers/integer.h"
#include "presentation/pictures/image_cache.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "services/rewarded/rewarded_documents.h"

namespace Zedoza::Services::Rewarded {

using namespace DictionaryExtensions;

// In single precision, halves to even.
static std::int32_t DollarsToPennies(float dollars) { return RoundToInt(dollars * 100); }

// Stops at the first malformed entry and may leave the product half filled, so the caller must
// discard it on false, as ParseFrom does. Empty lists are accepted.
static bool ReadLists(const Json& data, GiftCardProduct& product) {
    const Json* currencies = SafeGetList(data, "currency_codes");
    const Json* countries = SafeGetList(data, "countries");
    const Json* images = SafeGetList(data, "images");
    if (!currencies || !countries || !images) return false;

    // A code that isn't a string becomes an empty entry, so positions still match the service's
    // list.
    for (const Json& code : *currencies)
        product.CurrencyCodes.push_back(code.is_string() ? code.get<std::string>() : "");
    for (const Json& country : *countries) {
        // On a value that isn't an object contains is false too, so this one test refuses a bare
        // string as well as an object without the key.
        if (!country.contains("abbr")) return false;
        product.CountryCodes.push_back(SafeGetString(country, "abbr"));
    }
    for (const Json& image : *images) {
        if (!image.contains("src") || !image.contains("type")) return false;
        // The order follows the struct's fields. Both are strings, so a swap would compile and
        // GetLogo would then find nothing.
        product.Images.push_back({SafeGetString(image, "type"), SafeGetString(image, "src")});
    }
    return true;
}

std::optional<GiftCardProduct> GiftCardProduct::ParseFrom(const Json& object) {
    static const Logger log("Zedoza.Services.Rewarded.GiftCardProduct");
    if (!object.contains("product")) return Refuse(log, "gift card product key is missing");
    const Json* data = SafeGetDict(object, "product");
    if (!data) return Refuse(log, "gift card product data is missing");

    const Json* skus = SafeGetList(*data, "skus");
    // Only the first sku sets the price range. The test for an empty list must come before front,
    // which is undefined on an empty array.
    if (!skus || skus->empty() || !skus->front().is_object()) return Refuse(log, "invalid sku");
    const float min = SafeGetFloat(skus->front(), "min", -1), max = SafeGetFloat(skus->front(), "max", -1);
    // Missing values read as -1. A missing min fails the first test; a missing max fails the
    // second, since a min of 0 or more is above -1.
    if (min < 0 || min > max) return Refuse(log, "invalid sku");

    GiftCardProduct product;
    product.ProductId = SafeGetString(*data, "id");
    product.Name = SafeGetString(*data, "name");
    product.Category = SafeGetString(*data, "category");
    product.Disclosure = SafeGetString(*data, "disclosure");
    product.Description = SafeGetString(*data, "description");
    // The floor applies to the minimum alone: a sku from 0.50 to 25 dollars gives 50 pennies,
    // raised to 100, and a maximum of 2500.
    product.MinUsdPennies = std::max(DollarsToPennies(min), kMinUsdPennies);
    product.MaxUsdPennies = DollarsToPennies(max);
    if (!ReadLists(*data, product)) return Refuse(log, "invalid currency codes, countries or images");
    return product;
}

// A logo anywhere in the list beats a card, and within a type the last one wins because the search
// runs backwards: card A, logo B, logo C gives C. The pointer leads into Images, so it must not
// outlive the product or a change to that list.
const GiftCardProductImage* GiftCardProduct::GetLogo() const {
    for (const std::string_view type : {"logo", "card"})
        for (auto image = Images.rbegin(); image != Images.rend(); ++image)
            if (image->ImageType == type) return &*image;
    return nullptr;
}

// A campaign counts only if it has an id, so a minimum without a campaign can't lower the result.
// With a multi-product campaign from 500, no donation campaign and products from 100 and 1000, the
// answer is 100.
std::int32_t RewardedPlayGiftCardConfig::LeastPayout() const {
    std::int32_t least = std::numeric_limits<std::int32_t>::max();
    if (!MultiProductCampaignId.empty()) least = MultiProductRewardMinValuePennies;
    if (!DonationProductCampaignId.empty()) least = std::min(least, DonationProductRewardMinValuePennies);
    for (const GiftCardProduct& product : Products) least = std::min(least, product.MinUsdPennies);
    return least;
}

// Does nothing without a cache or a picture. It is no coroutine and doesn't wait for the load, so
// parsing isn't held up by it.
static void CacheProductImage(const GiftCardProduct& product) {
    const GiftCardProductImage* logo = product.GetLogo();
    if (const auto& cache = Game::ServiceLocator::ImageCache; cache && logo)
        TaskExtensions::WrapErrors(cache->LoadImage(logo->ImageUrl));
}

std::optional<RewardedPlayGiftCardConfig> RewardedPlayGiftCardConfig::Parse(const Json* object) {
    static const Logger log("Zedoza.Services.Rewarded.RewardedPlayGiftCardConfig");
    constexpr std::string_view Failed = "Failed to parse gift card config - ";
    // These keys must be present even when their value is empty. That tells a campaign which is
    // switched off by an empty id from a reply that lacks the field.
    constexpr std::pair<const char*, const char*> Required[] = {
        {"MultiProductCampaignId", "campaign ID"},
        {"MultiProductRewardMinValuePennies", "multi product min value"},
        {"DonationProductCampaignId", "donate campaign ID"},
        {"DonationProductRewardMinValuePennies", "donate product min value"}};
    if (!object) return Refuse(log, Failed, "null response");
    for (const auto& [key, what] : Required)
        if (!object->contains(key)) return Refuse(log, Failed, "missing ", what);
    const Json* details = SafeGetDict(*object, "IndividualProductDetails");
    if (!details) return Refuse(log, Failed, "missing product details");

    RewardedPlayGiftCardConfig config{SafeGetBool(*object, "UseCustomProductIcons"),
                                      SafeGetString(*object, "MultiProductCampaignId"),
                                      SafeGetInt(*object, "MultiProductRewardMinValuePennies"),
                                      SafeGetString(*object, "DonationProductCampaignId"),
                                      SafeGetInt(*object, "DonationProductRewardMinValuePennies"),
                                      {}};
    for (const auto& [id, text] : details->items()) {
        // Each product is JSON text inside the JSON, so it is decoded a second time. A value that
        // isn't text becomes null and fails the object test below.
        const Json decoded = text.is_string() ? TryParseJson(text.get<std::string>()) : Json();
        if (!decoded.is_object()) return Refuse(log, Failed, "invalid json for product ", id);
        auto product = GiftCardProduct::ParseFrom(decoded);
        if (!product) return Refuse(log, Failed, "failed to parse product ", id);
        // This must come before the move on the next line, which empties the product. Loads
        // already started are not undone if a later product is refused.
        if (!config.UseCustomProductIcons) CacheProductImage(*product);
        config.Products.push_back(std::move(*product));
    }
    return config;
}

std::int64_t RewardedPlayConfig::ToPennies(std::int64_t coins) const {
    // Keeps the division below from a rate of 0, and from the -1 of a config that was never
    // parsed.
    if (CoinsPerPenny <= 0) return 0;
    // At 15 coins per penny, 100 coins give 6.67 and so 6 pennies. Negative coins go down as well:
    // -100 gives -7, where integer division would give -6.
    return static_cast<std::int64_t>(
        std::floor(static_cast<float>(coins) / static_cast<float>(CoinsPerPenny)));
}

std::optional<RewardedPlayConfig> RewardedPlayConfig::Parse(const Json* object) {
    static const Logger log("Zedoza.Services.Rewarded.RewardedPlayConfig");
    if (!object) return Refuse(log, "Failed to parse config - null response");

    RewardedPlayConfig config;
    config.RedeemRateSeconds = SafeGetLong(*object, "RedeemRateSeconds", -1);
    if (config.RedeemRateSeconds < 0)
        return Refuse(log, "Failed to parse config - invalid redeem rate seconds");
    config.CoinsPerPenny = SafeGetInt(*object, "CoinsPerPenny", -1);
    // A missing rate reads as -1 and is refused, but 0 passes, and ToPennies has its own answer
    // for it.
    if (config.CoinsPerPenny < 0) return Refuse(log, "Failed to parse config - invalid coins per penny");
    config.ExtendedConfiguration = SafeGetString(*object, "ExtendedConfiguration");

    const Json* giftCards = SafeGetDict(*object, "GiftCardConfig");
    if (!giftCards) return Refuse(log, "failed to parse config, missing GiftCardConfig");
    auto parsed = RewardedPlayGiftCardConfig::Parse(giftCards);
    if (!parsed) return Refuse(log, "failed to parse config, failed to parse GiftCardConfig");
    config.RewardGiftCardConfig = std::move(*parsed);
    return config;
}

}
