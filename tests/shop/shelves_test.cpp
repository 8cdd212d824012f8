// The battle's shop menu and the full shop.

#include <QScopeGuard>

#include "ads/display/ad_presenters.h"
#include "commands/economy/offer_commands.h"
#include "platform/ads/desktop_ad_mediation.h"
#include "player/features/shop_contents.h"
#include "player/model_events.h"
#include "runtime/application.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/network/http_request_manager.h"
#include "sandbox/core/database.h"
#include "shop/dialog/shop_dialog.h"
#include "shop/shop_test.h"
#include "shop/store/shop_manager.h"
#include "ui/rewards/fly_up_text.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

namespace {

// Finds goods by their item ids, both on the shelves and in the catalog. Prices come from the
// buttons as the player sees them, while contents and waiting times come from the stocked item.
class ShelvesTest : public ShopTest {
protected:
    // Taps twice on purpose: where a caller checks the balance afterwards, it also proves that the
    // second tap bought nothing.
    void Buy(const char* item) {
        PassTime(1s);
        DoubleTap("buyButton", Find(item));
    }
    std::string PriceOf(const char* item) { return Read("buyButton", Find(item)); }
    // Works only while the button shows a number of gems. For "Free" or "Buy" std::stoi throws, so
    // the tests read the price before they buy.
    int GemsFor(const char* item) { return std::stoi(PriceOf(item)); }
    // The item has to be in the main shop at the present game time, as the result is dereferenced
    // at once.
    const schema::ShopItem& Stocked(const char* item) {
        return *FindShopItem(ActivePlayer(), KnownETs::MainShopEtid, item, GameTime::Now());
    }
    // A free chest has a timestamp among its costs, whose amount is the wait in seconds. The chest
    // must have such a cost, since what find returns is used directly.
    TimeSpan FreeEvery(const char* chest) {
        const auto& costs = Stocked(chest).requirements().cost();
        return std::chrono::seconds(
            std::ranges::find(costs, schema::TimestampRequirement, &schema::Requirement::requirement_type)
                ->check_amount());
    }
    // The pause lets the menu arrive before anything in it is tapped.
    void OpenMenu() {
        Press("shopButton");
        Step(0.4);
    }
    // Its cards may lead on to the tower menu.
    void PutChestAway() {
        // If the tower menu has opened, it is closed and the shop menu opened again. The caller
        // thus finds the shop as it was, whichever way the chest led.
        EXPECT_EQ(TopDialog(), "ChestOpenedDialog");
        CloseChests();
        Step(0.4);
        if (!IsOnScreen("towerMenu")) return;
        PressBack();
        Step(0.4);
        OpenMenu();
    }
};

}

