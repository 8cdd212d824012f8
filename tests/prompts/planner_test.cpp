/*
 * Checks which prompt or advert may interrupt the player, in what order and after what wait. Begin
 * opens the game at a wave and lets prompts through. IsDue only asks the planner, Show displays a
 * given prompt directly, and Interruption plays the moment after a wave and tells what came up.
 * Time moves only as the tests pass it, so the waits can be checked to within seconds on both
 * sides of a limit. The later tests change the rules from outside, through remote configuration, a
 * subscription or the operator's advert frequency.
 */
#include "ads/advert_game.h"
#include "ads/display/main_ad_banner.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "commands/battle/wave_commands.h"
#include "content/configuration/universal_game_configuration_manager.h"
#include "content/templates/known_ets.h"
#include "platform/ads/desktop_ad_partners.h"
#include "platform/push/desktop_push_messaging.h"
#include "platform/social_network/desktop_social_network.h"
#include "platform/store/desktop_purchase_service.h"
#include "player/features/progressive_iap_manager.h"
#include "player/player.h"
#include "player/rules/subscriptions.h"
#include "prompts/interstitial_planner.h"
#include "runtime/clock/game_time.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "shop/dialog/shop_dialog.h"
#include "shop/offers/piggy_bank_manager.h"
#include "shop/store/iap_manager.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/tutorial/ux_script_manager.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace std::chrono_literals;

namespace {

struct Planner : AdvertGame {
    // Takes interstitials out of the kinds of advert that get no answer, so that the tests can
    // have them shown.
    Planner() { ads.Unanswered.erase(AdKind::Interstitial); }

    void Begin(int wave) {
        OpenAtWave(wave);
        AllowPrompts();
    }
    static bool IsDue(std::int32_t prompt) {
        return InterstitialPlanner::GetPrompt(prompt, "test").has_value();
    }
    // The prompt is put together by hand, so it is displayed whether or not the planner would find
    // it due.
    static void Show(std::int32_t prompt) {
        TaskExtensions::WrapErrors(InterstitialPlanner::Display({{true, "test"}, "test", prompt}));
    }
    // What the moment after a wave brings; whatever it opens is closed again.
    std::string Interruption() {
        // An advert is recognised by the longer list of those shown, as it need not leave a dialog
        // behind.
        const std::size_t adverts = ads.Shown.size();
        InterstitialPlanner::PromptInterstitial(InterstitialPlanner::GetLevelAutoPrompt);
        Step(0.3);
        // The name is taken before anything is closed. It is empty if nothing came up.
        const std::string dialog = TopDialog();
        // Closing one dialog may bring another, so this goes on until none is left 0.3 seconds
        // after the last back press.
        WaitUntil([&] {
            if (!TopDialog().empty()) PressBack();
            Step(0.3);
            return TopDialog().empty();
        });
        return ads.Shown.size() > adverts ? "advert" : dialog;
    }
};

}

TEST_F(Planner, PromptsComeInTheirOrderEachAfterTheCooldownAndNeverOverADialog) {
    DesktopForm<DesktopPushMessaging>().PlayersPermission = DesktopPushMessaging::Permission::WillBeDenied;
    Begin(40);
    PassTime(10min);
    // The planner finds a dialog open and adds nothing to it. Interruption then reports the alert
    // itself and closes it, which clears the way for the prompts below.
    TaskExtensions::WrapErrors(AlertDialog::Display("In the way", ""));
    EXPECT_EQ(Interruption(), "AlertDialog");

    // Only the start of each name is compared, so "SubscriptionSignup" fits more than one signup
    // dialog. Some 35 seconds after a prompt nothing may follow yet, and ten seconds later the
    // next one must.
    for (const char* prompt :
         {"SubscriptionSignup", "PushNotificationPromptDialog", "FacebookConnectPromptDialog",
          "RateAppSoftPromptDialog", "StarterBundlePromptDialog", "advert"}) {
        const std::string shown = Interruption();
        EXPECT_TRUE(shown.starts_with(prompt)) << shown << " in place of " << prompt;
        PassTime(35s);
        EXPECT_EQ(Interruption(), "");
        PassTime(10s);
    }
    EXPECT_EQ(Interruption(), "");

    // The first wave that ends without a dialog of its own brings the next.
    PassTime(10min);
    // One advert has been shown so far. If a wave brings a dialog of its own, the count must stay
    // at one while that is closed. Once a wave ends without, the second advert comes and ends the
    // loop; four waves are the limit.
    for (int waves = 0; waves < 4 && ads.Shown.size() == 1; ++waves) {
        TaskExtensions::WrapErrors(PlayerCommand::Enqueue(WaveCompleteCommand::Create()));
        Step(1);
        if (TopDialog().empty()) continue;
        Interruption();
        EXPECT_EQ(ads.Shown.size(), 1u);
    }
    EXPECT_EQ(ads.Shown.size(), 2u);
}

