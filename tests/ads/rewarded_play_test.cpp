/*
 * Plays the wallet through its dialogs against a backend that can lose requests, lose replies or
 * answer late. A test starts with Begin, earns money by levels, purchases, bars or Earn, and then
 * compares what the dialogs show with what the service holds after a refresh. Amounts are pennies
 * in code and dollars on screen. The recurring rule is that a reward or a withdrawal happens once,
 * whatever is tapped twice, lost or restarted. The last tests cover the offer wall's sign-up,
 * which pays gems instead.
 */
#include <QScopeGuard>
#include <set>

#include "ads/offer_wall/offer_wall_sign_up.h"
#include "ads/offer_wall/rewarded_app_dialogs.h"
#include "ads/rewarded_play/rewarded_play_manager.h"
#include "ads/rewards/w2e_prompt_dialog.h"
#include "commands/battle/wave_commands.h"
#include "commands/rules/feature.h"
#include "platform/addresses/desktop_address_opener.h"
#include "platform/analytics/desktop_analytics.h"
#include "player/features/progressive_ltv_bar.h"
#include "progression/reveals/level_up_dialog.h"
#include "runtime/device/real_time.h"
#include "runtime/network/http_request_manager.h"
#include "schema/content/global_tuning.pb.h"
#include "schema/content/rewarded_app.pb.h"
#include "schema/player/player.pb.h"
#include "shop/dialog/shop_dialog.h"
#include "shop/shop_test.h"
#include "shop/store/checkout.h"
#include "ui/phone_keyboard.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

// The amounts expected below follow from the sample offers: 51 pays $1.50, 52 pays $3.50 and 53
// pays $6.00, for levels. A purchase pays $0.75, and the five offers together promise $13.75.
class RewardedPlay : public ShopTest {
protected:
    static constexpr char Experiments[] = R"({"rewarded_app": {"intVal": 1}, "offerwall": {"intVal": 1}})";

    static RewardedPlayManager& Rewarded() { return *ServiceLocator::RewardedPlay; }
    static const auto& OpenedAddresses() { return DesktopForm<DesktopAddressOpener>().Opened; }

    // The backend is set first so that the player starts with the experiments on. A first start
    // doesn't wait for the service, hence the wait at the end; without it Me() could still be null
    // in the test. The change is applied to the player before play begins.
    void Begin(const std::function<void(Player&)>& change = [](Player&) {}) {
        SetBackend({.remoteConfig = Experiments});
        BeginAtWave(34, 0, change);
        WaitUntil([] { return Rewarded().InitSuccess(); });
    }
    // A failed assertion leaves only this helper, not the test that called it.
    void Earn(std::initializer_list<int> offers) {
        for (const int offer : offers) ASSERT_TRUE(Finish(Rewarded().DevMarkOfferCompleted(offer)));
    }
    // Grants experience in tens until the level is reached, so the level must be one that the
    // content has. A player who is already there gets nothing, and the new levels stay
    // uncelebrated until SeeLevels or the level-up dialog.
    static void ReachLevel(Player& player, int level) {
        while (player.PlayerLevel() < level)
            player.GrantResource(Etid(player, "e_experience"), 10, GameTime::Now(), GrantContextType::Admin);
    }
    // Marks the levels as celebrated without showing the dialog, so no level-up is left to pop.
    // The level state must already hold the player level's entry.
    static void SeeLevels(Player& player) {
        schema::LevelState& state = player.Record().mutable_level_state()->at(KnownETs::FeaturePlayerLevel);
        state.set_seen_level_index(state.level_index());
        state.clear_unseen_grants();
    }
    void OpenPage() {
        RewardedAppTabDialog::Display();
        WaitForDialog("RewardedAppTabDialog");
    }
    // Needs the wallet's page on top and a balance that the product accepts. It stops before the
    // withdrawal, so that a test can change the backend or the latency first.
    void FillInForm(std::string_view email) {
        Press("cashOutButton");
        Step();
        Tap(RowWith("products", "Sample Tea House"));
        WaitForDialog("RewardedAppCashoutDialog");
        // The spaces are there to be trimmed: the player's record must end up with "Ann Alder".
        Type("nameField", " Ann Alder ");
        Type("emailField", email);
        Type("emailAgainField", email);
    }
    void Dismiss(std::string_view dialog, std::string_view words) {
        WaitForDialog(dialog);
        EXPECT_TRUE(Shows(words)) << words;
        PressBack();
        Step();
    }
    // Refreshes first, so that the record and the balance are the service's and not what the app
    // assumed after a reply was lost.
    void ExpectOneGiftCardOf(int pennies) {
        ASSERT_TRUE(Finish(Rewarded().RefreshData()));
        ASSERT_EQ(Rewarded().Me()->GiftcardRecords.size(), 1u);
        EXPECT_EQ(Rewarded().Me()->GiftcardRecords[0].USDPenniesWithdrawn, pennies);
        EXPECT_EQ(Rewarded().Balance(), 0);
    }
};

