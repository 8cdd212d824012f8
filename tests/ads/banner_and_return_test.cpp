/*
 * Checks the adverts that a player doesn't ask for: the banner, the rectangle, and the app-open
 * adverts and interstitials that end an absence or come on the way to the village. Most tests open
 * the game at some wave, choose through ads or the remote configuration how adverts behave, and
 * then play or leave and return. They judge by the items on screen, by the room kept for the
 * banner and by what the mediation has shown.
 */
#include <QQmlComponent>
#include <QQuickItem>

#include "ads/advert_game.h"
#include "ads/display/main_ad_banner.h"
#include "ads/mediation/ad_mediation_manager.h"
#include "commands/battle/wave_commands.h"
#include "content/templates/known_ets.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/subscriptions.h"
#include "presentation/qml/qml_engine.h"
#include "presentation/sound_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/service_locator.h"
#include "schema/content/entity_template.pb.h"
#include "schema/player/player.pb.h"
#include "simulation/game_loop_manager.h"
#include "ui/scenes/safe_area.h"
#include "ui/screen_guards.h"
#include "ui/ui_manager.h"
#include "ui/widgets/game_button.h"

using namespace Zedoza;
using namespace Zedoza::Game;
using namespace std::chrono_literals;

namespace {

struct ForcedAds : AdvertGame {
    ForcedAds() { ads.Unanswered.clear(); }

    // Walks the tree below the item and compares the bottom of each visible button with the edge;
    // y grows downwards, so a button ending at 700 passes an edge of 720. Hidden items are skipped
    // with all they hold, and so are clipping flickables, whose contents may reach beyond what can
    // be seen.
    void ExpectButtonsAbove(double edge, const QQuickItem& item) {
        if (!item.isVisible() || (item.clip() && item.inherits("QQuickFlickable"))) return;
        if (qobject_cast<const GameButton*>(&item))
            EXPECT_LE(item.mapToScene({0, item.height()}).y(), edge) << item.objectName().toStdString();
        for (const QQuickItem* child : item.childItems()) ExpectButtonsAbove(edge, *child);
    }
    void ExpectBannerCoversNothing() {
        ExpectButtonsAbove(Find("houseBanner")->mapToScene({0, 0}).y(), *Window().contentItem());
    }
};

}

TEST_F(ForcedAds, TheBannerComesWithItsWaveCoversNothingAndGivesWay) {
    OpenAtWave(23);
    // Wave 24 is the first to have the banner here; at 23 there must be none.
    EXPECT_FALSE(MainAdBarVisible());

    OpenAtWave(24);
    WaitFor("houseBanner");
    Picture("Banner");
    ExpectBannerCoversNothing();
    {
        // As long as this guard lives the banner is gone and its room is given back. The end of
        // the block lifts it, and the banner has to return.
        const SuppressedBanner away;
        Step(0.1);
        EXPECT_FALSE(Find("houseBanner"));
        EXPECT_EQ(SafeArea::Instance().BannerHeight(), 0);
    }
    WaitFor("houseBanner");
    Tap("villageButton");
    WaitUntil([] { return !ServiceLocator::UI->IsLoadingScene(); });
    Picture("BannerInVillage");
    ExpectBannerCoversNothing();
}

TEST_F(ForcedAds, AChestHidesTheBannerButMovesNothing) {
    const auto openChest = [this] {
        const auto* chest = ActivePlayer().GetEntityTemplateByNameThisIsExpensive("e_wooden_chest");
        ActivePlayer().OpenChest(chest->entity_template_id(), GameTime::Now(), GrantContextType::Shop);
        PlayerCommand::Enqueue(EnemyKilledCommand::Create(1));  // which delivers its event
        Step(0.1);
        EXPECT_EQ(TopDialog(), "ChestOpenedDialog");
        EXPECT_FALSE(Find("houseBanner"));
    };
    // The height that the layout keeps free for the banner. It must stay the same while the
    // chest's dialog hides the banner, or everything would move twice.
    const auto room = [] { return SafeArea::Instance().BannerHeight(); };
    OpenAtWave(24);
    WaitFor("houseBanner");
    const double taken = room();
    EXPECT_GT(taken, 0);
    openChest();
    EXPECT_EQ(room(), taken);
    PressBack();
    Step(0.1);
    EXPECT_TRUE(Find("houseBanner"));
    EXPECT_EQ(room(), taken);

    openChest();
    Tap("continueButton");
    WaitFor("collectButton");
    *ActivePlayer().Record().mutable_ad_free_date() = ToTimestamp(GameTime::Now() + 1h);
    // The player has become free of adverts while the chest was open, so closing it must not bring
    // the banner back, and its room is released.
    PressBack();
    Step(0.1);
    EXPECT_FALSE(Find("houseBanner"));
    EXPECT_EQ(room(), 0) << "nobody needs it any more";
}

