#include "core/game_window.h"

#include <QScreen>
#include <gtest/gtest.h>

namespace Zedoza::Game {

TEST(GameWindow, OpensAsAPhoneThatTheScreenHasRoomFor) {
    const GameWindow window;
    EXPECT_LT(window.height(), window.screen()->availableSize().height()) << "with its title bar";
    EXPECT_NEAR(window.width() * GameWindow::DesignHeight / window.height(), GameWindow::DesignWidth, 5);
    EXPECT_FALSE(window.icon().isNull());
}

}
