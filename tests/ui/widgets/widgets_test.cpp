/*
 * Checks how buttons answer to mouse and fingers, and which button of a HUD slot is shown. Each
 * test registers a small QML layout under a name, adds it to the HUD and works on it through the
 * Screen methods. Clicks are collected in order, in a list or in a string of the layout, so that a
 * missing, doubled or misplaced one shows up in the comparison.
 */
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
    // Maps at each call, from the button's own coordinates to those of the window.
    const auto pointAt = [&](double x, double y) { return button->mapToScene({x, y}).toPoint(); };

    Tap("shop");
    Tap("shop");
    // Taking the list out leaves it empty, so that each check sees only what is new. The click
    // comes before the event for tutorials, and two quick taps count as two.
    EXPECT_EQ(std::exchange(events, {}),
              (std::vector<std::string>{"clicked", "btn_shop", "clicked", "btn_shop"}));

    QTest::mousePress(&window, Qt::LeftButton, {}, pointAt(10, 10));
    EXPECT_TRUE(button->IsPressed());
    QTest::mouseRelease(&window, Qt::LeftButton, {}, pointAt(10, 10));
    EXPECT_EQ(std::exchange(events, {}), (std::vector<std::string>{"clicked", "btn_shop"}));

    // The button is 300 wide, so x = 800 lies well outside it, and the release there must not
    // click.
    QTest::mousePress(&window, Qt::LeftButton, {}, pointAt(10, 10));
    QTest::mouseMove(&window, pointAt(800, 10));
    QTest::mouseRelease(&window, Qt::LeftButton, {}, pointAt(800, 10));
    ServiceLocator::UI->Elements.SetGameButtonsInteractable(false);
    // Tap doesn't ask whether a button is enabled, so the touch is sent to the locked one as well.
    // The check below covers both the drag and this tap.
    Tap("shop");
    EXPECT_EQ(events, std::vector<std::string>{}) << "dragged away, then locked";
}

