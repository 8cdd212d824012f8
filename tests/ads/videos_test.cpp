/*
 * Plays the game with desktop forms of the consent platform, the ad networks and the analytics
 * services, and checks both what the player sees and what those services were told. The consent
 * tests start from a player who hasn't answered and follow a yes, a no, a withdrawal or a failed
 * question through launch, settings and restart. The video tests script how the next advert will
 * end, ask for it, and compare the awaited result with the screen, the sound and the pause state.
 * What is to shape the start-up, such as a replaced platform or remote settings, has to be in
 * place before the game opens or restarts.
 */
#include "ads/advert_game.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "content/templates/known_ets.h"
#include "platform/ads/desktop_ad_partners.h"
#include "platform/analytics/desktop_analytics.h"
#include "platform/attribution/desktop_attribution_sdk.h"
#include "platform/consent/desktop_consent_platform.h"
#include "player/player.h"
#include "player/rules/spending.h"
#include "presentation/sound_manager.h"
#include "runtime/service_locator.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "ui/loading_screen.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace std::chrono_literals;

namespace {

struct Videos : AdvertGame {
    // Lets half a second pass before it looks, so that whatever closes after a video has time to
    // do so. Sound, game loop, settings button and the running advert must then all agree. Since
    // it moves time, it can't be called in the middle of a timed sequence without shifting it.
    bool IsGameGivenBack() {
        Step(0.5);
        return !ServiceLocator::Sound->IsMuted() && !ServiceLocator::GameLoopManager->IsGamePaused() &&
               IsOnScreen("settingsButton") && !IsVideoAdRunning();
    }
};

struct Consent : AdvertGame {
    // Takes away the scripted answer, so that a test begins with an undecided player. Tests that
    // need a decision set Answer themselves before they open the game.
    Consent() { DesktopForm<DesktopConsentPlatform>().Answer.reset(); }

    // One trace is enough for true: a start, an ad request, a tracked event, a bidding app id or
    // an ad quality key. Expecting false therefore rules out all five at once, while expecting
    // true proves no more than one of them.
    bool IsAnybodyStarted() {
        return ads.StartedWith || !ads.Requested.empty() || !ads.Tracked.empty() ||
               !DesktopForm<DesktopHeaderBidding>().AppId.empty() ||
               !DesktopForm<DesktopAdQuality>().AppKey.empty();
    }
    // Changes the decision the way a player does, through the settings and the privacy button,
    // with half a second for each dialog to come up. The game must be paused while the form is
    // open. After the last tap only 0.1 seconds pass, so callers see what the change does at once.
    void ChangeInSettings(std::string_view button) {
        Tap("settingsButton");
        Step(0.5);
        Tap("privacyButton");
        Step(0.5);
        EXPECT_TRUE(ServiceLocator::GameLoopManager->IsGamePaused());
        Tap(button);
        Step(0.1);
    }
};

}

TEST_F(Consent, IsAskedOnceAndNothingIsRequestedWithoutIt) {
    Launch();
    WaitFor("giveConsentButton");
    Picture("Consent");
    // Neither the back button nor two minutes of waiting counts as an answer. The form has to
    // stay, and until it is answered no advert service may start.
    PressBack();
    PassTime(2min);
    ASSERT_TRUE(IsOnScreen("consentForm"));
    EXPECT_FALSE(IsAnybodyStarted());

    Tap("refuseConsentButton");
    WaitForBattle();
    // The checks on the refusal are made in a second run, which shows that the answer is
    // remembered and the player isn't asked again.
    Restart();
    EXPECT_FALSE(SpawnRewardedVideo::IsAvailable());
    ExpectError("no ad placements exist");
    EXPECT_EQ(Await(AskForVideo()).ErrorMessage, "no_placements");
    EXPECT_TRUE(Shows("You have said no to adverts"));
    Picture("VideoWithoutConsent");
    Tap("okButton");
    EXPECT_FALSE(IsAnybodyStarted());
    // A reference, so the check after the change of mind below reads the current properties and
    // not a copy from before it.
    auto& told = DesktopForm<DesktopMobileAnalytics>().UserProperties;
    EXPECT_TRUE(told["xq_version"] && !told["android_ad_id"]);

    const SdkJournal& attribution = DesktopForm<DesktopAttributionSdk>().Journal;
    EXPECT_EQ(attribution.Count("consent_given"), 0u);
    // Consent given during a run works in two stages. The advertising id and the attribution
    // message go out at once, while videos become available only with the next start, which is
    // what the dialog tells the player.
    ChangeInSettings("giveConsentButton");
    EXPECT_FALSE(ServiceLocator::GameLoopManager->IsGamePaused());
    EXPECT_TRUE(told["android_ad_id"]);
    EXPECT_EQ(attribution.Count("consent_given"), 1u) << "most installs are never started again";
    Await(AskForVideo());
    EXPECT_TRUE(Shows("with the next start"));
    Picture("VideoAfterConsent");
    Restart();
    EXPECT_TRUE(SpawnRewardedVideo::IsAvailable());
    EXPECT_EQ(ads.StartedWith->UserId, Text(ActivePlayer().Id()));
    EXPECT_TRUE(DesktopForm<DesktopAudienceNetwork>().DataProcessingOptions.empty());
}