TEST_F(Planner, RemindsOfTheProgressiveOffersGiftsTwiceADayAndOfAHeavyPiggyBankOnce) {
    Begin(38);
    // Moves the clock, then lets one prompt after another come up, 46 seconds apart to get past
    // the cooldown, until none is left. Only the names of the two offers under test are collected.
    const auto allThatIsDue = [this](TimeSpan later) {
        std::string dialogs;
        PassTime(later);
        for (std::string shown; !(shown = Interruption()).empty(); PassTime(46s))
            if (shown.starts_with("Progressive") || shown.starts_with("PiggyBank")) dialogs += shown + " ";
            else if (shown == "advert") break;  // it comes last
        return dialogs;
    };
    EXPECT_EQ(allThatIsDue(2min), "");

    // Puts as much into the piggy bank as it takes to make it worth a reminder.
    ServiceLocator::PiggyBank->Fill(PiggyBank::GetComponent(ActivePlayer())->purchase_amount());
    const auto window = ProgressiveIapManager::GetEventInfo(ActivePlayer());
    // Jumps to one minute after the moment the event itself names as its next, however far off
    // that is.
    EXPECT_EQ(allThatIsDue(DateTime::FromUnixSeconds(window.nextTimestamp) - GameTime::Now() + 1min),
              "ProgressiveIAPDialog PiggyBankPurchaseDialog ");
    // After 11 hours it is too soon, after 12 the progressive offer is due again. The piggy bank
    // is as full as before but does not come back.
    EXPECT_EQ(allThatIsDue(11h), "");
    EXPECT_EQ(allThatIsDue(1h), "ProgressiveIAPDialog ");

    // Moves the player to the first step for which the given getter is true or not zero. Pointers
    // to members work here because ranges algorithms call through std::invoke. The state is
    // copied, changed and written back as a whole.
    const auto reach = [this](auto stepThat) {
        schema::ProgressiveIapState state = ProgressiveIapManager::GetState(ActivePlayer());
        const auto& steps = ProgressiveIapManager::GetItems(ActivePlayer());
        state.set_index(std::ranges::find_if(steps, stepThat) - steps.begin());
        Given([&](Player& player) { *player.Record().mutable_progressive_iap_state() = state; });
    };
    reach(&schema::ProgressiveIapItem::is_rv);
    EXPECT_EQ(allThatIsDue(12h), "ProgressiveIAPDialog ");
    // Without adverts there is no video to watch, so the reminder that the same step brought 12
    // hours ago stays away.
    ServiceLocator::Ads->TearDown();
    EXPECT_EQ(allThatIsDue(12h), "") << "there is no video for the next step";
    reach(&schema::ProgressiveIapItem::iap_etid);
    EXPECT_EQ(allThatIsDue(12h), "") << "the next step costs money";
}

TEST_F(Planner, NothingInterruptsALesson) {
    Begin(38);
    PassTime(2min);
    // A prompt is due before the lesson begins; without this the checks below would prove nothing.
    ASSERT_TRUE(InterstitialPlanner::GetLevelOverPrompt());

    ServiceLocator::UXScripts->BeginUXScript(
        *ActivePlayer().GetEntityTemplateByNameThisIsExpensive("e_ftue_v1_ad_bags"));
    WaitFor("tutorialContinueButton");
    EXPECT_FALSE(InterstitialPlanner::GetLevelOverPrompt());
    EXPECT_EQ(Interruption(), "");

    Tap("tutorialContinueButton");
    // The script may still be running for a moment after the tap, and until it ends it holds
    // prompts back.
    WaitUntil([] { return !UXScriptManager::IsScriptRunning(); });
    EXPECT_NE(Interruption(), "");
}