TEST_F(RewardedPlay, IsOffWithoutItsExperiment) {
    BeginAtWave(34);
    GoToVillage();
    // Gives the buttons time to appear, as their absence would prove nothing right after the
    // village opens.
    Step(0.6);
    EXPECT_FALSE(IsOnScreen("walletButton"));
    EXPECT_FALSE(IsOnScreen("offerWallButton"));

    OpenPage();
    EXPECT_EQ(CountRows("offers"), 0);
    EXPECT_FALSE(IsOnScreen("cashOutButton"));
}

TEST_F(RewardedPlay, ALevelUpAndAPurchaseEachEarnOnce) {
    Begin([](Player& player) { ReachLevel(player, 11); });  // past the offer's, and not yet celebrated
    GoToVillage();
    WaitFor("walletButton");
    Picture("VillageWallet");
    Tap("walletButton");
    WaitForDialog("RewardedAppTutorialDialog");
    EXPECT_EQ(Read("amount"), "$13.75");
    Picture("RewardedIntroduction");
    Tap("continueButton");
    WaitForDialog("RewardedAppTabDialog");
    EXPECT_EQ(Read("balance"), "$0.00");
    EXPECT_EQ(CountRows("offers"), 5);
    Tap("partnerButton", RowWith("offers", "Sample Game"));
    // The partner's address must carry the offer and the player's id, which tie a visit to this
    // player.
    ASSERT_EQ(OpenedAddresses().size(), 1u);
    EXPECT_TRUE(OpenedAddresses()[0].ends_with(Text("?label=65_", ActivePlayer().Id())));
    PressBack();

    ASSERT_TRUE(LevelUpDialog::CheckAndPopLevelUp());
    WaitUntil([&] { return IsOnScreen("collectButton") && IsEnabled("collectButton"); });
    Tap("collectButton");
    WaitForDialog("RewardedAppOfferCelebrateDialog");
    EXPECT_EQ(Read("amount"), "$1.50");
    EXPECT_EQ(CountRows("nextOffers"), 3);
    Picture("RewardedCelebration");
    Tap("continueButton");
    // The level-up has already paid offer 51, so forcing it again must fail and show nothing.
    EXPECT_FALSE(Finish(Rewarded().ForceCompleteAndCelebrateOffer(51)));
    EXPECT_EQ(TopDialog(), "");

    // The purchase itself must succeed while the wallet's service is away; only its celebration is
    // put off.
    SetBackend({.remoteConfig = Experiments, .losesRequestsOf = "/Rewarded/"});
    ExpectError("/Rewarded after 3 attempts");
    EXPECT_TRUE(Finish(Checkout::BuyProduct(Etid("e_iap_gems_1"), "test")).Successful);
    Step(1);
    EXPECT_EQ(TopDialog(), "");
    SetBackend({.remoteConfig = Experiments});
    HttpRequestManager::AddedLatency = 20s;
    // The latency is static and would slow the tests that follow, so it is reset even when an
    // assertion leaves this one early.
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    Press("walletButton");
    Step(1);
    // The page opens at once in spite of the 20 seconds of latency; the missed purchase is paid
    // when the replies arrive.
    EXPECT_EQ(TopDialog(), "RewardedAppTabDialog");
    Step(20);
    Dismiss("RewardedAppOfferCelebrateDialog", "$0.75");

    WaitForDialog("RewardedAppTabDialog");
    // $1.50 for the level and $0.75 for the purchase.
    EXPECT_EQ(Read("balance"), "$2.25");
    EXPECT_TRUE(Shows("Completed", Row("offers", 0)));
    EXPECT_TRUE(Shows("Complete in 29d to qualify", Row("offers", 1)));
    Picture("RewardedOffers");
}

