
/*
 * Plays through the ways a player can be away: the game suspended, hidden, closed, killed or
 * restarted, or the computer asleep. The tests move a clock of their own, so hours pass at once,
 * and then look at the session id, the towers, the coins and the day count. A long absence has to
 * end in a new session with the newest save, a short one in the same session, and neither may lose
 * a purchase or be paid twice.
 */
#include <QGuiApplication>

#include "commands/saves/saved_copy.h"
#include "content/templates/known_ets.h"
#include "core/main_game.h"
#include "platform/analytics/desktop_analytics.h"
#include "platform/notifications/desktop_notification_center.h"
#include "play/belongings.h"
#include "play/game_test.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "player/record_values.h"
#include "presentation/sound_manager.h"
#include "presentation/speaker.h"
#include "runtime/application.h"
#include "runtime/clock/game_time.h"
#include "runtime/clock/time_manager.h"
#include "runtime/configuration/environment.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/player/player.pb.h"
#include "services/identity/user_account_manager.h"
#include "services/storage/save_state_manager.h"
#include "simulation/state/game_loop_state.h"

namespace Zedoza::Game {

namespace {

constexpr double Hour = 3600;

struct Absences : GameTest {
    // The same account on another device, half an hour from now. Its record tells by a counter who wrote it.
    void PlayElsewhere(std::int32_t mark) {
        struct Later : ITimeProvider {
            // Fixed when a Later is made, so the time doesn't move on while the save is under way.
            DateTime time = ServiceLocator::Time->GetGameTime() + std::chrono::minutes(30);
            DateTime GetGameTime() const override { return time; }
        };
        schema::Player record = ActivePlayer().Record();
        (*record.mutable_counters())["elsewhere"] = mark;
        // The version jumps by 100 so that the copy still counts as newer if this device saves a
        // few more times before the absence ends.
        record.set_save_version(record.save_version() + 100);
        *record.mutable_last_save_date() = ToTimestamp(Later().time);
        const std::string name = Environment::Current->MainPlayerStateBlobName();
        // A save manager of its own, with the same session but the later clock, writes as the same
        // account and leaves the game's own manager alone.
        Services::Storage::SaveStateManager cloud(ServiceLocator::UserAccountManager->Session(),
                                                  std::make_shared<Later>(), {name});
        // The addresses for the upload have to be there before Save is called.
        const auto signing = cloud.RequestUrls();
        WaitUntil([&] { return signing.isReady(); });
        const auto saving = cloud.Save(name, PackPlayer(record));
        WaitUntil([&] { return saving.isReady(); });
    }
};

}

TEST_F(Absences, EndWithWhatAnotherDeviceHasPlayed) {
    const std::function<void()> absences[] = {
        [this] {
            emit qGuiApp->applicationStateChanged(Qt::ApplicationSuspended);
            // Lets the game deal with the suspension before the other device writes its save.
            Step();
            PlayElsewhere(1);
            // An hour is more than the half hour by which the other save lies ahead, so that save
            // is in the past on the return.
            Clock().Advance(Hour);
            emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);
            WaitForBattle();
        },
        [this] {
            PlayElsewhere(2);
            SleepFor(Hour);
            WaitForBattle();
        },
        [this] {  // the window is closed before it makes another frame
            PlayElsewhere(3);
            // With an empty OnFrame no frame can notice the hour that has passed. It is left to
            // the event below, or to the closing, to keep this device from writing over the newer
            // save.
            Window().OnFrame = [](double) {};
            Clock().Advance(Hour);
            QEvent any(QEvent::User);
            QCoreApplication::sendEvent(&Window(), &any);
            Close();
            Open();
        },
        [this] {  // the lid closes in the midst of a frame
            PlayElsewhere(4);
            // The clock jumps in what follows on the next frame, so the hour falls within a frame
            // and not between two.
            const auto sleep = NextFrame().then([this] { Clock().Advance(Hour); });
            Step();
            SleepFor(0);
            WaitForBattle();
        },
    };
    Open();
    // The absences must stand in the order of their marks, since the first is expected to leave 1
    // and the last 4. A tower is bought before each, so this device has progress of its own that
    // competes with the other's.
    for (std::int32_t mark = 0; const auto& absence : absences) {
        TapBuyButton();
        absence();
        EXPECT_EQ(ActivePlayer().GetCounterValue("elsewhere"), ++mark);
    }

