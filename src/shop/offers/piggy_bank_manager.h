#pragma once

#include <QCoroTask>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "player/features/piggy_bank.h"
#include "player/rules/grant_manager.h"

namespace Zedoza::Game {

// Fills and sells the local player's piggy bank. For a player without one, nothing happens and all answers
// are no. Its state and terms: PiggyBank::GetState, PiggyBank::GetComponent.
class PiggyBankManager : public std::enable_shared_from_this<PiggyBankManager> {
public:
    // Buys the product in the store and pays the grants in place of its own; false when it wasn't bought.
    using PurchaseConsumable =
        std::function<QCoro::Task<bool>(std::int32_t productEtid, std::string location, GrantList grants)>;

    bool IsFull() const;
    bool CanPurchase() const;

    QCoro::Task<> Fill(std::int32_t amount);
    // One at a time. Afterwards the bank starts again from nothing.
    QCoro::Task<bool> Purchase(PurchaseConsumable purchase);
    QCoro::Task<> ResetPurchaseReminder();

private:
    bool isPurchasing_ = false;
};

}