TEST_F(ForcedAds, ABannerCanBeTakenDownAfterTheOperatorHasPutAnotherUnitFirst) {
    Open();
    // The banner is built here on settings of the test's own, so that they can be changed while it
    // is on screen.
    PlatformAdSettings settings{.Placements = {{"first", std::string(AdPlacementMainAdBar)}}};
    settings.Placements[0].Enabled = true;
    AdReports reports(settings);
    HeaderBids bids(settings);
    BannerAd banner(settings, bids, reports);
    banner.RenderBannerAd();
    WaitFor("houseBanner");
    // The banner was rendered from the first unit. Putting another in front of it must not keep
    // HideBannerAd from finding the one that is up.
    settings.AssertOverrideExists("first", "second");
    banner.HideBannerAd();
    Step(0.1);
    EXPECT_FALSE(Find("houseBanner"));

    banner.RenderBannerAd();
    WaitFor("houseBanner");
    // The second round takes the banner down by destroying it, as the first did by hiding it.
    banner.DestroyBannerAd();
    Step(0.1);
    EXPECT_FALSE(Find("houseBanner"));
}

// A list that grows into its room asks them for the rows that come into sight.
TEST_F(ForcedAds, TheBannerGoesBeforeTheServicesWhenTheGameEnds) {
    OpenAtWave(24);
    WaitFor("houseBanner");
    Step(1);
    ASSERT_GT(SafeArea::Instance().BannerHeight(), 0);
    bool hasServices = false;
    // The room changes when the banner goes, and at that moment Teams and Chat must still exist.
    // Since hasServices starts as false, a Close that never changes the room fails the test too.
    QObject::connect(&SafeArea::Instance(), &SafeArea::changed, &Window(),
                     [&] { hasServices = ServiceLocator::Teams && ServiceLocator::Chat; });
    Close();
    EXPECT_TRUE(hasServices);
}

TEST_F(ForcedAds, PanelsAndDialogsKeepClearOfTheBanner) {
    OpenAtWave(40);
    WaitFor("houseBanner");
    for (const std::string button : {"tower_menu", "shop", "map", "village", "village_shop", "team",
                                     "decoration", "ad_ladder", "achievements"}) {
        SCOPED_TRACE(button);
        QQuickItem* point = ServiceLocator::UI->Elements.GetGestureElement(button);
        ASSERT_TRUE(point);
        Tap(point->parentItem());
        Step(0.5);
        WaitUntil([] { return !ServiceLocator::UI->IsLoadingScene(); });
        // The village is a scene and not a panel: the test stays in it, without going back, and
        // opens the remaining buttons from there.
        if (button == "village") continue;
        Step(0.5);
        ExpectBannerCoversNothing();
        PressBack();
        Step(0.5);
        WaitUntil([] { return !ServiceLocator::UI->IsLoadingScene(); });
    }
}