TEST_F(Planner, TheUniversalConfigurationGoesByTheTimeSinceTheInstall) {
    // Switches the universal configuration on while its values are still absent, and until they
    // arrive neither adverts nor the banner appear.
    SetBackend({.remoteConfig = R"({"universal_game_configuration": {"intVal": 1}})"});
    Begin(3);
    PassTime(2min);
    EXPECT_FALSE(IsDue(KnownETs::InterstitialAdEtid) || MainAdBarVisible()) << "nothing is filled in";
    ServiceLocator::UniversalGameConfiguration->Init(
        R"({"UGC_IttUnlockSeconds": 600, "UGC_IttFrequencySeconds": 90, "UGC_BannerUnlockSeconds": 900})");
    // Adverts unlock 600 seconds after the install: at 8 minutes there is none, at 11 there is.
    // The banner needs 900 seconds and is still hidden then.
    PassTime(6min);
    EXPECT_FALSE(IsDue(KnownETs::InterstitialAdEtid));
    PassTime(3min);
    ASSERT_EQ(Interruption(), "advert");
    EXPECT_FALSE(MainAdBarVisible());
    // The wait between adverts is 90 seconds, so 85 are too few and 95 are enough.
    PassTime(85s);
    EXPECT_EQ(Interruption(), "");
    PassTime(10s);
    EXPECT_EQ(Interruption(), "advert");

    // More than 16 minutes have gone by since the install, past the 15 that the banner needs.
    PassTime(4min);
    MainAdBanner::Instance()->ShowIfRequried();
    EXPECT_TRUE(MainAdBarVisible());
}

TEST_F(Planner, ASubscriberGetsRewardsButNoAdvertsAndIsAskedToRenewAfterTheLapse) {
    Given([](Player& player) {
        player.ProgressWaves(38);
        const auto plan =
            player.GetEntityTemplateByNameThisIsExpensive("e_iap_subscription_01")->entity_template_id();
        // The subscription is valid for 72 hours from now, and the passing of time below is
        // measured against that.
        ActivateSubscription(player, plan, "receipt", GameTime::Now() + 72h, GameTime::Now());
    });
    Interruption();
    // A day later the next rewards are ready for the subscriber.
    PassTime(25h);
    ShopDialog::OnShopClosed.Raise();  // still on cooldown
    EXPECT_EQ(Interruption(), "SubscriberRewardsDialog");
    // Neither adverts nor the signup bother a subscriber, and the rewards just shown are not due a
    // second time.
    EXPECT_FALSE(IsDue(KnownETs::InterstitialAdEtid) || IsDue(KnownETs::FeatureSubscriptionsInterstitial) ||
                 IsDue(KnownETs::SubscriberGrantList));

    // Together with the 25 hours before, 97 have passed, so the subscription of 72 has lapsed.
    PassTime(72h);
    Restart();
    Interruption();
    AllowPrompts();
    PassTime(1min);
    AllowError("Offering account renewal");
    EXPECT_EQ(Interruption(), "RenewSubscriptionDialog");
    // Adverts return with the lapse, but the signup has to wait a day after the offer to renew.
    EXPECT_TRUE(IsDue(KnownETs::InterstitialAdEtid));
    EXPECT_FALSE(IsDue(KnownETs::FeatureSubscriptionsInterstitial)) << "the same club, on the same day";
    PassTime(24h);
    EXPECT_TRUE(IsDue(KnownETs::FeatureSubscriptionsInterstitial));

    DesktopForm<DesktopPurchaseService>().Unlisted = {"e_iap_subscription_01"};
    Restart();
    // What the store lists is known only once loading has finished. Then the former plan is
    // missing, and the renewal turns into a signup with a choice of plans.
    WaitUntil([] { return ServiceLocator::IapManager->HasCompletedLoading(); });
    AllowError("Offering account signup");
    Show(KnownETs::FeatureSubscriptionsRenewalInterstitial);
    Step(0.3);
    EXPECT_EQ(TopDialog(), "SubscriptionSignupMultiDialog") << "the former plan is sold no longer";
}

