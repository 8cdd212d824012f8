// A device's own store keeps its promises, or the player gets the goods all the same.

#include <thread>

#include "platform/analytics/desktop_analytics.h"
#include "shop/shop_test.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

namespace {

// A store held in memory. What is bought goes into Open, and every FetchPurchases tells of it
// again until ConfirmPurchase takes it out. The switches are read at each call, so a test may turn
// them in the middle of a run.
class OwnStore : public PurchaseService {
public:
    std::vector<StorePurchase> Open;  // paid, and not confirmed
    StorePurchase Next;               // what the next purchase looks like, but for its product
    int Deliveries = 1;               // of each purchase
    bool Confirms = true;
    bool Throws = false;
    bool HasThread = false;

    QCoro::Task<StoreCatalog> Initialize(std::string, std::vector<ProductRegistration> products) override {
        Check();
        registered_ = std::move(products);
        StoreCatalog catalog;
        for (const ProductRegistration& product : registered_)
            catalog.products.push_back({product.storeProductId, "$1.00", "USD", 1, product.trialDays});
        co_return catalog;
    }
    QCoro::Task<StoreAnswer> FetchPurchases() override {
        Check();
        // Goes over a copy, since whoever hears of a purchase may confirm it at once, and that
        // erases from Open while the loop is still running.
        for (const StorePurchase& purchase : std::vector(Open)) Deliver(purchase);
        co_return StoreAnswer::Complete;
    }
    bool IsAwaitingPayment(const std::string&) const override { return false; }
    void InitiatePurchase(const std::string& registeredId) override {
        Check();
        // The id has to be one that Initialize was given, as the search result is used without a
        // look. Next keeps the product afterwards, and tests read it from there.
        Next.storeProductId =
            std::ranges::find(registered_, registeredId, &ProductRegistration::id)->storeProductId;
        // Listed before it is told, so that a confirmation made during the delivery finds
        // something to erase.
        Open.push_back(Next);
        Deliver(Next);
    }
    void ConfirmPurchase(const std::string& transactionId) override {
        // The line may fail after the erasing, so with Throws set the store has taken note
        // although the caller gets an exception.
        if (Confirms)
            std::erase_if(Open, [&](const auto& paid) { return paid.transactionId == transactionId; });
        Check();
    }
    QCoro::Task<RestoreResult> RestoreTransactions() override { co_return {true, {}}; }

private:
    void Check() const {
        if (Throws) throw std::runtime_error("no line");
    }
    void Deliver(const StorePurchase& purchase) const {
        const auto tell = [&] {
            for (int time = 0; time < Deliveries; ++time) OnPurchaseProcessed.Raise(purchase);
        };
        // The event is raised off the calling thread, but join waits for it, so the purchase
        // outlives the telling. A listener that waited here for the calling thread would hang.
        if (HasThread) std::thread(tell).join();
        else tell();
    }

    std::vector<ProductRegistration> registered_;
};

class StoreFormTest : public ShopTest {
protected:
    StoreFormTest() { PurchaseService::Use(std::make_unique<OwnStore>()); }
    static OwnStore& Form() { return DesktopForm<OwnStore>(); }
    PurchaseResult Buy(const char* product) {
        return Finish(Manager().PurchaseConsumable(Etid(product), "test"));
    }
};

}

// Next has no transactionId, and with Confirms off the purchase stays in Open. Every return and
// restart tells of it anew, yet the gems must stay at one portion.
TEST_F(StoreFormTest, PaysOnceWhatHasNoTransactionAndIsNeverConfirmed) {
    ExpectError("named no transaction");
    BeginAtWave(1);
    Form().Confirms = false;
    EXPECT_TRUE(Buy("e_iap_gems_1").Successful);
    for (int time = 0; time < 2; ++time) {
        LeaveFor(5);
        Restart();
        WaitForStore();
        EXPECT_EQ(Gems(), GemsIn("e_iap_gems_1"));
    }
    // The second purchase looks just like the first, with the same product and the same empty
    // transaction, so the old one leaves the list before it is made.
    Form().Open.clear();
    EXPECT_TRUE(Buy("e_iap_gems_1").Successful);
    LeaveFor(5);
    EXPECT_EQ(Gems(), 2 * GemsIn("e_iap_gems_1")) << "another one is paid as well";
}

TEST_F(StoreFormTest, CountsAPurchaseOnceThatIsToldTwice) {
    BeginAtWave(1);
    Form().Deliveries = 2;
    Form().Next.transactionId = "1";
    EXPECT_TRUE(Buy("e_iap_gems_1").Successful);
    // Stands for a purchase made outside the game: nothing is initiated, and only the fetch after
    // the restart tells of it, twice as well.
    Form().Open.push_back({Form().Next.storeProductId, "2", {}, {}});
    Restart();
    WaitForStore();
    WaitUntil([] { return Gems() > GemsIn("e_iap_gems_1"); });
    // The wait ends with the first gems above one portion. One more second gives a wrong second
    // credit time to show.
    Step(1);
    EXPECT_EQ(Gems(), 2 * GemsIn("e_iap_gems_1"));
    EXPECT_EQ(DesktopForm<DesktopMobileAnalytics>().Journal.Count("iap_transaction_completed"), 2u);
}

TEST_F(StoreFormTest, HearsOfAPurchaseFromAnotherThread) {
    BeginAtWave(1);
    Form().HasThread = true;
    Form().Next.transactionId = "1";
    EXPECT_TRUE(Buy("e_iap_gems_1").Successful);
    EXPECT_EQ(Gems(), GemsIn("e_iap_gems_1"));
}

TEST_F(StoreFormTest, GoesOnAfterAnException) {
    BeginAtWave(1);
    Form().Next.transactionId = "1";
    ExpectError("no line");
    ExpectFailure("PurchasingUnavailable");
    // InitiatePurchase throws before it adds to Open, so the failed attempt leaves nothing paid
    // behind and the gems at the end are those of one purchase.
    Form().Throws = true;
    EXPECT_EQ(Buy("e_iap_gems_1").ErrorReason, "Unknown");
    Restart();
    EXPECT_FALSE(Finish(Manager().LoadAgain()));
    // The line is back without another restart: LoadAgain alone has to bring the shop into order.
    Form().Throws = false;
    EXPECT_TRUE(Finish(Manager().LoadAgain()));
    EXPECT_TRUE(Buy("e_iap_gems_1").Successful);
    EXPECT_EQ(Gems(), GemsIn("e_iap_gems_1"));
}

TEST_F(StoreFormTest, MakesAMemberOfWhoeverPaysForAPlan) {
    ExpectError("named no subscription");
    BeginAtWave(12);
    // The third field, the subscription, stays empty, and the purchase runs out in 24 hours.
    Form().Next = {{}, "1", {}, GameTime::Now() + 24h};
    EXPECT_TRUE(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_16"), "test")).Successful);
    // Next has its product by now. With the player's record emptied, this list is all that can
    // make a member of them again.
    Form().Open = {Form().Next};
    ActivePlayer().Record().clear_subscriptions();
    LeaveFor(5);
    EXPECT_TRUE(ActivePlayer().IsSubscriptionActive());

    Form().Confirms = false;
    // An hour past the end. The store goes on listing the purchase because its confirmation is
    // ignored, and hearing of it must not prolong it.
    PassTime(25h);
    for (int time = 0; time < 2; ++time) {
        LeaveFor(5);
        EXPECT_FALSE(ActivePlayer().IsSubscriptionActive()) << "though the store tells of it again";
    }
}

}
