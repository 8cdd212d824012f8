/*
 * Plays through starts and sessions that go wrong, and checks what the player sees and keeps. The
 * fixture begins a game and buys one tower, so a test that closes, breaks something and launches
 * again can tell by Towers() whether the save came back. Backend behaviour is given to Launch, or
 * changed under the running game with SetBackend. Latency is a static of HttpRequestManager, which
 * outlives a game and has to be put back by the test that sets it.
 */
#include <QScopeGuard>
#include <QTemporaryDir>
#include <QTest>
#include <gtest/gtest.h>
#include <set>

#include "commands/battle/upgrade_commands.h"
#include "commands/pipeline/player_command.h"
#include "core/main_game.h"
#include "platform/addresses/desktop_address_opener.h"
#include "platform/memory/desktop_memory_warnings.h"
#include "play/belongings.h"
#include "play/played_game.h"
#include "player/player.h"
#include "runtime/application.h"
#include "runtime/clock/update_manager.h"
#include "runtime/configuration/settings.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/diagnostics/engine_log.h"
#include "runtime/game_state.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/service_locator.h"
#include "schema/player/player.pb.h"
#include "services/identity/user_account_manager.h"

namespace Zedoza::Game {

namespace {

class Mishaps : public testing::Test {
protected:
    Mishaps() : game(folder.path().toStdString()) {
        game.TapBuyButton();
        game.Wait(1);
    }

    void WaitForPanic() {
        // A panic whose restart is already wanted doesn't count. So a wait after a tap on the
        // panic button passes over the old panic and ends with that of the next start.
        game.WaitUntil([this] { return game.Game().IsPanicked() && !game.Game().IsRestartWanted(); });
    }

