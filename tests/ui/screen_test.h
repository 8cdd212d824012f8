#pragma once

#include <QCoreApplication>
#include <QPointingDevice>
#include <QQuickItem>
#include <QTest>
#include <gtest/gtest.h>
#include <memory>

#include "common/text.h"
#include "core/game_window.h"
#include "presentation/asset_manager.h"
#include "presentation/qml/frame_animation_driver.h"
#include "runtime/clock/stepped_clock.h"
#include "runtime/service_locator.h"
#include "runtime/tasks.h"
#include "runtime/view_event_bus.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

// A screen without a game behind it: the main scene in a window, whose frames the test steps by hand.
class ScreenTest : public testing::Test {
protected:
    ScreenTest() {
        ServiceLocator::ViewEvents = std::make_shared<ViewEventBus>();
        ServiceLocator::AssetManager = std::make_shared<AssetManager>();
        animations_.install();
        window.ShowScene(ServiceLocator::AssetManager->CreateAsset<SceneBindings>("SceneElements/Main/Main"));
        window.show();
        ServiceLocator::UI = std::make_shared<UIManager>();
        ServiceLocator::UI->Init();
        Step();
    }

    ~ScreenTest() override {
        EndRun();
        delete SceneBindings::Instance();
        ServiceLocator::UI = nullptr;
        ServiceLocator::AssetManager = nullptr;
        ServiceLocator::ViewEvents = nullptr;
        animations_.uninstall();
    }

    // As many frames as fill the time, at least one.
    void Step(double seconds = 0) {
        constexpr double FrameTime = 1.0 / 60;
        do {
            clock_.Advance(FrameTime);
            animations_.Advance(FrameTime);
            AdvanceFrame();
            QCoreApplication::processEvents();
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
            FinishFrame();
            seconds -= FrameTime;
        } while (seconds > 0);
    }

    // Touches the middle of the item of that name.
    void Tap(const char* name) {
        static const std::unique_ptr<QPointingDevice> finger(QTest::createTouchDevice());
        const auto* item = SceneBindings::Instance()->findChild<QQuickItem*>(name);
        ASSERT_TRUE(item) << "nothing on screen is called " << name;
        const QPoint middle = item->mapToScene(item->boundingRect().center()).toPoint();
        QTest::touchEvent(&window, finger.get()).press(0, middle);
        QTest::touchEvent(&window, finger.get()).release(0, middle);
    }

    GameWindow window;

private:
    SteppedClock clock_;
    FrameAnimationDriver animations_;
};

}
