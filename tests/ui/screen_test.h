/*
 * Gives a test a real window whose game time moves only when the test steps it. The constructor
 * fills the global services, shows the main scene and runs a first frame. Each later frame
 * advances clock and animations by the same 1/60 s, then handles events and lays out the items.
 * The destructor ends the run and deletes the scene while the window still exists.
 */
#pragma once

#include <QCoreApplication>
#include <QPointingDevice>
#include <QQuickItem>
#include <QTest>
#include <gtest/gtest.h>
#include <memory>

#include "common/texts/text.h"
#include "core/game_window.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/frame_animation_driver.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/tasks.h"
#include "runtime/tasks/view_event_bus.h"
#include "ui/error_watch.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/screen.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

// A piece of the kit without a game behind it: the main scene in a window, whose frames the test steps by
// hand. A screen that needs services or a player takes GameTest.
class ScreenTest : public testing::Test, public ErrorWatch, public Screen {
public:
    GameWindow& Window() const override { return window; }

protected:
    ScreenTest() {
        ServiceLocator::ViewEvents = std::make_shared<ViewEventBus>();
        // Must be there before ShowScene, whose scene it creates.
        ServiceLocator::AssetManager = std::make_shared<AssetManager>();
        animations_.install();
        window.ShowScene(ServiceLocator::AssetManager->CreateAsset<SceneBindings>("SceneElements/Main/Main"));
        // Looks up the UI manager only when the key is pressed, so it can be set before there is
        // one.
        window.OnBackKey = [] { ServiceLocator::UI->OnEscapePressed(); };
        window.resize(GameWindow::DesignWidth / 2, GameWindow::DesignHeight / 2);  // whatever the screen
        window.show();
        ServiceLocator::UI = std::make_shared<UIManager>();
        ServiceLocator::UI->Init();
        Step();
    }

    ~ScreenTest() override {
        EndGame();
        animations_.uninstall();
    }

    static void EndGame() {
        EndRun();
        FilledSlots::EmptyAll();
        delete SceneBindings::Instance();
    }

    // Mutable because Window() is const but hands out a reference through which tests change the
    // window.
    mutable GameWindow window;

private:
    void StepFrame() override {
        clock_.Advance(FrameTime);
        animations_.Advance(FrameTime);
        AdvanceFrame();
        QCoreApplication::processEvents();
        // Outside an event loop processEvents leaves alone what deleteLater has marked, so those
        // objects are deleted here.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        ArrangeLayouts();
        FinishFrame();
    }

    SteppedClock clock_;
    FrameAnimationDriver animations_;
};

}