    // Declared before game, which plays in it: members are destroyed in reverse order, so the
    // folder outlasts the game.
    const QTemporaryDir folder;
    PlayedGame game;
};

}

TEST_F(Mishaps, AnOutageEndsWithTheButtonOnceTheBackendIsBack) {
    struct Case {
        Sandbox::Behaviour backend;
        const char* header;
    };
    for (const Case& c : {Case{{.isDown = true}, "Type:ServiceDiscoveryDependencyAction load step failed"},
                          Case{{.maintenanceMessage = "New wicks for every lantern"}, "Type:Maintenance"}}) {
        SCOPED_TRACE(c.header);
        game.Close();
        game.Launch(c.backend);
        WaitForPanic();
        EXPECT_EQ(game.Read("panicHeader"), c.header);
        game.Picture(c.backend.isDown ? "Outage" : "Maintenance");

        game.Tap("panicButton");
        game.Step();
        // The backend is still as it was, so the first tap only leads to a second panic. The tap
        // after SetBackend({}) is the one that reaches the battle.
        WaitForPanic();

        game.SetBackend({});
        game.Tap("panicButton");
        game.WaitForBattle();
        EXPECT_EQ(Towers(), 1);
    }
}

// As where a phone wakes before its network does, the train is in a tunnel, or the backend restarts behind a
// proxy.
TEST_F(Mishaps, AMissingLineIsWaitedForAndThenTheGameBeginsByItself) {
    // Five seconds of outage pass without a panic and a hundred bring one, and after either the
    // game starts with no tap. Behind a proxy the backend keeps running but counts as down;
    // without one it is stopped.
    for (const auto& [seconds, isTold, hasProxy] :
         {std::tuple{5, false, false}, {100, true, false}, {5, false, true}, {100, true, true}}) {
        SCOPED_TRACE(Text(seconds, hasProxy ? " seconds behind a proxy" : " seconds"));
        game.Close();
        game.Launch({.isDown = hasProxy, .isBehindProxy = hasProxy});
        if (!hasProxy) game.StopBackend();
        game.Step(seconds);
        EXPECT_EQ(game.Game().IsPanicked(), isTold);
        game.StartBackend();
        game.SetBackend({});
        game.WaitUntil([this] { return !game.Game().IsPanicked(); });
        game.WaitForBattle();
        EXPECT_EQ(Towers(), 1);
    }
}

// The line is back before the game asks whether it is.
TEST_F(Mishaps, AMomentWithoutTheLineInTheMidstOfAStartBeginsItAnew) {
    game.Close();
    game.Launch();
    // Waits for a first answer, so that the line breaks within the start and not before it.
    // Requests may still be empty when the wait begins.
    game.WaitUntil([] {
        const auto& requests = ServiceLocator::Requests;
        return requests && requests->WasLastAnswered();
    });
    game.StopBackend();
    const auto end = EngineLog::OnError.Subscribe([this](const EngineError& error) {
        if (error.text.find("Panicking game") != error.text.npos) game.StartBackend();
    });
    WaitForPanic();
    game.WaitUntil([this] { return !game.Game().IsPanicked(); });
    game.WaitForBattle();
    EXPECT_EQ(Towers(), 1);
}

TEST_F(Mishaps, ARefusedStartIsNotMadeAgainUntilThePlayerWants) {
    for (const Sandbox::Behaviour& backend :
         {Sandbox::Behaviour{.losesRequestsOf = "/Identity/"},
          Sandbox::Behaviour{.answersWithPagesTo = "GET /Blob"},
          Sandbox::Behaviour{.maintenanceMessage = "New wicks for every lantern"}}) {
        game.Close();
        game.Open();
        game.Launch(backend);
        WaitForPanic();
        // A new start would show as another session id, so one that holds for 60 seconds means
        // that the game stayed where it was.
        const std::string session = GameState::SessionId;
        QTest::qWait(500);  // a question whether the backend is there would be answered by then
        game.Step(60);
        EXPECT_EQ(GameState::SessionId, session) << game.Read("panicHeader");
    }
}

// There requests neither fail nor arrive, so an answer comes with the line.
TEST_F(Mishaps, ATunnelsEndBeginsTheGameToo) {
    // Clears the latency however the test is left, since the tests that follow would inherit it.
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = {}; });
    for (const bool hasBegun : {false, true}) {
        SCOPED_TRACE(hasBegun);
        game.Close();
        game.Launch();
        game.WaitUntil([&] {
            const auto& requests = ServiceLocator::Requests;
            return requests && requests->WasLastAnswered() == hasBegun;
        });
        HttpRequestManager::AddedLatency = std::chrono::minutes(1);
        game.Step(60);
        WaitForPanic();
        HttpRequestManager::AddedLatency = {};
        game.Step(60);
        QTest::qWait(500);  // the next answer comes at once by the game's clock
        game.WaitUntil([this] { return !game.Game().IsPanicked(); });
        game.WaitForBattle();
        EXPECT_EQ(Towers(), 1);
    }
}

TEST_F(Mishaps, ABackendTooSlowForAStartIsAskedForOneLessAndLess) {
    game.Close();
    HttpRequestManager::AddedLatency = std::chrono::seconds(35);
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = {}; });
    game.Launch();
    const auto startsIn = [this](int minutes) {
        std::set<std::string> sessions;
        for (int second = 0; second < 60 * minutes; ++second) {
            game.Step(1);
            sessions.insert(GameState::SessionId);
        }
        return sessions.size();
    };
    // The set keeps each id once, the session already running among them. So three ids or more in
    // the first 600 steps mean at least two new starts, and four at most in the next 600 mean no
    // more than three.
    EXPECT_GT(startsIn(10), 2);
    EXPECT_LE(startsIn(10), 4);
}

TEST_F(Mishaps, AnOutdatedApplicationIsSentToTheStore) {
    game.Close();
    game.Launch({.minimumVersion = "9.0.0"});
    WaitForPanic();
    EXPECT_EQ(game.Read("panicButton"), "Get the update");
    game.Picture("Outdated");
    game.Tap("panicButton");
    EXPECT_EQ(DesktopForm<DesktopAddressOpener>().Opened, std::vector{Settings::Current().storePage});
}

