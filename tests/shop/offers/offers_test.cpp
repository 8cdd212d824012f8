/*
 * Sells timed offers, the piggy bank and the progressive offer through a desktop store whose
 * behaviour the tests arrange. They begin at a given wave, set how the next payment or video ends,
 * press the buttons and compare the balance with what the products grant. PassTime moves the clock
 * across the ends of offers and windows. Products withheld through Store().Unlisted are set before
 * the game starts or restarts, so that they are missing when the store loads.
 */
#include "commands/battle/wave_commands.h"
#include "commands/economy/offer_commands.h"
#include "platform/ads/desktop_ad_mediation.h"
#include "player/features/progressive_iap_manager.h"
#include "prompts/interstitial_planner.h"
#include "shop/offers/offer_dialogs.h"
#include "shop/offers/offer_promo.h"
#include "shop/offers/piggy_bank_manager.h"
#include "shop/shop_test.h"
#include "shop/store/checkout.h"
#include "shop/subscription/subscription_signup_flow.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

struct OffersTest : ShopTest {
    // Taken from the offer's own template, so the tests keep up when its length is changed in the
    // content.
    TimeSpan LengthOf(std::string_view offer) {
        return std::chrono::seconds(ComponentsOf(ActivePlayer(), Etid(offer)).lto().duration_seconds());
    }
};

TEST_F(OffersTest, SellsATimedOfferBeforeAndAfterItsCountdown) {
    BeginAtWave(37);
    EXPECT_FALSE(Finish(LTOPromptDialog::Display(Etid("e_lto_moon")))) << "it hasn't begun";
    Press("offerButton");
    EXPECT_TRUE(CountsDownFrom(LengthOf("e_lto_harvest"), Find("timeRemaining")));
    Step(1);
    Picture("TimedOffer");
    // The second tap must not pay twice, and going back must not lose the purchase that is under
    // way. The chest still opens, and the balance equals the gems of a single bundle.
    DoubleTap("buyButton");
    PressBack();
    WaitForDialog("ChestOpenedDialog");
    CloseChests();
    const int harvest = GemsIn("e_iap_harvest_bundle");
    EXPECT_EQ(Gems(), harvest);

    PassTime(3s);
    Restart();
    WaitForStore();
    Press("offerButton");
    // The next offer has taken the place of the one that was sold.
    EXPECT_TRUE(Shows("Moonlit Hoard"));
    // The offer runs out while its dialog is open. The countdown says so, but whoever is already
    // looking at it may still buy.
    PassTime(LengthOf("e_lto_moon") + 1h);
    Step(0.3);
    EXPECT_EQ(Read("timeRemaining"), "Expired");
    Tap("buyButton");
    WaitForDialog("ChestOpenedDialog");
    CloseChests();
    EXPECT_EQ(Gems(), harvest + GemsIn("e_iap_moon_bundle"));

    Step(0.6);
    Tap("offerButton");
    ASSERT_EQ(TopDialog(), "StarterBundlePromptDialog") << "what has no end comes last";
    Picture("StarterBundle");
    Tap("buyButton");
    WaitForDialog("ChestOpenedDialog");
    CloseChests();
    Step(0.6);
    // With the two timed offers and the starter bundle sold, nothing is left to put behind the
    // button.
    EXPECT_FALSE(Find("offerButton"));
}

TEST_F(OffersTest, SavesNothingForABossThatIsOnlyMetAgain) {
    BeginAtWave(37);
    const auto savings = [this] { return PiggyBank::GetState(ActivePlayer())->amount(); };
    // Each completed wave moves the index on, until the current wave is a boss wave. No Step is
    // needed in between, as the loop reads the record right after each command.
    while (!ActivePlayer().IsBossWave(ActivePlayer().Record().cur_wave_index()))
        PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    const int before = savings();

    PlayerCommand::Enqueue(WaveLostCommand::Create());
    // Losing to the boss and going back to it brings no savings. Only the win below does, and it
    // counts once.
    PlayerCommand::Enqueue(ReplayBossWaveCommand::Create(false, false));
    EXPECT_EQ(savings(), before);

    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    EXPECT_EQ(savings(), before + PiggyBankManager::SavingsPerWave);
}