TEST_F(RewardedPlay, PromisesNothingForLevelsThatWerePassedBeforeTheWalletOpened) {
    Begin([](Player& player) {
        ReachLevel(player, 16);
        SeeLevels(player);
    });
    GoToVillage();
    Press("walletButton");
    WaitForDialog("RewardedAppTutorialDialog");
    // Level 16 is past the offers of $1.50 and $3.50, so $5.00 is taken off the promise and three
    // of five offers remain.
    EXPECT_EQ(Read("amount"), "$8.75");  // of $13.75
    Tap("continueButton");
    WaitForDialog("RewardedAppTabDialog");
    EXPECT_EQ(CountRows("offers"), 3);
    PressBack();

    ReachLevel(ActivePlayer(), 20);
    ASSERT_TRUE(LevelUpDialog::CheckAndPopLevelUp());
    WaitUntil([&] { return IsOnScreen("collectButton") && IsEnabled("collectButton"); });
    Tap("collectButton");
    Dismiss("RewardedAppOfferCelebrateDialog", "$6.00");
    OpenPage();
    EXPECT_EQ(CountRows("offers"), 3) << "what was earned stays in the list";
}

TEST_F(RewardedPlay, ALevelReachedWhileTheServiceIsAwayIsPaidOnceItIsBack) {
    Begin();
    SetBackend({.remoteConfig = Experiments, .losesRequestsOf = "/Rewarded/"});
    ExpectError("/Rewarded after 3 attempts");
    Restart();
    ASSERT_FALSE(Rewarded().Me());
    ReachLevel(ActivePlayer(), 10);
    SeeLevels(ActivePlayer());
    // With Me() still null nothing can be paid here; the level has to be found again once the
    // service answers.
    Rewarded().TryCelebrateLevelUp(10);
    PassTime(2min);
    ASSERT_FALSE(Rewarded().Me());

    SetBackend({.remoteConfig = Experiments});
    PassTime(4min);
    WaitUntil([] { return Rewarded().InitSuccess(); });
    GoToVillage();
    Press("walletButton");
    WaitForDialog("RewardedAppTutorialDialog");
    // The wallet had opened before level 10 was reached, so that offer is still promised in full,
    // unlike one whose level was passed earlier.
    EXPECT_EQ(Read("amount"), "$13.75");
    Tap("continueButton");
    Dismiss("RewardedAppOfferCelebrateDialog", "$1.50");
}

TEST_F(RewardedPlay, ALevelPaysOnlyTheFirstOfItsOffersAndPromisesNoOther) {
    Begin();
    auto& content = const_cast<schema::RewardedAppComponent&>(*Rewarded().RewardedAppComponent());
    // Two offers now share level 10. Reaching it pays the first, and the second disappears from
    // the list instead of promising money that can't be earned: five offers become four.
    content.mutable_offers(1)->mutable_type_level_up()->set_level(10);  // as the first
    ReachLevel(ActivePlayer(), 10);
    Rewarded().TryCelebrateLevelUp(10);
    Dismiss("RewardedAppOfferCelebrateDialog", "$1.50");
    Rewarded().TryCelebrateLevelUp(10);
    Step(1);
    EXPECT_EQ(TopDialog(), "");
    EXPECT_EQ(Rewarded().Balance(), 150);
    EXPECT_EQ(Rewarded().GetVisibleOffers().size(), 4u);
}

TEST_F(RewardedPlay, HoldsNoStartForLongerThanAFewSeconds) {
    Begin();
    HttpRequestManager::AddedLatency = 1min;
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    const double before = RealTime();
    // The start must be ready within 6 seconds although a reply takes a minute. Initialization
    // carries on behind it and succeeds later.
    const auto start = RewardedPlayManager::Start();
    WaitUntil([&] { return start.isReady(); });
    EXPECT_LT(RealTime() - before, 6);
    PassTime(1min);
    WaitUntil([] { return Rewarded().InitSuccess(); });
}

