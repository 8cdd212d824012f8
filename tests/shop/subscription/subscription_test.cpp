/*
 * Plays subscriptions from the offer to the lapse against the desktop store, and checks
 * membership, gems, adverts and the dialogs on top. Store() decides how a load or a payment turns
 * out, so it is set before the step that is to meet it. Long times pass mostly while the game is
 * closed, and the next start has to make sense of renewals and ends it did not see. Some tests
 * write the DesktopStoreLedger themselves, for purchases, refunds and products the game has not
 * heard of. Others clear the player's record, so that only the store can bring the membership
 * back.
 */
#include "analytics/adjust_manager.h"
#include "common/texts/text.h"
#include "content/templates/components.h"
#include "platform/ads/desktop_ad_mediation.h"
#include "platform/attribution/desktop_attribution_sdk.h"
#include "platform/store/desktop_store_ledger.h"
#include "player/rules/spending.h"
#include "player/rules/subscriptions.h"
#include "runtime/application.h"
#include "runtime/texts/loc.h"
#include "schema/content/localization.pb.h"
#include "schema/player/player.pb.h"
#include "shop/dialog/promotion_code_entry_dialog.h"
#include "shop/dialog/shop_dialog.h"
#include "shop/offers/offer_promo.h"
#include "shop/shop_test.h"
#include "shop/subscription/subscriber_rewards_dialog.h"
#include "shop/subscription/subscription_dialog_utils.h"
#include "shop/subscription/subscription_information_dialog.h"
#include "shop/subscription/subscription_signup_dialogs.h"
#include "shop/subscription/subscription_signup_flow.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

namespace {

class SubscriptionTest : public ShopTest {
protected:
    void UseVariant(int variant) {
        // Variant 9 becomes {"subscription_offer_variant_01": {"intVal": 9}}. The tests call this
        // before the game begins.
        SetBackend({.remoteConfig = Text(R"({"subscription_offer_variant_01": {"intVal": )", variant, "}}")});
    }
    bool IsSubscribed() { return ActivePlayer().IsSubscriptionActive(); }
    std::string TrialOf(std::string_view plan) {
        // With 7 free days this reads "7 days free, then " and the price. The period is left to
        // the caller, as dialogs word it differently.
        return Text(Product(plan).free_promotion_duration_days(), " days free, then ", DollarsFor(plan));
    }
    // The game is closed before the clock moves, so it meets the whole absence at once when it
    // starts, not step by step.
    void OpenAfter(TimeSpan absence) {
        Close();
        PassTime(absence);
        Open();
    }
    // Waits for the store too. Without that, a check right after the start would see only what the
    // save knows.
    void RestartAfter(TimeSpan time) {
        OpenAfter(time);
        WaitForStore();
    }
    // One day more than the trial: 7 free days give 8, which is inside the first paid period.
    void RestartAfterTrialOf(std::string_view plan) {
        RestartAfter(std::chrono::days(Product(plan).free_promotion_duration_days() + 1));
    }
};

}