TEST_F(OffersTest, FillsThePiggyBankByWavesAndSellsAllOfIt) {
    BeginAtWave(37);
    const auto bank = ServiceLocator::PiggyBank;
    // One wave short of enough: the bank can't be bought and isn't advertised.
    bank->Fill(EnoughSavings() - PiggyBankManager::SavingsPerWave);
    EXPECT_FALSE(Finish(bank->Purchase()));
    EXPECT_FALSE(PiggyBankPurchaseDialog::ShouldShow());
    // The first wave reaches the threshold and the second goes beyond it. The payout below is
    // therefore EnoughSavings plus one wave, which shows that the surplus is paid as well.
    for (int wave = 0; wave < 2; ++wave) PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    EXPECT_TRUE(PiggyBankPurchaseDialog::ShouldShow());
    Restart();
    WaitForStore();
    const int before = Gems();

    GoToVillage();
    Picture("VillageOffers");
    Press("piggyBankButton");
    EXPECT_FALSE(PiggyBankPurchaseDialog::ShouldShow()) << "the player has just been reminded";
    Picture("PiggyBank");
    ExpectFailure("PaymentDeclined");
    // A declined payment must leave the savings in the bank and bring its dialog back, so that the
    // next attempt still pays the full amount.
    Store().Purchasing = Outcome::Declined;
    Tap("buyButton");
    WaitForDialog("PiggyBankPurchaseDialog");
    Store().Purchasing = Outcome::Paid;
    DoubleTap("buyButton");
    WaitForDialog("");
    EXPECT_EQ(Gems(), before + EnoughSavings() + PiggyBankManager::SavingsPerWave);

    // The button remains after the sale and the dialog still opens, but an empty bank can't be
    // bought.
    Tap("piggyBankButton");
    EXPECT_FALSE(IsEnabled("buyButton"));
}

TEST_F(OffersTest, ClosesAnOfferWhoseLatePaymentArrivesUnderIt) {
    BeginAtWave(37);
    const int savings = EnoughSavings() + 10;  // more than the product itself pays
    ServiceLocator::PiggyBank->Fill(savings);
    ExpectFailure("Deferred");
    GoToVillage();
    // The amounts are running totals: first the savings, then the savings and the harvest bundle
    // together.
    for (const auto& [button, gems] :
         {std::pair("piggyBankButton", savings), {"offerButton", savings + GemsIn("e_iap_harvest_bundle")}}) {
        Press(button);
        // A deferred payment leaves the offer open behind its alert. When the approval arrives,
        // the gems are credited and the dialog has to close by itself.
        Store().Purchasing = Outcome::Deferred;
        Press("buyButton");
        WaitForDialog("AlertDialog");
        PressBack();
        EXPECT_TRUE(IsOnScreen("buyButton"));
        Store().ApproveDeferred();
        Step(0.1);
        CloseChests();
        EXPECT_EQ(TopDialog(), "") << "nobody pays for it again";
        EXPECT_EQ(Gems(), gems);
    }
}

