/*
 * Runs the gallery and several other dialogs inside an opened game, and checks them by taps,
 * typing and the passing of time. ShowGallery loads the gallery's layout, displays it, lets it
 * settle and has its later answer stored in a field of the fixture. The tests find controls by
 * object name and rows by index, and often change the model, the player or the device beneath an
 * open dialog to see that it follows.
 */
#include <QFile>

#include "battle/screen/offline_coins_dialog.h"
#include "battle/screen/stage_complete_dialog.h"
#include "common/texts/string_utils.h"
#include "content/templates/known_ets.h"
#include "core/game_window.h"
#include "platform/addresses/desktop_address_opener.h"
#include "platform/display/screen_cutouts.h"
#include "play/game_test.h"
#include "player/grant_context.h"
#include "player/player.h"
#include "presentation/asset_manager.h"
#include "runtime/clock/game_time.h"
#include "runtime/resources.h"
#include "runtime/service_locator.h"
#include "runtime/texts/loc.h"
#include "schema/player/player.pb.h"
#include "ui/dialogs/alert_dialog.h"
#include "ui/dialogs/confirm_spend_dialog.h"
#include "ui/dialogs/full_screen_keyboard_dialog.h"
#include "ui/kit/gallery_dialog.h"
#include "ui/phone_keyboard.h"
#include "ui/scenes/scene_bindings.h"
#include "ui/screen_guards.h"
#include "ui/texts/format.h"
#include "ui/texts/link_opener.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

class GalleryTest : public GameTest {
protected:
    GalleryTest() { Open(); }

    // A page holds what a card holds.
    GalleryDialog& ShowGallery(int wanderers, const QByteArray& frame = "DialogCard") {
        QFile layout(ToQt((ResourceRoot() / "../tests/ui/kit/GalleryDialog.qml").string()));
        layout.open(QFile::ReadOnly);
        // The frame's name is swapped in the QML text, so the same content can be tested as a card
        // or as a page.
        ServiceLocator::AssetManager->SetLayout("GalleryDialog",
                                                layout.readAll().replace("DialogCard", frame));
        GalleryDialog::Display(wanderers).then([this](std::string name) { answer = name; });
        Step(0.5);
        return *SceneBindings::Instance()->findChild<GalleryDialog*>();
    }

    // Closing by the button also sets a value, so only nullopt means that the gallery hasn't
    // answered. ShowGallery doesn't reset it.
    std::optional<std::string> answer;
};

TEST_F(GalleryTest, TheLoadingScreenCoversTheGame) {
    // The guard needs a name: a temporary would be destroyed at the end of this statement and take
    // the screen down before the checks.
    const ShownLoadingScreen loading(Loc::alize("restoring_purchases"));
    Picture("Waiting");
    EXPECT_FALSE(IsOnScreen("settingsButton"));
}

TEST_F(GalleryTest, ShowsEveryControl) {
    Given([](Player& player) { player.ProgressWaves(3); });
    ShowGallery(40);
    Tap("follow", Row("wanderers", 2));
    Picture("Kit_List");
    Tap("gridTab");
    Picture("Kit_Grid");
    Tap("goodsTab");
    // 1,250,000 is shortened but 1500 is not, a random grant shows its range from 20 / 4 to 20,
    // and 120 minutes read as 2h. Six grants go in and four texts come out, as the counter and the
    // tower add none.
    EXPECT_EQ(Read("rewards"), "1.25M | 1,500 | 5–20 | 2h");
    Picture("Kit_Goods");
    Tap("formTab");
    Type("nameField", "Hazel");
    Picture("Kit_Form");
    Tap("language");
    Picture("Kit_DropDown");
    Tap("option2");
    EXPECT_EQ(Read("language"), "Français");
    Tap("closeButton");
    EXPECT_EQ(answer, "");

    Step();
    GalleryDialog& page = ShowGallery(40, "PageFrame");
    Picture("Kit_Page");
    page.Wanderers.Populate({});
    EXPECT_TRUE(Shows("Nobody has come"));
    Tap("closeButton");
    EXPECT_EQ(TopDialog(), "");
}

