#pragma once

#include <QCoroTask>
#include <optional>
#include <string>
#include <vector>

#include "common/date_time.h"
#include "shop/store/purchase_orders.h"

// Hands the local player what was paid for, whether or not a screen still waits. None or false: the player
// has nothing of it, and the store must not hear a confirmation.
namespace Zedoza::Game::Fulfilment {

// Answers the goods.
QCoro::Task<std::optional<GrantList>> GrantPurchase(PurchaseOrder order, std::string transactionId);

QCoro::Task<bool> ActivateSubscription(std::int32_t etid, std::string subscriptionId, DateTime expiresOn,
                                       std::string store = {}, std::optional<std::int32_t> trialDays = {});
QCoro::Task<> LapseSubscriptions(DateTime expiredBy, std::string store = {},
                                 std::vector<std::string> revokedIds = {});

// Whether what was granted so far will be there at the next start.
bool IsSaved();

}