// Many platforms still allow adverts then, since the networks have some that need no consent.
TEST_F(Consent, RefusedKeepsTheAdvertisingIdAndWhatElseThePlatformSays) {
    struct Lenient : DesktopConsentPlatform {
        // A no counts as an obtained decision just as a yes does. That separates the permission to
        // request adverts from the permission to use the advertising id, which the test needs to
        // check one without the other.
        bool CanRequestAds() const override { return Status() == ConsentStatus::Obtained; }
    };
    ConsentPlatform::Use(std::make_unique<Lenient>());
    auto& told = DesktopForm<DesktopMobileAnalytics>().UserProperties;
    const SdkJournal& attribution = DesktopForm<DesktopAttributionSdk>().Journal;
    // Videos and the ad bag feature must be there whichever way the player decided; the
    // advertising id alone follows the decision. The trace tells in a failure which of the two was
    // being checked.
    const auto expect = [&](bool isAgreed) {
        SCOPED_TRACE(isAgreed);
        EXPECT_TRUE(SpawnRewardedVideo::IsAvailable());
        EXPECT_TRUE(ActivePlayer().IsFeatureUnlocked(KnownETs::AdBagFeature));
        EXPECT_EQ(told["android_ad_id"].has_value(), isAgreed);
    };
    // Looks at the newest start entry, so it speaks of the latest launch and not of earlier ones.
    // The journal must hold at least one start when it is called.
    const auto wasIdReadAtStart = [&] {
        return attribution.All("start").back().dump().find("\"readsAdvertisingId\":true") !=
               std::string::npos;
    };
    DesktopForm<DesktopConsentPlatform>().Answer = false;
    OpenAtWave(30);
    expect(false);
    // The scripted answer is cleared before the settings are opened, so that the button tapped
    // there decides.
    DesktopForm<DesktopConsentPlatform>().Answer.reset();
    ChangeInSettings("giveConsentButton");
    Restart();
    expect(true);
    EXPECT_TRUE(wasIdReadAtStart());

    // Counted beforehand, so that exactly one more entry is asked for, whatever the refusal at the
    // start of the test has left in the journal.
    const auto withdrawn = attribution.Count("consent_withdrawn");
    // Emptied so that the LDU found below can come only from this withdrawal and not from the
    // earlier refusal.
    DesktopForm<DesktopAudienceNetwork>().DataProcessingOptions.clear();
    ChangeInSettings("refuseConsentButton");
    PassTime(1min);
    expect(false);
    EXPECT_EQ(attribution.Count("consent_withdrawn"), withdrawn + 1);
    EXPECT_EQ(DesktopForm<DesktopAudienceNetwork>().DataProcessingOptions, std::vector<std::string>{"LDU"});
    // The withdrawal has to last beyond the run: adverts are still available after the restart,
    // but the attribution service now starts without reading the id.
    Restart();
    expect(false);
    EXPECT_FALSE(wasIdReadAtStart());
}

