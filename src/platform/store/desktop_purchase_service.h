#pragma once

#include <chrono>
#include <set>

#include "platform/store/desktop_store_ledger.h"

namespace Zedoza::Game {

// Sells at the list prices and takes no money. It keeps its own ledger, whatever becomes of the game's save.
class DesktopPurchaseService : public PurchaseService {
public:
    enum class Outcome {
        OnScreen,     // the player decides on the purchase sheet
        Paid,         // these draw nothing
        PaidUnheard,  // and the game hears of it only when it next asks, as if it had died meanwhile
        Cancelled,
        Declined,
        Deferred
    };

    // What happens next.
    Outcome Purchasing = Outcome::OnScreen;
    std::chrono::milliseconds LoadTime{300};
    std::chrono::milliseconds PayTime{300};
    std::optional<InitializationFailureReason> Unavailable;  // also fails a restore
    std::set<std::string> Unlisted;                          // registered ids that it doesn't sell
    bool LosesConfirmations = false;
    TimeSpan ClockAhead{};  // of its own clock, before the game's

    // What it was asked.
    std::string StoreName;
    std::vector<ProductRegistration> Registered;

    // What happens outside the game.
    void ApproveDeferred();
    void RefuseDeferred();
    void CancelSubscriptions();  // they run to the end of their period

    QCoro::Task<StoreCatalog> Initialize(std::string storeName,
                                         std::vector<ProductRegistration> products) override;
    QCoro::Task<StoreAnswer> FetchPurchases() override;
    bool IsAwaitingPayment(const std::string& storeProductId) const override;
    void InitiatePurchase(const std::string& registeredId) override;
    void ConfirmPurchase(const std::string& transactionId) override;
    QCoro::Task<RestoreResult> RestoreTransactions() override;

private:
    DateTime Now() const;
    void Deliver(const DesktopStoreLedger::Entry& entry);
    QCoro::Task<> Sell(ProductRegistration product);
    QCoro::Task<std::optional<PurchaseFailureReason>> TakePayment(ProductRegistration product);

    std::set<std::string> onSheet_;  // store product ids
};

}
