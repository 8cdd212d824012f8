#include "battle/board/game_board.h"
#include "battle/dialogs/ad_bag_dialog.h"
#include "battle/dialogs/booster_dialogs.h"
#include "battle/dialogs/wave_start_dialog.h"
#include "battle/screen/offline_coins_dialog.h"
#include "battle/tutorial/tutorial_test.h"
#include "commands/battle/ad_bag_command.h"
#include "commands/battle/wave_commands.h"
#include "content/templates/components.h"
#include "content/templates/known_ets.h"
#include "platform/ads/desktop_ad_mediation.h"
#include "platform/consent/desktop_consent_platform.h"
#include "play/belongings.h"
#include "play/quiet_adverts.h"
#include "player/grant_context.h"
#include "player/progression.h"
#include "player/rules/subscriptions.h"
#include "player/saved_names.h"
#include "player/stage_chain.h"
#include "runtime/device/player_preferences_manager.h"
#include "schema/content/entity_template.pb.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;
using Outcome = DesktopAdMediation::Outcome;

class VideoOffers : public TutorialTest {
protected:
    VideoOffers() { PlaysTutorials = false; }

    static DesktopAdMediation& Ads() { return DesktopForm<DesktopAdMediation>(); }

    // As an impatient player does: twice, and the back key on top.
    void Watch(const char* button, Outcome outcome = Outcome::Watched) {
        Step(1);  // the next video loads
        Ads().Showing = outcome;
        const std::size_t shown = Ads().Shown.size();
        const QQuickItem* item = Find(button);
        ASSERT_TRUE(item && item->isEnabled()) << button;
        const QPoint middle = item->mapToScene(item->boundingRect().center()).toPoint();
        for (const Touch touch : {Touch::Press, Touch::Release, Touch::HastyPress, Touch::Release})
            SendTouch(touch, middle);
        if (!TopDialog().empty()) PressBack();
        Step(1);
        EXPECT_EQ(Ads().Shown.size(), shown + 1);
    }

    const schema::GeneralConfigComponent& Config() { return ActivePlayer().GeneralConfig(); }
    static std::string InWords(int seconds) {
        return seconds % 3600 ? Text(seconds / 60, " min") : Text(seconds / 3600, " h");
    }

    void LoseWave() {
        PlayerCommand::Enqueue(WaveLostCommand::Create());
        Step(1.6);  // of comfort
    }

    double MeetBoss() {
        WaitUntil([&] { return !State().activeEnemyInfos.empty(); });
        return State().totalEnemyHealth.ToDouble();
    }
    void GivenTheFirstBoss() {
        Given([](Player& player) {
            player.ProgressWaves(5);
            player.ClearTowers();
        });
    }
};

TEST_F(VideoOffers, StackABoosterAndPayTheTenthWithGems) {
    Given([](Player& player) {
        player.ProgressWaves(15);
        player.SetCounter(SavedCounters::BoosterChain, 8);
    });
    const int gems = Gems();
    const int seconds = Config().coin_boost_duration();
    Tap("coin_booster");
    EXPECT_EQ(Read("activateButton"), "Start for " + InWords(seconds));
    Picture("BoosterCoins");
    Watch("activateButton", Outcome::ClosedEarly);
    EXPECT_EQ(Read("timerText"), "Ready");

    Watch("activateButton");
    EXPECT_TRUE(CountsDownFrom(std::chrono::seconds(seconds), Find("timerText")));
    EXPECT_EQ(Read("activateButton"), "Add " + InWords(seconds));
    EXPECT_EQ(Gems(), gems);
    Watch("activateButton");
    EXPECT_EQ(Gems(),
              gems + GemsIn(ComponentsOf(ActivePlayer(), KnownETs::BoosterChainGrant).grant_list().grants()));

    ActivePlayer().SetCooldown(schema::BoosterCoins, (Config().coin_boost_stack() - 1) * seconds + 125.9f);
    Step(0.2);
    EXPECT_FALSE(IsEnabled("activateButton"));
    EXPECT_EQ(Read("activateButton"), "Full. More in 02:05");
    Picture("BoosterFull");
}

