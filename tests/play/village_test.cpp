/*
 * Walks from a running battle to the village and back. The battle must be paused during the visit
 * and running afterwards, with the same state as before. Each arrival waits for the scene to
 * finish loading before it is checked.
 */
#include <QTemporaryDir>
#include <gtest/gtest.h>

#include "battle/simulation/game_loop_manager.h"
#include "battle/simulation/game_loop_state.h"
#include "play/played_game.h"
#include "runtime/service_locator.h"
#include "ui/scenes/home_events.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

TEST(Village, KeepsTheBattleWaitingUntilThePlayerReturns) {
    const QTemporaryDir device;
    PlayedGame game(device.path().toStdString());
    const auto arriveIn = [&](const char* scene) {
        game.WaitUntil([] { return !ServiceLocator::UI->IsLoadingScene(); });
        EXPECT_TRUE(ServiceLocator::UI->IsSceneActive(scene));
    };
    int visits = 0;
    const Subscription opened = HomeEvents::OnOpened.Subscribe([&] { ++visits; });
    // Leaving only once enemies are on the board means that there is a wave under way to be kept.
    game.WaitUntil([&] { return !game.State().activeEnemyInfos.empty(); });
    const auto battle = ServiceLocator::GameLoopManager->State();

    game.Tap("villageButton");
    // The second tap comes before the scene is awaited; it must not open the village twice, which
    // the count of visits shows.
    game.Tap("villageButton");
    arriveIn("HomeScene");
    EXPECT_EQ(visits, 1);
    EXPECT_TRUE(ServiceLocator::GameLoopManager->IsGamePaused());

    game.Tap("battleButton");
    arriveIn("GameScene");
    EXPECT_FALSE(ServiceLocator::GameLoopManager->IsGamePaused());
    EXPECT_EQ(ServiceLocator::GameLoopManager->State(), battle) << "the wave goes on where it stood";
}

}
