/*
 * Builds small QML layouts around single controls and drives them by touches, direct calls and
 * property changes while time is stepped. Place must run first, as it sets the root that Get, Said
 * and Call search. Handlers in a layout report to root.say, and Said returns their words in one
 * string, so a test checks the order of signals as well as their number. The last two tests need
 * no screen and call image resizing and the callback wrapper directly.
 */
#include "runtime/tasks/callback_wrapper.h"
#include "ui/items/texture_utils.h"
#include "ui/items/ui_utils.h"
#include "ui/lists/carousel.h"
#include "ui/screen_test.h"
#include "ui/texts/text_label_localizer.h"
#include "ui/widgets/state_switch.h"
#include "ui/widgets/tabs.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

class ControlsTest : public ScreenTest {
protected:
    // The root's closing brace is added here, so the braces within items must balance.
    QQuickItem* Place(const QByteArray& items) {
        ServiceLocator::AssetManager->SetLayout(
            "Controls",
            "import QtQuick\nimport UI.Kit\nimport UI.Widgets\nimport Zedoza.Game\n"
            "Item { id: root; property string said; function say(word) { said += word + ' ' }\n" +
                items + "}");
        return root_ = ServiceLocator::UI->AddHUDElement("Controls");
    }

    // What the layout has said since the last call.
    std::string Said() {
        const QString said = root_->property("said").toString().trimmed();
        root_->setProperty("said", "");
        return said.toStdString();
    }

    template <class T = QQuickItem>
    T& Get(const char* name = nullptr) {
        // Without a name this takes the first T under the root, so the layout should hold just
        // one. The result is dereferenced unchecked, so ask only for what the layout contains.
        return *root_->findChild<T*>(name);
    }

    void Call(const char* name, const char* function) {
        QMetaObject::invokeMethod(&Get<QObject>(name), function);
    }

private:
    QQuickItem* root_ = nullptr;
};

TEST_F(ControlsTest, TabsShowOnePageAndTellOfItInOrder) {
    Place(R"(
        TabBar {
            width: 1000; initsItself: false; onActiveTabChanged: root.say(activeTabName)
            Tab { tabName: "a"; contents: a }
            Tab { tabName: "b"; contents: b }
        }
        TabContent { id: a; objectName: "a"; onDisplayed: root.say("+a"); onHidden: root.say("-a") }
        TabContent { id: b; objectName: "b"; onDisplayed: root.say("+b"); onHidden: root.say("-b") }
        Item { objectName: "c" })");
    TabContainer& tabs = Get<TabContainer>();
    tabs.Init();
    Tap("aTab");
    Tap("bTab");
    // A page is displayed before its tab's name is told, and the old page is hidden before the new
    // one comes. Init and the tap on the first tab together report "a" only once.
    EXPECT_EQ(Said(), "+a a -a +b b");

    // The handler takes the place of the usual click: tapping the tab changes its label and leaves
    // page b in view. SetTabActive goes past the handler.
    tabs.AddTab("c", "Third", &Get("c"))->ClickOverrideHandler = [](TabButton& tab) {
        tab.SetLabel("Asked");
    };
    // A tab that is added after Init stays unknown until Init runs again, so this first
    // SetTabActive logs an error and the one at the end works.
    ExpectError("Unknown tab name c");
    tabs.SetTabActive("c");
    tabs.Init("b");
    Tap("cTab");
    EXPECT_EQ(Read("cTab"), "Asked");
    EXPECT_TRUE(IsOnScreen("b") && !IsOnScreen("a") && !IsOnScreen("c"))
        << "a second Init shows the page again";
    tabs.SetTabActive("c");
    EXPECT_TRUE(IsOnScreen("c"));
}