TEST_F(VideoOffers, ShowAutoMergeLockedAndSwitchedOff) {
    Given([](Player& player) { player.ProgressWaves(15); });
    Tap("auto_merge_booster");
    EXPECT_EQ(Read("bottomText"), "Opens at wave 18");
    EXPECT_FALSE(IsOnScreen("activateButton"));
    Picture("BoosterLocked");

    Given([](Player& player) { player.ProgressWaves(18); });
    ServiceLocator::Preferences->SetAutoMergeEnabled(false);
    Tap("auto_merge_booster");
    EXPECT_EQ(Read("timerText"), "Switched off");
    Tap("activateButton");
    Step(0.2);
    EXPECT_EQ(Read("activateButton"), "Start for " + InWords(Config().auto_merge_duration()));
    Picture("BoosterAutoMerge");
    Watch("activateButton");
    EXPECT_EQ(TopDialog(), "");
    EXPECT_TRUE(ActivePlayer().IsAutoMergeEnabled());
}

TEST_F(VideoOffers, LeadToTheSubscriptionAndAskNothingOfItsMembers) {
    for (const bool mergesAnyway : {true, false}) {
        Given([&](Player& player) {
            player.ProgressWaves(19);
            player.Record().set_prestige_count(mergesAnyway);
        });
        Tap("tower_booster");
        Tap("subscribeButton");
        WaitUntil([&] { return TopDialog().starts_with("Subscription"); });
        EXPECT_EQ(Shows("auto-merge"), !mergesAnyway);
        if (mergesAnyway) Picture("SubscriptionForWhoeverMerges");
    }

    Given([](Player& player) {
        ActivateSubscription(player, Etid(player, "e_iap_subscription_01"), "1", GameTime::Now() + 24h,
                             GameTime::Now());
    });
    if (!TopDialog().empty()) PressBack();  // the members' gifts
    LoseWave();
    EXPECT_EQ(TopDialog(), "");
    Tap("tower_booster");
    EXPECT_EQ(Read("timerText"), "Active");
    for (const char* name : {"activateButton", "subscribeButton", "chainRewards"})
        EXPECT_FALSE(IsOnScreen(name)) << name;
    Picture("BoosterForMembers");
}

TEST_F(VideoOffers, FollowALostWaveWhileABoosterHasRoom) {
    Given([](Player& player) { player.ProgressWaves(13); });
    LoseWave();
    EXPECT_EQ(TopDialog(), "");

    Given([](Player& player) { player.ProgressWaves(19); });
    LoseWave();
    EXPECT_EQ(TopDialog(), "ActivateTowerBoosterDialog");
    Picture("BoosterAfterLoss");
    Tap("closeButton");
    ActivePlayer().ActivateBooster(schema::BoosterTowers);  // which runs already, and could run longer
    LoseWave();
    EXPECT_EQ(TopDialog(), "ActivateCoinBoosterDialog");
    PressBack();

    WaveFailedDialog::Display();
    Picture("WaveFailed");
    Watch("activateButton");
    EXPECT_TRUE(ActivePlayer().IsBoosterActive(schema::BoosterCoins));
    ActivePlayer().SetCooldown(schema::BoosterCoins,
                               Config().coin_boost_stack() * Config().coin_boost_duration());
    LoseWave();
    EXPECT_EQ(TopDialog(), "");
    ActivePlayer().SetCooldown(schema::BoosterCoins, 0);
    ActivePlayer().GrantBigResource(KnownETs::Coins, 1e10, GameTime::Now(), GrantContextType::Admin);
    LoseWave();
    EXPECT_EQ(TopDialog(), "") << "a full purse takes no more";

    int starts = 0;
    WaveStartDialog::Display([&] { ++starts; });
    Picture("WaveStart");
    Tap("startButton");
    EXPECT_EQ(starts, 1);
}

