/*
 * Two trips to the village in a running game. The first checks that the battle pauses there and is
 * the same battle on the way back, the second that a house is lit for as long as its button is
 * wanted. Both enter by the "villageButton" and wait for the "battleButton" before they look at
 * anything.
 */
#include "play/game_test.h"
#include "presentation/asset_manager.h"
#include "runtime/service_locator.h"
#include "simulation/game_loop_manager.h"
#include "simulation/state/game_loop_state.h"
#include "ui/items/ui_utils.h"
#include "ui/ui_manager.h"
#include "ui/widgets/hud_button_layout.h"

namespace Zedoza::Game {

using VillageTest = GameTest;

TEST_F(VillageTest, KeepsTheBattleWaitingUntilThePlayerReturns) {
    Open();
    WaitUntil([&] { return !State().activeEnemyInfos.empty(); });
    // Taken once enemies are on the field, so the comparison at the end is with a battle already
    // under way.
    const auto battle = ServiceLocator::GameLoopManager->State();

    Tap("villageButton");
    WaitFor("battleButton");
    EXPECT_TRUE(ServiceLocator::GameLoopManager->IsGamePaused());
    Picture("Village");

    // The first press already leaves; the second must not start another load.
    PressBack();
    PressBack();
    WaitFor("villageButton");
    Step();
    EXPECT_FALSE(ServiceLocator::UI->IsLoadingScene()) << "the second press loads nothing";
    EXPECT_FALSE(ServiceLocator::GameLoopManager->IsGamePaused());
    EXPECT_EQ(ServiceLocator::GameLoopManager->State(), battle) << "the wave goes on where it stood";
}

TEST_F(VillageTest, LightsAHouseWhileItsButtonShowsAndTakesTapsForIt) {
    Open();
    Tap("villageButton");
    WaitFor("battleButton");
    QQuickItem* house = Find("houseLeague");
    EXPECT_FALSE(house->property("isLit").toBool());

    // The button withdraws its own wish to show when clicked, so the light going out proves that a
    // tap on the house reached it.
    ServiceLocator::AssetManager->SetLayout("TestButton", R"(
        import UI.Hud
        import Zedoza.Game
        BaseHUDButton { id: root; HudButton { onClicked: root.isWanted = false } })");
    auto* holder = house->findChild<HUDButtonLayout*>()->property("holder").value<QQuickItem*>();
    UIUtils::SetParent(*ServiceLocator::AssetManager->CreateAsset<QQuickItem>("TestButton"), *holder, false);
    Step(0.6);
    EXPECT_TRUE(house->property("isLit").toBool());

    Tap(house);
    Step(0.6);
    EXPECT_FALSE(house->property("isLit").toBool());
}

}