    Close();
    // Without the device's saves, the mark can only come back from the cloud.
    std::filesystem::remove_all(Application::DataFolder() / "SaveData-11");
    Open();
    EXPECT_EQ(ActivePlayer().GetCounterValue("elsewhere"), 4) << "in the cloud too";
}

TEST_F(Absences, AreToldFromPlayWhateverLimitTheOperatorSets) {
    // The naps must not end the session under any of the limits. Under 3600, the two naps of 1200
    // seconds make 2400 together, which is still less.
    for (const auto& [limit, nap] : {std::pair{"-1", 60}, {"0", 60}, {"3600", 1200}}) {
        SetBackend({.remoteConfig = Text(R"({"suspend_reload_seconds": {"intVal": )", limit, "}}")});
        Open();
        ActivePlayer().GrantResource(KnownETs::Coins, 100, {}, GrantContextType::Admin);
        // Towers carry over from one limit to the next, so the two purchases are counted from here
        // and not from zero.
        const std::int32_t before = Towers();
        const std::string session = GameState::SessionId;
        TapBuyButton();
        LeaveFor(nap);  // for an advert, say
        const auto sleep = NextFrame().then([this, nap] { Clock().Advance(nap); });
        Step();
        TapBuyButton();
        // The second purchase comes after the return, so leaving can't have saved it. This wait
        // gives the game time to do so before Kill.
        Wait(11);
        EXPECT_EQ(GameState::SessionId, session);
        Kill();
        Open();
        EXPECT_EQ(Towers(), before + 2) << limit;
        Close();
    }
}

TEST_F(Absences, OfASleepingComputerArePaidOnceAndAreNoPlayTime) {
    Given([](Player& player) { player.ProgressWaves(8); });
    Step(1);
    const std::string session = GameState::SessionId;
    const std::int64_t played = ActivePlayer().Record().session_seconds();
    // Ten minutes are a nap: the session stays the same, unlike after the four hours further down.
    SleepFor(600);
    Step(1);
    EXPECT_EQ(GameState::SessionId, session) << "after a nap it plays on";

    // Cleared so that the one tower counted after the sleep must be the one bought just before it.
    ActivePlayer().ClearTowers();
    ActivePlayer().GrantResource(KnownETs::Coins, 1e6, {}, GrantContextType::Admin);
    Step();
    TapBuyButton();
    ASSERT_EQ(Towers(), 1);
    SleepFor(4 * Hour);
    WaitForBattle();
    EXPECT_NE(GameState::SessionId, session);
    EXPECT_NEAR(MainGame::GetLastSuspendDuration(), 4 * Hour, 1);
    EXPECT_EQ(Towers(), 1) << "bought in the last moment";
    WaitUntil([this] { return TopDialog() == "OfflineCoinsDialog"; });

    // Read when the dialog is already up. If the next launch paid for the same absence again, this
    // sum would change or the dialog would return.
    const BigDouble coins = ActivePlayer().GetBigResourceValue(KnownETs::Coins);
    Close();
    Open();
    EXPECT_EQ(TopDialog(), "");
    EXPECT_EQ(ActivePlayer().GetBigResourceValue(KnownETs::Coins), coins);
    // The computer slept for 600 + 14400 = 15000 seconds in all, and less than a minute may have
    // been added to the play time.
    EXPECT_LT(ActivePlayer().Record().session_seconds() - played, 60);
}

TEST_F(Absences, GiveTheBattleARestThoughTheSystemLetsTheGameRunOn) {
    Open();
    Wait(3);
    const auto toCome = [this] { return State().spawnQueueEnemyInfos.size(); };
    const std::size_t before = toCome();
    // An empty queue would stay the same whether or not the battle rests, so the test needs
    // enemies still to come.
    ASSERT_GT(before, 0u);
    Leave();
    // Frames go on while the player is away, but they must not bring out another enemy.
    Step(10);
    EXPECT_EQ(toCome(), before);
    ComeBack();
    Wait(3);
    EXPECT_LT(toCome(), before);
}