TEST_F(ControlsTest, ACarouselTurnsOnePageAtATime) {
    Place(R"(
        PageCarousel {
            width: 1000; shouldLoop: false; autoRotationDelay: 2
            onActiveIndexChanged: index => root.say(index); onAllContentViewed: root.say("all")
            Repeater { model: 3; Flickable { required property int index; objectName: "page" + index; contentHeight: 5000 } }
        })");
    Carousel& carousel = Get<Carousel>();
    // Drops whatever was said while the carousel was being set up.
    Said();
    EXPECT_FALSE(IsOnScreen("backButton"));
    SendTouch(Touch::Press, {450, 100});
    // The finger travels 400 pixels in eight slow moves, and this must turn one page only.
    for (int x = 400; x > 0; x -= 50) {
        SendTouch(Touch::Move, {x, 100});
        Step(0.2);
    }
    SendTouch(Touch::Release, {50, 100});
    Tap("forwardButton");
    // Back is ignored while a page slides, and forward does nothing on the last page without
    // looping. Otherwise more numbers would follow the 2.
    carousel.OnBackClicked();  // during the slide
    Step(0.5);
    carousel.OnForwardClicked();
    EXPECT_EQ(Said(), "1 2 all");
    EXPECT_TRUE(IsOnScreen("page2") && !IsOnScreen("page1") && !IsOnScreen("forwardButton"));
    EXPECT_EQ(Find("page2")->x(), 0);

    carousel.setProperty("shouldLoop", true);
    carousel.setProperty("doAutoRotation", true);
    carousel.Init();
    // Five seconds are more than twice the rotation delay, yet only Init's return to page 0 is
    // told: rotation waits for BeginDisplay.
    Step(5);
    EXPECT_EQ(Said(), "0");
    carousel.BeginDisplay();
    Step(13);
    // The loop goes on from page 2 to page 0, and "all" is told again there, so a listener must
    // expect it more than once.
    EXPECT_EQ(Said(), "1 2 all 0 all");
}

TEST_F(ControlsTest, AStateSwitchShowsOneGroup) {
    Place(R"(
        Item { id: a; objectName: "a" } Item { id: b; objectName: "b" } Item { id: both; objectName: "both" }
        StateSwitch {
            state: "first"
            StateSwitchObjects { name: "first"; objects: [a, both] }
            StateSwitchObjects { name: "second"; objects: [b, both] }
        })");
    StateSwitch& states = Get<StateSwitch>();
    // An item counts only when it is visible, enabled and fully opaque, so one in mid-fade is left
    // out.
    const auto shown = [&] {
        std::string names;
        for (const char* name : {"a", "b", "both"})
            if (IsOnScreen(name) && IsEnabled(name) && Find(name)->opacity() == 1) names += Text(name, " ");
        return names;
    };
    EXPECT_EQ(shown(), "a ");
    // The item "both" belongs to both groups. By default the inactive group hides it; with this
    // property, membership in the active group is enough to show it.
    states.setProperty("setOnlyActive", true);
    states.SetState("first");
    EXPECT_EQ(shown(), "a both ");

    const auto faded = states.SetStateFade("second", 250ms);
    // At 0.1 s of the 250 ms fade both groups can be seen and the task is unfinished; at 0.4 s it
    // must be done.
    Step(0.1);
    EXPECT_TRUE(!faded.isReady() && Find("a")->opacity() > 0 && Find("b")->opacity() > 0);
    Step(0.3);
    EXPECT_TRUE(faded.isReady());
    EXPECT_EQ(shown(), "b both ");
    // A plain switch after a fade must also restore full opacity, or shown would leave "a" out.
    states.SetState("first");
    EXPECT_EQ(shown(), "a both ");
    states.setProperty("state", "unknown");
    EXPECT_EQ(shown(), "");
}