TEST_F(RewardedPlay, TheWalletOutlastsTheExperimentUntilItIsEmpty) {
    Begin();
    Earn({53});
    SetBackend({});
    Restart();
    WaitUntil([] { return Rewarded().InitSuccess(); });
    EXPECT_FALSE(Feature::IsUnlocked(KnownETs::FeatureRewardedApp));
    // The experiment is off, so neither a level nor a purchase may add to the $6.00 that is
    // checked below.
    Rewarded().TryCelebrateLevelUp(10);
    Rewarded().TryCelebrateIap(500);

    GoToVillage();
    Press("walletButton");
    WaitForDialog("RewardedAppTabDialog");
    EXPECT_EQ(Read("balance"), "$6.00");
    // The minimum falls from $5.00 to $1.00 once the experiment is over, so that a small remainder
    // can still be cashed out.
    EXPECT_EQ(Read("minimum"), "Min Cashout: $1.00");
    EXPECT_EQ(CountRows("offers"), 0);
    Picture("WalletAfterTheExperiment");
    FillInForm("ann@example.com");
    Tap("withdrawButton");
    Dismiss("RewardedAppCashoutSuccessDialog", "$6.00");
    WaitForDialog("RewardedAppTabDialog");
    EXPECT_EQ(Read("balance"), "$0.00");
    PressBack();
    Step(0.6);
    // An empty wallet without the experiment has no button, and the restart below checks that it
    // doesn't come back.
    EXPECT_FALSE(IsOnScreen("walletButton"));

    Restart();
    WaitUntil([] { return Rewarded().InitSuccess(); });
    GoToVillage();
    Step(0.6);
    EXPECT_FALSE(IsOnScreen("walletButton"));
}

TEST_F(RewardedPlay, AnOfferThatTheServiceRefusesIsNotCelebrated) {
    Begin();
    // Being seen starts an offer's time limit, so 31 days later it has expired.
    ASSERT_TRUE(Finish(Rewarded().TrackNewlyVisibleOffers({51})));
    Close();
    PassTime(31 * 24h);
    AllowError("attempting to recover");
    SetBackend({.remoteConfig = Experiments});
    Open();
    WaitForStore();
    EXPECT_TRUE(Rewarded().InitSuccess());  // a returning player's start waits for it

    // The service has the last word: its refusal must leave no dialog and no money.
    EXPECT_FALSE(Finish(Rewarded().ForceCompleteAndCelebrateOffer(51)));
    EXPECT_EQ(TopDialog(), "");
    OpenPage();
    EXPECT_EQ(Read("balance"), "$0.00");
    EXPECT_TRUE(Shows("Expired", Row("offers", 0)));
}

TEST_F(RewardedPlay, AnalyticsLearnsTheEarningsAndTheServicesExperiments) {
    Begin();
    Earn({51, 52});
    const std::int32_t balance = Rewarded().Balance();
    ASSERT_GT(balance, 0);
    Restart();  // a first start doesn't wait for the service

    const auto& told = DesktopForm<DesktopProductAnalytics>().UserProperties;
    EXPECT_EQ(told.at("gp_cash"), PlayerPropertyValue(balance));
    EXPECT_EQ(told.at("gp_cash_claimed"), PlayerPropertyValue(0));
    EXPECT_EQ(told.at("gp_milestone_completed"), PlayerPropertyValue(2));
    // The service's experiments are reported as name and value; this one is 0 until a test
    // overrides it.
    EXPECT_TRUE(PropertyText(told.at("qx_experiments")).ends_with("progressive_ltv_0"));
}

