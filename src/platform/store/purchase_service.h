#pragma once

#include <QCoroTask>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "common/date_time.h"
#include "common/texts/named_enum.h"
#include "platform/sdk.h"

namespace Zedoza::Game {

NAMED_ENUM(InitializationFailureReason, PurchasingUnavailable, NoProductsAvailable, AppNotKnown)
// Deferred: somebody has yet to approve or to pay. If they do, the purchase arrives by itself.
NAMED_ENUM(PurchaseFailureReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
           SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown, Deferred)

enum class ProductType { Consumable, NonConsumable, Subscription };

struct ProductRegistration {
    std::string id;  // the game's name for it
    std::string storeProductId;
    ProductType type = ProductType::Consumable;

    // A real store has these from the maker's account.
    std::int32_t listPennies = 0;
    std::int32_t periodDays = 0;
    std::int32_t trialDays = 0;
};

struct StoreProduct {
    std::string storeProductId;
    std::string localizedPriceString;
    std::string isoCurrencyCode;
    double localizedPrice = 0;
    std::int32_t trialDays = 0;  // that this buyer would get
};

struct StoreCatalog {
    std::vector<StoreProduct> products;
    std::optional<InitializationFailureReason> failure;
    std::string message;
};

struct StorePurchase {
    std::string storeProductId;
    // Never empty, and another for each payment: the game pays by it. Where the store gives no order number,
    // as for some vouchers, it is whatever else the store knows the payment by.
    std::string transactionId;
    // Stays the same through renewals and on every device. Never empty for a subscription, always for others.
    std::string subscriptionId;
    DateTime expiresOn;  // a subscription's period, by the store's clock
    // The store itself calls the subscription running, so no other clock ends it.
    bool isRunning = false;
};

struct PurchaseFailureDescription {
    std::string storeProductId;
    PurchaseFailureReason reason = PurchaseFailureReason::Unknown;
    std::string message;
};

enum class StoreAnswer { Complete, OutOfReach };

struct RestoreResult {
    bool successful = false;
    std::string message;
};

// The platform's store. It delivers a purchase again and again until the game confirms it, and running
// subscriptions whenever it starts. What the account bought on another device counts as well.
class PurchaseService : public Sdk<PurchaseService> {
public:
    static std::unique_ptr<PurchaseService> MakeDesktopForm();

    // May be asked again after a failure.
    virtual QCoro::Task<StoreCatalog> Initialize(std::string storeName,
                                                 std::vector<ProductRegistration> products) = 0;
    // Whatever is paid and not confirmed, and the running subscriptions, reach OnPurchaseProcessed first.
    // Then Complete ends each of this store's subscriptions that was not among them: an expired one was not
    // renewed, and one that should still run was refunded. So whoever has not heard of all of them from the
    // store itself, but from a cache or from nobody, answers OutOfReach.
    virtual QCoro::Task<StoreAnswer> FetchPurchases() = 0;
    // Whether an order that was deferred may still be paid. A store drops a refused one, and tells nobody.
    virtual bool IsAwaitingPayment(const std::string& storeProductId) const = 0;
    // Opens the purchase sheet. One of the two events follows, with the product's id.
    virtual void InitiatePurchase(const std::string& registeredId) = 0;
    // The goods are with the player for good.
    virtual void ConfirmPurchase(const std::string& transactionId) = 0;
    // As FetchPurchases, but may ask the player to sign in. Answers after the deliveries.
    virtual QCoro::Task<RestoreResult> RestoreTransactions() = 0;

    SdkEvent<const StorePurchase&> OnPurchaseProcessed;
    SdkEvent<const PurchaseFailureDescription&> OnPurchaseFailed;
};

}
