/*
 * Checks the size in which the game window opens and how far its lists scroll, by handing wheel
 * events to Qt as the platform would. AddList puts a long list on screen, and Step lets the scene
 * take in each event before the position is read.
 */
#include "core/game_window.h"

#include <QScreen>
#include <qpa/qwindowsysteminterface.h>

#include "ui/screen_test.h"

namespace Zedoza::Game {

TEST(GameWindow, OpensAsAPhoneThatTheScreenHasRoomFor) {
    const GameWindow window;
    EXPECT_LT(window.height(), window.screen()->availableSize().height()) << "with its title bar";
    // Scaled to the design height, the width has to match the design; the tolerance covers the
    // rounding to whole pixels.
    EXPECT_NEAR(window.width() * GameWindow::DesignHeight / window.height(), GameWindow::DesignWidth, 5);
    EXPECT_FALSE(window.icon().isNull());
}

using GameWindowTest = ScreenTest;

static const QQuickItem& AddList() {
    // Much taller than the window, so that no scroll in these tests reaches its end.
    ServiceLocator::AssetManager->SetLayout("TestList", "import QtQuick\nFlickable { contentHeight: 10000 }");
    return *ServiceLocator::UI->AddHUDElement("TestList");
}

TEST_F(GameWindowTest, AListFollowsTheFingerOnATouchpad) {
    const QQuickItem& list = AddList();
    window.resize(300, 650);
    Step();
    constexpr int MovesOfTenPixels = 20;
    for (int move = 0; move <= MovesOfTenPixels; ++move) {
        QWindowSystemInterface::handleWheelEvent(
            &window, 1000 + 16 * move, {150, 300}, {150, 300}, {0, -10}, {0, -20}, Qt::NoModifier,
            move == 0 ? Qt::ScrollBegin : Qt::ScrollUpdate, Qt::MouseEventSynthesizedBySystem);
        Step();
    }
    // contentY is in units of the scene, and the scale turns it into window pixels. Twenty moves
    // of 10 pixels make 200; the tolerance leaves room for the event that begins the gesture.
    EXPECT_NEAR(list.property("contentY").toDouble() * window.SceneScale(), 200, 30);
}

TEST_F(GameWindowTest, ANotchOfTheWheelMovesAListAsFarWithEveryQt) {
    const QQuickItem& list = AddList();
    Step();
    // Without a pixel delta this is a plain mouse wheel, where 120 is one notch in Qt.
    QWindowSystemInterface::handleWheelEvent(&window, 1000, {150, 300}, {150, 300}, {}, {0, -120});
    Step(2);
    EXPECT_NEAR(list.property("contentY").toDouble(), 288, 10);
}

}
