#include <QQuickItem>

#include "ads/advert_game.h"
#include "ads/display/main_ad_banner.h"
#include "battle/simulation/game_loop_manager.h"
#include "content/templates/known_ets.h"
#include "player/player.h"
#include "player/record_values.h"
#include "player/rules/subscriptions.h"
#include "runtime/clock/game_time.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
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

    void ExpectButtonsAbove(double edge, const QQuickItem& item) {
        if (!item.isVisible() || item.clip()) return;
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
    EXPECT_FALSE(MainAdBarVisible());

    OpenAtWave(24);
    WaitFor("houseBanner");
    Picture("Banner");
    ExpectBannerCoversNothing();
    {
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

TEST_F(ForcedAds, NoneReachesAPlayerWhoHasPaidThemAway) {
    using Change = void (*)(Player&);
    for (const Change change : std::initializer_list<Change>{[](Player& player) {
                                                                 *player.Record().mutable_ad_free_date() =
                                                                     ToTimestamp(GameTime::Now() + 1h);
                                                             },
                                                             [](Player& player) {
                                                                 player.Record().clear_ad_free_date(),
                                                                     SetGratis(player, true, GameTime::Now());
                                                             }}) {
        Given([change](Player& player) {
            player.ProgressWaves(48);
            change(player);
        });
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

    LeaveFor(300);
    Step(1);
    EXPECT_EQ(CountShown(AdKind::AppOpen), 1);

    ExpectError("Failed to display app open ad");
    ads.Showing = Outcome::FailsToDisplay;
    PassTime(30min);
    LeaveFor(300);
    EXPECT_FALSE(IsOnScreen("settingsButton"));
    WaitFor("settingsButton");
}

TEST_F(ForcedAds, AfterALongAbsenceTheBattleWaitsForTheAppOpenAd) {
    ads.Showing = Outcome::OnScreen;
    OpenAtWave(48);
    LeaveFor(1000);
    WaitFor("closeAdButton");
    Step(3);
    EXPECT_FALSE(Find("settingsButton"));
    Tap("closeAdButton");
    WaitForBattle();
}

TEST_F(ForcedAds, AnAdBreakOnTheWayToTheVillagePaysTwoCoins) {
    SetBackend({.remoteConfig = R"({"app_open_ads": {"intVal": 4}})"});
    OpenAtWave(48);
    PassTime(1min);
    Tap("villageButton");
    const BigDouble coins = ActivePlayer().GetBigResourceValue(KnownETs::Coins);
    Picture("AdBreak");
    EXPECT_TRUE(IsOnScreen("adBreak") && ads.Shown.empty());

    WaitUntil([] { return ServiceLocator::UI->IsSceneActive("HomeScene"); });
    EXPECT_EQ(CountShown(AdKind::Interstitial), 1);
    EXPECT_EQ(ActivePlayer().GetBigResourceValue(KnownETs::Coins), coins + 2);
}