TEST_F(Consent, ThatCannotBeAskedEndsAdvertsUntilTheNextStart) {
    auto& platform = DesktopForm<DesktopConsentPlatform>();
    // One error serves both halves of the test: the fetch at launch fails with it, and so does the
    // privacy form that the player opens later from the settings.
    platform.Error = {2, "No connection"};
    ExpectError("Failed to fetch consent info with consent error: 2: No connection");
    OpenAtWave(30);
    EXPECT_FALSE(IsAnybodyStarted());
    EXPECT_FALSE(ActivePlayer().IsFeatureUnlocked(KnownETs::AdBagFeature));
    ExpectError("no ad placements exist");
    Await(AskForVideo());
    EXPECT_TRUE(Shows("None is ready at the moment")) << "nobody has said no";
    Tap("okButton");
    Tap("settingsButton");
    Step(0.5);
    Tap("privacyButton");
    ExpectError("Failed to show privacy options with form error: 2: No connection");
    Step(0.5);
    EXPECT_EQ(TopDialog(), "AlertDialog");
    Picture("NoPrivacyOptions");
    Tap("okButton");

    // The platform answers again and the player has agreed. The checks follow a restart, because
    // consent is fetched while the game starts.
    platform.Error.reset();
    platform.Answer = true;
    Restart();
    EXPECT_TRUE(IsAnybodyStarted());
    EXPECT_TRUE(ActivePlayer().IsFeatureUnlocked(KnownETs::AdBagFeature));
}

TEST_F(Consent, HoldsTheStartUpNoLongerThanItsFormIsRead) {
    struct Silent : DesktopConsentPlatform {
        Outcome UpdateConsentInformation(RequestParameters) override {
            // The completion source is a temporary that nothing else can reach, so nobody
            // completes its task and the platform's answer never comes.
            co_await CompletionSource<>().Task();
            co_return std::nullopt;
        }
    };
    ConsentPlatform::Use(std::make_unique<Silent>());
    ExpectError("No answer");
    // The start-up has to give up waiting by itself: it logs the missing answer and goes on, with
    // no advert service started.
    Open();
    EXPECT_FALSE(IsAnybodyStarted());
}

TEST_F(Consent, ThatNobodyNeedsFreesTheAdvertisingIdInTheSameRunHoweverLateThatIsKnown) {
    struct Elsewhere : DesktopConsentPlatform {
        bool isKnown = false;
        Outcome UpdateConsentInformation(RequestParameters) override {
            // Permission arrives 20 seconds after the question, without a form or an answer from
            // the player. Until then CanRequestAds says no.
            co_await Delay(20s);
            isKnown = true;
            co_return std::nullopt;
        }
        bool CanRequestAds() const override { return isKnown; }
    };
    ConsentPlatform::Use(std::make_unique<Elsewhere>());
    ExpectError("No answer");
    Open();
    const SdkJournal& attribution = DesktopForm<DesktopAttributionSdk>().Journal;
    // Still zero, as the start-up went on before the 20 seconds were over.
    EXPECT_EQ(attribution.Count("consent_given"), 0u);
    // A minute outlasts the 20 seconds. The id and a single consent message must then follow in
    // this same run, without a restart.
    PassTime(1min);
    LeaveFor(1);
    EXPECT_TRUE(DesktopForm<DesktopMobileAnalytics>().UserProperties["android_ad_id"]);
    EXPECT_EQ(attribution.Count("consent_given"), 1u);
}

TEST_F(Consent, TakenBackInAFormThatComesAnewTakesTheAdvertisingIdAtOnce) {
    struct Renewed : DesktopConsentPlatform {
        Outcome LoadAndShowConsentFormIfRequired() override {
            co_await Delay(20s);
            // Uses the privacy form as the one that comes by itself, 20 seconds into the start,
            // although the player has decided before.
            co_return co_await ShowPrivacyOptionsForm();
        }
    };
    DesktopForm<DesktopConsentPlatform>().Answer = true;
    Open();
    // Exchanged between two runs: the first ends with consent given, and the second meets a
    // platform that brings the form again.
    ConsentPlatform::Use(std::make_unique<Renewed>());
    Restart();
    const SdkJournal& attribution = DesktopForm<DesktopAttributionSdk>().Journal;
    const auto before = attribution.Count("consent_withdrawn");
    WaitFor("refuseConsentButton");
    Tap("refuseConsentButton");
    Step(0.1);
    EXPECT_EQ(attribution.Count("consent_withdrawn"), before + 1);
}