TEST_F(ControlsTest, CentredLinesAreEvenAndNoMoreThanTheyMustBe) {
    // The left-aligned label is the yardstick: the other two may make their lines narrower, but
    // must not need more of them.
    Place(R"(
        LabelFace { objectName: "left"; width: 900; horizontalAlignment: Text.AlignLeft }
        LabelFace { objectName: "centred"; width: 900 }
        RichLabel { objectName: "rich"; width: 900 })");
    struct Case {
        QString text;
        // A share of 0.7 allows 630 of the 900 pixels, so the text has to be spread over its
        // lines. A share of 1 asks only that it fits.
        double widest;  // line, as a share of the label at most
    };
    for (const Case& c :
         {Case{"Come back soon.", 1}, Case{"The hollow is being mended. Come back soon.", 0.7},
          Case{"The hollow\nis being mended. Come back in a little while, you & the others.", 0.9},
          Case{"Im Wald der Laternenverkäuferinnenversammlung", 1},
          Case{"Mottenköniginnenlaternenverkäuferinnenversammlung im Wald", 1}}) {
        Get("left").setProperty("text", c.text);
        Get("centred").setProperty("text", c.text);
        Get("rich").setProperty("markup", "<color=#FF2E65>" + c.text + "</color>");
        Step();
        for (const char* name : {"centred", "rich"}) {
            EXPECT_EQ(Get(name).property("lineCount"), Get("left").property("lineCount"))
                << name << ": " << c.text.toStdString();
            EXPECT_LE(Get(name).property("contentWidth").toDouble(), 900 * c.widest)
                << name << ": " << c.text.toStdString();
        }
    }
}

TEST_F(ControlsTest, EffectsRunByFramesAndComeToRest) {
    Place(R"(
        ErrorBanner { objectName: "error"; y: 700 }
        RubberBanner { objectName: "ribbon" }
        Item { id: gift; objectName: "gift"; transform: ShakeableUI { objectName: "shake" } }
        Jiggler { objectName: "jiggler"; backAndForth: gift; pulsed: gift; delay: 1000 }
        AutoToggleHack { objectName: "toggle"; targetComponent: gift }
        Item { width: 200; height: 200; FitParentScaler { objectName: "fit"; width: 100; height: 50 } })");
    const QQuickItem &banner = Get("error"), &gift = Get("gift");
    Call("error", "display");
    Call("shake", "beginShake");
    Step(0.11);
    EXPECT_NE(gift.mapToScene({}).x(), 0);
    Step(0.7);
    Call("error", "display");
    // This is at 0.81 s, and enabling starts the 1000 ms delay anew. At 1.31 s the first wait
    // would be over, but the gift is still at rest; at 1.96 s, 1.15 s into the new wait, it moves.
    Get("jiggler").setEnabled(false);
    Get("jiggler").setEnabled(true);
    Step(0.5);
    EXPECT_EQ(gift.rotation(), 0) << "the wait began anew";
    Step(0.65);
    EXPECT_TRUE(gift.rotation() < 0 && gift.scale() > 1);
    Step(0.6);
    // The banner was displayed again at 0.81 s, so it has 1.75 s behind it here and is gone at
    // 2.25 s.
    EXPECT_TRUE(banner.isVisible() && banner.opacity() == 1);
    // The shake must end exactly where it began, with no offset left over.
    EXPECT_EQ(gift.mapToScene({}), QPointF());
    Step(0.5);
    EXPECT_FALSE(banner.isVisible());
    EXPECT_EQ(Get("ribbon").opacity(), 0);

    Call("toggle", "doToggle");
    EXPECT_FALSE(gift.isVisible());
    Step(0.1);
    EXPECT_TRUE(gift.isVisible());

    // The parent is 200 by 200 and the item 100 by 50, so the ratios are 2 and 4. Fitting takes
    // the smaller, filling the larger, and without expand the scale stays at 1.
    EXPECT_EQ(Get("fit").scale(), 2);
    Get("fit").setProperty("fillParent", true);
    EXPECT_EQ(Get("fit").scale(), 4);
    Get("fit").setProperty("expand", false);
    EXPECT_EQ(Get("fit").scale(), 1);
}