// Walks the whole path once: a tile in the shop, a choice of plans, payment, splash, gift, renewal
// and lapse. The gift is worked out from the grant list before anything is bought, and the gems
// are measured against it.
TEST_F(SubscriptionTest, SellsTheChosenOfThreePlansWhichRenewsAndLapses) {
    BeginAtWave(12);
    const int gift =
        GemsIn(ComponentsOf(ActivePlayer(), KnownETs::SubscriberGrantList).grant_list().grants());
    Press("shopButton");
    Step(0.4);
    // Tapped twice here and again at subscribeButton. The exact gem count further down would show
    // a path that was gone through twice.
    DoubleTap("buyButton", Find("subscription"));
    EXPECT_EQ(Read("priceText"), TrialOf("e_iap_subscription_15") + "/week");
    EXPECT_TRUE(SuppressedBanner::IsActive());
    Step(0.3);
    Tap(Row("plans", 1));
    EXPECT_TRUE(Shows(TrialOf("e_iap_subscription_02") + " per month. These purchases"));
    Picture("SubscriptionPlans");
    EXPECT_EQ(SubscriptionSignupFlow::GetMonthlyPrice(), DollarsFor("e_iap_subscription_02"))
        << "the terms name what is offered";
    DoubleTap("subscribeButton");
    // Going back while the payment is under way must not lose it: the splash has to come all the
    // same.
    PressBack();
    WaitForDialog("SubscriptionCelebrationSplash");
    Picture("SubscriptionSplash");
    WaitFor("collectButton");
    Picture("SubscriberRewards");
    Tap("collectButton");
    EXPECT_EQ(Gems(), gift);
    EXPECT_FALSE(Find("subscription"));
    EXPECT_FALSE(SuppressedBanner::IsActive());
    EXPECT_TRUE(AreAdsDisabled(ActivePlayer()));
    // The gift of this period has been collected, so there is nothing more to display.
    EXPECT_FALSE(Finish(SubscriberRewardsDialog::DisplayIfRelevant()));

    RestartAfterTrialOf("e_iap_subscription_02");
    EXPECT_TRUE(IsSubscribed());
    // Exactly one price has been counted: nothing for the free days, and one payment for the
    // period after them.
    EXPECT_EQ(GetLifetimeSpendCents(ActivePlayer()), Product("e_iap_subscription_02").msrp_pennies())
        << "the trial is over";
    // The renewal brings a second gift. The gems are compared without a tap on collectButton, so
    // they must not depend on it.
    TaskExtensions::WrapErrors(SubscriberRewardsDialog::DisplayIfRelevant());
    EXPECT_EQ(Gems(), 2 * gift);

    // Cancelling stops further renewals but does not cut short what is paid. The plan runs by the
    // month and its paid month has only just begun, so the 30 days are there to reach its end.
    Store().CancelSubscriptions();
    AllowError("A session token");
    RestartAfter(30 * 24h);
    EXPECT_FALSE(IsSubscribed());
    EXPECT_FALSE(AreAdsDisabled(ActivePlayer()));
    Step(1);
    Press("shopButton");
    Step(0.3);
    EXPECT_TRUE(Find("subscription"));
}