TEST_F(ShelvesTest, SellsChestsInTheBattleForGemsForAWaitAndForAVideo) {
    BeginAtWave(27, 200);
    int chests = 0, closings = 0;
    const Subscription opened =
        ChestOpenedModelEvent::Subscribe(ActivePlayer(), [&](const auto&) { ++chests; });
    const Subscription closed = ShopDialog::OnShopClosed.Subscribe([&] { ++closings; });
    Picture("BattleOffer");
    OpenMenu();
    Picture("ShopMenu");
    // The wooden chest is sold for waiting alone, and its time hasn't come yet.
    EXPECT_FALSE(IsEnabled("buyButton", Find("wooden_chest")));
    // Rounded up, so that a wait with a part of a day left over is announced as the next whole
    // number of days.
    const auto days = std::chrono::ceil<std::chrono::days>(FreeEvery("gold_chest")).count();
    EXPECT_TRUE(Shows(Text("Free in ", days, " days"), Find("gold_chest")));
    Tap("detailsButton", Find("diamond_chest"));
    EXPECT_EQ(Read("guaranteed"), "×6 Rare | ×2 Epic | ×1 Legendary");
    Picture("ChestInfo");
    PressBack();

    // Read before the purchase, because the same button says "Free" once the wait is over.
    const int gemsLeft = 200 - GemsFor("silver_chest");
    Buy("silver_chest");
    EXPECT_EQ(Gems(), gemsLeft);
    PutChestAway();

    // After the full wait the same chest costs nothing. The balance must stay as it was, even
    // though Buy taps twice.
    PassTime(FreeEvery("silver_chest"));
    Step(0.3);
    EXPECT_EQ(PriceOf("silver_chest"), "Free");
    Picture("ShopMenuChestsReady");
    Buy("silver_chest");
    EXPECT_EQ(Gems(), gemsLeft) << "the second tap buys none";
    PutChestAway();

    auto& ads = DesktopForm<DesktopAdMediation>();
    ads.Showing = DesktopAdMediation::Outcome::ClosedEarly;
    Buy("ad_chest");
    // The menu is busy as long as the video is up. Only when it is idle again does the unchanged
    // count prove anything: the two chests so far are the silver ones.
    WaitUntil([&] { return !Find("shopMenu")->property("isBusy").toBool() && !IsWaiting(); });
    EXPECT_EQ(chests, 2);
    ads.Showing = DesktopAdMediation::Outcome::Watched;
    // The next video needs a moment to load, and the chest can't be had before that.
    WaitUntil(SpawnRewardedVideo::IsAvailable);
    Buy("ad_chest");
    WaitUntil([&] { return chests == 3 && !IsWaiting(); });
    PutChestAway();
    EXPECT_FALSE(IsEnabled("buyButton", Find("ad_chest")));

    // PutChestAway may have closed the menu and opened it again, so the count starts over before
    // the one closing that is tested.
    closings = 0;
    PressBack();
    EXPECT_EQ(closings, 1);
}

TEST_F(ShelvesTest, OffersAPackToWhoeverRunsShortInTheBattle) {
    BeginAtWave(12, 30);
    // The payment sheet stays open until the test taps one of its buttons, so cancelling and
    // paying can both be played through.
    Store().Purchasing = Outcome::OnScreen;
    OpenMenu();
    // 30 gems don't buy these hammers, so a pack of gems is offered instead of a plain refusal.
    Buy("hammers_2");
    ASSERT_EQ(TopDialog(), "GenericPackageDialog");
    EXPECT_EQ(Read("goods"), Text("×", GemsIn("e_iap_gems_2")));
    Picture("ShopPackage");

    ExpectFailure("UserCancelled");
    DoubleTap("buyButton");
    Picture("PurchaseSheet");
    Tap("cancelPaymentButton");
    WaitForDialog("GenericPackageDialog");
    EXPECT_EQ(Gems(), 30);

    Tap("buyButton");
    Step(0.5);
    Tap("payButton");
    WaitForDialog("");
    // The pack is credited in full and nothing is taken off: the hammers aren't bought along with
    // it but need another tap.
    EXPECT_EQ(Gems(), 30 + GemsIn("e_iap_gems_2"));
    const int hammers = Hammers(), gemsLeft = Gems() - GemsFor("hammers_2");
    Buy("hammers_2");
    EXPECT_EQ(Gems(), gemsLeft);
    EXPECT_EQ(Hammers(), hammers + Stocked("hammers_2").contents(0).grant_amount());
    Step(1.2);  // the hammers fly up over the shelves
    Picture("ShopMenuSupplies");

    ExpectFailure("PaymentDeclined");
    Store().Purchasing = Outcome::Declined;
    Buy("gems_1");
    // A declined payment leaves the menu without a dialog. The next attempt goes through.
    WaitForDialog("");
    Store().Purchasing = Outcome::Paid;
    Buy("gems_1");
    // Closes the menu while the payment is still running.
    PressBack();
    WaitForDialog("");
    EXPECT_EQ(Gems(), gemsLeft + GemsIn("e_iap_gems_1")) << "though the menu was closed meanwhile";
}

