#include "battle/board/viewport_manager.h"

#include <gtest/gtest.h>

using namespace Zedoza;
using namespace Zedoza::Game;

TEST(ViewportManager, KeepsTheBoardInTheSafeArea) {
    struct Case {
        const char* name;
        QSizeF screen;
        float topInset, bottomInset;
        Vector2 onBoard;
        QPointF onScreen;
    };
    for (const Case& c : {
             Case{"the origin is the middle", {1242, 2688}, 0, 0, {0, 0}, {621, 1344}},
             Case{"its top edge", {2016, 2688}, 0, 0, {0, 1344}, {1008, 0}},
             Case{"a high screen has room for a notch", {1242, 2900}, 100, 0, {100, 1344}, {721, 156}},
             Case{"its top edge below a notch", {1242, 2688}, 188, 100, {0, 1344}, {621, 188}},
             Case{"its bottom edge above a home bar",
                  {1242, 2688},
                  188,
                  100,
                  {100, -1344},
                  {621 + 100 * 2400 / 2688.0, 2588}},
         }) {
        SCOPED_TRACE(c.name);
        ViewportManager viewport;
        viewport.SetScreen(c.screen);
        viewport.SetSafeArea(c.topInset, c.bottomInset);
        const QPointF onScreen = viewport.ToScreen(c.onBoard);
        EXPECT_NEAR(onScreen.x(), c.onScreen.x(), 0.01);
        EXPECT_NEAR(onScreen.y(), c.onScreen.y(), 0.01);
        const Vector2 back = viewport.GetGameMousePosition(onScreen);
        EXPECT_NEAR(back.x, c.onBoard.x, 0.01);
        EXPECT_NEAR(back.y, c.onBoard.y, 0.01);
    }
}