TEST_F(Planner, AnInterstitialWaitsAsLongAsTheOperatorSays) {
    struct Case {
        const char* name;
        std::string remoteConfig;
        std::optional<std::string> adFrequency;
        std::optional<std::chrono::seconds> interval;  // none: never
    };
    // The buckets that should not decide have an interval of 1 second, so picking a wrong one
    // would show at once. LowEngagement, with 100, has no more steps than they do.
    const std::string buckets =
        R"("LowProgression": {"Steps": 9, "Interval": 1}, "HighProgression": {"Steps": 9, "Interval": 1},
        "MediumEngagement": {"Steps": 9, "Interval": 1}, "HighEngagement": {"Steps": 9, "Interval": 1},
        "LowEngagement": {"Steps": 9, "Interval": 100})";
    // MediumProgression has 10 steps against 9 elsewhere, so its 200 seconds win.
    const std::string all = buckets + R"(, "MediumProgression": {"Steps": 10, "Interval": 200})";
    const auto frequency = [](const std::string& sets) {
        // The sets go inside the braces of "Default". The country's case closes that object itself
        // and opens "US", and the braces added here then close that one instead.
        return R"({"AdFrequency": {"Buckets": {"Default": {)" + sets + "}}}}";
    };
    ExpectError("Disabling runtime ads");
    OpenAtWave(24);
    // The US bucket has 11 steps and beats the 10 of MediumProgression, which gives 150 seconds.
    // When MediumProgression is missing altogether, the frequency is set aside and the template's
    // 360 seconds apply.
    for (
        const Case& c : std::initializer_list<Case>{
            {"first experiment", R"({"interstitial_frequency_tw_01": {"intVal": 1}})", {}, 120s},
            {"the second wins",
             R"({"interstitial_frequency_tw_01": {"intVal": 1}, "interstitial_frequency_tw_02": {"intVal": 2}})",
             {},
             60s},
            {"a group without", R"({"interstitial_frequency_tw_02": {"intVal": 1}})", {}, {}},
            {"the bucket with more steps", "{}", frequency(all), 200s},
            {"the country's own", "{}",
             frequency(all + R"(}, "US": {"LowEngagement": {"Steps": 11, "Interval": 150})"), 150s},
            {"a bucket is missing: the template's", "{}", frequency(buckets), 360s}}) {
        SCOPED_TRACE(c.name);
        SetBackend({.remoteConfig = c.remoteConfig, .adFrequency = c.adFrequency});
        // The new configuration is taken up at a start, so each case needs one.
        Restart();
        // Showing the advert starts the wait that is measured below.
        Show(KnownETs::InterstitialAdEtid);
        Step(0.2);
        // Two seconds before the end it is still too early, and one second after it the advert is
        // due. A case without an interval waits about an hour and must still get nothing.
        PassTime(c.interval.value_or(1h) - 2s);
        EXPECT_FALSE(IsDue(KnownETs::InterstitialAdEtid));
        PassTime(3s);
        EXPECT_EQ(IsDue(KnownETs::InterstitialAdEtid), c.interval.has_value());
    }
}

TEST_F(Planner, TheInvitationToConnectTellsOfItsOutcomeAndTheOneToTrackingPassesItOn) {
    Begin(40);
    PassTime(10min);
    auto& network = DesktopForm<DesktopSocialNetwork>();
    // The refusal comes first, since the invitation has to be due again afterwards. Once the
    // player has agreed, it is not.
    for (const bool agrees : {false, true}) {
        ASSERT_TRUE(IsDue(KnownETs::FeatureFacebookConnect));
        network.PlayerAgrees = agrees;
        TaskExtensions::WrapErrors(
            InterstitialPlanner::Display({{}, "test", KnownETs::FeatureFacebookConnect}, false));
        if (agrees) Step(0.5), Picture("ConnectPrompt");
        Tap("okButton");
        WaitUntil([&] { return TopDialog().empty(); });
    }
    EXPECT_FALSE(IsDue(KnownETs::FeatureFacebookConnect));

    ExpectError("EXECUTE ATT");
    // Counting starts before the prompt is shown, so that none of its events is missed.
    RecordCounts();
    Show(KnownETs::FeatureATT);
    Picture("TrackingPrompt");
    Tap("confirmButton");
    // The result arrives some time after the tap, and the prompt is shown again only when it has
    // been counted.
    WaitUntil([&] { return !Counted(StatsAction::att_result).empty(); });
    Show(KnownETs::FeatureATT);
    PressBack();
    // The advert network has been told the outcome of the first prompt, which is that tracking
    // stays off. Leaving the second with the back button is counted as a soft cancel.
    EXPECT_EQ(DesktopForm<DesktopAudienceNetwork>().IsTrackingEnabled, false);
    EXPECT_EQ(Counted(StatsAction::att_prompt_soft_cancel).size(), 1u);
}
