/*
 * Fills a listing from the product's content alone, without asking the store; dividing by 100.0
 * rather than 100 keeps the cents, so 799 pennies become 7.99.
 */
#include "shop/store/store_listing.h"

#include "common/texts/number_text.h"
#include "schema/content/offer.pb.h"

namespace Zedoza::Game {

StoreListing DoDefaultAssignment(const schema::IAPComponent& product, std::string templateName) {
    return {.localizedPrice = DollarText(product.msrp_pennies()),
            .localCurrency = "USD",
            .localizedPriceRaw = product.msrp_pennies() / 100.0,
            .nativeProductId = std::move(templateName),
            .nativeDuration = product.subscription_duration_days(),
            .nativePromotionDuration = product.free_promotion_duration_days()};
}

}
