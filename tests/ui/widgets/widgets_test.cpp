#include "presentation/qml/qml_type.h"
#include "ui/screen_test.h"
#include "ui/widgets/game_button.h"
#include "ui/widgets/hud_button_layout.h"

using namespace Zedoza::Game;

using GameButtonTest = ScreenTest;

TEST_F(GameButtonTest, ATapClicksAndTellsTutorialsUnlessTheyLockedIt) {
    ServiceLocator::AssetManager->SetLayout("TestButton", R"(
        import QtQuick
        import Zedoza.Game
        Item {
            GameButton { objectName: "shop"; eventButtonID: "btn_shop"; x: 300; y: 300; width: 300; height: 200 }
        })");
    ServiceLocator::UI->AddHUDElement("TestButton");
    std::vector<std::string> events;
    const auto subscription = ServiceLocator::ViewEvents->OnAnyEvent.Subscribe(
        [&](const schema::ViewEvent& event) { events.push_back(event.button_clicked().button_id()); });
    auto* button = SceneBindings::Instance()->findChild<GameButton*>("shop");
    QObject::connect(button, &GameButton::clicked, [&] { events.push_back("clicked"); });
    const auto pointAt = [&](double x, double y) { return button->mapToScene({x, y}).toPoint(); };

    Tap("shop");
    Tap("shop");
    EXPECT_EQ(std::exchange(events, {}),
              (std::vector<std::string>{"clicked", "btn_shop", "clicked", "btn_shop"}));

    QTest::mousePress(&window, Qt::LeftButton, {}, pointAt(10, 10));
    EXPECT_TRUE(button->IsPressed());
    QTest::mouseRelease(&window, Qt::LeftButton, {}, pointAt(10, 10));
    EXPECT_EQ(std::exchange(events, {}), (std::vector<std::string>{"clicked", "btn_shop"}));

    QTest::mousePress(&window, Qt::LeftButton, {}, pointAt(10, 10));
    QTest::mouseMove(&window, pointAt(800, 10));
    QTest::mouseRelease(&window, Qt::LeftButton, {}, pointAt(800, 10));
    ServiceLocator::UI->Elements.SetGameButtonsInteractable(false);
    Tap("shop");
    EXPECT_EQ(events, std::vector<std::string>{}) << "dragged away, then locked";
}

class FeatureButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT

public:
    bool canShow = false;
    bool CanShow() const override { return canShow; }
};

static const QmlType<FeatureButton> registered;

using HUDButtonLayoutTest = ScreenTest;

TEST_F(HUDButtonLayoutTest, ShowsTheFirstButtonThatCanShow) {
    ServiceLocator::AssetManager->SetLayout("TestSlot", R"(
        import Zedoza.Game
        HUDButtonLayout { FeatureButton {} FeatureButton {} FeatureButton {} })");
    const auto* slot = ServiceLocator::UI->AddHUDElement("TestSlot");
    const auto buttons = slot->findChildren<FeatureButton*>();
    struct Case {
        std::array<bool, 3> canShow, isShown;
    };
    for (const Case& c :
         {Case{{false, false, false}, {false, false, false}}, Case{{false, true, true}, {false, true, false}},
          Case{{true, true, false}, {true, false, false}}}) {
        for (int i = 0; i < 3; ++i) buttons[i]->canShow = c.canShow[i];
        Step(0.6);
        for (int i = 0; i < 3; ++i) EXPECT_EQ(buttons[i]->isVisible(), c.isShown[i]) << i;
    }
}

#include "widgets_test.moc"