TEST_F(ShelvesTest, SellsInTheFullShopAndSaysWhetherItDid) {
    BeginAtWave(47, 50);
    GoToVillage();
    PlayerCommand::Enqueue(StartLTOCommand::Create(Etid("e_lto_secondary_offer_01")));
    // Follows the visit, whose result is there once the shop has closed and says whether anything
    // was bought.
    auto visit = Follow(ShopDialog::Display());
    Picture("ShopSpecials");
    Tap("iapTab");
    Picture("ShopGems");
    ExpectFailure("UserCancelled");
    Store().Purchasing = Outcome::Cancelled;
    Buy("gems_3");
    WaitForDialog("AlertDialog");
    EXPECT_TRUE(Shows("You have not been charged"));
    // The first press closes the alert, the second the shop, which ends the visit.
    PressBack();
    PressBack();
    EXPECT_FALSE(visit->value().DidPurchase);

    Step();
    visit = Follow(ShopDialog::Display());
    Store().Purchasing = Outcome::Paid;
    Tap("powerupsTab");
    Picture("ShopSupplies");
    const int gemsLeft = 50 - GemsFor("hammers_1");
    Buy("hammers_1");
    Step(0.1);
    EXPECT_EQ(Read("shopGems"), Text(gemsLeft));
    Tap("specialTab");
    // Too dear for what is left, so a pack of gems is offered. Going back must leave both the
    // balance and the shop as they were.
    Buy("platinum_chest");
    EXPECT_EQ(TopDialog(), "GenericPackageDialog");
    PressBack();
    Buy("starter_bundle");
    // Buying the bundle closes the shop by itself, so the visit ends without a press on back.
    WaitUntil([&] { return visit->has_value(); });
    EXPECT_TRUE(visit->value().DidPurchase);
    EXPECT_EQ(Gems(), gemsLeft + GemsIn("e_iap_starter_bundle"));

    WaitUntil([this] { return !IsWaiting(); });
    PutChestAway();
    Tap("villageShopButton");
    EXPECT_TRUE(Find("gold_chest"));
    EXPECT_FALSE(Find("starter_bundle")) << "it is sold once";
}

TEST_F(ShelvesTest, SellsCardsUntilThereAreEnoughForTheLastLevel) {
    BeginAtWave(27, 200);
    const std::int32_t nut = Etid("e_thunder_nut");
    (*ActivePlayer().Record().mutable_upgrade_levels())[nut] = 9;
    // One card short of the next upgrade, so that a single pack closes the gap. From then on more
    // cards would be of no use, and the pack leaves the shelf.
    SetAmount(ActivePlayer(), Etid("e_powerup_3"), ActivePlayer().GetUpgradeCost(nut)->towerCards - 1);
    GoToVillage();
    Press("villageShopButton");
    Press("powerupsTab");
    const int gemsLeft = 200 - GemsFor("thunder_nut_cards");
    Buy("thunder_nut_cards");
    Step(0.5);
    EXPECT_EQ(Gems(), gemsLeft);
    EXPECT_FALSE(Find("thunder_nut_cards"));
    // The cards of another tower are still needed and stay.
    EXPECT_TRUE(Find("honey_pot_cards"));
}

