#pragma once

#include <QCoroTask>
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "player/rules/grant_manager.h"
#include "runtime/logging/stats.h"
#include "runtime/tasks/tasks.h"
#include "shop/store/store_listing.h"

namespace schema {
class EntityTemplate;
}

namespace Zedoza::Game {

struct PurchaseResult {
    bool Successful = false;  // the goods are with the player
    std::string ErrorReason;  // "UserCancelled" or another reason of the store's, or "GrantFailed"
};

// The game's only road to what is sold for money. A product is a template with an IAPComponent. Screens buy
// through Checkout.
class IIAPManager : public std::enable_shared_from_this<IIAPManager> {
public:
    // For the store that the settings name.
    static std::shared_ptr<IIAPManager> Create();
    virtual ~IIAPManager() = default;

    // Once the player is known. Answers as CompletionPromise does.
    virtual QCoro::Task<bool> Init() = 0;
    // True once the store has loaded or has no products, false when it failed.
    QCoro::Task<bool> CompletionPromise() const { return initPromise_.Task(); }
    bool HasCompletedLoading() const { return isLoadComplete_; }
    // For whoever wants to buy: asks a store that had failed once more, and waits for it a little. Answers
    // whether it is there.
    virtual QCoro::Task<bool> LoadAgain() { co_return HasCompletedLoading(); }

    // These know every product of this platform, whether or not the store sells it.
    const schema::EntityTemplate* GetPurchaseableItem(std::int32_t etid) const;
    std::vector<const schema::EntityTemplate*> GetPurchaseableSubscriptions(std::string_view groupId) const;
    // As the store would sell it to this player: a trial comes once in a lifetime.
    StoreListing GetListing(std::int32_t etid) const;
    // Until the store has answered, everything is.
    virtual bool IsSold(std::int32_t etid) const { return GetPurchaseableItem(etid); }

    // The location names the screen, for the statistics. Given grants are paid in place of the product's own.
    virtual QCoro::Task<PurchaseResult> PurchaseConsumable(std::int32_t etid, std::string location,
                                                           GrantList purchaseGrants = {}) = 0;
    virtual QCoro::Task<PurchaseResult> PurchaseSubscription(std::int32_t etid, std::string location) = 0;
    // A plan of the group still waits for its payment. Another one would be billed beside it.
    virtual bool IsSubscriptionOnOrder(std::string_view /*groupId*/) const { return false; }
    // Whoever waits for the store goes on, as if the payment had been put off. What is paid still arrives.
    virtual void StopWaiting() {}
    // What the store hands back is granted by the time it answers.
    virtual QCoro::Task<bool> RecoverPurchases() = 0;

    // Kept once the store was asked and the player is still a member, or again one, however late it tells.
    QCoro::Task<> MembershipPromise() const { return membershipPromise_.Task(); }
    bool IsMembershipConfirmed() const { return membershipPromise_.IsCompleted(); }

protected:
    void ConfirmMembership();  // unless it has lapsed by now
    void AddToCatalog(const schema::EntityTemplate& product);
    void CompleteLoading();
    StatsProps DescribePurchase(std::int32_t etid, const std::string& location) const;
    static void TrackConversion(std::int32_t etid);

    std::vector<const schema::EntityTemplate*> loadedCatalog_;
    std::map<std::int32_t, StoreListing> listings_;  // by template id
    CompletionSource<bool> initPromise_;

private:
    bool isLoadComplete_ = false;
    CompletionSource<> membershipPromise_;
};

}
