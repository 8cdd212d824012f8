#pragma once

#include <cstdint>
#include <string>

namespace schema {
class IAPComponent;
}

namespace Zedoza::Game {

// What screens show of a product. The store's own word replaces the price and the id once it has answered.
struct StoreListing {
    std::string localizedPrice;
    std::string localCurrency;
    double localizedPriceRaw = 0;
    std::string nativeProductId;
    std::int32_t nativeDuration = 0;           // days
    std::int32_t nativePromotionDuration = 0;  // days
};

// As the content has it: in US dollars.
StoreListing DoDefaultAssignment(const schema::IAPComponent& product, std::string templateName);

}
