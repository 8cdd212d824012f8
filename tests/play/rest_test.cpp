#include <QDirIterator>
#include <private/qquickitem_p.h>
#include <private/qquickwindow_p.h>
#include <set>

#include "battle/simulation/game_loop_state.h"
#include "common/files/game_file.h"
#include "play/game_test.h"
#include "play/screen_tour.h"
#include "player/player.h"
#include "runtime/resources.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using RestTest = GameTest;

TEST_F(RestTest, TheWindowDrawsOnlyWhatMovesAndShows) {
    Given([](Player& player) { player.ProgressWaves(20); });
    Window().resize(Window().minimumSize());
    Wait(1);
    TapContinueButton();
    Wait(6);
    EXPECT_GT(CountDrawings(0.2), 0);

    Tap("settingsButton");
    Step(3);
    EXPECT_EQ(CountDrawings(0.5), 0) << "the battle stands behind the dialog";
    PressBack();
    EXPECT_GT(CountDrawings(0.2), 0);

    Window().hide();
    const auto enemy = State().activeEnemyInfos.back();
    const float walked = enemy->pathDistanceMoved;
    const int saves = ActivePlayer().Record().save_version();
    TapBuyButton();
    EXPECT_EQ(CountDrawings(11), 0);
    EXPECT_GT(enemy->pathDistanceMoved, walked);
    EXPECT_GT(ActivePlayer().Record().save_version(), saves);
}

}
