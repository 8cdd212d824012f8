/*
 * Starts the whole game and checks what its loading screen lets through and shows, and that the
 * app icon changes with the language. Tests that need the loading screen use Launch and then wait
 * for the state they want, since the start goes on while they look.
 */
#include "core/main_loading_screen.h"

#include "core/main_game.h"
#include "platform/app_icon/desktop_app_icon_manager.h"
#include "play/game_test.h"
#include "player/player.h"
#include "runtime/device/player_preferences_manager.h"
#include "runtime/game_state.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "schema/player/player.pb.h"
#include "ui/scenes/scene_bindings.h"

namespace Zedoza::Game {

using Boot = GameTest;

TEST_F(Boot, KeepsTouchesFromTheBoardUntilItIsGone) {
    Launch();
    // The button exists and is enabled while the loading screen still lies above it, which is the
    // moment this test needs.
    WaitUntil([this] {
        return Game().IsLoaded() && Find("buyTowerButton") && Find("buyTowerButton")->isEnabled();
    });
    const QQuickItem& button = *Find("buyTowerButton");
    const QPoint middle = button.mapToScene(button.boundingRect().center()).toPoint();
    // The same touch twice: under the loading screen it buys nothing, and after WaitForBattle it
    // buys one tower. The count is read before that wait, so the first round sees the covered
    // board.
    for (const int towers : {0, 1}) {
        SendTouch(Touch::Press, middle);
        SendTouch(Touch::Release, middle);
        EXPECT_EQ(ActivePlayer().Record().tower_states_size(), towers);
        WaitForBattle();
        Step();
    }
}

TEST_F(Boot, TellsOfALongOperation) {
    Launch();
    auto& screen = *SceneBindings::Instance()->findChild<MainLoadingScreen*>();
    WaitUntil([] { return GameState::Player != nullptr; });
    // Starts the task without waiting for its end, so that the screen can be read while the
    // operation is shown.
    TaskExtensions::WrapErrors(
        screen.DisplayLongOperation("Compiling Levels", "This can take up to 5 minutes"));
    Step(0.3);
    EXPECT_EQ(Read("longOperation"), "Compiling Levels | This can take up to 5 minutes");
    TaskExtensions::WrapErrors(screen.HideLongOperation());
    Step(0.3);
    // Hiding the operation clears its text but must not take the loading screen away in the middle
    // of the start.
    EXPECT_TRUE(screen.isVisible());
    EXPECT_EQ(Read("longOperation"), "");
}

TEST_F(Boot, LetsTheIconFollowTheLanguage) {
    auto& icons = DesktopForm<DesktopAppIconManager>();
    icons.AlternateIcons = {"de"};
    Open();
    ServiceLocator::Preferences->SetLocale("de");
    EXPECT_EQ(icons.AlternateIconName(), "de");
    // With an empty locale, no language is chosen and the standard icon returns.
    ServiceLocator::Preferences->SetLocale("");
    EXPECT_EQ(icons.AlternateIconName(), "");
}

}