TEST_F(GalleryTest, TenThousandRowsScrollWithAFewCells) {
    ListModel<WandererRow>& rows = ShowGallery(10'000).Wanderers;
    QQuickItem* list = Find("wanderers");
    QQuickItem* cells = list->property("contentItem").value<QQuickItem*>();
    // Gives the row that lies 40 pixels below the upper edge of the view, or -1 for none. indexAt
    // wants content coordinates, so the scroll offset is added.
    const auto firstInSight = [&] {
        int index = -1;
        QMetaObject::invokeMethod(list, "indexAt", Q_RETURN_ARG(int, index), Q_ARG(qreal, 100),
                                  Q_ARG(qreal, list->property("contentY").toReal() + 40));
        return index;
    };
    // Row 0 has no motto and row 2 has four sentences, so all that follows is tested on rows of
    // unequal height.
    EXPECT_NE(Row("wanderers", 0)->height(), Row("wanderers", 2)->height());

    // A finger that scrolls taps no row.
    const QPoint middle = list->mapToScene(list->boundingRect().center()).toPoint();
    SendTouch(Touch::Press, middle);
    // The finger moves up by 300 pixels. The list needn't follow the whole way, because a
    // Flickable moves only once the drag has passed a threshold.
    for (int pixels = 20; pixels <= 300; pixels += 20) {
        SendTouch(Touch::Move, middle - QPoint(0, pixels));
        Step();
    }
    SendTouch(Touch::Release, middle - QPoint(0, 300));
    // Ends the glide after the release, so that the list holds still for what follows.
    QMetaObject::invokeMethod(list, "cancelFlick");
    EXPECT_GT(list->property("contentY").toReal(), 200);
    EXPECT_EQ(answer, std::nullopt);

    qsizetype mostCells = 0;
    // Goes by fives up to row 100 and then leaps to 2099, 4098, 6097 and 8096, which tests both
    // near neighbours and far jumps without a visit to each row.
    for (int index = 0; index < 10'000; index += index < 100 ? 5 : 1999) {
        EXPECT_EQ(Read("name", Row("wanderers", index)), rows[index].name.toStdString());
        Step();
        mostCells = std::max(mostCells, cells->childItems().size());
    }
    // The number of cells must stay small however far the list has gone, so cells can't pile up
    // with the rows visited.
    EXPECT_LT(mostCells, 40);

    rows.SnapToCell(5000);
    EXPECT_EQ(firstInSight(), 5000);
    // Refresh swaps the rows but keeps the place. Row 0 is dropped here, so index 5000 stays in
    // sight and now holds wanderer 5001.
    rows.Refresh({rows.Rows().begin() + 1, rows.Rows().end()});
    Step();
    EXPECT_EQ(firstInSight(), 5000);
    EXPECT_TRUE(Shows("Meadow 5001") && !Shows("Bramble 5000"));
    // Populate starts over at the top, even with the very same rows.
    rows.Populate(rows.Rows());
    Step();
    EXPECT_EQ(firstInSight(), 0);

    // One row was dropped, so index 9998 holds the wanderer made for 9999, and 9999 % 5 = 4 picks
    // Moss.
    Tap(Row("wanderers", 9998));
    EXPECT_EQ(answer, "Moss 9999");

    Step();
    GalleryDialog::Display(100);
    SceneBindings::Instance()->findChild<GalleryDialog*>()->Wanderers.SnapToCell(99);  // before it has a size
    Step(0.5);
    const QQuickItem* view = Find("wanderers");
    // The request made before the layout must be kept until the list has its size, and then lead
    // to the very end.
    EXPECT_TRUE(view->property("atYEnd").toBool() && Shows("Moss 99"));
}

TEST_F(GalleryTest, AFingerTapsNothingOnceARowHasGone) {
    ListModel<WandererRow>& rows = ShowGallery(40).Wanderers;
    // Presses a control in row 2, changes the model under the finger and lifts it at the same
    // point. By then index 2 no longer names the wanderer who was pressed, so neither an answer
    // nor a follow mark may result. The rows are then put back for the next round.
    const auto touch = [&](const char* name, double seconds, const std::function<void()>& change) {
        const std::vector<WandererRow> before = rows.Rows();
        // The point must be worked out before the change, while the row is still there.
        const QPoint finger = Aim(*Find(name, Row("wanderers", 2))).value();
        SendTouch(Touch::Press, finger);
        change();
        if (seconds > 0) Step(seconds);
        SendTouch(Touch::Release, finger);
        EXPECT_EQ(answer, std::nullopt) << name << seconds;
        EXPECT_FALSE(std::ranges::count(rows.Rows(), true, &WandererRow::isFollowed)) << name << seconds;
        rows.Populate(before);
        Step();
    };
    for (const char* name : {"name", "follow"})
        for (const double seconds : {0.0, 0.1}) {  // before and after the list has put the cell away
            touch(name, seconds, [&] { rows.Remove(2); });
            // This drops row 0 and not the pressed one: the pressed wanderer moves to index 1 and
            // another takes index 2, who must not be tapped instead.
            touch(name, seconds, [&] { rows.Refresh({rows.Rows().begin() + 1, rows.Rows().end()}); });
            touch(name, seconds, [&] { rows.Populate({}); });
        }

    const QPoint last = Aim(*Row("wanderers", 2)).value();
    // Only rows 0 and 1 remain, so no row belongs to the point any more.
    rows.Remove(2, rows.Count() - 2);
    // Pending events are handled without a drawn frame between the removal and the touch. The
    // press must already find nothing to tap.
    QCoreApplication::sendPostedEvents();  // but no frame
    SendTouch(Touch::Press, last);
    SendTouch(Touch::Release, last);
    EXPECT_EQ(answer, std::nullopt);
    // The list must still take taps on the rows that are left.
    Tap(Row("wanderers", 0));
    EXPECT_EQ(answer, "Bramble 0");
}

TEST_F(GalleryTest, FollowsTheClockAndThePlayer) {
    const GalleryDialog& gallery = ShowGallery(1);
    // Reads the property afresh at each call, since a Price taken once would not change with the
    // player.
    const auto isTooHigh = [&] { return gallery.property("price").value<Price>().isTooHigh; };
    Tap("goodsTab");
    PassTime(60s);
    Step(0.2);
    // The gallery ends 90 s after it is shown. With 60 s gone, 30 are left less the moments
    // stepped, so either reading is right.
    EXPECT_TRUE(Read("countdown") == "00:00:29" || Read("countdown") == "00:00:30") << Read("countdown");
    PassTime(60s);
    Step(0.2);
    EXPECT_EQ(Read("countdown"), "Gone");
    // 190 minutes are 3 hours and 10 minutes, and the rest is dropped.
    EXPECT_EQ(Format::Ago(GameTime::Now() - 190min), "3 hours ago");
    // A time that has run out reads as zero, not as a negative clock.
    EXPECT_EQ(Format::Clock(-5s), "00:00:00");

    ServiceLocator::AssetManager->SetLayout("New",
                                            "import Zedoza.Game\nNewBadgeWidget { flag: 'seen_gallery' }");
    QQuickItem* badge = ServiceLocator::UI->AddHUDElement("New");
    EXPECT_TRUE(isTooHigh() && badge->isVisible());
    // Exactly the price of 1200, so this also tests that a player who can just afford it isn't
    // told that it is too high.
    ActivePlayer().SetResourceValue(KnownETs::PremiumCurrency, 1200, GameTime::Now(),
                                    GrantContextType::Admin);
    QMetaObject::invokeMethod(badge, "SetSeen");
    Step();
    EXPECT_FALSE(isTooHigh() || badge->isVisible());
}

TEST_F(GalleryTest, PrestigeAndExperimentsDecideWhatShows) {
    const auto place = [] {
        ServiceLocator::AssetManager->SetLayout("Gated", R"(
            import QtQuick
            import Zedoza.Game
            Item {
                PrestigeUI { objectName: "prestigeOnly" }
                Item { id: usual; objectName: "usual"; visible: false }
                StateSwitch { experimentName: "untried"; StateSwitchObjects { name: "0"; objects: [usual] } }
            })");
        ServiceLocator::UI->AddHUDElement("Gated");
    };
    place();
    // The item "usual" starts hidden, so finding it shows that the switch took state "0" for this
    // experiment.
    EXPECT_TRUE(Find("usual") && !Find("prestigeOnly"));
    Given([](Player& player) { player.ProgressWaves(100); });
    // The layout is built anew after the progress, so the test says nothing about one that was
    // already on the screen.
    place();
    EXPECT_TRUE(Find("prestigeOnly"));
}

TEST_F(GalleryTest, AnActionRunsOnceAndUndoesWhatItDidOnEveryWayOut) {
    GalleryDialog* gallery = &ShowGallery(1);
    const auto isLoading = [&] { return Shows(Loc::alize("loading_title_generic")); };
    gallery->OnBuyClicked();
    // The second click must not start another run. If it did, a second alert would be left after
    // the one tap on okButton, and the gallery would not be on top.
    gallery->OnBuyClicked();
    EXPECT_TRUE(gallery->IsBusy() && isLoading() && SuppressedBanner::IsActive());
    // This goes past the one-second delay, so the loading screen has gone, the alert is up and the
    // gallery is hidden behind it.
    Step(1.5);
    EXPECT_FALSE(gallery->isVisible());
    Tap("okButton");
    EXPECT_EQ(TopDialog(), "GalleryDialog");
    EXPECT_FALSE(gallery->IsBusy() || isLoading() || SuppressedBanner::IsActive());

    Tap("buyButton");
    // Closes the gallery while the purchase still loads. After 1.5 s the alert would be up if the
    // action had run on.
    gallery->Close();
    Step(1.5);
    EXPECT_EQ(TopDialog(), "");
    EXPECT_FALSE(isLoading() || SuppressedBanner::IsActive());

    for (const double seconds : {0.5, 1.5}) {  // while it loads, and while it is hidden
        ShowGallery(1).OnBuyClicked();
        Step(seconds);
        // The restart cuts the action off at an await, and its guards must still be undone, or the
        // new game would begin with a loading screen or without its banner.
        Restart();
        EXPECT_FALSE(isLoading() || SuppressedBanner::IsActive());
    }
}

TEST_F(GalleryTest, ACardWithTooMuchTextScrollsAndKeepsItsButton) {
    const std::string line = "The lanterns are lit one after the other.\n";
    // Eighty lines are far more than a card can hold, so the text must scroll.
    auto alert = AlertDialog::Display("A very long title for a small plate",
                                      QString(line.c_str()).repeated(80).toStdString());
    Picture("Kit_LongAlert");
    const QQuickItem* button = Find("okButton");
    // The whole button has to lie inside the window, not just a part of it.
    EXPECT_TRUE(QRectF({}, Window().size()).contains(button->mapRectToScene(button->boundingRect())));
    const auto views = SceneBindings::Instance()->findChild<AlertDialog*>()->findChildren<QQuickItem*>();
    // Looks for an interactive item whose content is more than twice its own height, so the test
    // doesn't depend on which item of the card does the scrolling.
    EXPECT_TRUE(std::ranges::any_of(views, [](const QQuickItem* view) {
        return view->property("interactive").toBool() &&
               view->property("contentHeight").toReal() > 2 * view->height();
    }));
    Tap("okButton");
    EXPECT_TRUE(alert.isReady());

    ConfirmSpendDialog::Display("One more card", "Turn it over?", 1500, false, "Not now");
    Picture("ConfirmSpend");
}

TEST_F(GalleryTest, ACardKeepsClearOfCutoutsThatTheDeviceTellsOfLate) {
    struct LateNotch : ScreenCutouts {
        QMarginsF insets;
        QMarginsF Insets() const override { return insets; }
    };
    // Must be in use before the gallery is shown. It starts without insets, so the card is first
    // laid out for a screen that has no cutouts.
    ScreenCutouts::Use(std::make_unique<LateNotch>());
    ShowGallery(40);
    const double top = Find("closeButton")->mapToScene({}).y();
    // Sets the upper and lower inset and lets frames pass. Nothing announces the change, so the
    // card has to pick it up by itself.
    const auto tell = [this](double notch, double bar) {
        DesktopForm<LateNotch>().insets = {0, notch, 0, bar};
        CountDrawings(0.1);
    };
    tell(300, 100);
    EXPECT_GT(Find("closeButton")->mapToScene({}).y(), 300);
    EXPECT_LT(Find("buyButton")->mapToScene({0, 144}).y(), Window().height() - 100);
    tell(0, 0);
    // With the insets gone the button must return to exactly its first place, so no shift may add
    // up.
    EXPECT_EQ(Find("closeButton")->mapToScene({}).y(), top);
}

TEST_F(GalleryTest, TheBattlesCardsLeadOn) {
    OfflineCoinsDialog::Display(48'500);
    Picture("Kit_OfflineCoins");
    EXPECT_TRUE(Shows("48.5K"));
    Tap("collectButton");
    StageCompleteDialog::Display();
    Picture("StageComplete");
    Tap("nextStageButton");
    // Leading on may take some time after the tap, so this waits for the dialogs to go rather than
    // for a fixed span.
    WaitUntil([&] { return TopDialog().empty(); });
}

TEST_F(GalleryTest, OnlyOurOwnTextsBringColoursAndLinks) {
    const std::string name = "<img src='http://127.0.0.1:9/spy.png'><link=https://localhost/trap>x</link>";
    ServiceLocator::AssetManager->SetLayout("Texts", R"(
        import QtQuick
        import UI.Kit
        import UI.Widgets
        Column {
            property string name
            property string markup
            LabelFace { objectName: "plain"; text: parent.name; lit: true }
            RichLabel { objectName: "rich"; width: 1000; lit: true; markup: parent.markup; opensLinks: true }
        })");
    QQuickItem* texts = ServiceLocator::UI->AddRawToSystemCanvas("Texts");
    texts->setProperty("name", name.c_str());
    // Read as markup, the name would shrink to little more than its "x". The great width shows
    // that the tags are drawn as letters.
    EXPECT_GT(Find("plain")->width(), 1200) << "all its letters are there";

    // Here the name goes into one of the game's own texts as an argument. The label reads markup,
    // so the argument must be escaped on the way, and no "<" may be left.
    texts->setProperty("markup", Loc::alize("ago_days", {{"amount", name}}).c_str());
    EXPECT_EQ(Read("rich").find('<'), std::string::npos) << Read("rich");
    texts->setProperty("markup", StringUtils::ApplyWildCards("<strong>1 < 2</strong><br><h1>", "").c_str());
    // The known tags become a colour and a line break, while a lone "<" and the unknown h1 tag are
    // escaped and shown as text.
    EXPECT_EQ(Read("rich"), "<font color='#FF2E65'>1 &lt; 2</font><br>&lt;h1&gt;");

    // A reference, so it also shows what is opened further down.
    const auto& opened = DesktopForm<DesktopAddressOpener>().Opened;
    texts->setProperty("markup", "<link=https://localhost/terms?a=1&b=2>Our terms</link>");
    Tap("rich");
    // Called directly, without a tap on a label, to show that the opener itself turns a file
    // address down. Only the https link may be in the list.
    LinkOpener::OnPointerClick("file:///etc/passwd");
    EXPECT_EQ(opened, std::vector<std::string>{"https://localhost/terms?a=1&b=2"});
}

TEST_F(GalleryTest, TheKeyboardAnswersWhatWasTypedHoweverItCloses) {
    struct Case {
        const char* name;
        std::function<void()> close;
        bool didSubmit;
    };
    // Two ways of closing submit the text and two don't.
    for (const Case& c : {Case{"button", [&] { Picture("Keyboard"), Tap("submitButton"); }, true},
                          Case{"enter key", [&] { PressEnter(); }, true},
                          Case{"close button", [&] { Tap("closeButton"); }, false},
                          Case{"beside it", [&] { Tap("underlay"); }, false}}) {
        SCOPED_TRACE(c.name);
        KeyboardEntryResult result;
        FullScreenKeyboardDialog::Display("Unsent", KeyboardType::Default, 12)
            .then([&](KeyboardEntryResult entry) { result = entry; });
        EXPECT_EQ(Read("textField"), "Unsent");
        Type("textField", "Good evening, all");
        c.close();
        // The limit is 12 characters, and "Good evening" has just that many, so the rest is cut.
        // The text is handed over even when it wasn't submitted, and DidSubmit tells the caller
        // the difference.
        EXPECT_EQ(result.TextEntry, "Good evening");
        EXPECT_EQ(result.DidSubmit, c.didSubmit);
        Step();
    }
}

TEST_F(GalleryTest, TheKeyboardsLimitLeavesNoHalfEmoji) {
    KeyboardEntryResult result;
    const auto open = [&](const char* text) {
        FullScreenKeyboardDialog::Display(text, KeyboardType::Default, 12)
            .then([&](KeyboardEntryResult entry) { result = entry; });
    };
    // The limit counts UTF-16 units. "Good night " takes 11 and the owl 2, so a plain cut at 12
    // would split the owl. The family and the flag are joined from several code points and would
    // break in the same way after the 9 units of "Good day ".
    for (const std::string text : {"Good night 🦉", "Good day 👨‍👩‍👧", "Good day 🇩🇪"})
        for (const bool isCommitted : {false, true}) {
            SCOPED_TRACE(text);
            open("");
            Type("textField", text);
            // Without this the text goes to the submit button as Type left it, so both ways of
            // ending the input are held to the limit.
            if (isCommitted) Keyboard().commit();
            Tap("submitButton");
            // The emoji has to go as a whole, which leaves all up to and including the last space.
            EXPECT_EQ(result.TextEntry, text.substr(0, text.rfind(' ') + 1));
        }

    open("Good evening");
    QQuickItem* field = Find("textField");
    // The field is already full and the cursor stands after "Good". Were the owl let in and the
    // end cut off, the last two letters would be lost, so the owl is what must give way.
    field->setProperty("cursorPosition", 4);
    Keyboard().Compose(*field, "🦉");
    Keyboard().commit();
    Tap("submitButton");
    EXPECT_EQ(result.TextEntry, "Good evening") << "what stood there before stays";
}

}
