#pragma once

#include "shop/store/iap_manager.h"

namespace Zedoza::Game {

// For developers: no store at all. Every product is there at its list price, bound or not, and a dialog
// stands in for the purchase sheet.
class EditorIAPManager : public IIAPManager {
public:
    QCoro::Task<bool> Init() override;
    QCoro::Task<PurchaseResult> PurchaseConsumable(std::int32_t etid, std::string location,
                                                   GrantList purchaseGrants) override;
    QCoro::Task<PurchaseResult> PurchaseSubscription(std::int32_t etid, std::string location) override;
    QCoro::Task<bool> RecoverPurchases() override { co_return true; }
};

}