TEST_F(OffersTest, ClimbsTheProgressiveOfferOneTierATapThroughTwoWindows) {
    BeginAtWave(35);
    // A function and not a value, because the answer changes whenever the clock is moved.
    const auto window = [this] { return ProgressiveIapManager::GetEventInfo(ActivePlayer()); };
    // Moves the clock to the next change of the window, plus the offset. While a window is active
    // that is its end, otherwise the start of the next. A negative offset stops shortly before it.
    const auto passTo = [&](TimeSpan offset) {
        PassTime(DateTime::FromUnixSeconds(window().nextTimestamp) - GameTime::Now() + offset);
    };
    // A paid step has a product, and its gems are what the checkout grants for it. The others
    // carry their rewards themselves.
    const auto gemsOfFirst = [this](int steps) {
        int gems = 0;
        for (const auto& step : ProgressiveIapManager::GetItems(ActivePlayer()) | std::views::take(steps))
            gems += GemsIn(step.iap_etid() ? Checkout::GrantsOf(step.iap_etid()) : step.rewards());
        return gems;
    };
    const auto tier = [this] { return ProgressiveIapManager::GetState(ActivePlayer()).index(); };
    // Claimed tiers leave the list, so row 0 is always the next one. The double tap checks that a
    // single tier is claimed. The wait closes chests as they come and ends when the next tier can
    // be claimed, or when the whole list has gone after the last.
    const auto claim = [this] {
        DoubleTap("claimButton", Row("tiers", 0));
        WaitUntil([this] {
            CloseChests();
            return !IsWaiting() && (!Find("tiers") || IsEnabled("claimButton", Row("tiers", 0)));
        });
        PassTime(2s);
        Step();
    };
    // A window that is already running may be nearly over. The test passes its end and then enters
    // the next one, so as to have its full length.
    if (window().isActive) passTo(1s);
    passTo(1s);
    Restart();
    WaitForStore();
    GoToVillage();
    Press("progressiveOfferButton");
    Picture("ProgressiveOffer");
    claim();
    EXPECT_EQ(tier(), 1);

    auto& ads = DesktopForm<DesktopAdMediation>();
    // The second tier costs a video. Closing it early gives an alert and no reward, and the tier
    // stays where it was.
    ads.Showing = DesktopAdMediation::Outcome::ClosedEarly;
    Tap("claimButton", Row("tiers", 0));
    WaitForDialog("AlertDialog");
    EXPECT_TRUE(Shows("No reward yet"));
    PressBack();
    WaitForDialog("ProgressiveIAPDialog");
    EXPECT_EQ(tier(), 1);
    ads.Showing = DesktopAdMediation::Outcome::Watched;
    claim();
    EXPECT_EQ(Read("claimButton", Row("tiers", 0)), DollarsFor("e_iap_trail_1"));

    // The window ends while the store has the player.
    Store().PayTime = 3s;
    // The window ends after two seconds and the payment takes three. At 2.5 seconds the offer is
    // over but the money is still on its way, so the dialog must stay. Then the third tier is paid
    // out and the dialog closes.
    passTo(-2s);
    Tap("claimButton", Row("tiers", 0));
    Step(2.5);
    EXPECT_EQ(TopDialog(), "ProgressiveIAPDialog");
    WaitForDialog("");
    EXPECT_EQ(Gems(), gemsOfFirst(3));
    EXPECT_FALSE(Find("progressiveOfferButton"));

    Store().PayTime = 100ms;
    Restart();
    // A new window starts again at the first tier, however far the player came in the one before.
    passTo(1s);
    WaitForStore();
    GoToVillage();
    Press("progressiveOfferButton");
    for (int next = 0; next < 7; ++next) {
        ASSERT_EQ(tier(), next);
        // Row 0 is tier 4 here, so the box in row 1 belongs to the tier after it. Its contents can
        // be looked at before it is reached.
        if (next == 4) {
            Picture("ProgressiveOfferBox");
            Tap("boxButton", Row("tiers", 1));
            EXPECT_TRUE(Shows(Text("×", GemsIn("e_iap_trail_2")), Find("boxRewards")));
        }
        claim();
    }
    EXPECT_EQ(TopDialog(), "");
    // Three tiers from the first window and seven from the second.
    EXPECT_EQ(Gems(), gemsOfFirst(3) + gemsOfFirst(7));
}

TEST_F(OffersTest, LeaveNothingBehindThatTheStoreDoesNotSell) {
    Store().Unlisted = {"e_iap_starter_bundle", "e_iap_harvest_bundle", "e_iap_moon_bundle",
                        "e_iap_piggy_bank",     "e_iap_trail_1",        "e_iap_subscription_01",
                        "e_iap_subscription_02"};
    BeginAtWave(37);
    // The bank holds enough to be sold, so it is the missing product alone that keeps its dialog
    // away.
    ServiceLocator::PiggyBank->Fill(EnoughSavings());
    EXPECT_FALSE(PiggyBankPurchaseDialog::ShouldShow());
    Press("shopButton");
    Step(0.4);
    EXPECT_FALSE(Find("subscription"));
    PressBack();

    // The progressive offer depends on the calendar. If it is between two windows, the test moves
    // just inside the next one.
    if (!ProgressiveIapManager::IsActive(ActivePlayer())) {
        const auto next = ProgressiveIapManager::GetEventInfo(ActivePlayer()).nextTimestamp;
        PassTime(DateTime::FromUnixSeconds(next) - GameTime::Now() + 1s);
        Restart();
        WaitForStore();
    }
    GoToVillage();
    EXPECT_FALSE(Find("piggyBankButton") || Find("offerButton"));
    Press("progressiveOfferButton");
    // The two tiers that need no payment, the free one and the video, can still be claimed. Once
    // they are, the button goes as well.
    EXPECT_EQ(CountRows("tiers"), 2) << "the trail ends before the first that is paid";
    Tap("claimButton", Row("tiers", 0));
    WaitUntil([this] { return CountRows("tiers") == 1 && IsEnabled("claimButton", Row("tiers", 0)); });
    Tap("claimButton", Row("tiers", 0));
    WaitForDialog("");
    Step(0.6);
    EXPECT_FALSE(Find("progressiveOfferButton"));
}

