#pragma once

#include <QCoroTask>
#include <cstdint>
#include <string>

#include "common/subscription.h"
#include "shop/store/iap_manager.h"
#include "ui/widgets/price.h"

// What every screen that sells for money does around the store. A purchase goes on to its end even if the
// screen goes.
namespace Zedoza::Game::Checkout {

// The store's price, or "Buy" while it has named none. Without a kind for what it sells no longer.
Price PriceOf(std::int32_t productEtid);

// False, after an alert, if the store isn't there even when asked again.
QCoro::Task<bool> CheckIAPNotLoaded(std::string itemId = {});

enum class CancelAlert { None, OnDialogLayer, OnSystemLayer };

// Buys a consumable behind the loading screen. The caller celebrates.
QCoro::Task<PurchaseResult> BuyProduct(std::int32_t productEtid, std::string location,
                                       CancelAlert cancelAlert = CancelAlert::None,
                                       GrantList overrideGrants = {});

// In the same way, and answers whether the player is a subscriber now. One whose payment has arrived under
// the dialog pays for no second plan.
QCoro::Task<bool> BuySubscription(std::int32_t planEtid, std::string location, std::string title);

// False, after an alert, while a plan of the group still waits for its payment.
QCoro::Task<bool> CheckNotOnOrder(std::string_view groupId);

// The till rings and the resources fly up, one after the other.
void CelebrateGrants(const GrantList& grants);

// Meanwhile a granted chest opens before the player's eyes. The battle's screen sees to that itself.
Subscription ShowChests();

const GrantList& GrantsOf(std::int32_t productEtid);

}