TEST_F(RewardedPlay, ACashOutIsRefusedUntilAllIsRightAndThenPaysOnce) {
    Begin();
    Earn({52});
    OpenPage();
    Tap("cashOutButton");
    // Offer 52 alone gives $3.50, below the general minimum of $5.00.
    Dismiss("AlertDialog", "Must have at least $5.00 to check out.");

    Earn({51});
    Tap("refreshButton");
    // The offer was completed behind the open page, so the page shows the new balance only after a
    // refresh. The spinner must be gone too, or it would take the next tap.
    WaitUntil([&] { return Rewarded().Balance() == 500 && !IsWaiting(); });
    EXPECT_EQ(Read("balance"), "$5.00");
    Tap("cashOutButton");
    Picture("RewardedProducts");
    Tap(RowWith("products", "Sample Garden Centre"));
    // A product can have a higher minimum of its own: $5.00 passes the general one but not this.
    Dismiss("AlertDialog", "Must meet the minimum balance");
    PressBack();

    FillInForm("ann");
    Tap("withdrawButton");
    EXPECT_EQ(Read("error"), "Invalid email address");
    Type("emailField", "ann@mail.invalid");
    Tap("withdrawButton");
    // Only the first address was corrected; the second field still holds "ann".
    EXPECT_EQ(Read("error"), "Email does not match");
    Picture("RewardedCashOut");
    Type("emailAgainField", "ann@mail.invalid");
    Tap("withdrawButton");
    // Both fields now agree and the form accepts them, but the service refuses the address. The
    // balance must stay whole.
    Dismiss("AlertDialog", "We encountered an issue");
    WaitForDialog("RewardedAppTabDialog");
    EXPECT_EQ(Read("balance"), "$5.00");

    FillInForm("ann@example.com");
    // Two taps must make one withdrawal, which the single gift card at the end confirms.
    DoubleTap("withdrawButton");
    WaitForDialog("RewardedAppCashoutSuccessDialog");
    EXPECT_EQ(Read("amount"), "$5.00");
    Picture("RewardedCashOutSuccess");
    Tap("continueButton");
    WaitForDialog("RewardedAppTabDialog");
    EXPECT_EQ(Read("balance"), "$0.00");
    EXPECT_EQ(ActivePlayer().Record().rewarded_app_name(), "Ann Alder");
    ExpectOneGiftCardOf(500);
}

TEST_F(RewardedPlay, ACashOutShowsTheFieldThatIsTypedInAboveTheKeyboard) {
    Begin();
    Earn({53});
    OpenPage();
    Press("cashOutButton");
    Step();
    Tap(RowWith("products", "Sample Tea House"));
    WaitForDialog("RewardedAppCashoutDialog");
    // The items have different parents, so their rectangles are compared in scene coordinates,
    // where y grows downwards.
    const auto place = [this](const char* name) {
        const QQuickItem* item = Find(name);
        return item->mapRectToScene(item->boundingRect());
    };
    for (const char* field : {"nameField", "emailField", "emailAgainField"}) {
        // Each field starts with the keyboard down, so the page has to move for this field and
        // can't profit from the one before.
        Keyboard().hideInputPanel();
        Step(0.5);
        Tap(field);
        Keyboard().Rise();
        Step(0.5);
        EXPECT_GT(place(field).top(), place("closeButton").bottom()) << field;
        EXPECT_LT(place(field).bottom(), place("withdrawButton").top()) << field;
        EXPECT_LT(place("withdrawButton").bottom(), Keyboard().keyboardRect().top());
    }
    Picture("RewardedCashOutWithKeyboard");
    // The form is empty, so this brings up an error, which must also fit above the button.
    Tap("withdrawButton");
    Step(0.5);
    EXPECT_LT(place("error").bottom(), place("withdrawButton").top()) << Read("error");
}

TEST_F(RewardedPlay, AWithdrawalWhoseReplyIsLostHappensOnce) {
    Begin();
    Earn({53});
    OpenPage();
    FillInForm("ann@example.com");
    // The service carries out the withdrawal and only its reply is lost. The app reports a
    // problem, yet the refreshed balance is $0.00 and repeated requests have made no second gift
    // card.
    SetBackend({.remoteConfig = Experiments, .losesRepliesOf = "/Rewarded/Withdraw"});
    ExpectError("Failed to load");
    Tap("withdrawButton");
    Dismiss("AlertDialog", "We encountered an issue");

    WaitForDialog("RewardedAppTabDialog");
    EXPECT_EQ(Read("balance"), "$0.00");
    ExpectOneGiftCardOf(600);
}

