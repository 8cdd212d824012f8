#pragma once

#include <functional>
#include <set>
#include <variant>

#include "platform/store/purchase_service.h"
#include "shop/store/iap_manager.h"
#include "shop/store/purchase_orders.h"

namespace Zedoza::Game {

// Buys in the platform's store. Whatever is paid arrives once: the store delivers a purchase until it is
// confirmed, it is confirmed only when a save holds the goods, and the save knows which purchases it holds.
class NativeIAPManager : public IIAPManager {
public:
    struct Platform {
        const char* name;
        const char* binding;  // the key in a product's native bindings
        const char* storeName;
        bool isAwayUntilSubscribed;  // its sheet suspends the game until the store answers
        bool reportsSuccesses;       // as errors, the only level that reaches the operator
    };

    explicit NativeIAPManager(Platform platform) : platform_(platform) {}

    QCoro::Task<bool> Init() override;
    QCoro::Task<bool> LoadAgain() override;
    bool IsSold(std::int32_t etid) const override {
        return HasCompletedLoading() ? productMapping_.contains(etid) : !isEmpty_;
    }
    QCoro::Task<PurchaseResult> PurchaseConsumable(std::int32_t etid, std::string location,
                                                   GrantList purchaseGrants) override;
    QCoro::Task<PurchaseResult> PurchaseSubscription(std::int32_t etid, std::string location) override;
    bool IsSubscriptionOnOrder(std::string_view groupId) const override;
    void StopWaiting() override;
    QCoro::Task<bool> RecoverPurchases() override;

private:
    using EnginePurchaseResult = std::variant<StorePurchase, PurchaseFailureDescription>;

    std::vector<ProductRegistration> BuildCatalog();
    QCoro::Task<> Load();
    void OnInitialized(const std::vector<StoreProduct>& products);
    void OnInitializeFailed(InitializationFailureReason reason, const std::string& message);
    void ProcessPurchase(StorePurchase purchase);
    void OnPurchaseFailed(const PurchaseFailureDescription& failure);

    void LogSuccess(const char* text) const;
    std::string PaymentOf(const StorePurchase& purchase) const;  // its name in the save
    bool IsGranted(const StorePurchase& purchase) const;
    bool CheckIsSold(const PurchaseOrder& order, StatsAction refusal) const;
    StatsProps Describe(const PurchaseOrder& order, const EnginePurchaseResult* outcome = nullptr) const;
    QCoro::Task<EnginePurchaseResult> Pay(PurchaseOrder order);
    QCoro::Task<> OnReturned();
    QCoro::Task<> CatchUp();
    QCoro::Task<StoreAnswer> FetchPurchases(std::chrono::seconds patience);
    std::vector<std::string> GetSubscriptionsOfThisStore() const;
    QCoro::Task<> LapseSubscriptions(TimeSpan grace, std::optional<DateTime> nextEnd = {},
                                     std::vector<std::string> revokedIds = {});
    QCoro::Task<> DeliverUnasked(StorePurchase purchase);
    QCoro::Task<std::optional<GrantList>> DeliverConsumable(PurchaseOrder order, StorePurchase purchase);
    QCoro::Task<bool> DeliverSubscription(PurchaseOrder order, StorePurchase purchase);
    void Confirm(const StorePurchase& purchase);

    Platform platform_;
    std::vector<ProductRegistration> registrations_;
    bool isEmpty_ = false;  // the store has answered that it sells nothing
    // By store product id. The store knows a product under the name of its first template.
    std::map<std::string, std::vector<std::int32_t>> nativeMapping_;
    std::map<std::int32_t, std::string> productMapping_;  // store product ids of what the store sells
    std::map<std::string, CompletionSource<EnginePurchaseResult>> nativePurchaseTaskByProductId_;
    PurchaseOrders orders_;
    std::set<std::string> unanswered_;  // store product ids whose buyer went on before the store spoke
    std::set<std::string> deliveries_;  // payments under way to the player
    Subscribers<const StorePurchase&> processed_;
    std::vector<Subscription> events_;
};

struct AndroidIAPManager : NativeIAPManager {
    AndroidIAPManager() : NativeIAPManager({"Android", "Android", "GooglePlay", false, false}) {}
};

struct IOSIAPManager : NativeIAPManager {
    IOSIAPManager() : NativeIAPManager({"iOS", "IPhonePlayer", "AppleAppStore", true, true}) {}
};

}