TEST_F(ControlsTest, HelpersWalkAndSizeItems) {
    ExpectError("invalid loc sheet / loc key (Embedded/missing) : /Panel/Title");
    QQuickItem* root = Place(R"(
        Item {
            objectName: "Panel"; width: 100; height: 300
            LabelFace { objectName: "Title"; text: "Kept"; TextLabelLocalizer { locKey: "missing" } }
            Item { objectName: "picture"; implicitWidth: 200; implicitHeight: 100 }
            Item {}
        })");
    // Without a parent item the root is the top of its tree, which is where GetRootGameObject must
    // end.
    root->setParentItem(nullptr);
    TextLabelLocalizer& localizer = Get<TextLabelLocalizer>();
    // With false a key that is set stays, even one that has no text. With true it is replaced by
    // one built from the names on the path, so /Panel/Title gives panel_title.
    localizer.SuggestLocKeyIfUnset(false);
    EXPECT_EQ(localizer.LocKey, "missing");
    localizer.SuggestLocKeyIfUnset(true);
    EXPECT_EQ(localizer.LocKey, "panel_title");
    EXPECT_EQ(localizer.CreateLoc(), "FAIL: Loc.CreateKey failed");

    QQuickItem& picture = Get("picture");
    EXPECT_EQ(&UIUtils::GetRootGameObject(picture), root);
    // A padding of 0.1 leaves 90 of the parent's 100 in width, and the picture's 2:1 shape makes
    // that 90 by 45. Turned by 90 degrees, its width lies along the parent's 300 and its height
    // along the 100, so 200 by 100 fits.
    EXPECT_EQ(UIUtils::SizeToParent(picture, 0.1), QSizeF(90, 45));
    picture.setRotation(90);
    EXPECT_EQ(UIUtils::SizeToParent(picture), QSizeF(200, 100));
    UIUtils::DestroyImmediateAllChildren(&Get("Panel"));
    EXPECT_TRUE(Get("Panel").childItems().empty());
    // Unlike the immediate variant above, this one is checked only after a Step.
    UIUtils::DestroyAllChildren(*root);
    Step();
    EXPECT_TRUE(root->childItems().empty());

    EXPECT_NEAR(ServiceLocator::UI->BackgroundScaleFactor(), 0, 0.01);
    SceneBindings::Instance()->setSize({2016, 2688});
    EXPECT_NEAR(ServiceLocator::UI->BackgroundScaleFactor(), 1, 0.01);
}

TEST(TextureUtils, ResizesWithoutReadingPastTheEdge) {
    using enum TextureUtils::ImageFilterMode;
    QImage ramp(2, 2, QImage::Format_ARGB32);
    ramp.fill(Qt::black);
    for (const int y : {0, 1}) ramp.setPixel(1, y, qRgb(200, 0, 0));
    // The numbers fit sampling at x / 2. For Biliner, x = 1 falls halfway between 0 and 200 and
    // gives 100, while x = 3 would reach beyond the last column and is held at its 200.
    for (const auto& [mode, reds] : {std::pair{Nearest, std::array{0, 0, 200, 200}},
                                     {Biliner, {0, 100, 200, 200}},
                                     {Average, {0, 0, 100, 200}}}) {
        const QImage resized = ResizeTexture(ramp, mode, 2);
        for (int x = 0; x < 4; ++x) EXPECT_EQ(resized.pixel(x, 3), qRgb(reds[x], 0, 0)) << x;
    }
    // 2 times 1.25 is 2.5, and the fraction is dropped.
    EXPECT_EQ(ResizeTexture(ramp, Average, 1.25).size(), QSize(2, 2));
}

TEST(CallbackWrapper, KeepsTheFirstReport) {
    using Wrapper = CallbackWrapper<bool, std::string>;
    Wrapper::Callback report;
    Wrapper::Result heard;
    // The callback is copied out, so the test can report after Await has returned.
    Wrapper::Await([&](auto done) { report = done; }).then([&](Wrapper::Result result) { heard = result; });
    report(true, "restored");
    // A second report throws, and the result of the first stays as it was.
    EXPECT_THROW(report(false, ""), std::logic_error);
    EXPECT_EQ(heard, std::tuple(true, "restored"));
    // Reporting before Await returns works too: the task is ready at once.
    EXPECT_TRUE(CallbackWrapper<int>::Await([](auto done) { done(1); }).isReady());
}

}