TEST_F(ForcedAds, WidgetsFollowTheBannerAndTheStockOfVideos) {
    // There is no video in stock at first, and the failed loads log errors that would otherwise
    // count against the test.
    ads.HasFill = false;
    AllowError("Failed to load");
    OpenAtWave(24);
    QQmlComponent component(&QmlEngine());
    component.setData(R"(
        import QtQuick
        import Zedoza.Game
        AdSensitiveUI {
            y: 500
            RewardedVideoButtonToggle {
                objectName: "toggle"; readyObject: ready; notReadyObject: notReady
                Item { id: ready }
                Item { id: notReady }
            }
        })",
                      {});
    const std::unique_ptr<QQuickItem> lifted(qobject_cast<QQuickItem*>(component.create()));
    ASSERT_TRUE(lifted) << component.errorString().toStdString();
    lifted->setParentItem(Window().contentItem());
    QObject* toggle = lifted->findChild<QObject*>("toggle");
    const auto shows = [toggle](const char* face) {
        return toggle->property(face).value<QQuickItem*>()->isVisible();
    };
    Step(0.1);
    // The item was given a y of 500 and is moved up by 200 while the banner is there. Below, with
    // the banner suppressed, it is back at 500.
    EXPECT_EQ(lifted->y(), 300);
    EXPECT_TRUE(shows("notReadyObject") && !shows("readyObject"));

    const SuppressedBanner away;
    ads.HasFill = true;
    ServiceLocator::Ads->Videos.Rewarded.LoadDefault();
    Step(1.2);
    EXPECT_EQ(lifted->y(), 500);
    EXPECT_TRUE(shows("readyObject") && !shows("notReadyObject"));
}

TEST_F(ForcedAds, TheRectangleIsReloadedByHandOnceItsRefreshIsPaused) {
    Open();
    RecordCounts();
    MRecAd& rectangle = ServiceLocator::Ads->MRec;
    // Lets some time pass before counting, so that an impression just caused has been recorded.
    const auto impressions = [this] {
        Step(0.6);
        return Counted(StatsAction::mrec_impression).size();
    };
    rectangle.RenderMRecAd();
    EXPECT_EQ(impressions(), 1u);
    // While the rectangle still refreshes by itself, a reload by hand is ignored and the count
    // stays at 1.
    rectangle.TriggerMrecReload();
    EXPECT_EQ(impressions(), 1u);

    // Once paused, a whole minute brings no new impression; only the reload by hand raises the
    // count from 1 to 2.
    rectangle.PauseMRECRefresh();
    PassTime(1min);
    EXPECT_EQ(impressions(), 1u);
    rectangle.TriggerMrecReload();
    EXPECT_EQ(impressions(), 2u);

    rectangle.HideMRecAd();
    Step(0.1);
    EXPECT_FALSE(Find("houseBanner"));
}

TEST_F(ForcedAds, NoneReachesAPlayerWhoHasPaidThemAway) {
    using Change = void (*)(Player&);
    // Two ways to be free of adverts: a date still an hour ahead, and the gratis flag. The second
    // change clears the date, so that the flag alone has to keep them away.
    for (const Change change : std::initializer_list<Change>{
             [](Player& player) {
                 *player.Record().mutable_ad_free_date() = ToTimestamp(GameTime::Now() + 1h);
             },
             [](Player& player) { player.Record().clear_ad_free_date(), SetGratis(player, true); }}) {
        Given([change](Player& player) {
            player.ProgressWaves(48);
            change(player);
        });
        // The same wave and absence bring an app-open advert to a player who hasn't paid, as a
        // later test shows.
        LeaveFor(300);
        Step(1);
        EXPECT_FALSE(Find("houseBanner"));
        EXPECT_TRUE(ads.Shown.empty());
    }
}

TEST_F(ForcedAds, AnAbsenceEndsInAnAppOpenAdNoOftenerThanItsTuningAllows) {
    ads.Showing = Outcome::OnScreen;
    OpenAtWave(48);
    RecordCounts();
    // A minute is too short an absence for an advert, the 300 seconds below are enough.
    LeaveFor(60);
    EXPECT_FALSE(Find("adLoadingText"));

    LeaveFor(300);
    EXPECT_TRUE(IsOnScreen("adLoadingText"));
    WaitFor("closeAdButton");
    EXPECT_TRUE(ServiceLocator::GameLoopManager->IsGamePaused());
    Tap("closeAdButton");
    WaitFor("settingsButton");
    Step();
    EXPECT_FALSE(ServiceLocator::GameLoopManager->IsGamePaused());
    EXPECT_EQ(Counted(StatsAction::app_open_ad_impression).size(), 1u);
    EXPECT_EQ(Counted(StatsAction::app_open_ad_impression_ecpm).size(), 1u);
    EXPECT_TRUE(Counted(StatsAction::load_step_complete).empty());

    // Just as long an absence, but too soon after the last advert, so the count stays at 1.
    LeaveFor(300);
    Step(1);
    EXPECT_EQ(CountShown(AdKind::AppOpen), 1);

    ExpectError("Failed to display app open ad");
    ads.Showing = Outcome::FailsToDisplay;
    // Half an hour later an advert is due again. This one fails to display, and the game has to
    // come back by itself, with nothing for the player to close.
    PassTime(30min);
    LeaveFor(300);
    EXPECT_FALSE(IsOnScreen("settingsButton"));
    WaitFor("settingsButton");
}

