#include "shop/store/store_listing.h"

#include <QString>

#include "schema/content/offer.pb.h"

namespace Zedoza::Game {

StoreListing DoDefaultAssignment(const schema::IAPComponent& product, std::string templateName) {
    const double dollars = product.msrp_pennies() / 100.0;
    return {.localizedPrice = "$" + QString::number(dollars, 'f', 2).toStdString(),
            .localCurrency = "USD",
            .localizedPriceRaw = dollars,
            .nativeProductId = std::move(templateName),
            .nativeDuration = product.subscription_duration_days(),
            .nativePromotionDuration = product.free_promotion_duration_days()};
}

}
