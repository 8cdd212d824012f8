#pragma once

#include <QCoroTask>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "common/date_time.h"
#include "common/subscription.h"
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
    std::string transactionId;
    std::string subscriptionId;  // stays the same through renewals; empty for other products
    DateTime expiresOn;
};

struct PurchaseFailureDescription {
    std::string storeProductId;
    PurchaseFailureReason reason = PurchaseFailureReason::Unknown;
    std::string message;
};

struct RestoreResult {
    bool successful = false;
    std::string message;
};

// The platform's store. It delivers a purchase again and again until the game confirms it, and running
// subscriptions whenever it starts.
class PurchaseService : public Sdk<PurchaseService> {
public:
    static std::unique_ptr<PurchaseService> MakeDesktopForm();

    // May be asked again after a failure.
    virtual QCoro::Task<StoreCatalog> Initialize(std::string storeName,
                                                 std::vector<ProductRegistration> products) = 0;
    // Whatever is paid and not confirmed, and the running subscriptions, reach OnPurchaseProcessed. Then it
    // answers whether that was all: false if the store is out of reach.
    virtual QCoro::Task<bool> FetchPurchases() = 0;
    // Whether an order that was deferred may still be paid. A store drops a refused one, and tells nobody.
    virtual bool IsAwaitingPayment(const std::string& storeProductId) const = 0;
    // Opens the purchase sheet. One of the two events follows.
    virtual void InitiatePurchase(const std::string& registeredId) = 0;
    // The goods are with the player for good.
    virtual void ConfirmPurchase(const std::string& transactionId) = 0;
    // As FetchPurchases, but may ask the player to sign in. Answers after the deliveries.
    virtual QCoro::Task<RestoreResult> RestoreTransactions() = 0;

    Subscribers<const StorePurchase&> OnPurchaseProcessed;
    Subscribers<const PurchaseFailureDescription&> OnPurchaseFailed;
};

}