TEST_F(ShelvesTest, SellsChestsAndPacksInTheFullShopAndAnOfferOnlyOnce) {
    BeginAtWave(27, 70);
    GoToVillage();
    Press("villageShopButton");
    Step(0.4);
    // Compared in scene coordinates, so that it doesn't matter which items the tabs lie in.
    const auto left = [this](const char* tab) { return Find(tab)->mapToScene({0, 0}).x(); };
    EXPECT_LT(left("specialTab"), left("iapTab"));

    int gems = 70;
    for (const char* bundle : {"starter_bundle", "harvest_bundle"}) {
        Tap("detailsButton", Find(bundle));
        Press("buyButton");
        // A bundle may open several chests. They are closed as they come, until the shop is on top
        // again with nothing pending.
        WaitUntil([this] {
            CloseChests();
            return TopDialog() == "ShopDialog" && !IsWaiting();
        });
        gems += GemsIn(Text("e_iap_", bundle));
        EXPECT_EQ(Gems(), gems);
        EXPECT_FALSE(Find(bundle));
    }

    gems -= GemsFor("silver_chest");
    Buy("silver_chest");
    PutChestAway();
    PassTime(FreeEvery("wooden_chest"));
    Step(0.5);
    Buy("wooden_chest");
    PutChestAway();
    EXPECT_EQ(Gems(), gems);

    // With no gems at all the chest leads to a pack. After a declined payment the pack's dialog
    // returns, and after a paid one the shop does.
    SetAmount(ActivePlayer(), KnownETs::PremiumCurrency, 0);
    Buy("silver_chest");
    ExpectFailure("PaymentDeclined");
    Store().Purchasing = Outcome::Declined;
    Press("buyButton");
    WaitForDialog("GenericPackageDialog");
    Store().Purchasing = Outcome::Paid;
    DoubleTap("buyButton");
    WaitForDialog("ShopDialog");
    // Exactly the gems of one pack: the double tap paid once, and the chest wasn't bought along
    // with it.
    EXPECT_EQ(Gems(), GemsIn("e_iap_gems_1"));
}

TEST_F(ShelvesTest, CallsForTheFirstFreeChestAndPutsTheNextInItsPlace) {
    // No video can be had in this test, so a chest that costs one can't be what the button calls
    // for.
    DesktopForm<DesktopAdMediation>().Unanswered.insert(AdKind::Rewarded);
    const auto isCalling = [this](const char* button) {
        Step(0.6);
        return Find(button)->property("isCalling").toBool();
    };
    for (const int wave : {5, 9}) {
        // Without its timestamp the first chest counts as not yet taken, and it is free.
        BeginAtWave(wave, 0, [](Player& player) {
            player.Record().mutable_timestamps()->erase("first_wooden_chest");
        });
        EXPECT_EQ(isCalling("shopButton"), wave == 9) << "once there is something to do with its cards";
    }
    GoToVillage();
    EXPECT_TRUE(isCalling("villageShopButton"));
    Press("villageShopButton");
    Step(0.4);
    Buy("first_wooden_chest");
    PutChestAway();
    EXPECT_FALSE(Find("first_wooden_chest"));
    // The ordinary chest takes the place of the first one and begins with its full wait.
    EXPECT_TRUE(CountsDownFrom(FreeEvery("wooden_chest"), Find("wooden_chest")));
    Picture("ShopAfterTheFirstChest");
    PressBack();
    PassTime(31min);
    EXPECT_FALSE(isCalling("villageShopButton")) << "there is no video for the other one";
}

TEST_F(ShelvesTest, ShowsNoPackThatTheStoreHasRetired) {
    Store().Unlisted = {"e_iap_gems_1"};
    BeginAtWave(27);
    OpenMenu();
    EXPECT_FALSE(Find("gems_1"));
    EXPECT_TRUE(Find("gems_2"));
    // With an empty purse this chest normally leads to the smallest pack, as the test above shows.
    // That one isn't sold now, so the next has to step in.
    Buy("silver_chest");
    ASSERT_EQ(TopDialog(), "GenericPackageDialog");
    EXPECT_EQ(Read("goods"), Text("×", GemsIn("e_iap_gems_2"))) << "the next larger one";
}

