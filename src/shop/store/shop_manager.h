#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "player/rules/grant_manager.h"
#include "services/links/promo_code_service.h"

namespace schema {
class ShopItem;
class ShopShelf;
}

namespace Zedoza::Game {

// What the local player sees of a shop at one moment. The records are the content's.
struct ShopView {
    struct Shelf {
        std::string shelfName;
        const schema::ShopShelf* shelf;
        std::vector<const schema::ShopItem*> items;  // never empty

        bool operator==(const Shelf&) const = default;
    };
    std::vector<Shelf> allVisibleShelves;  // by name

    std::vector<Shelf> ShelvesSorted() const;  // the highest priority first
};

struct PromotionOffer {
    GrantList resourceGrants;
    bool isGratisAccount = false;
    bool successful = false;
    std::int32_t errorCode = 0;  // one of PromoErrorCodes, unless successful
    bool isApplied = false;
    std::string promoCode;  // in upper case
    Services::PromoCodes::PendingPromotion pendingPromotion;
};

// Turns the shop's content into what its screens show, and redeems promotion codes.
class ShopManager {
public:
    static constexpr std::string_view ShopTabPowerups = "powerups";
    static constexpr std::string_view ShopTabSpecial = "special";
    static constexpr std::string_view ShopTabIap = "iap";
    static constexpr std::string_view ShopTabSubscription = "subscription";

    // Shelves and items that are visible and on sale, whether or not they are unlocked.
    static ShopView GetView(std::int32_t shopEtid);
    static ShopView GetMainView();

    // Without autoApply it only tells what the code would give.
    static QCoro::Task<PromotionOffer> ApplyPromotionCode(
        std::shared_ptr<Services::PromoCodes::IPromoCodeService> service, std::string code, bool autoApply);
};

}