TEST_F(Consent, TakenBackStopsAdvertsAtOnce) {
    ads.Unanswered.clear();
    DesktopForm<DesktopConsentPlatform>().Answer = true;
    OpenAtWave(30);
    WaitFor("houseBanner");
    const auto bag = std::make_shared<AdBagInfo>();
    bag->timeLeft = 1000;
    // The state is handed out as const, so a cast is needed to plant a bag without playing until
    // one turns up. The assertion after the step makes sure that the game kept it; otherwise
    // finding no bag later would prove nothing about the withdrawal.
    const_cast<GameLoopState&>(State()).adBagInfos.push_back(bag);
    Step(0.2);
    ASSERT_FALSE(State().adBagInfos.empty());

    DesktopForm<DesktopConsentPlatform>().Answer.reset();
    ChangeInSettings("refuseConsentButton");
    // Emptied after the change, so that any request found after the next minute was made in spite
    // of the withdrawal.
    ads.Requested.clear();
    PassTime(1min);
    Step(0.2);
    EXPECT_FALSE(Find("houseBanner") || Find("bannerShelf"));
    EXPECT_TRUE(State().adBagInfos.empty()) << "only a video opens a bag";
    EXPECT_FALSE(SpawnRewardedVideo::IsAvailable());
    EXPECT_TRUE(ads.Requested.empty());
    EXPECT_EQ(DesktopForm<DesktopAudienceNetwork>().DataProcessingOptions, std::vector<std::string>{"LDU"});
    EXPECT_FALSE(DesktopForm<DesktopMobileAnalytics>().UserProperties["android_ad_id"]);
    EXPECT_EQ(DesktopForm<DesktopAttributionSdk>().Journal.Count("consent_withdrawn"), 1u);
}

TEST_F(Videos, EveryOutcomeIsAnsweredAndGivesTheGameBack) {
    struct Case {
        const char* name;
        Outcome showing;
        // How long after the advert is hidden its reward comes. Empty where the case sets no
        // delay.
        std::optional<std::chrono::milliseconds> rewardAfterHidden;
        bool isShown;
        std::string outcome;  // empty: rewarded
    };
    ExpectError("The advert's player broke down");
    Open();
    // The two late rewards enclose the time the game waits for one: 200 ms after the advert is
    // hidden still counts, 700 ms doesn't and ends like an advert that was closed early. A change
    // of that limit has to stay between the two or move these numbers.
    for (const Case& c : {Case{"watched", Outcome::Watched, {}, true, ""},
                          Case{"reward a little late", Outcome::Watched, 200ms, true, ""},
                          Case{"reward too late", Outcome::Watched, 700ms, true, "closed"},
                          Case{"closed early", Outcome::ClosedEarly, {}, true, "closed"},
                          Case{"not displayed", Outcome::FailsToDisplay, {}, false, "failed_to_display"},
                          Case{"thrown", Outcome::Throws, {}, false, "display_error"}}) {
        SCOPED_TRACE(c.name);
        // Both settings are written in every round, so the delay of one case can't leak into the
        // next.
        ads.Showing = c.showing;
        ads.RewardAfterHidden = c.rewardAfterHidden;

        const VideoAdDisplayResult result = Await(AskForVideo());

        EXPECT_EQ(result.ErrorMessage, c.outcome);
        EXPECT_EQ(result.ShouldReward, c.outcome.empty());
        EXPECT_EQ(result.ShownSuccessfully, c.isShown);
        // The two adverts that never appeared bring a message, and it has to be tapped away before
        // the settings button can be expected on the screen.
        EXPECT_EQ(Shows("No video just now"), !c.isShown);
        if (!c.isShown) Tap("okButton");
        EXPECT_TRUE(IsGameGivenBack());
    }
    // All six cases count towards this flag, including those that were closed early or never
    // displayed.
    EXPECT_EQ(ActivePlayer().GetFlag("watched_rv"), 6);
}