TEST_F(ShelvesTest, SellsNoChestToTheTapThatPutsAnotherAway) {
    BeginAtWave(27, 200);
    GoToVillage();
    Press("villageShopButton");
    Step(0.4);
    const int gems = GemsFor("silver_chest");
    // Keeps the place on the screen and not the button. The taps below go to the same spot,
    // whatever lies on it by then, as a finger would.
    const QPoint price = *Aim(*Find("buyButton", Find("silver_chest")));
    const auto tap = [&](Touch press) {
        SendTouch(press, price);
        SendTouch(Touch::Release, price);
    };
    tap(Touch::Press);
    EXPECT_EQ(Gems(), 200 - gems);
    // The opening chest already covers the price, so this tap goes to it and buys nothing.
    tap(Touch::Press);
    WaitFor("collectButton");
    Step(1);
    // Puts the chest away, and the price lies under the finger again.
    tap(Touch::Press);
    // The clock runs on although no frame has been drawn. Time in which the player couldn't see
    // the shop must not count towards the pause.
    Clock().Advance(0.6);  // in which the first frame stalls
    // The steps add up to 0.65 seconds of frames, and none of the taps within them may buy. After
    // a further 0.4 the next one does.
    for (const double seconds : {0.0, 0.1, 0.1, 0.2, 0.25}) {
        Step(seconds);
        EXPECT_EQ(TopDialog(), "ShopDialog");
        tap(Touch::HastyPress);
    }
    EXPECT_EQ(Gems(), 200 - gems);
    Step(0.4);
    tap(Touch::Press);
    EXPECT_EQ(Gems(), 200 - 2 * gems) << "for somebody who has seen the price again";
}

TEST_F(ShelvesTest, NamesNoPriceBeforeTheStoreHas) {
    // The store is still loading while the menu is open. Goods for money are on the shelf, but
    // their buttons have no price to show.
    Store().LoadTime = 10min;
    Open();
    OpenMenu();
    EXPECT_EQ(PriceOf("gems_2"), "Buy");
    for (const char* item : {"gems_2", "subscription"}) {
        Buy(item);
        WaitForDialog("AlertDialog");
        EXPECT_TRUE(Shows("The store is shut"));
        PressBack();
    }
    Picture("ShopMenuClub");
    // When the products have arrived, the open menu replaces "Buy" with the store's price by
    // itself.
    PassTime(10min);
    Step(0.3);
    EXPECT_EQ(PriceOf("gems_2"), DollarsFor("e_iap_gems_2"));

    ExpectError("Failed to init Android IAP Manager NoProductsAvailable");
    Store().LoadTime = 1ms;
    Store().Unavailable = InitializationFailureReason::NoProductsAvailable;
    Restart();
    // The promise is kept even when the store fails, so nobody waits forever. Whether products
    // were loaded has to be asked separately.
    EXPECT_TRUE(Finish(Manager().CompletionPromise()));
    EXPECT_FALSE(Manager().HasCompletedLoading());
    OpenMenu();
    // What is sold for gems doesn't depend on the store and stays on the shelf.
    EXPECT_TRUE(Find("silver_chest"));
    EXPECT_FALSE(Find("diamond_chest")) << "the first win opens a class that has legendary cards";
    EXPECT_FALSE(Find("gems_2") || Find("subscription")) << "a store without products sells nothing";
    const auto visit = ShopDialog::Display();
    WaitForDialog("ShopDialog");
    // The chest is too dear and no pack can be offered, so there is just a message. Confirming it
    // leaves the shop open.
    Buy("platinum_chest");
    Tap("okButton");
    Step(1);
    EXPECT_TRUE(IsOnScreen("platinum_chest"));
    PressBack();
    Store().Unavailable.reset();
    // Coming back to the game makes it try the store again, and the goods appear without a
    // restart.
    LeaveFor(5);
    WaitFor("gems_2");
}

