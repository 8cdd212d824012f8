#include "battle/simulation/game_loop_state.h"
#include "play/game_test.h"
#include "player/player.h"
#include "schema/player/player.pb.h"

namespace Zedoza::Game {

using RestTest = GameTest;

TEST_F(RestTest, TheWindowDrawsOnlyWhatMovesAndShows) {
    Given([](Player& player) { player.ProgressWaves(20); });
    Window().resize(Window().size() / 3);
    while (State().activeEnemyInfos.size() < 2) Wait(0.5);
    EXPECT_GT(CountDrawings(0.2), 0);

    Tap("settingsButton");
    Step(3);
    EXPECT_EQ(CountDrawings(1.5), 0) << "the battle stands behind the dialog";
    PressBack();
    EXPECT_GT(CountDrawings(0.2), 0);

    TapBuyButton();
    Window().hide();
    const auto enemy = State().activeEnemyInfos.back();
    const float walked = enemy->pathDistanceMoved;
    const int saves = ActivePlayer().Record().save_version();
    EXPECT_EQ(CountDrawings(11), 0);
    EXPECT_GT(enemy->pathDistanceMoved, walked);
    EXPECT_GT(ActivePlayer().Record().save_version(), saves);
}

}