TEST_F(Videos, OneOfAnotherUnitThatTheOperatorPutsInItsPlaceIsWaitedForAndShown) {
    ads.HasFill = false;
    AllowError("Failed to load");
    // No retry is allowed, so after the empty first load nothing fetches a video in the
    // background. The request below succeeds only if it starts a load of its own for the override
    // unit and waits for it.
    SetBackend({.remoteConfig = R"({"house-rewarded_override": {"stringVal": "house-rewarded-high"},
                                    "RVRetryMax": {"intVal": 0}})"});
    OpenAtWave(5);
    ads.HasFill = true;
    EXPECT_TRUE(Await(AskForVideo()).ShouldReward);
}

TEST_F(Videos, OneThatNeverTellsOfItsEndCanBeLeft) {
    Open();
    // Once an advert has been left, its unit must be ready again. Its late reward and its late end
    // are then raised by hand, and neither may set off a second load.
    const auto expectItIsLoadedAgainOnce = [&] {
        const std::string unit = ads.Shown.back().AdUnitId;
        EXPECT_TRUE(ads.IsReady(AdKind::Rewarded, unit));
        const int requests = CountRequests(unit);
        for (const auto late : {AdEvent::Type::RewardReceived, AdEvent::Type::Hidden})
            ads.OnAdEvent.Raise({late, AdKind::Rewarded, unit});
        EXPECT_EQ(CountRequests(unit), requests);
    };
    ads.Showing = Outcome::NeverEnds;
    ExpectError("Task cancelled displaying ad");
    const Answer answer = AskForVideo();
    Step(5);
    PressBack();
    Tap("leaveButton");
    EXPECT_EQ(Await(answer).ErrorMessage, "cancelled_displaying_rv");
    Tap("okButton");
    EXPECT_TRUE(IsGameGivenBack());
    expectItIsLoadedAgainOnce();

    const Answer earned = AskForVideo();
    Step(5);
    EXPECT_FALSE(earned->has_value()) << "the last one's late reward isn't this one's";
    // A reward that comes before the player leaves is kept. The first advert was left without one
    // and ended as cancelled; this one is left in the same way and still pays.
    ads.OnAdEvent.Raise({AdEvent::Type::RewardReceived, AdKind::Rewarded, "house-rewarded"});
    Tap("leaveButton");
    EXPECT_TRUE(Await(earned).ShouldReward);
    EXPECT_TRUE(IsGameGivenBack());
    expectItIsLoadedAgainOnce();

    ads.Showing = Outcome::Watched;
    ads.RewardAfterHidden = 300ms;
    const Answer late = AskForVideo();
    Step(0.1);
    // Falls 0.1 seconds after the request, while the reward is due 300 ms after the advert's end.
    // Giving up must wait for it and not cancel at once.
    ServiceLocator::Ads->Videos.GiveUp();
    EXPECT_TRUE(Await(late).ShouldReward) << "a hasty tap costs nobody a reward that is on its way";
}

TEST_F(Videos, TheDrawnAdvertRewardsOnlyAtItsEndAndOneRunsAtATime) {
    ads.Showing = Outcome::OnScreen;
    Open();
    const Answer early = AskForVideo();
    WaitFor("closeAdButton");
    EXPECT_TRUE(ServiceLocator::Sound->IsMuted() && ServiceLocator::GameLoopManager->IsGamePaused());
    // A second video and an interstitial are both turned away while the first advert runs, and
    // their refusal must not disturb it.
    EXPECT_EQ(Await(AskForVideo()).ErrorMessage, "already_showing");
    EXPECT_EQ(Await(Ask(SpawnInterstitial::Spawn({}, "id", "test"))).ErrorMessage, "already_showing");
    Picture("HouseAdvert");
    PressBack();
    EXPECT_FALSE(Await(early).ShouldReward);
    EXPECT_TRUE(IsGameGivenBack());

    const Answer whole = AskForVideo();
    WaitUntil([&] { return Shows("Reward earned"); });
    Tap("closeAdButton");
    EXPECT_TRUE(Await(whole).ShouldReward);

    const Answer cutOff = AskForVideo();
    WaitFor("closeAdButton");
    // The restart cuts the advert off. Its answer stays without a value and the drawn advert
    // disappears, so code that waits for an answer can't count on getting one across a restart.
    Restart();
    EXPECT_FALSE(cutOff->has_value() || Find("houseAdvert"));
    EXPECT_TRUE(IsGameGivenBack());
    ads.Showing = Outcome::Watched;
    // Another video must play after that, which shows that the one cut off doesn't still count as
    // showing.
    EXPECT_TRUE(Await(AskForVideo()).ShouldReward);
}