TEST_F(SubscriptionTest, LastsThroughARenewalHoweverLateTheStoreTells) {
    // The tests that look for houseBanner first take banners off this list.
    DesktopForm<DesktopAdMediation>().Unanswered.erase(AdKind::Banner);
    AllowError("A session token");
    BeginAtWave(24);
    EXPECT_TRUE(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_16"), "test")).Successful);
    // True only if the player is a member and sees no banner, two seconds after the start. The
    // dialog about offline coins is closed first if it has come up.
    const auto startAfter = [this](TimeSpan absence) {
        OpenAfter(absence);
        if (TopDialog() == "OfflineCoinsDialog") PressBack();
        Step(2);
        return IsSubscribed() && !Find("houseBanner");
    };
    // Longer than the two seconds startAfter waits, so the check falls before the store has
    // answered. The weekly plan must last although 20 days have gone by.
    Store().LoadTime = 6s;
    EXPECT_TRUE(startAfter(20 * 24h));
    PassTime(6s);

    ExpectError("PurchasingUnavailable");
    Store().LoadTime = 50ms;
    Store().Unavailable = InitializationFailureReason::PurchasingUnavailable;
    // The plan was renewed when the store last answered, so after 7 days its known end lies at
    // most 7 days back, and that much is forgiven.
    EXPECT_TRUE(startAfter(7 * 24h)) << "the store is out of reach";
    Store().Unavailable.reset();
    // Coming back to the game asks the store again, and its answer puts the membership on firm
    // ground before the next absence.
    LeaveFor(5);
    WaitForStore();
    Step();
    EXPECT_TRUE(IsSubscribed());

    Store().Unavailable = InitializationFailureReason::PurchasingUnavailable;
    // At most 7 of the 15 days were paid for, so the known end is at least 8 days back, and the
    // patience is used up.
    EXPECT_FALSE(startAfter(15 * 24h)) << "nobody stays a member by staying offline";
}

TEST_F(SubscriptionTest, BringsTheGiftOnceItIsKnownWhoIsStillAMember) {
    AllowError("A session token");
    ExpectError("PurchasingUnavailable");
    BeginAtWave(24);
    EXPECT_TRUE(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_16"), "test")).Successful);
    // Tells whether the offline coins dialog greets a subscriber. It closes the dialog, since the
    // gift would otherwise have to wait behind it.
    const auto startAfter = [this](TimeSpan absence) {
        OpenAfter(absence);
        const bool greetsAMember =
            Shows(Loc::alize(schema::Embedded, "offlinecoinsdialog_messagetext_subscriber"));
        EXPECT_EQ(TopDialog(), "OfflineCoinsDialog");
        PressBack();
        return greetsAMember;
    };
    // Lets the whole time pass and only then looks. A gift that has come is closed, so the next
    // call can tell whether another one follows.
    const auto isGiftBroughtWithin = [this](double seconds) {
        Step(seconds);
        const bool isBrought = TopDialog() == "SubscriberRewardsDialog";
        if (isBrought) PressBack();
        return isBrought;
    };
    Store().LoadTime = 6s;
    // One day into a paid week the save is proof enough: the gift comes after 0.1 seconds, long
    // before the store answers at 6.
    EXPECT_TRUE(startAfter(24h));
    EXPECT_TRUE(isGiftBroughtWithin(0.1)) << "it is paid for";

    // After 60 days the paid week is long over, so the greeting is the ordinary one and the gift
    // has to wait for the store's word.
    EXPECT_FALSE(startAfter(60 * 24h));
    TaskExtensions::WrapErrors(PromotionCodeEntryDialog::Display());
    PressBack();
    EXPECT_FALSE(isGiftBroughtWithin(1)) << "nor does it follow a gift code";
    Tap("towerMenuButton");
    // The 8 seconds go beyond the 6 the store takes, so the renewal is known by now. Only the open
    // menu holds the gift back, and closing it lets the gift through.
    EXPECT_FALSE(isGiftBroughtWithin(8)) << "it was renewed, but nothing covers an open panel";
    PressBack();
    EXPECT_TRUE(isGiftBroughtWithin(1));
    EXPECT_FALSE(isGiftBroughtWithin(1)) << "once";

    Store().LoadTime = 50ms;
    Store().Unavailable = InitializationFailureReason::PurchasingUnavailable;
    // Of the week last confirmed something between nothing and 7 days was left, so its end is 1 to
    // 8 days back, and the gift is still given on trust.
    startAfter(8 * 24h);
    EXPECT_TRUE(isGiftBroughtWithin(1)) << "nobody can tell, for a few days";
    // Far beyond that patience, and the store cannot be reached, so even 20 seconds bring nothing.
    startAfter(60 * 24h);
    EXPECT_FALSE(isGiftBroughtWithin(20));
    Store().Unavailable.reset();
    LeaveFor(5);
    EXPECT_TRUE(isGiftBroughtWithin(1)) << "the store is back in the same run";

    Store().CancelSubscriptions();
    // This time the store does answer, after 50 milliseconds, but has no renewal to report, so
    // neither greeting nor gift is a member's.
    EXPECT_FALSE(startAfter(60 * 24h));
    EXPECT_FALSE(isGiftBroughtWithin(20));

    // The subscription has lapsed by now, so the gift can come only from the free account, and it
    // comes at once.
    SetGratis(ActivePlayer(), true);
    startAfter(24h);
    EXPECT_TRUE(isGiftBroughtWithin(0.1)) << "a free account has nothing to wait for";
}

TEST_F(SubscriptionTest, OutlivesItsPlanAndItsProductInTheStore) {
    AllowError("A session token");
    BeginAtWave(12);
    EXPECT_TRUE(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_02"), "test")).Successful);
    ExpectError("Failed to find entity template by id 404");
    // A reference into the player's record. It is used up before the restarts below, which load
    // the record anew.
    auto& subscription = *ActivePlayer().Record().mutable_subscriptions()->mutable_active_subscriptions(0);
    subscription.clear_store();  // as an older game has saved it
    LeaveFor(1);
    WaitUntil([&] { return subscription.store() == "GooglePlay"; });
    // From here on the saved plan has no template and the ledger names a product the game does not
    // sell. The renewals have to be recognised all the same.
    subscription.set_entity_template_id(404);
    DesktopStoreLedger ledger = DesktopStoreLedger::Read();
    ledger.entries.at(0).purchase.storeProductId = "org.example.former_product";
    ledger.Write();

    // 32 days are longer than any month, so each round goes through at least one renewal.
    for (int month = 1; month <= 2; ++month) {
        RestartAfter(32 * 24h);
        EXPECT_TRUE(IsSubscribed()) << month;
        EXPECT_TRUE(AreAdsDisabled(ActivePlayer()));
    }
    // Begin answers true because the player is a member already, not because something was sold:
    // there is still one subscription in the record.
    EXPECT_TRUE(Finish(SubscriptionSignupFlow::Begin())) << "nobody is sold a second one";
    EXPECT_EQ(ActivePlayer().Record().subscriptions().active_subscriptions_size(), 1);

    // Now the save knows nothing either, and the ledger with its unknown product is all there is
    // to restore from.
    ActivePlayer().Record().clear_subscriptions();
    EXPECT_TRUE(Finish(Manager().RecoverPurchases()));
    EXPECT_TRUE(IsSubscribed()) << "on a new device, which has never heard of it";
}

TEST_F(SubscriptionTest, SellsOnePlanWhileAPaymentIsToBeApproved) {
    BeginAtWave(12);
    ExpectFailure("Deferred");
    Store().Purchasing = Outcome::Deferred;
    // Follow keeps the flow's answer for later, so the test can work the dialogs while the flow is
    // still waiting.
    const auto signUp = Follow(SubscriptionSignupFlow::Begin());
    Press("subscribeButton");
    WaitForDialog("AlertDialog");
    EXPECT_TRUE(Shows("Waiting for payment"));
    PressBack();
    WaitForDialog("");
    EXPECT_TRUE(signUp->has_value()) << "there is no second offer";

    // The refusal clears the way. The next attempt reaches the store again and is answered with
    // Deferred, not with ExistingPurchasePending.
    Store().RefuseDeferred();
    EXPECT_EQ(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_02"), "test")).ErrorReason,
              "Deferred")
        << "whoever was refused may ask again";
    // The store would now take a payment at once. That the purchase below still fails shows that
    // it was stopped on account of the one still waiting.
    Store().Purchasing = Outcome::Paid;
    SubscriptionSignupFlow::Begin();
    EXPECT_TRUE(Shows("Waiting for payment"));
    PressBack();
    EXPECT_EQ(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_02"), "test")).ErrorReason,
              "ExistingPurchasePending");
    Close();
    // Removed while the game is closed, so that it starts without its own note of the order and
    // has to learn of the waiting payment from the store.
    std::filesystem::remove(Application::DataFolder() / "purchase_orders.json");
    Open();
    WaitForStore();
    EXPECT_EQ(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_01"), "test")).ErrorReason,
              "ExistingPurchasePending")
        << "nor on another device of the account";
    // The approval alone makes a member, without another purchase by the player.
    Store().ApproveDeferred();
    WaitUntil([this] { return IsSubscribed(); });
    EXPECT_TRUE(Finish(SubscriptionSignupFlow::Begin())) << "a button that was drawn before sells no second";
    EXPECT_EQ(ActivePlayer().Record().subscriptions().active_subscriptions_size(), 1);
}

TEST_F(SubscriptionTest, SellsNoSecondPlanToWhoeverHasJustSubscribedOnAnotherDevice) {
    BeginAtWave(12);
    // Registered is filled once the game has begun, so the search comes after BeginAtWave.
    const std::string plan =
        std::ranges::find(Store().Registered, "e_iap_subscription_02", &ProductRegistration::id)
            ->storeProductId;
    DesktopStoreLedger ledger;
    // The ledger holds a plan with 72 hours to run that this game never sold. Asking for another
    // plan must end in membership through this entry, with no second one beside it.
    ledger.entries.push_back({{plan, "1", "subscription", GameTime::Now() + 72h}, true, true, 7});
    ledger.Write();
    EXPECT_TRUE(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_01"), "test")).Successful);
    EXPECT_TRUE(IsSubscribed());
    EXPECT_EQ(DesktopStoreLedger::Read().entries.size(), 1u);
}

TEST_F(SubscriptionTest, CountsATrialOnlyWhereTheStoreGivesOne) {
    AllowError("A session token");
    BeginAtWave(12);
    // Puts the three counts into one text, so that a failed check shows all of them together.
    const auto figures = [] {
        const auto count = [](AdjustEvent event) {
            return DesktopForm<DesktopAttributionSdk>().Journal.Count(
                ServiceLocator::Adjust->GetEventKey(NameOf(event)));
        };
        return Text(count(AdjustEvent::sub_trial), " trials, ", count(AdjustEvent::sub_buy), " bought, ",
                    count(AdjustEvent::subscription_revenue), " paid");
    };
    const auto subscribe = [this] {
        return Follow(Manager().PurchaseSubscription(Etid("e_iap_subscription_02"), "test"));
    };
    // Paid at the store without a word to the game, so nobody is a member until the restart has
    // fetched the purchase.
    Store().Purchasing = Outcome::PaidUnheard;
    subscribe();
    Step(1);
    Restart();
    WaitUntil([this] { return IsSubscribed(); });
    // The trial is judged by the purchase itself. The listing offers none any more at this point,
    // and going by that would count a sale.
    EXPECT_EQ(figures(), "1 trials, 0 bought, 0 paid") << "though the store gives no further one by now";

    Store().CancelSubscriptions();
    RestartAfterTrialOf("e_iap_subscription_02");
    EXPECT_FALSE(IsSubscribed());
    Store().Purchasing = Outcome::Paid;
    // The trial has been used up, so this one is paid from the first day and counts both as bought
    // and as revenue.
    subscribe();
    WaitUntil([this] { return IsSubscribed(); });
    EXPECT_EQ(figures(), "1 trials, 1 bought, 1 paid");
    EXPECT_EQ(AreAdsDisabledReason(ActivePlayer()), "subscriber");

    ActivePlayer().Record().clear_subscriptions();
    EXPECT_TRUE(Finish(Manager().RecoverPurchases()));
    EXPECT_TRUE(IsSubscribed());
    EXPECT_EQ(figures(), "1 trials, 1 bought, 1 paid") << "nor does a new device pay again";
}

TEST_F(SubscriptionTest, EndsWithItsRefundAndIsBackWhenTheStoreNamesItAgain) {
    BeginAtWave(12);
    EXPECT_TRUE(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_16"), "test")).Successful);
    // A copy of the ledger with the payment in it. An empty ledger stands for the refund, and
    // writing this one back makes the store name the purchase again.
    const DesktopStoreLedger paid = DesktopStoreLedger::Read();
    const auto isSubscribedAfterReturn = [&](const DesktopStoreLedger& ledger) {
        ledger.Write();
        LeaveFor(5);
        Step(0.1);
        return IsSubscribed();
    };
    // Out of reach, the store cannot show that the purchase is gone, and silence must not be taken
    // for a refund.
    Store().Unavailable = InitializationFailureReason::PurchasingUnavailable;
    EXPECT_TRUE(isSubscribedAfterReturn({})) << "nobody has told of a refund";
    Store().Unavailable.reset();
    EXPECT_FALSE(isSubscribedAfterReturn({}));
    EXPECT_TRUE(isSubscribedAfterReturn(paid));
    // The same purchase was found twice but adds to the spending once.
    EXPECT_EQ(GetLifetimeSpendCents(ActivePlayer()), Product("e_iap_subscription_16").msrp_pennies());
}

TEST_F(SubscriptionTest, StaysThoughItWasPaidWhileTheStoresAnswerWasOnItsWay) {
    struct Late : DesktopPurchaseService {
        std::chrono::seconds Latency{0};
        // Claims to be complete and names no purchase, as an answer would that was put together
        // before the player paid.
        QCoro::Task<StoreAnswer> FetchPurchases() override {
            // The exchange sets Latency back to zero, so only the next fetch is slow and later
            // ones answer at once.
            co_await Delay(std::exchange(Latency, {}));
            co_return StoreAnswer::Complete;
        }
    };
    PurchaseService::Use(std::make_unique<Late>());
    Store().Purchasing = Outcome::Paid;
    BeginAtWave(12);
    // The fetch begins on the return from 5 seconds away and takes 8, which leaves time to buy
    // before its answer arrives.
    DesktopForm<Late>().Latency = 8s;
    LeaveFor(5);
    Step(0.1);
    EXPECT_TRUE(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_16"), "test")).Successful);
    // Lets the late answer come in. It does not name the new subscription and must not take it
    // away.
    Step(10);
    EXPECT_TRUE(IsSubscribed());
}

TEST_F(SubscriptionTest, RunsByTheStoresOwnClock) {
    AllowError("A session token");
    BeginAtWave(12);
    // The store's clock is 16 days behind, so a week bought now ended 9 days ago by the game's
    // clock.
    Store().ClockAhead = -16 * 24h;
    EXPECT_TRUE(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_16"), "test")).Successful);
    LeaveFor(5);
    EXPECT_TRUE(IsSubscribed());

    // Without an answer only the game's own clock is left, and 9 days past the end is too long.
    Store().Unavailable = InitializationFailureReason::PurchasingUnavailable;
    LeaveFor(5);
    EXPECT_FALSE(IsSubscribed()) << "without the store's word the game goes by its own";
    Store().Unavailable.reset();
    LeaveFor(5);
    EXPECT_TRUE(IsSubscribed());

    Store().CancelSubscriptions();
    // 8 days outlast the cancelled week by the store's clock as well.
    RestartAfter(8 * 24h);
    EXPECT_FALSE(IsSubscribed());
}

TEST_F(SubscriptionTest, SellsNoSecondPlanToWhoeverGoesOnBeforeTheStoreHasAnswered) {
    BeginAtWave(12);
    ExpectError("missing task");
    // Subscribes, waits 5 seconds and leaves through leaveButton. Whether the payment is settled
    // by then depends on PayTime.
    const auto leaveWhilePaying = [this] {
        const auto signUp = Follow(SubscriptionSignupFlow::Begin());
        Press("subscribeButton");
        Step(5);
        Tap("leaveButton");
        Step(0.5);
        return signUp;
    };
    // Twice the 5 seconds the player waits, so the refusal is still to come when they leave. Until
    // then a new flow may show only the waiting message.
    Store().PayTime = 10s;
    Store().Purchasing = Outcome::Declined;
    ExpectError("PaymentDeclined");
    leaveWhilePaying();
    EXPECT_TRUE(Shows("Waiting for payment"));
    PressBack();
    WaitForDialog("");
    SubscriptionSignupFlow::Begin();
    EXPECT_TRUE(Shows("Waiting for payment"));
    PressBack();
    // Lets the first payment end in its refusal, so that the next attempt is not held up by it.
    Step(10);

    // Settled well before the player leaves, but the game is not told, so only asking the store
    // can bring the membership.
    Store().PayTime = 50ms;
    Store().Purchasing = Outcome::PaidUnheard;
    const auto signUp = leaveWhilePaying();
    EXPECT_TRUE(IsSubscribed()) << "the store is asked whether it was paid";
    // The flow does not end while the rewards dialog is open, so the wait closes it whenever it is
    // on top.
    WaitUntil([&] {
        if (TopDialog() == "SubscriberRewardsDialog") PressBack();
        return signUp->has_value();
    });
    EXPECT_TRUE(signUp->value());
}

TEST_F(SubscriptionTest, MakesASecondOfferToWhoeverDeclinesAndRestoresOnAFreshSave) {
    UseVariant(9);
    BeginAtWave(47);
    const auto visit = Follow(ShopDialog::Display());
    Press("subscriptionTab");
    ASSERT_EQ(TopDialog(), "SubscriptionSignupSlimDialog");
    EXPECT_EQ(Read("priceText"), DollarsFor("e_iap_subscription_16") + " per week");
    Picture("SubscriptionPlan");
    PressBack();
    ASSERT_EQ(TopDialog(), "LTOPromptDialog");
    Picture("SecondOffer");
    PressBack();
    // There may be no offer at all, which is what the last check of a member relies on.
    const auto isSecondOfferOnTop = [] {
        const schema::ShopItem* offer = Offers::GetOfferToSurface();
        return offer && offer->item_id() == "pedlar_bundle";
    };
    EXPECT_TRUE(isSecondOfferOnTop());
    EXPECT_TRUE(IsOnScreen("gold_chest")) << "the shop is back as it was";

    ExpectError("PaymentDeclined");
    Store().Purchasing = Outcome::Declined;
    Tap("subscriptionTab");
    Press("subscribeButton");
    WaitForDialog("ShopDialog");
    // Going back from the first offer counted as one refusal, and the declined payment as the
    // second.
    EXPECT_EQ(ActivePlayer().GetFlag("subscription_offer_decline"), 2);

    Store().Purchasing = Outcome::Paid;
    Tap("subscriptionTab");
    Press("subscribeButton");
    // Follow has held the visit to the shop open through both refusals. It ends only now that
    // something was bought.
    WaitUntil([&] { return visit->has_value(); });
    EXPECT_TRUE(visit->value().DidPurchase);
    EXPECT_FALSE(isSecondOfferOnTop()) << "a member sees no adverts anyway";

    // A record without subscriptions gets the membership back by itself here, and below through
    // RecoverPurchases.
    Given([](Player& player) { player.Record().clear_subscriptions(); });
    WaitUntil([this] { return IsSubscribed(); });
    ActivePlayer().Record().clear_subscriptions();
    EXPECT_TRUE(Finish(Manager().RecoverPurchases()));
    EXPECT_TRUE(IsSubscribed());
}

TEST_F(SubscriptionTest, KeepsTheBannerAwayAlsoOnANewDeviceUntilItLapses) {
    DesktopForm<DesktopAdMediation>().Unanswered.erase(AdKind::Banner);
    BeginAtWave(24);
    // The banner has to be there first, or its absence after the purchase would prove nothing.
    WaitFor("houseBanner");
    EXPECT_TRUE(Finish(Manager().PurchaseSubscription(Etid("e_iap_subscription_16"), "test")).Successful);
    Step(0.1);
    EXPECT_FALSE(Find("houseBanner"));

    // All that the new device shares with the old one is the account at the store.
    const std::int64_t formerPlayer = ActivePlayer().Id();
    // Closed before the files go, so that the running game cannot write its save back. Only the
    // store's ledger and the sandbox folder stay.
    Close();
    for (const std::filesystem::path& file : std::filesystem::directory_iterator(Application::DataFolder()))
        if (file.filename() != "desktop_store.json" && file.filename() != "sandbox")
            std::filesystem::remove_all(file);
    ExpectError("PurchasingUnavailable");
    Store().Unavailable = InitializationFailureReason::PurchasingUnavailable;
    Given([](Player& player) { player.ProgressWaves(24); });
    EXPECT_NE(ActivePlayer().Id(), formerPlayer);
    // With the store shut the new player cannot be known as a member, so the banner is shown to
    // them at first.
    EXPECT_FALSE(Finish(Manager().RecoverPurchases()));
    WaitFor("houseBanner");

    AllowError("Offering account renewal");
    TaskExtensions::WrapErrors(RenewSubscriptionDialog::Begin(Etid("e_iap_subscription_16")));
    Press("subscribeButton");
    WaitForDialog("AlertDialog");
    EXPECT_TRUE(Shows("The store is shut"));
    // The first press closes the message, the second the renewal dialog beneath it.
    PressBack();
    PressBack();

    Store().Unavailable.reset();
    EXPECT_TRUE(Finish(Manager().RecoverPurchases()));
    Step(0.1);
    EXPECT_TRUE(IsSubscribed());
    EXPECT_FALSE(Find("houseBanner"));

    Store().CancelSubscriptions();
    AllowError("A session token");
    // One day longer than the week that may have been paid just before the cancelling.
    RestartAfter(8 * 24h);
    WaitFor("houseBanner");
    ActivePlayer().Record().clear_subscriptions();
    EXPECT_EQ(Manager().GetListing(Etid("e_iap_subscription_02")).nativePromotionDuration, 0)
        << "the store remembers the trial of a player who begins anew";
}

TEST_F(SubscriptionTest, OffersNothingOutsideTheExperimentAndLetsARenewalBeTriedAgain) {
    // This variant lists no plans. The shop shows no tile for it, and the flow has to end with
    // false and leave no banner suppressed.
    UseVariant(11);
    BeginAtWave(12);
    Press("shopButton");
    Step(0.4);
    EXPECT_FALSE(Find("subscription"));
    PressBack();
    ExpectError("Subscription variant 11 contained an invalid number of etids 0");
    EXPECT_FALSE(Finish(SubscriptionSignupFlow::Begin()));
    EXPECT_FALSE(SuppressedBanner::IsActive());

    TaskExtensions::WrapErrors(SubscriptionInformationDialog::Display());
    EXPECT_TRUE(Shows("With Lantern Club") && Shows(DollarsFor("e_iap_subscription_01") + " monthly"));
    Picture("SubscriptionInformation");
    PressBack();

    ExpectError("UserCancelled");
    Store().Purchasing = Outcome::Cancelled;
    // Marks the player as a former member, whom the dialog must quote the plain price without a
    // trial.
    ActivePlayer().Record().mutable_subscriptions()->add_inactive_subscriptions();
    const auto renewal = Follow(RenewSubscriptionDialog::Begin(Etid("e_iap_subscription_01")));
    Press("subscribeButton");
    // After a cancelled payment the dialog is there again and the flow goes on, so the second tap
    // belongs to the same renewal.
    WaitForDialog("RenewSubscriptionDialog");
    EXPECT_EQ(Read("priceText"), DollarsFor("e_iap_subscription_01") + " per month")
        << "the trial was had long ago";
    Picture("SubscriptionRenewal");
    Store().Purchasing = Outcome::Paid;
    Tap("subscribeButton");
    WaitForDialog("");
    EXPECT_TRUE(renewal->value());
}

}