TEST_F(OffersTest, MakeWayForTheNextThatTheStoreSells) {
    BeginAtWave(37);
    Press("offerButton");
    EXPECT_FALSE(Shows("Moonlit Hoard"));
    PressBack();
    // The harvest bundle normally comes first, as the check above shows. Without its product the
    // moon bundle has to move up.
    Store().Unlisted = {"e_iap_harvest_bundle"};
    Store().LoadTime = 5s;  // the battle is there first
    Restart();
    WaitForStore();
    Press("offerButton");
    EXPECT_TRUE(Shows("Moonlit Hoard"));
}

TEST_F(OffersTest, GoWithTheirPlaceInTheCatalogButReachWhoeverHasOrderedThem) {
    BeginAtWave(47);
    ExpectFailure("Deferred");
    // Orders the bundle and leaves the payment pending, so that it can be approved after the
    // bundle has left the catalog.
    Store().Purchasing = Outcome::Deferred;
    Finish(Manager().PurchaseConsumable(Etid("e_iap_harvest_bundle"), "test"));
    const auto promptsStarterBundle = [] {
        return InterstitialPlanner::GetPrompt(KnownETs::FeatureStarterBundlePrompt, "test").has_value();
    };
    PassTime(6min);
    EXPECT_TRUE(promptsStarterBundle());

    // Templates are handed out as const. The test edits this one in place, keeping only the moon
    // bundle, as if the content had changed while the game was running.
    auto& catalog =
        const_cast<schema::EntityTemplate&>(*ActivePlayer().GetEntityTemplateById(KnownETs::ShopCatalogLTO));
    auto& items = *catalog.mutable_components()->mutable_shop_catalog()->mutable_contents();
    items.erase(std::remove_if(items.begin(), items.end(),
                               [](const auto& item) { return item.item_id() != "moon_bundle"; }),
                items.end());
    // Looks at the offers again, so that the running one, no longer in the catalog, gives way.
    Finish(Offers::ActivateLTOIfRequired());
    Press("offerButton");
    EXPECT_TRUE(Shows("Moonlit Hoard")) << "the one that was running no longer holds it back";
    PressBack();
    EXPECT_FALSE(promptsStarterBundle());
    SubscriptionSignupFlow::Begin();
    WaitForDialog("SubscriptionSignupMultiDialog");
    PressBack();
    // Leaves time for another prompt to follow the subscription's. None may come, since the
    // starter bundle is no longer in the catalog.
    Step(0.5);
    EXPECT_EQ(TopDialog(), "");

    // The order was placed before the bundle disappeared, so its gems must still be paid out.
    Store().ApproveDeferred();
    WaitUntil([] { return Gems() == GemsIn("e_iap_harvest_bundle"); });
}

TEST_F(OffersTest, PaysForAVideoThatOutlastsTheProgressiveOffer) {
    BeginAtWave(35);
    const auto passToNext = [this](TimeSpan offset) {
        const auto next = ProgressiveIapManager::GetEventInfo(ActivePlayer()).nextTimestamp;
        PassTime(DateTime::FromUnixSeconds(next) - GameTime::Now() + offset);
    };
    if (!ProgressiveIapManager::IsActive(ActivePlayer())) passToNext(1s);
    Restart();
    WaitForStore();
    // Claims the free tier directly, so that the one for a video is next. Its reward is item 1 in
    // the list.
    PlayerCommand::Enqueue(ClaimNextProgressiveIapRewardsCommand::Create());
    GoToVillage();
    Press("progressiveOfferButton");
    const schema::Grant gift = ProgressiveIapManager::GetItems(ActivePlayer())[1].rewards(0);
    const int before = Held(gift.grant_subject_id());
    // Three seconds remain, and the video stays on screen until it is closed. The reward is earned
    // while the offer ends, and it must be paid all the same.
    passToNext(-3s);
    DesktopForm<DesktopAdMediation>().Showing = DesktopAdMediation::Outcome::OnScreen;
    Tap("claimButton", Row("tiers", 0));
    WaitUntil([this] { return Shows("Reward earned"); });
    EXPECT_FALSE(ProgressiveIapManager::IsActive(ActivePlayer()));
    Tap("closeAdButton");
    WaitForDialog("");
    EXPECT_EQ(Held(gift.grant_subject_id()), before + gift.grant_amount());
}

}
