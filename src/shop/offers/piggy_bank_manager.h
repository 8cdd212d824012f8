#pragma once

#include <QCoroTask>
#include <cstdint>
#include <memory>

#include "common/subscription.h"
#include "player/features/piggy_bank.h"

namespace Zedoza::Game {

// Fills and sells the local player's piggy bank. For a player without one, nothing happens and all answers
// are no. Its state and terms: PiggyBank::GetState, PiggyBank::GetComponent.
class PiggyBankManager : public std::enable_shared_from_this<PiggyBankManager> {
public:
    static constexpr std::int32_t SavingsPerWave = 10;

    // From now on each won wave adds to the bank.
    void Init();

    bool IsFull() const;
    [[nodiscard]] bool CanPurchase() const;

    QCoro::Task<> Fill(std::int32_t amount);
    // One at a time. Afterwards the bank starts again from nothing.
    QCoro::Task<bool> Purchase();
    QCoro::Task<> ResetPurchaseReminder();

private:
    bool isPurchasing_ = false;
    std::int32_t winStreak_ = 0;  // after the last wave
    Subscription waves_;
};

}