TEST_F(ForcedAds, NoneComesBetweenAPlayerAndTheStore) {
    OpenAtWave(48);
    WaitFor("offerButton");
    Tap("offerButton");
    WaitUntil([this] { return IsEnabled("buyButton"); });
    Tap("buyButton");
    WaitFor("payButton");
    // Long enough for an app-open advert elsewhere, but while a payment is open none may come and
    // the pay button must still be there.
    LeaveFor(300);
    Step(1);
    EXPECT_TRUE(IsOnScreen("payButton") && ads.Shown.empty());
}

TEST_F(ForcedAds, AnAbsenceEndsInAnInterstitialForWhoeverIsToHaveABreak) {
    SetBackend({.remoteConfig = R"({"app_open_ads": {"intVal": 3}})"});
    OpenAtWave(48);
    PassTime(1min);
    LeaveFor(300);
    // The absence that ends in an app-open advert in other tests must bring an interstitial
    // instead under the configuration set above.
    WaitUntil([this] { return CountShown(AdKind::Interstitial) == 1; });
    EXPECT_EQ(CountShown(AdKind::AppOpen), 0);
}

TEST_F(ForcedAds, AfterALongAbsenceTheBattleWaitsForTheAppOpenAd) {
    ads.Showing = Outcome::OnScreen;
    OpenAtWave(48);
    LeaveFor(1000);
    WaitFor("closeAdButton");
    // The battle must not appear while the advert is open, however long the player leaves it; it
    // comes only after the close.
    Step(3);
    EXPECT_FALSE(Find("settingsButton"));
    Tap("closeAdButton");
    WaitForBattle();
}

TEST_F(ForcedAds, ARestartInTheMiddleOfOneGivesTheGameBack) {
    // Restarts the game with an advert still open, then checks that nothing of it is left: the
    // sound is on, no advert or break is in sight and the battle runs.
    const auto restartAndPlay = [this] {
        WaitFor("closeAdButton");
        Restart();
        WaitFor("settingsButton");
        EXPECT_FALSE(ServiceLocator::Sound->IsMuted() || Find("houseAdvert") || Find("adBreak"));
        EXPECT_FALSE(ServiceLocator::GameLoopManager->IsGamePaused());
    };
    ads.Showing = Outcome::OnScreen;
    SetBackend({.remoteConfig = R"({"app_open_ads": {"intVal": 4}})"});
    OpenAtWave(48);
    LeaveFor(60);  // too short for an app-open ad, also at the next start
    // The first advert is met on the way to the village and the second on the return from 300
    // seconds away. The count at the end shows that only the second was an app-open one.
    Tap("villageButton");
    restartAndPlay();

    LeaveFor(300);
    restartAndPlay();
    EXPECT_EQ(CountShown(AdKind::AppOpen), 1);
}

TEST_F(ForcedAds, AnAdBreakOnTheWayToTheVillagePaysTwoCoins) {
    SetBackend({.remoteConfig = R"({"app_open_ads": {"intVal": 4}})"});
    OpenAtWave(48);
    PassTime(1min);
    Tap("villageButton");
    // Read while the break is still on and before it has paid, so that the difference at the end
    // is the break's two coins alone.
    const BigDouble coins = ActivePlayer().GetBigResourceValue(KnownETs::Coins);
    Picture("AdBreak");
    // The break is announced first; the interstitial is shown only after it, by the time the
    // village is there.
    EXPECT_TRUE(IsOnScreen("adBreak") && ads.Shown.empty());

    WaitUntil([] { return ServiceLocator::UI->IsSceneActive("HomeScene"); });
    EXPECT_EQ(CountShown(AdKind::Interstitial), 1);
    EXPECT_EQ(ActivePlayer().GetBigResourceValue(KnownETs::Coins), coins + 2);
}