TEST_F(ShelvesTest, PraisesAnItemTwiceAtMost) {
    BeginAtWave(27);
    for (const auto& shelf : ShopManager::GetMainView().allVisibleShelves)
        for (const schema::ShopItem* stocked : shelf.items) {
            if (stocked->item_id() != "gems_3") continue;
            // The shelves point into the shared catalog, which is const. Editing the item in place
            // gives it four reasons for praise at once.
            auto& item = const_cast<schema::ShopItem&>(*stocked);
            item.set_is_most_popular(true);
            item.set_is_best_value(true);
            item.set_value_multiplier(3);
        }
    const std::string bonus = Text("+", Stocked("gems_3").bonus_percentage(), "%");
    ShopDialog::Display();
    WaitForDialog("ShopDialog");
    Tap("iapTab");
    // With room for two badges, best value and the multiplier win over popularity and the bonus.
    for (const auto& [badge, isShown] : std::map<std::string, bool>{
             {"Best value", true}, {"3× value", true}, {"Most popular", false}, {bonus, false}})
        EXPECT_EQ(Shows(badge, Find("gems_3")), isShown) << badge;
    Picture("ShopBadges");
}

TEST_F(ShelvesTest, RedeemsACodeOnceAndSaysWhyNot) {
    BeginAtWave(1);
    // The last three columns are the start, the end and the uses that are left, with NULL for no
    // limit. OLD has ended, SOON begins far in the future, and GONE has none left.
    Sandbox::Database(Application::DataFolder() / "sandbox/sandbox.db")
        .Run(
            "INSERT INTO promo_codes VALUES ('OLD', 'GRATIS', 0, 1, NULL), ('SOON', 'GRATIS', 9e11, NULL, "
            "NULL), "
            "('GONE', 'GRATIS', 0, NULL, 0)");
    const auto enter = [this](const char* code) {
        Step(0.3);
        Type("codeField", code);
        DoubleTap("submitButton");
        WaitUntil([this] { return !IsWaiting(); });
    };
    TaskExtensions::WrapErrors(ShopDialog::Display());
    Press("promoCodeButton");
    // Blanks around the code and small letters are forgiven.
    enter(" welcome ");
    EXPECT_EQ(TopDialog(), "ShopDialog");
    // One text flies up and 100 gems arrive, so the double tap redeemed the code once.
    EXPECT_EQ(SceneBindings::Instance()->findChildren<FlyUpText*>().size(), 1);
    EXPECT_EQ(Gems(), 100);

    Tap("promoCodeButton");
    for (const auto& [code, words] : {std::pair{"Welcome", "already"},
                                      {"WELCOM", "no such code"},
                                      {"OLD", "expired"},
                                      {"SOON", "not valid yet"},
                                      {"GONE", "used up"}}) {
        enter(code);
        EXPECT_TRUE(Shows(words, Find("error"))) << code;
    }
    Picture("PromotionCode");
    // Clears what the player's own record knows about used codes, so the refusal has to come from
    // the service.
    ActivePlayer().Record().clear_applied_promotion_codes();
    enter("WELCOME");
    EXPECT_TRUE(Shows("already", Find("error"))) << "the service remembers, too";
    EXPECT_EQ(Gems(), 100);

    {
        HttpRequestManager::AddedLatency = 40s;
        const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
        Type("codeField", "oldfriend");
        Tap("submitButton");
        // No answer can be there after 31 seconds, and the dialog says so but lets the player try
        // again.
        Step(31);
        EXPECT_TRUE(Shows("Nobody answers", Find("error")));
        Tap("submitButton");
        // That makes 41 seconds since the first attempt but ten since the second. The reward is
        // there although the second request can't have been answered yet.
        Step(10);
    }
    EXPECT_TRUE(Shows("On the house"));
    PressBack();
    WaitForDialog("SubscriberRewardsDialog");

    ServiceLocator::Preferences->SetLocale("de");
    Restart();
    // Opens the entry of codes without the shop around it. The service's refusal must appear in
    // the player's language here, too.
    TaskExtensions::WrapErrors(ShopDialog::PromptForPromoCode());
    enter("welcome");
    EXPECT_EQ(Read("error"), "Diesen Code hast du schon eingelöst.");
}

}