TEST_F(GameButtonTest, EveryFingersTapCountsOnce) {
    // Each click adds its sign to `taps`. The string also steers the page: the list is hidden
    // while it is exactly "b", and the row with "left" and "right" as soon as it holds anything.
    // That is how a tap can take away what other fingers rest on.
    ServiceLocator::AssetManager->SetLayout("TestButtons", R"(
        import QtQuick
        import UI.Kit
        import UI.Widgets
        Item {
            id: page
            property string taps
            anchors.fill: parent
            ScrollColumn {
                objectName: "list"; width: 600; height: 800; visible: page.taps !== "b"
                Repeater {
                    model: 9
                    TextButton { objectName: "buy" + index; text: index; onClicked: page.taps += index }
                }
            }
            TextButton { objectName: "back"; y: 650; text: "Back"; onClicked: page.taps += "b" }
            TextButton { objectName: "other"; y: 1000; text: "Other"; onClicked: page.taps += "o" }
            MouseArea { objectName: "house"; x: 700; width: 400; height: 400; onClicked: page.taps += "m" }
            Item { objectName: "pages"; y: 1600; width: 600; height: 400; DragHandler { target: null } }
            Row {
                y: 2100; visible: !page.taps
                TextButton { objectName: "left"; text: "Left"; onClicked: page.taps += "l" }
                TextButton { objectName: "right"; text: "Right"; onClicked: page.taps += "r" }
            }
            TextButton { id: hidden; objectName: "hidden"; y: 1300; text: "Hidden"; onClicked: page.taps += "h" }
            Item { anchors.fill: hidden; TouchShield {} }
        })");
    QQuickItem* page = ServiceLocator::UI->AddHUDElement("TestButtons");
    Step();
    // A finger's place is the middle of the named item plus `beside`, in window pixels. So {0,
    // -30} lies 30 pixels above the middle.
    struct Motion {
        int finger;
        Touch touch;
        std::string_view button;
        QPoint beside = {};
    };
    using enum Touch;
    struct Case {
        const char* name;
        std::vector<Motion> moves;
        const char* taps;
    };
    // In the first case finger 0 lets go, presses again, finger 1 lets go, and then finger 0 does:
    // three releases on buy0, so "000". In the second, buy1 is released before "other", which
    // gives "1o". Every case lifts all its fingers, so that none is still down in the next one.
    for (const Case& c : std::initializer_list<Case>{
             {"two thumbs by turns on one button",
              {{0, Press, "buy0"},
               {1, Press, "buy0"},
               {0, Release, "buy0"},
               {0, Press, "buy0"},
               {1, Release, "buy0"},
               {0, Release, "buy0"}},
              "000"},
             {"a thumb that rests",
              {{0, Press, "other"}, {1, Press, "buy1"}, {1, Release, "buy1"}, {0, Release, "other"}},
              "1o"},
             {"one slides off, the other stays",
              {{0, Press, "other"},
               {1, Press, "other"},
               {0, Move, "other", {0, 300}},
               {1, Release, "other"},
               {0, Release, "other", {0, 300}}},
              "o"},
             {"a finger that rolls",
              {{0, Press, "buy1"},
               {0, Move, "buy1", {0, -5}},
               {0, Move, "buy1", {0, -10}},
               {0, Release, "buy1", {0, -10}}},
              "1"},
             {"two where a shield lies above",
              {{0, Press, "hidden"}, {1, Press, "hidden"}, {1, Release, "hidden"}, {0, Release, "hidden"}},
              ""},
             {"one that scrolls, beside a thumb that rests",
              {{1, Press, "other"},
               {0, Press, "buy2"},
               {0, Move, "buy2", {0, -30}},
               {0, Move, "buy2", {0, -60}},
               {0, Release, "buy2", {0, -60}},
               {1, Release, "other"}},
              "o"},
             {"beside a finger that scrolls",
              {{0, Press, "buy2"},
               {0, Move, "buy2", {0, -30}},
               {0, Move, "buy2", {0, -60}},
               {1, Press, "other"},
               {1, Release, "other"},
               {0, Release, "buy2", {0, -60}}},
              "o"},
             {"above the list that another one scrolls, which closes it",
              {{0, Press, "buy2"},
               {0, Move, "buy2", {0, -30}},
               {0, Move, "buy2", {0, -60}},
               {1, Press, "back"},
               {1, Release, "back"},
               {0, Release, "buy2", {0, -60}}},
              "b"},
             {"beside one that rests and one that scrolls",
              {{0, Press, "house"},
               {1, Press, "buy2"},
               {1, Move, "buy2", {0, -30}},
               {1, Move, "buy2", {0, -60}},
               {2, Press, "other"},
               {2, Release, "other"},
               {0, Release, "house"},
               {1, Release, "buy2", {0, -60}}},
              "om"},
             {"two thumbs on one button, beside one that rests and slides off",
              {{0, Press, "house"},
               {1, Press, "other"},
               {2, Press, "other"},
               {1, Release, "other"},
               {2, Release, "other"},
               {0, Move, "house", {0, 300}},
               {0, Release, "house", {0, 300}}},
              "oo"},
             {"beside one that swipes",
              {{0, Press, "pages"},
               {1, Press, "other"},
               {0, Move, "pages", {30, 0}},
               {0, Move, "pages", {60, 0}},
               {1, Release, "other"},
               {1, Press, "buy1"},
               {1, Release, "buy1"},
               {0, Release, "pages", {60, 0}}},
              "o1"},
             {"two on a page that a third one's tap hides",
              {{0, Press, "left"},
               {1, Press, "right"},
               {2, Press, "other"},
               {2, Release, "other"},
               {0, Release, "left"},
               {1, Release, "right"}},
              "o"}}) {
        SCOPED_TRACE(c.name);
        // Earlier cases may have scrolled the list.
        Find("list")->setProperty("contentY", 0);
        std::map<std::string_view, QPoint> places;
        // All places are taken before the first touch, so a finger's path doesn't shift when the
        // list scrolls under it. Find also gives items that are covered, where Reach would fail.
        for (const Motion& move : c.moves) places.emplace(move.button, *Aim(*Find(move.button)));
        for (const Motion& move : c.moves)
            SendTouch(move.touch, places[move.button] + move.beside, move.finger);
        EXPECT_EQ(page->property("taps").toString().toStdString(), c.taps);
        // Brings back what the taps have hidden. The 60 frames after it let the list come to rest
        // before the next case.
        page->setProperty("taps", "");
        Step(1);
        // Nothing may hang on once the fingers are gone: neither a drag of the list nor a button
        // that still looks pressed.
        EXPECT_FALSE(Find("list")->property("dragging").toBool());
        for (QQuickItem* item : Uncovered())
            if (const auto* button = qobject_cast<GameButton*>(item)) EXPECT_FALSE(button->IsPressed());
    }

    // A cancelled touch ends the press without a click.
    SendTouch(Press, *Aim(*Find("other")));
    CancelTouches();
    EXPECT_FALSE(qobject_cast<GameButton*>(Find("other"))->IsPressed());
    EXPECT_EQ(page->property("taps").toString().toStdString(), "") << "the system took the finger";
}

// A button that shows itself at the test's word. Q_OBJECT in a source file is why the file's own
// .moc is included at its end.
class FeatureButton : public BaseHUDButton {
    Q_OBJECT
    QML_ELEMENT

public:
    bool canShow = false;
    bool CanShow() const override { return canShow; }
};

// Made before the tests start, so that the layout below can name the type.
static const QmlType<FeatureButton> registered;

using HUDButtonLayoutTest = ScreenTest;

TEST_F(HUDButtonLayoutTest, ShowsTheFirstButtonThatCanShow) {
    ServiceLocator::AssetManager->SetLayout("TestSlot", R"(
        import Zedoza.Game
        HUDButtonLayout { FeatureButton {} FeatureButton {} FeatureButton {} })");
    const auto* slot = ServiceLocator::UI->AddHUDElement("TestSlot");
    // The columns of the cases rely on these coming in the order of the layout.
    const auto buttons = slot->findChildren<FeatureButton*>();
    struct Case {
        std::array<bool, 3> canShow, isShown;
    };
    // At most one button shows, even where two could. The last case also checks the way back: the
    // first button takes the place of the second once it can show.
    for (const Case& c :
         {Case{{false, false, false}, {false, false, false}}, Case{{false, true, true}, {false, true, false}},
          Case{{true, true, false}, {true, false, false}}}) {
        // A plain field, which tells nobody that it has changed. The layout has to ask CanShow
        // again by itself, and gets 36 frames to do so.
        for (int i = 0; i < 3; ++i) buttons[i]->canShow = c.canShow[i];
        Step(0.6);
        for (int i = 0; i < 3; ++i) EXPECT_EQ(buttons[i]->isVisible(), c.isShown[i]) << i;
    }
}

#include "widgets_test.moc"