TEST_F(VideoOffers, SpareWhoeverHasSaidNoToAdverts) {
    DesktopForm<DesktopConsentPlatform>().Answer = false;
    Given([](Player& player) { player.ProgressWaves(39); });
    AllowPrompts();
    PassTime(10min);
    LoseWave();
    EXPECT_EQ(TopDialog(), "") << "no help, and nothing to buy in its place";

    GivenTheFirstBoss();
    LoseWave();
    Tap("closeButton");  // which helps, too
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), 5);
    LoseWave();
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(VideoOffers, WaitUntilThePlayerHasBothHandsFree) {
    Given([](Player& player) { player.ProgressWaves(19); });
    const Vector2 tower = State().activeTowerInfos[0]->boardPosition;
    Step(1);
    Carry(tower, tower + Vector2{0, 60});
    ASSERT_TRUE(State().curDraggingTower);
    PlayerCommand::Enqueue(WaveLostCommand::Create());
    Step(2);
    EXPECT_TRUE(State().curDraggingTower);
    EXPECT_EQ(TopDialog(), "");
    Release(tower);
    Step(0.2);
    EXPECT_EQ(TopDialog(), "ActivateTowerBoosterDialog");
    PressBack();

    PlayerCommand::Enqueue(WaveLostCommand::Create());
    Step(1);
    Tap("settingsButton");
    Step(1);
    EXPECT_EQ(TopDialog(), "SettingsDialog");
    PressBack();
    Step(0.2);
    EXPECT_EQ(TopDialog(), "ActivateTowerBoosterDialog");
}

TEST_F(VideoOffers, ReplayALostBossWeakened) {
    GivenTheFirstBoss();
    const double health = MeetBoss(), coins = Coins();
    const double weakened = Config().boss_booster_health();
    const int bonus = Config().first_time_boss_coin_bonus();
    State().activeEnemyInfos[0]->pathDistanceMoved = State().ActivePlayerInfo().pathInfo.pathLength - 5;
    WaitFor("activateButton");
    EXPECT_TRUE(Shows("Wave 5") && Shows(Text(std::lround(100 * weakened), "%")) &&
                Shows(Text("+", Format::Number(bonus).toStdString())));
    Picture("BossBooster");
    Watch("activateButton", Outcome::ClosedEarly);
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), 4);
    Watch("activateButton");
    EXPECT_FALSE(Shows("Wave 4"));  // nobody is cheered for the wave before
    EXPECT_NEAR(MeetBoss(), health * weakened, 1);
    EXPECT_EQ(Coins(), coins + bonus);

    LoseWave();
    EXPECT_FALSE(IsOnScreen("bonusSection"));
    Tap("closeButton");
    EXPECT_EQ(ActivePlayer().CurWaveNumber(), 4);
}

TEST_F(VideoOffers, WeakenTheFirstBossALittleForWhoeverDeclines) {
    GivenTheFirstBoss();
    const double health = MeetBoss();
    LoseWave();
    Tap("closeButton");
    Step(0.2);
    EXPECT_NEAR(MeetBoss(), health * Config().lesser_boss_booster_health(), 1);

    // A loss that sent nobody back has nothing to replay.
    ActivePlayer().Record().set_last_completed_wave_index(-1);
    LoseWave();
    EXPECT_EQ(TopDialog(), "");
    Given([](Player& player) {
        player.ProgressWaves(player.Stages().CountWaves());
        player.Record().set_last_completed_wave_index(player.Record().cur_wave_index());
    });
    LoseWave();
    EXPECT_EQ(TopDialog(), "") << "the last boss comes again by itself";
}

TEST_F(VideoOffers, OpenABagThatIsTapped) {
    Given([](Player& player) { player.ProgressWaves(14); });
    const auto tapBag = [&](AdBagType type, double amount) {
        auto bag = std::make_shared<AdBagInfo>();
        bag->id = 7;
        bag->type = type;
        bag->amount = amount;
        bag->position = {100, 304};
        bag->timeLeft = 20;
        const_cast<GameLoopState&>(State()).adBagInfos.push_back(bag);
        Step(1.1);
        Carry(bag->position, bag->position);
        Release(bag->position);
        WaitFor("openBagButton");
    };
    const int hammers = ActivePlayer().GetResourceValue(KnownETs::UpgradeCurrency, GameTime::Now(), true);
    tapBag(AdBagType::UpgradeCurrency, 12);
    EXPECT_EQ(Read("messageText"), "12 hammers!");
    Picture("AdBag");
    Watch("openBagButton");
    EXPECT_EQ(ActivePlayer().GetResourceValue(KnownETs::UpgradeCurrency, GameTime::Now(), true),
              hammers + 12);
    EXPECT_TRUE(State().adBagInfos.empty());

    ExpectError("Failed to find an ad bag by ID 7");
    AdBagDialog::Display(AdBagType::Coins, 7);
    EXPECT_EQ(TopDialog(), "");

    const double coins = Coins();
    tapBag(AdBagType::Coins, 500);
    Watch("openBagButton", Outcome::ClosedEarly);
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(State().adBagInfos.size(), 1u);
}