TEST_F(Absences, BeginTheNextDayOnTheReturnThoughTheSystemLetsTheGameRunOn) {
    const auto days = [] { return DesktopForm<DesktopProductAnalytics>().Journal.Count("dau"); };
    Open();
    // Five minutes before midnight, so that the first absence, 3600 / 6 = 600 seconds, crosses
    // into the next day. The second lasts a week and passes seven midnights, yet counts as one day
    // more, because days are counted on the return.
    PassTime(GameTime::Midnight(1) - GameTime::Now() - std::chrono::minutes(5));
    std::size_t counted = 1;
    for (const double absence : {Hour / 6, 7 * 24 * Hour}) {
        SCOPED_TRACE(absence);
        Leave();
        Clock().Advance(absence);
        // The new day has begun by now, but frames without the player must not count it.
        Step(5);
        EXPECT_EQ(days(), counted);
        ComeBack();
        WaitForBattle();
        Step(1);
        EXPECT_EQ(days(), ++counted);
        EXPECT_EQ(ActivePlayer().Record().dau_count(), counted);
    }
}

// Purchases are restored, say, or another language has come.
TEST_F(Absences, OutlastARestartOfTheGameBehindAnother) {
    const auto& reminders = DesktopForm<DesktopNotificationCenter>().Notifications;
    Open();
    Leave();
    Restart();
    Step(5);
    // The restarted game has to wait for the player before it sends out a wave.
    EXPECT_TRUE(State().spawnQueueEnemyInfos.empty()) << "the battle has begun";
    EXPECT_FALSE(reminders.empty());
    // Read after the restart, which may bring a session of its own, so that the change below is
    // due to the return.
    const std::string session = GameState::SessionId;
    Clock().Advance(Hour);
    ComeBack();
    WaitForBattle();
    EXPECT_NE(GameState::SessionId, session) << "another device may have played on";
}

TEST_F(Absences, AreNotCountedByTheDevicesDate) {
    // The same eight waves that bring the offline coins after four hours of sleep in the test
    // above, so a missing dialog isn't due to a player who has come too short a way.
    Given([](Player& player) { player.ProgressWaves(8); });
    Step(1);
    Clock().SetDate(Clock().UtcNow() - std::chrono::days(1));
    // Each jump is a minute, well below the ten-minute nap that ends no session, so the hour
    // passes as play and not as an absence.
    for (int i = 0; i < 60; ++i) Clock().Advance(60), Step();  // an hour of play
    Restart();
    Step(1);
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(Absences, WhileTheGameLoadsDelayItAndNoMore) {
    AllowError("ChatClient");  // which may be connected by then, and misses its replies
    Launch();
    for (int i = 0; i < 20; ++i) {
        // With this off, the step and the absence happen while requests are still open, which is
        // the state under test. It is on again for the rest of the loading.
        WaitsForReplies = false;
        Step();
        LeaveFor(60);
        WaitsForReplies = true;
    }
    WaitForBattle();
    EXPECT_FALSE(Game().IsPanicked());
}

TEST_F(Absences, AreSilent) {
    Speaker speaker;
    Open();
    // Music would be heard as well and hide whether the clip was.
    ServiceLocator::Preferences->SetMusicVolume(0);
    const auto isHeard = [&] {
        Step(1);
        speaker.Listen(3);  // to the end of what came before
        // Played only after the speaker has been emptied, so the half second measured next holds
        // this clip and no earlier sound.
        ServiceLocator::Sound->PlayClip("TowerBuy");
        return speaker.Loudness(0.5) > 0.05;
    };
    EXPECT_TRUE(isHeard());
    Window().hide();
    WaitUntil([this] { return !Window().isExposed(); });  // a display answers later
    EXPECT_FALSE(isHeard()) << "the window is hidden";
    Window().show();
    WaitUntil([this] { return Window().isExposed(); });
    EXPECT_TRUE(isHeard());
    // The window stays visible this time, so the silence can only come from the application's
    // state.
    emit qGuiApp->applicationStateChanged(Qt::ApplicationSuspended);
    EXPECT_FALSE(isHeard()) << "the system has suspended the game";
    emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);
    EXPECT_TRUE(isHeard());
}

TEST_F(Absences, LeaveNoCommandWithTheTimeOfTheLastFrame) {
    Open();
    const DateTime lastFrame = GameTime::Now();
    // No Step follows, so the time of the last frame is five seconds old when the purchase is
    // made. The command must carry the later one.
    Clock().Advance(5);
    TapBuyButton();
    EXPECT_NEAR(ToSeconds(ActivePlayer().CommandTime - lastFrame), 5, 0.001);
}

}