TEST_F(Videos, OneShowingIsTracedFromAttemptToAverage) {
    ads.Showing = Outcome::OnScreen;
    // One showing earns 0.025 dollars, which makes 0.025 × 1000 = 25 for a thousand of them. That
    // is the eCPM and the average expected below, while the lifetime revenue grows by the 0.025
    // itself.
    ads.RevenueByUnit["house-rewarded-high"] = 0.025;
    Open();
    RecordCounts();
    const Answer answer = AskForVideo();
    WaitFor("adLinkButton");
    // Each tap gets a step of its own. The mediation tracks all three clicks, but the game's
    // statistics count a single rewarded_clicked for the showing.
    for (int click = 0; click < 3; ++click, Step()) Tap("adLinkButton");
    WaitUntil([&] { return Shows("Reward earned"); });
    Tap("closeAdButton");
    const StatsValue viewId = Await(answer).ViewId;

    using enum StatsAction;
    // Each stage must be counted exactly once and carry the id that the caller got back with the
    // result, since that id is what ties the stages together.
    for (const StatsAction action :
         {rewarded_attempt_to_show, rewarded_impression_ecpm, rewarded_impression_ecpm_highcpm,
          rewarded_clicked, rewarded_impression}) {
        SCOPED_TRACE(NameOf(action));
        ASSERT_EQ(Counted(action).size(), 1u);
        EXPECT_EQ(Counted(action)[0].at(StatsProp::ad_id), viewId);
    }
    const StatsProps paid = Counted(rewarded_impression_ecpm)[0];
    EXPECT_EQ(ToText(paid.at(StatsProp::trigger)), "ad_bag");
    EXPECT_EQ(ToText(paid.at(StatsProp::estimated_ecpm)), "25");
    EXPECT_FLOAT_EQ(GetAverageCPM(ActivePlayer(), "rv_high", 5), 25);
    EXPECT_NEAR(GetTotalLifetimeAdsRevDollars(ActivePlayer()), 0.025, 1e-6);
    EXPECT_EQ(std::ranges::count(ads.Tracked, "ad_clicked", &DesktopAdMediation::TrackedEvent::Name), 3);
}

TEST_F(Videos, OneThatPaysNothingLeavesTheNextOnesIncomeToItsOwnPlace) {
    Open();
    RecordCounts();
    std::string viewId;
    for (const double revenue : {0.0, 0.0, 0.02}) {  // one for each unit, and another
        // Both units get the same revenue, so it doesn't matter which of them is shown in a round.
        for (const char* unit : {"house-rewarded", "house-rewarded-high"}) ads.RevenueByUnit[unit] = revenue;
        viewId = Await(AskForVideo()).ViewId;
        Step(1);
    }
    // The two showings without income send no paid count. They must also leave nothing behind that
    // the third one's income could be booked on, so the only count has to bear the third id.
    const auto paid = Counted(StatsAction::rewarded_impression_ecpm);
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(ToText(paid[0].at(StatsProp::ad_id)), viewId);
}

TEST_F(Videos, WithoutFillItRetriesAsConfiguredAndEndsInAMessage) {
    ads.HasFill = false;
    // Two retries after the first load make the three requests counted below.
    SetBackend({.remoteConfig = R"({"RVRetryMax": {"intVal": 2}})"});
    Open();
    for (int seconds = 0; seconds < 40; ++seconds) PassTime(1s);
    EXPECT_EQ(CountRequests("house-rewarded"), 3);
    EXPECT_FALSE(SpawnRewardedVideo::IsAvailable());

    EXPECT_EQ(Await(AskForVideo()).ErrorMessage, "failed_to_load_ad");
    Picture("NoVideo");
    Tap("okButton");

    ExpectError("Timed out while loading ad for house-rewarded");
    ads.HasFill = true;
    // The load takes 16 seconds and the player's wait ends within the 15 stepped below. The
    // request fails as timed out, but the load goes on, and a second later its video is available
    // to the next request.
    ads.LoadTime = 16s;
    const Answer slow = AskForVideo();
    PressBack();
    EXPECT_EQ(TopDialog(), "");
    Step(15);
    EXPECT_EQ(Await(slow).ErrorMessage, "timed_out");
    PassTime(1s);
    EXPECT_TRUE(SpawnRewardedVideo::IsAvailable());
}