TEST_F(RewardedPlay, NobodyIsKeptWaitingByADeadLineAndALateWithdrawalIsTold) {
    Begin();
    Earn({53});
    OpenPage();
    FillInForm("ann@example.com");
    HttpRequestManager::AddedLatency = 45s;
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    Tap("withdrawButton");
    // The app gives up waiting after about 30 seconds, before the reply that takes 45.
    Step(31);
    Dismiss("AlertDialog", "We encountered an issue");
    Step(5);
    Tap("leaveButton");
    Step(1);
    EXPECT_FALSE(IsWaiting());
    EXPECT_EQ(TopDialog(), "RewardedAppTabDialog");

    HttpRequestManager::AddedLatency = 0s;
    // The steps now add up to 47 seconds, past the latency, so the withdrawal that had seemed to
    // fail is announced after all.
    Step(10);
    WaitForDialog("RewardedAppCashoutSuccessDialog");
    EXPECT_EQ(Read("amount"), "$6.00");
    PressBack();
    WaitForDialog("RewardedAppTabDialog");
    EXPECT_EQ(Read("balance"), "$0.00");
}

TEST_F(RewardedPlay, ARestartInAWithdrawalLeavesNoLoadingScreen) {
    Begin();
    Earn({53});
    OpenPage();
    FillInForm("ann@example.com");
    SetBackend({.remoteConfig = Experiments, .losesRepliesOf = "/Rewarded/Withdraw"});
    Tap("withdrawButton");
    // Just long enough for the request to be under way and the loading screen up when the restart
    // comes.
    Step(0.1);
    ASSERT_TRUE(IsWaiting());
    Restart();

    EXPECT_FALSE(IsWaiting());
    ExpectOneGiftCardOf(600);
}

TEST_F(RewardedPlay, TheProgressiveBarFillsAndPays) {
    Begin();
    ASSERT_TRUE(Finish(Rewarded().DevSetExperimentOverrides({{"progressive_ltv", 1}})));
    const auto play = [&](int turns) {
        while (turns--) IncrementProgressiveLtv(ActivePlayer(), GameTime::Now());
    };
    play(30);
    OpenPage();
    // 30 of 40 turns are 75%.
    EXPECT_EQ(Read("progressiveBar"), "75%");
    Picture("RewardedBar");
    PressBack();

    // Drops what the first 30 turns queued, so that only the progress from here on is shown.
    ActivePlayer().Record().clear_rewarded_progressive_queued_events();
    // This makes 39 turns, and completing the wave adds the fortieth, which fills the bar.
    play(9);
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    WaitForDialog("RewardedProgressiveLtvNotificationDialog");
    Picture("RewardedBarProgress");
    WaitForDialog("RewardedProgressiveLtvRewardDialog");
    EXPECT_EQ(Read("balance"), "$0.00");
    Picture("RewardedBarReward");
    Tap("claimButton");
    // The first claim pays this bar's $0.25, after which the dialog shows the next bar's $0.50.
    // The second claim closes it and empties the queue.
    WaitUntil([&] { return Read("balance") == "$0.25"; });
    EXPECT_EQ(Read("amount"), "$0.50");
    Tap("claimButton");
    WaitUntil([&] { return ActivePlayer().Record().rewarded_progressive_queued_events().empty(); });
}

TEST_F(RewardedPlay, ABarThatIsBeingPaidHoldsUpNoRewardOfTheWave) {
    Begin([](Player& player) { player.ProgressWaves(33); });
    ASSERT_TRUE(Finish(Rewarded().DevSetExperimentOverrides({{"progressive_ltv", 1}})));
    DEBUG_IncrementProgressiveLtvBarNearlyFull(ActivePlayer(), GameTime::Now());
    HttpRequestManager::AddedLatency = 30s;
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = 0s; });
    PlayerCommand::Enqueue(WaveCompleteCommand::Create());
    std::set<std::string> shown;
    // Collects every dialog seen in 5 seconds, well before the bar's reply can arrive after 30.
    // Closing each one lets the next come up, so the wave's own reward must be among them.
    for (int seconds = 0; seconds < 5; ++seconds) {
        Step(1);
        shown.insert(TopDialog());
        if (!TopDialog().empty()) PressBack();
    }
    EXPECT_TRUE(shown.contains("WaveCompleteGrantsDialog"));
}