TEST_F(VideoOffers, DoubleTheCoinsOfTheTimeAway) {
    Given([](Player& player) { player.ProgressWaves(8); });
    const double before = Coins();
    Close();
    PassTime(5h);
    Open();
    WaitFor("doubleButton");
    const double earned = Coins() - before;
    const int wave = ActivePlayer().CurWaveNumber();
    EXPECT_NEAR(earned, Progression::CalcOfflineCoins(ActivePlayer(), 5, wave, 0, 0).ToDouble(), 1);
    ASSERT_GT(earned, 0);
    Picture("OfflineCoins");
    Watch("doubleButton");
    EXPECT_NEAR(Coins(), before + 2 * earned, 1e-6);
    EXPECT_EQ(TopDialog(), "");

    OfflineCoinsDialog::Display(1.5e6);
    EXPECT_EQ(Read("doubleButton"), "3M");
    Watch("doubleButton", Outcome::ClosedEarly);
    EXPECT_NEAR(Coins(), before + 2 * earned, 1e-6);
    EXPECT_EQ(TopDialog(), "");

    const double room = ComponentsOf(ActivePlayer(), KnownETs::Coins).resource().max_value() - Coins();
    for (const double left : {1, 0}) {
        SCOPED_TRACE(left);
        ActivePlayer().GrantBigResource(KnownETs::Coins, room - left, GameTime::Now(),
                                        GrantContextType::Admin);
        OfflineCoinsDialog::Display(1.5e6);
        EXPECT_EQ(IsOnScreen("doubleButton"), left > 0) << "a full purse takes no more";
        Tap("collectButton");
    }
}

TEST_F(VideoOffers, AreFreeInTheirLessons) {
    PlaysTutorials = true;
    Given([](Player& player) {
        player.ProgressWaves(18);
        SetLearnt(player, {"ad_bags", "boosters", "auto_merge"});
    });
    for (int lessons = 0; lessons < 3; ++lessons) {
        if (Lesson().empty()) WinWave();
        if (Lesson() == "ad_bags") {
            WaitFor("tutorialContinueButton");
            Tap("tutorialContinueButton");
            continue;
        }
        TapWhereItPoints(Lesson() == "boosters" ? "Boosters" : "Tired fingers");
        WaitForWords("free");
        if (Lesson() == "boosters") Picture("TutorialBooster");
        TapAt(Fingertip());
        if (!TopDialog().empty()) PressBack();
    }
    EXPECT_TRUE(ActivePlayer().IsBoosterActive(schema::BoosterTowers));
    EXPECT_TRUE(ActivePlayer().IsAutoMergeEnabled());
    EXPECT_TRUE(Ads().Shown.empty());
    EXPECT_EQ(std::ranges::count(Ads().Tracked, "tutorial_complete", &DesktopAdMediation::TrackedEvent::Name),
              3);
}

TEST_F(VideoOffers, AreNotCalledFreeOnceOneHasBeenWatched) {
    PlaysTutorials = true;
    Given([](Player& player) {
        player.ProgressWaves(15);
        player.Record().set_wave_kill_count(1);  // too late for a lesson before this wave's end
        SetLearnt(player, {"boosters"});
    });
    Tap("tower_booster");
    Watch("activateButton");
    ASSERT_TRUE(ActivePlayer().IsBoosterActive(schema::BoosterTowers));
    WinWave();
    EXPECT_EQ(Lesson(), "");

    // Each tenth begins the chain anew, and so does many a player the road.
    Given([](Player& player) {
        player.SetCounter(SavedCounters::BoosterChain, 0);
        player.Record().set_waves_completed_all_time(100);
    });
    EXPECT_EQ(Lesson(), "");
}

}
