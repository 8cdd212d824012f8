#include "battle/board/wave_begin_text.h"

#include "battle/board/game_board.h"
#include "play/game_test.h"

namespace Zedoza::Game {

using WaveBanner = GameTest;

TEST_F(WaveBanner, KeepsItsSoundBehindTheTuneOfTheWaveBefore) {
    Open();
    WaveBeginText& banner = *Board().findChild<WaveBeginText*>();
    int sounds = 0;
    const QObject listener;
    QObject::connect(&banner, &WaveBeginText::soundBegan, &listener, [&] { ++sounds; });

    banner.UpdateWave(ActivePlayer());
    banner.SetPaused(true);  // as a won wave does until its tune begins
    Step(1);
    banner.SetPaused(false);
    Step(0.8);
    EXPECT_EQ(sounds, 0);
    Step(0.2);
    EXPECT_EQ(sounds, 1);
}

}