TEST_F(RewardedPlay, ABarPaidUnheardHoldsUpNoOtherAndTheLastPaysOnce) {
    Begin();
    ASSERT_TRUE(Finish(Rewarded().DevSetExperimentOverrides({{"progressive_ltv", 1}})));
    // Fills one bar completely and sends it off at once, without a wave or a dialog in between.
    const auto fillBar = [&] {
        DEBUG_IncrementProgressiveLtvBarNearlyFull(ActivePlayer(), GameTime::Now());
        IncrementProgressiveLtv(ActivePlayer(), GameTime::Now());
        Rewarded().FlushRewardedProgressiveQueuedEvents();
    };
    const auto isFlushed = [&] {
        return ActivePlayer().Record().rewarded_progressive_queued_events().empty();
    };

    SetBackend({.remoteConfig = Experiments, .losesRepliesOf = "/Rewarded/DirectCompleteOffer"});
    ExpectError("Failed to load");
    fillBar();
    WaitUntil(isFlushed);
    // The reply was lost but the bar was paid, so the event leaves the queue and doesn't block the
    // next bar.
    EXPECT_EQ(Rewarded().Balance(), 25);

    SetBackend({.remoteConfig = Experiments});
    fillBar();
    WaitForDialog("RewardedProgressiveLtvRewardDialog");
    Tap("claimButton");
    EXPECT_FALSE(Shows("Your next reward")) << "none follows the last";
    Picture("RewardedLastBar");
    Restart();  // with the paid bar still queued
    ASSERT_FALSE(isFlushed());
    fillBar();
    WaitUntil(isFlushed);
    ASSERT_TRUE(Finish(Rewarded().RefreshData()));
    // $0.25 and $0.50. The restart sent the second bar again, and paying it twice would give 125.
    EXPECT_EQ(Rewarded().Balance(), 75);
    OpenPage();
    EXPECT_FALSE(IsOnScreen("progressiveBar"));
}

TEST_F(RewardedPlay, ASignUpFromTheVillagePaysOnce) {
    Begin();
    const int gift = ActivePlayer().Tuning().offerwall_sign_up_dialog_reward().grant_amount();
    GoToVillage();
    Press("offerWallButton");
    WaitForDialog("OfferWallSignUpDialog");
    EXPECT_EQ(Read("rewardLabel"), Text("Sign up and get ", gift, " Gems!"));
    Picture("OfferWallSignUp");
    DoubleTap("signUpButton");
    // The sign-up takes place outside the app, and the gift is given on the return. The double tap
    // may have opened only one address.
    LeaveFor(5);
    Dismiss("SingleRewardCelebrationDialog", "Thank you");
    WaitUntil([&] { return TopDialog().empty() && !IsOnScreen("offerWallButton"); });
    EXPECT_EQ(OpenedAddresses().size(), 1u);

    // Signing up again from elsewhere must add nothing; the pause leaves time for a second gift to
    // show.
    OfferWallSignUpFlow("shop");
    Step(2.5);
    EXPECT_EQ(Gems(), gift);
}

TEST_F(RewardedPlay, ASignUpFromTheShopPaysItsOwnRewardAndLeavesTheShelf) {
    Begin();
    // The shop has a reward of its own in the tuning, separate from the one that the village's
    // dialog gives.
    const schema::Grant& gift = ActivePlayer().Tuning().offerwall_sign_up_shop_reward();
    ShopDialog::Display();
    WaitForDialog("ShopDialog");
    TapText("Gems");
    Press("signUpButton");
    Picture("ShopOfferWall");
    Dismiss("SingleRewardCelebrationDialog", "Thank you");
    EXPECT_EQ(Gems(), gift.grant_amount());
    EXPECT_FALSE(IsOnScreen("signUpButton"));
    PressBack();

    // The dialog's answer arrives later, so it is followed and read only after the tap.
    const auto watches = Follow(W2EPromptDialog::Display(gift));
    Picture("W2EPrompt");
    Tap("watchButton");
    EXPECT_EQ(*watches, true);
}

}