TEST_F(Videos, TheLinearRetriesAreSixHalfAMinuteApart) {
    ads.HasFill = false;
    SetBackend({.remoteConfig = R"({"ad_retry_linear_01": {"intVal": 1}})"});
    Open();
    for (int seconds = 0; seconds < 20; ++seconds) PassTime(1s);
    EXPECT_EQ(CountRequests("house-rewarded"), 1);
    // Sixty steps of five seconds are 300 seconds, room for ten retries half a minute apart. That
    // only six come shows that the limit ends them and not the end of the test.
    for (int steps = 0; steps < 60; ++steps) PassTime(5s);
    EXPECT_EQ(CountRequests("house-rewarded"), 1 + 6);
}

TEST_F(Videos, AnInterstitialThatPaysBetterStandsInAndRewards) {
    ads.Unanswered.clear();
    ads.RevenueByUnit["other-interstitial"] = 0.05;
    // The override takes the place of the usual unit altogether, which is why house-interstitial
    // must not be requested even once.
    SetBackend({.remoteConfig = R"({"house-interstitial_override": {"stringVal": "other-interstitial"}})"});
    Open();

    const VideoAdDisplayResult result = Await(AskForVideo());

    EXPECT_TRUE(result.ShouldReward && result.IsRvFauxItt && !result.IsRvFauxIttHighCPM);
    EXPECT_EQ(ads.Shown.at(0).AdUnitId, "other-interstitial");
    EXPECT_EQ(CountRequests("house-interstitial"), 0);
}

TEST_F(Videos, ADialogStandsInWhereAdvertsAreSimulated) {
    UseDeveloperBuild();
    Open();
    for (const bool isClaimed : {true, false}) {
        const Answer answer = AskForVideo();
        // In a developer build the dialog's two buttons decide about the reward, and no advert is
        // shown at all.
        Tap(isClaimed ? "confirmButton" : "cancelButton");
        EXPECT_EQ(Await(answer).ShouldReward, isClaimed);
    }
    EXPECT_TRUE(ads.Shown.empty());
}

TEST_F(Videos, BidsThatFailOrNeverAnswerAreRetriedFiveTimesUntilTheTearDown) {
    auto& bidding = DesktopForm<DesktopHeaderBidding>();
    const auto videoBids = [&] {
        // Counts the bids for the rewarded video slot alone, as other slots may ask for bids in
        // the same time.
        return std::ranges::count(bidding.Requests, "house-slot-rewarded-video",
                                  &HeaderBidding::Request::SlotId);
    };
    const auto passMinutes = [&](int minutes) {
        for (int steps = 0; steps < minutes * 12; ++steps) PassTime(5s);
    };
    AllowError("Amazon APS");
    ExpectError("WITHOUT an error obj");
    ExpectError("Timed out while loading Amazon APS rewarded video ad");
    SetBackend({.remoteConfig = R"({"aps_retry_rv": {"intVal": 1}})"});
    // The first bids fail outright. After the start the answer is taken away, so later bids hang
    // until their time limit, and both kinds of failure have to lead to a retry.
    bidding.Answer = HeaderBidding::BareFailure{"no"};
    Open();
    bidding.Answer.reset();
    passMinutes(15);
    const auto bids = videoBids();
    // Six for each unit are the first bid and its five retries.
    EXPECT_GE(bids, 2 * 6);  // two units; a load between two retries asks as well
    passMinutes(5);
    EXPECT_EQ(videoBids(), bids);

    bidding.Answer = HeaderBidding::BareFailure{"no"};
    ads.HasFill = false;
    Restart();
    // Failing bids and missing fill leave retries pending after the restart. The lists are emptied
    // after the tear-down, so anything in them two minutes later would come from a retry that it
    // didn't stop.
    ServiceLocator::Ads->TearDown();
    bidding.Requests.clear();
    ads.Requested.clear();
    passMinutes(2);
    EXPECT_TRUE(bidding.Requests.empty() && ads.Requested.empty());
}