TEST_F(Mishaps, AFailedCommandCostsWhatWasNotSaved) {
    game.LeaveFor(1);  // saves
    game.TapBuyButton();
    PlayerCommand::Enqueue(UpgradeLevelCommand::Create(0));
    EXPECT_EQ(game.Read("panicHeader"), "Type:Command Failed");
    game.Tap("panicButton");
    game.WaitForBattle();
    // Of two towers bought, the fixture's was saved by LeaveFor. The second came after the save
    // and is gone with the failed command.
    EXPECT_EQ(Towers(), 1);
}

TEST_F(Mishaps, AnErrorCostsAFrameOnly) {
    struct : IUpdateable {
        int errors = 0;
        void Update() override {
            // The first call throws after it has counted, so errors is 1 by then. Only further
            // calls can raise it above 1, which shows that the service is still updated after its
            // error.
            if (errors++ == 0) throw std::runtime_error("A service trips");
        }
        float UpdateFrequencySeconds() const override { return 0; }
    } service;
    UpdateManager::Register(service);
    game.Wait(1);
    EXPECT_GT(service.errors, 1);
    EXPECT_FALSE(game.Game().IsPanicked());
}

TEST_F(Mishaps, TheBackKeyAsksBeforeItQuits) {
    game.Close();
    game.WaitsForReplies = false;
    HttpRequestManager::AddedLatency = std::chrono::seconds(30);  // the game has only begun to start
    const auto reset = qScopeGuard([] { HttpRequestManager::AddedLatency = {}; });
    game.Launch();
    game.Step();
    QTest::keyClick(&game.Window(), Qt::Key_Back);
    EXPECT_TRUE(game.IsOnScreen("confirmButton"));
    game.TapText("Cancel");
    game.Picture("Starting");
}

TEST_F(Mishaps, TheBackKeyLeavesAStoppedGameHoweverLongItIsHeld) {
    game.Tap("settingsButton");
    game.Step(1);
    Application::Panic("Trouble", "The lanterns are out");
    // One press and three repeats, as a held key sends them. After each the same dialog has to be
    // on top, so a repeat may not close it.
    for (const bool isRepeat : {false, true, true, true}) {
        // Made by hand, because QTest::keyClick marks no press as a repeat.
        QKeyEvent press(QEvent::KeyPress, Qt::Key_Back, Qt::NoModifier, {}, isRepeat);
        QCoreApplication::sendEvent(&game.Window(), &press);
        game.Step(1);
        ASSERT_EQ(game.TopDialog(), "ConfirmDialog");
    }
    game.Picture("QuitAfterPanic");
    game.TapText("Cancel");
    game.Step(1);
    EXPECT_NE(game.TopDialog(), "ConfirmDialog") << "the touch reached it";
}

TEST_F(Mishaps, ALanguageWithoutItsFontLocksNobodyOut) {
    ServiceLocator::Preferences->SetLocale("ko");
    game.Restart();
    EXPECT_EQ(ServiceLocator::Preferences->Locale(), "en-US");
}

TEST_F(Mishaps, LowMemoryIsReported) {
    const LogRecorder log;
    DesktopForm<DesktopMemoryWarnings>().Warn();
    // The recorder starts right before the warning, so its first line has to be the report. The
    // assertion keeps front() from an empty list.
    ASSERT_FALSE(log.lines.empty());
    EXPECT_TRUE(log.lines.front().message.starts_with("Received low memory alert"));
}

TEST_F(Mishaps, ADeletedAccountStartsOver) {
    const std::int64_t deletedId = game.ActivePlayer().Id();
    const auto deletion = ServiceLocator::UserAccountManager->DeleteUserAccount();
    game.WaitUntil([&] { return deletion.isReady(); });
    game.Close();
    game.Launch();
    game.WaitUntil([this] { return game.IsOnScreen("startOverButton"); });
    game.Tap("startOverButton");
    game.WaitForBattle();
    // Both checks are needed: a new id shows another player, and no towers that the old ones
    // didn't come along.
    EXPECT_NE(game.ActivePlayer().Id(), deletedId);
    EXPECT_EQ(Towers(), 0);
}

}
