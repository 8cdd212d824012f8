/*
 * Drives a Qt Quick window the way a player would: it finds items by objectName, reads their text
 * back in English, sends touches and keys, and draws pictures. Lookups rest on GatherShown, which
 * flattens the visible tree in drawing order, and on Layers, which cuts that list wherever an item
 * covers all beneath it. A tap goes on through Aim, which scrolls and checks the spot, to
 * SendTouch, which keeps track of the fingers that are down. What can't be done ends in Fail, and
 * so in an exception. Frames pass through StepFrame, which a derived class supplies.
 */
#include "ui/screen.h"

#include <QDir>
#include <QLineF>
#include <QPainter>
#include <QPointer>
#include <QPointingDevice>
#include <QQmlContext>
#include <QTest>
#include <QThreadPool>
#include <algorithm>
#include <fstream>
#include <private/qquickitem_p.h>
#include <private/qquickwindow_p.h>
#include <qpa/qwindowsysteminterface.h>
#include <stdexcept>

#include "common/texts/text.h"
#include "core/game_window.h"
#include "ui/back_translation.h"
#include "ui/dialogs/base_dialog.h"
#include "ui/misfits.h"
#include "ui/phone_keyboard.h"
#include "ui/scenes/safe_area.h"

namespace Zedoza::Game {

namespace {

using Items = std::vector<QQuickItem*>;

[[noreturn]] void Fail(const auto&... parts) { throw std::runtime_error(Text(parts...)); }

// In drawing order. A list hides the rows that it keeps in store by culling them.
void GatherShown(QQuickItem& item, Items& shown) {
    // A dialog that counts as closed is left out with all that it holds, even while it is still
    // visible, so that no test finds or taps something on its way out.
    const auto* dialog = qobject_cast<BaseDialog*>(&item);
    if (!item.isVisible() || QQuickItemPrivate::get(&item)->culled || (dialog && dialog->IsClosed())) return;
    // The parent goes in before its children. Layers relies on this: an item that covers the rest
    // opens a new layer, and what stands on it has to land in that layer.
    shown.push_back(&item);
    for (QQuickItem* child : QQuickItemPrivate::get(&item)->paintOrderChildItems())
        GatherShown(*child, shown);
}

// A disabled ModalItem doesn't cut the list, so what lies beneath it still counts as uncovered.
bool CoversAll(QQuickItem* item) { return qobject_cast<ModalItem*>(item) && item->isEnabled(); }

// Goes by the top left corner, first from top to bottom and then from left to right. Rounding
// keeps fractions from upsetting a line: corners at (300, 99.6) and (10, 100.2) both have y = 100,
// so the one at x = 10 comes first.
bool IsReadBefore(const QQuickItem* a, const QQuickItem* b) {
    const QPoint first = a->mapToScene({0, 0}).toPoint();
    const QPoint second = b->mapToScene({0, 0}).toPoint();
    return std::pair(first.y(), first.x()) < std::pair(second.y(), second.x());
}

bool IsField(const QQuickItem* item) {
    return item->inherits("QQuickTextInput") || item->inherits("QQuickTextEdit");
}

// displayText also holds the word that is still being composed, which `text` of a TextInput lacks.
// An item without the property gives "".
std::string TextOf(const QQuickItem* item) {
    const char* text = item->inherits("QQuickTextInput") ? "displayText" : "text";
    return item->property(text).toString().toStdString();
}

// Other items with a `text` property, such as a button, give "". Otherwise a caption would count
// twice, for the button and for the label in it.
std::string LabelOf(const QQuickItem* item) {
    return item->inherits("QQuickText") || IsField(item) ? TextOf(item) : "";
}

std::string InEnglish(const std::string& text) { return BackTranslations(text).front(); }

// One shown text can stand for several English ones, and a match with one of them is enough.
// InEnglish takes the first, where a single answer is needed.
bool Says(const QQuickItem* item, const auto& isMeant) {
    return std::ranges::any_of(BackTranslations(LabelOf(item)), isMeant);
}

struct Shape {
    const char* name;
    QSize size;              // pixels
    int notch = 0, bar = 0;  // design units that the device takes at the top and at the bottom
};
// All have the same height, because SideBySide makes its sheet as high as the first picture.
constexpr Shape Shapes[] = {
    {"phone", {756, 1344}}, {"tall", {621, 1344}, 132, 102}, {"tablet", {1008, 1344}}};

// A window system may carry out a resize later. This handles events until the content has the new
// size, for up to 60 seconds.
void Resize(GameWindow& window, QSize size) {
    window.resize(size);
    if (!QTest::qWaitFor([&] { return window.contentItem()->size() == size; }, 60'000))
        Fail("The window keeps its size");
}

QImage Draw(GameWindow& window, const Shape& shape) {
    // Only a frame that is shown gives the surface the window's new size.
    QExposeEvent exposed(QRect({}, shape.size));
    QCoreApplication::sendEvent(&window, &exposed);
    QImage picture = window.grabWindow();
    if (picture.size() != shape.size) Fail("The window can't be drawn as a ", shape.name);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    // From here on the painter works in design units, with x = 0 in the middle of the top edge.
    painter.translate(picture.width() / 2.0, 0);
    painter.scale(window.SceneScale(), window.SceneScale());
    painter.setBrush(Qt::black);
    // Starts 50 units above the edge, so that only the lower corners look round. A notch of 132
    // gives a height of 50 + 99, of which 99 units can be seen.
    if (shape.notch) painter.drawRoundedRect(-310, -50, 620, 50 + shape.notch * 3 / 4, 50, 50);
    painter.setBrush(Qt::white);
    if (shape.bar)
        painter.drawRoundedRect(-200, int(GameWindow::DesignHeight) - shape.bar / 2, 400, 16, 8, 8);
    // The painter points to the picture, and would be destroyed only after the return value is
    // made, so it has to finish first.
    painter.end();
    return picture;
}

void Save(const QImage& picture, const QString& file) {
    constexpr int quickly = 80;  // a PNG's quality is only how little it is packed
    // Saving doesn't create folders, so the path is made first. Without a format given, the file's
    // suffix decides it.
    if (!QDir().mkpath(QFileInfo(file).path()) || !picture.save(file, nullptr, quickly))
        Fail("Can't write ", file.toStdString());
}

void Save(QStringList lines, const QString& file) {
    // Many items come from the same layout, so its line turns up again and again; the first one
    // stays. The "" that is added below ends the last line with a line break, while an empty list
    // gives an empty file.
    lines.removeDuplicates();
    // Also while the game believes that its disk is full.
    std::ofstream(file.toStdString()) << (lines << "").join('\n').toStdString();
}

// Goes up from each item's own context, so that the layouts around it are noted too. Of a path
// only the part behind the last "/assets/" is kept.
QStringList LayoutsOf(const Items& items) {
    QStringList layouts;
    for (const QQuickItem* item : items)
        for (const QQmlContext* context = qmlContext(item); context; context = context->parentContext())
            layouts += "layout " + context->baseUrl().path().section("/assets/", -1);
    return layouts;
}

QImage SideBySide(const std::vector<QImage>& pictures) {
    constexpr int gap = 16;
    // Starts below zero because the loop adds a gap for each picture, though gaps lie only between
    // them: 756 + 621 + 1008 and two gaps of 16 make 2417. There must be at least one picture.
    int width = -gap;
    for (const QImage& picture : pictures) width += gap + picture.width();
    QImage sheet(width, pictures.front().height(), QImage::Format_RGB32);
    sheet.fill(Qt::white);
    QPainter painter(&sheet);
    for (int left = 0; const QImage& picture : pictures) {
        painter.drawImage(left, 0, picture);
        left += picture.width() + gap;
    }
    painter.end();
    return sheet;
}

}

Screen::Screen()
    : touchScreen_(QTest::createTouchDevice()), keyboard_(std::make_unique<PhoneKeyboard>(*this)) {}
// Stands here because the header only declares PhoneKeyboard, and unique_ptr needs the whole type
// to delete it.
Screen::~Screen() = default;

void Screen::Step(double seconds) {
    // Rounds to the nearest frame: 0.5 s gives 30 frames, and 0 s still gives one.
    for (long frames = std::max(1L, std::lround(seconds / FrameTime)); frames > 0; --frames) StepFrame();
}

// Qt Quick puts off much of its layout work until it polishes the items before a frame. Without
// this, places and list rows read right after a change could be out of date.
void Screen::ArrangeLayouts() const { QQuickWindowPrivate::get(&Window())->polishItems(); }

// --- Looking -----------------------------------------------------------------------------------------------

std::vector<Items> Screen::Layers(Depth depth, QQuickItem* within) const {
    ArrangeLayouts();
    Items shown;
    GatherShown(*Window().contentItem(), shown);
    // There is always at least one layer, so front() is valid for the callers. With a dialog D1
    // over the scene and D2 over that, the result is D2's items, D1's items, then the scene's.
    std::vector<Items> layers(1);
    for (QQuickItem* item : shown) {
        if (CoversAll(item)) layers.emplace(layers.begin());
        // The cut above comes before this filter, so a dialog outside `within` still opens a
        // layer. If it covers `within`, the front layer stays empty, by which Tap notices that its
        // item is covered.
        if (!within || within == item || within->isAncestorOf(item)) layers.front().push_back(item);
    }
    if (depth == Depth::Uncovered) layers.resize(1);
    return layers;
}

QQuickItem* Screen::Search(std::string_view name, Depth depth, QQuickItem* within) const {
    const QString wanted = QString::fromUtf8(name);
    for (Items& layer : Layers(depth, within)) {
        std::erase_if(layer, [&](const QQuickItem* item) { return item->objectName() != wanted; });
        // A higher layer wins even if a lower one has an item of that name further up the screen;
        // reading order decides only within a layer.
        if (!layer.empty()) return *std::ranges::min_element(layer, IsReadBefore);
    }
    return nullptr;
}

QQuickItem* Screen::Find(std::string_view name, QQuickItem* within) const {
    return Search(name, Depth::All, within);
}

Items Screen::Uncovered() const { return Layers(Depth::Uncovered, nullptr).front(); }

QQuickItem& Screen::Reach(std::string_view name, QQuickItem* within) const {
    if (QQuickItem* item = Search(name, Depth::Uncovered, within)) return *item;
    // This second search only tells a covered item from a missing one for the message. Fail
    // doesn't return, so the end is never reached without an item.
    if (Find(name, within)) Fail(name, " is covered; the top dialog is '", TopDialog(), "'");
    Fail("Nothing on screen is called ", name, "; the top dialog is '", TopDialog(), "'");
}

bool Screen::IsOnScreen(std::string_view name, QQuickItem* within) const {
    return Search(name, Depth::Uncovered, within);
}

bool Screen::IsEnabled(std::string_view name, QQuickItem* within) const {
    return Reach(name, within).isEnabled();
}

std::string Screen::Read(std::string_view name, QQuickItem* within) const {
    QQuickItem* item = Find(name, within);
    if (!item) return "";
    // An item with a `text` of its own answers with that alone. Only others, such as a row, are
    // read label by label.
    if (item->property("text").isValid()) return InEnglish(TextOf(item));

    Items shown;
    GatherShown(*item, shown);
    std::string texts;
    for (const QQuickItem* label : shown) {
        const std::string text = LabelOf(label);
        // A label inside another with the same text is taken for its shadow, so that "Owl" isn't
        // read as "Owl | Owl".
        const bool isShadow = text == LabelOf(label->parentItem());
        if (!text.empty() && !isShadow) texts += (texts.empty() ? "" : " | ") + InEnglish(text);
    }
    return texts;
}

bool Screen::Shows(std::string_view words, QQuickItem* within) const {
    // Each label is searched by itself, so words that are spread over two labels aren't found.
    return std::ranges::any_of(Layers(Depth::Uncovered, within).front(), [&](const QQuickItem* item) {
        return Says(item, [&](const std::string& text) { return text.find(words) != text.npos; });
    });
}

// Each layer above the lowest begins with the item that opened it. One that is no dialog is passed
// over, and the next dialog beneath gives its name.
std::string Screen::TopDialog() const {
    for (const Items& layer : Layers(Depth::All, nullptr))
        if (const auto* dialog = qobject_cast<BaseDialog*>(layer.front())) return dialog->TypeName();
    return "";
}

int Screen::CountRows(std::string_view list) const { return Reach(list).property("count").toInt(); }

QQuickItem* Screen::Row(std::string_view list, int index) {
    QQuickItem& view = Reach(list);
    QQuickItem* row = nullptr;
    // Such a view makes items only for the rows in or near sight. So it is moved to the row and
    // laid out before it is asked; a Repeater holds all its rows already.
    if (view.inherits("QQuickItemView")) {
        constexpr int Contain = 4;  // of ListView.PositionMode
        QMetaObject::invokeMethod(&view, "positionViewAtIndex", Q_ARG(int, index), Q_ARG(int, Contain));
        ArrangeLayouts();
        QMetaObject::invokeMethod(&view, "itemAtIndex", Q_RETURN_ARG(QQuickItem*, row), Q_ARG(int, index));
    } else if (view.inherits("QQuickRepeater")) {
        QMetaObject::invokeMethod(&view, "itemAt", Q_RETURN_ARG(QQuickItem*, row), Q_ARG(int, index));
    }
    if (!row) Fail(list, " has no row ", index);
    ScrollTo(*row);
    return row;
}

// Looking at a row scrolls to it, so the list stays where the search ended.
QQuickItem* Screen::RowWith(std::string_view list, std::string_view words) {
    for (int index = 0, rows = CountRows(list); index < rows; ++index)
        if (QQuickItem* row = Row(list, index); Shows(words, row)) return row;
    Fail("No row of ", list, " shows '", words, "'");
}

// --- Touching ----------------------------------------------------------------------------------------------

void Screen::ScrollTo(QQuickItem& item) {
    for (QQuickItem* view = item.parentItem(); view; view = view->parentItem()) {
        if (!view->inherits("QQuickFlickable") || !view->property("interactive").toBool()) continue;
        // What lies on the view but not in its content, such as a scroll bar, doesn't move when
        // the view scrolls.
        if (!view->property("contentItem").value<QQuickItem*>()->isAncestorOf(&item)) continue;
        const auto scroll = [view](const char* position, double begin, double end, double room) {
            // In a view 400 high, an item from 350 to 450 scrolls it by 50, and one that begins at
            // -30 by -30. One from 100 to 700 doesn't fit, so its middle counts: 400 is just
            // within, and nothing moves.
            if (end - begin > room) begin = end = (begin + end) / 2;
            const double beyond = begin < 0 ? begin : std::max(0.0, end - room);
            if (beyond != 0) view->setProperty(position, view->property(position).toDouble() + beyond);
        };
        // Measured anew for each view on the way out, since scrolling an inner one has moved the
        // item.
        const QRectF place = item.mapRectToItem(view, item.boundingRect());
        if (view->property("contentWidth").toDouble() > view->width())
            scroll("contentX", place.left(), place.right(), view->width());
        if (view->property("contentHeight").toDouble() > view->height())
            scroll("contentY", place.top(), place.bottom(), view->height());
    }
    ArrangeLayouts();
}

std::optional<QPoint> Screen::Aim(QQuickItem& item) {
    ScrollTo(item);
    const QPointF middle = item.mapToScene({item.width() / 2, item.height() / 2});
    // Children may stick out of a parent that doesn't clip, so only clipping ancestors and the
    // root can put the middle out of reach.
    for (const QQuickItem* frame = &item; frame; frame = frame->parentItem())
        if ((frame->clip() || !frame->parentItem()) && !frame->contains(frame->mapFromScene(middle)))
            return {};
    return middle.toPoint();
}

void Screen::SendTouch(Touch touch, QPoint inWindow, int finger) {
    if (touch == Touch::Press) {
        Look();
        // Where it has just closed something, a finger waits for what came to light.
        constexpr int FingerWidth = 144;
        // 100 pixels from the last press waits, 144 doesn't. A HastyPress skips this and Look, and
        // leaves lastPress_ as it is.
        const bool isOnTheSpot = QLineF(lastPress_, inWindow).length() < FingerWidth;
        while (isOnTheSpot && ModalItem::HasJustGone()) Step();
        lastPress_ = inWindow;
    }
    auto event = QTest::touchEvent(&Window(), touchScreen_.get(), false);
    // A touch event tells of all fingers that are down. This one is taken out first, so that it
    // isn't also reported as resting; for the others `move` sets the place and `stationary` then
    // the state.
    fingersDown_.erase(finger);
    for (const auto& [other, place] : fingersDown_) event.move(other, place).stationary(other);
    switch (touch) {
        case Touch::Press:
        case Touch::HastyPress: event.press(finger, inWindow); break;
        case Touch::Move: event.move(finger, inWindow); break;
        case Touch::Release: event.release(finger, inWindow); break;
    }
    if (touch != Touch::Release) fingersDown_[finger] = inWindow;
    event.commit(false);  // no reply of the backend slips in
}

void Screen::CancelTouches() {
    // Otherwise the next touch would report fingers that the system has already taken.
    fingersDown_.clear();
    QWindowSystemInterface::handleTouchCancelEvent<QWindowSystemInterface::SynchronousDelivery>(
        &Window(), touchScreen_.get());
}

void Screen::Tap(std::string_view name, QQuickItem* within) {
    // Comes before the search, because a dialog that has just appeared may hold the item, or cover
    // it.
    Look();
    Tap(&Reach(name, within));
}

void Screen::Look() {
    while (ModalItem::HasJustAppeared()) Step();
}

void Screen::Tap(QQuickItem* item) {
    // Frames pass in Look, and the item may be deleted meanwhile; the QPointer is null then.
    const QPointer seen(item);
    Look();
    item = seen;
    if (!item || Layers(Depth::Uncovered, item).front().empty())
        Fail("What is to be tapped is not on screen");
    const std::optional<QPoint> middle = Aim(*item);
    if (!middle) Fail("'", item->objectName().toStdString(), "' lies where no finger reaches it");
    SendTouch(Touch::Press, *middle);
    SendTouch(Touch::Release, *middle);
}

void Screen::TapText(std::string_view text) {
    Items labels = Uncovered();
    // The whole text must match here, while Shows is content with a part.
    std::erase_if(labels, [&](const QQuickItem* item) {
        return !Says(item, [&](const std::string& said) { return said == text; });
    });
    if (labels.empty()) Fail("Nothing on screen says '", text, "'");
    Tap(*std::ranges::min_element(labels, IsReadBefore));
}

void Screen::Type(std::string_view field, std::string_view text) {
    // The name may belong to a frame around the real input, so the first field in it is taken.
    const Items parts = Layers(Depth::Uncovered, &Reach(field)).front();
    const auto input = std::ranges::find_if(parts, IsField);
    if (input == parts.end() || !(*input)->isEnabled()) Fail(field, " takes no text");
    Type(**input, text);
}

void Screen::Type(QQuickItem& input, std::string_view text) {
    Tap(&input);
    // What is still being composed isn't part of the field's text, so it is settled before all is
    // selected and deleted.
    keyboard_->commit();
    QMetaObject::invokeMethod(&input, "selectAll");
    const auto press = [&](int key, const QString& characters) {
        QKeyEvent event(QEvent::KeyPress, key, Qt::NoModifier, characters);
        QCoreApplication::sendEvent(&input, &event);
    };
    press(Qt::Key_Backspace, "");
    const auto hints = input.property("inputMethodHints").value<Qt::InputMethodHints>();
    const bool isNumber = hints & (Qt::ImhDigitsOnly | Qt::ImhFormattedNumbersOnly);
    // For "Hello big owl" this is 10: "Hello big " goes in key by key, and "owl" is composed.
    // Without a space, npos + 1 wraps to 0 and everything is composed. A number is typed by keys
    // alone.
    const std::size_t lastWord = isNumber ? text.size() : text.rfind(' ') + 1;
    // Goes by code points, so that a character outside the basic plane arrives in one piece.
    for (const char32_t character : QString::fromUtf8(text.substr(0, lastWord)).toUcs4())
        press(Qt::Key_unknown, QString::fromUcs4(&character, 1));
    keyboard_->Compose(input, QString::fromUtf8(text.substr(lastWord)));
}

void Screen::PressEnter() { QTest::keyClick(&Window(), Qt::Key_Return); }

void Screen::PressBack() {
    for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
        QKeyEvent event(type, Qt::Key_Back, Qt::NoModifier);
        QCoreApplication::sendEvent(&Window(), &event);
    }
}

// --- Pictures ----------------------------------------------------------------------------------------------

void Screen::Picture(std::string_view name) {
    const QString folder = qEnvironmentVariable("GORVIN_PICTURES");
    const QString file = QString::fromUtf8(name) + ".png";
    const QSize usual = Window().size();
    // These 48 frames, two for each of the three shapes and one at the end make 55, drawn or not.
    Step(0.8);

    // The same frames pass with and without pictures, so that a test goes the same way.
    std::vector<QImage> pictures;
    QStringList notes;
    for (const Shape& shape : Shapes) {
        if (!folder.isEmpty()) Resize(Window(), shape.size);
        // Set without pictures too, so that the layouts go through the same changes.
        SafeArea::SetInsets(shape.notch, shape.bar);
        Step(FrameTime);
        // A busy machine would show the ground as the last shape had it.
        if (!folder.isEmpty()) QThreadPool::globalInstance()->waitForDone();
        Step(FrameTime);
        if (folder.isEmpty()) continue;
        pictures.push_back(Draw(Window(), shape));
        Save(pictures.back(), folder + "/" + shape.name + "/" + file);
        const Items shown = Uncovered();
        for (const QString& misfit : FindMisfits(shown, Window().SceneScale(), shape.notch))
            notes += "misfit " + misfit;
        notes += LayoutsOf(shown);
    }
    if (!folder.isEmpty()) {
        Save(SideBySide(pictures), folder + "/" + file);
        Save(notes, folder + "/notes/" + QString::fromUtf8(name) + ".txt");
    }
    // The next steps of the test must find the window as it was, so size and insets go back, and
    // one more frame lets the layouts follow.
    Resize(Window(), usual);
    SafeArea::SetInsets(0, 0);
    Step();
}

}
