#include "core/game_window.h"

#include <QAbstractEventDispatcher>
#include <QGuiApplication>
#include <QIcon>
#include <QKeyEvent>
#include <QLineF>
#include <QPointer>
#include <QQuickItem>
#include <QScreen>
#include <QStyleHints>
#include <algorithm>
#include <cmath>

#include "common/texts/qt_text.h"
#include "platform/display/screen_cutouts.h"
#include "presentation/pictures/svg_image.h"
#include "runtime/device/device.h"
#include "runtime/device/real_time.h"
#include "runtime/resources.h"
#include "runtime/tasks/tasks.h"
#include "ui/items/modal_item.h"
#include "ui/scenes/safe_area.h"

namespace Zedoza::Game {

// After a hitch the battle goes on from where it was instead of leaping ahead.
constexpr double LongestFrame = 0.1;        // seconds
constexpr double Tolerance = 0.004;         // seconds
constexpr double HurriedDrawingGap = 0.25;  // seconds
// A reply that comes within this time of a hurried frame finds the window listening, not drawing.
constexpr double PromptReply = 0.08;  // seconds
constexpr double FingerWidth = 144;   // design units
constexpr double FingerRoll = 10;     // pixels that a tap may move, as on any phone
// Whoever taps on and on means what he began with, until he must have seen that it is gone.
constexpr double PauseInSeries = 0.35;  // seconds
constexpr double LongestSeries = 0.7;   // seconds

// In seconds. More frames would cost battery and show nothing more, except on one large tablet. A display of
// that rate sets the pace itself.
static double ShortestFrame() { return Device::Current().model == "iPad8,8" ? 1 / 120.0 : 1 / 60.0; }

// As large as a phone is drawn here, or as the screen has room for. No system tells the height of a title bar
// before there is one, and Wayland not that of its panels.
static QSize PhoneOn(const QScreen& screen) {
    constexpr int Bars = 72;
    const QSize free = screen.availableSize() - QSize(0, Bars);
    const QSize phone(GameWindow::DesignWidth / 2, GameWindow::DesignHeight / 2);
    return phone.scaled(free.boundedTo(phone), Qt::KeepAspectRatio);
}

// In one size, since each further one would make the start some milliseconds longer.
static QIcon AppIcon() {
    const auto file = FindResource("Art/Icons/AppIcon", ".svg");
    constexpr double Scale = 0.25;  // 128 pixels
    return file ? QIcon(QPixmap::fromImage(RenderSvg(ToQt(file->string()), Scale))) : QIcon();
}

GameWindow::GameWindow() : lastFrameAt_(RealTime()), lastTouchAt_(lastFrameAt_) {
    setTitle("Gorvin Hollows");
    setColor("#141a20");
    setIcon(AppIcon());
    resize(PhoneOn(*screen()));
    setMinimumSize(QSize(240, 400).boundedTo(size()));
    connect(this, &QWindow::widthChanged, this, &GameWindow::FitScene);
    connect(this, &QWindow::heightChanged, this, &GameWindow::FitScene);
    pace_.setSingleShot(true);
    pace_.setTimerType(Qt::PreciseTimer);
    pace_.callOnTimeout(this, &GameWindow::MakeFrame);
    pace_.start();
    connect(this, &QQuickWindow::frameSwapped, this, [this] {
        lastDrawingAt_ = RealTime();
        if (lastFrameAt_ < hurryEndsAt_) hurryEndsAt_ = lastDrawingAt_ + PromptReply;  // it could not listen
    });
    // Any event may begin a hurry.
    connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, this, [this] {
        if (OnFrame && IsInHurry()) pace_.start(0);
    });
}

void GameWindow::ShowScene(QQuickItem* scene) {
    scene_ = scene;
    scene_->setParentItem(contentItem());
    scene_->setTransformOrigin(QQuickItem::TopLeft);
    // Qt joins letters and round shapes into one drawing call only where no scaling lies between them and
    // what clips them.
    scene_->setClip(true);
    FitScene();
}

void GameWindow::FitScene() {
    emit sceneScaleChanged();
    // Lists measure it in their own units.
    QGuiApplication::styleHints()->setStartDragDistance(std::lround(FingerRoll / SceneScale()));
    if (!scene_) return;
    // A wider window shows more to the sides, a narrower one shrinks the scene until its width fits.
    scene_->setScale(SceneScale());
    scene_->setSize(QSizeF(size()) / SceneScale());
    FitCutouts();
}

void GameWindow::FitCutouts() {
    const QMarginsF insets = ScreenCutouts::Current().Insets() / SceneScale();
    if (std::exchange(insets_, insets) != insets) SafeArea::SetInsets(insets.top(), insets.bottom());
}

// A list goes on waiting for the finger, unless it may no longer move.
static void TakeFingersFrom(QQuickItem& item) {
    item.ungrabTouchPoints();
    if (!item.property("interactive").toBool()) return;
    item.setProperty("interactive", false);
    item.setProperty("interactive", true);
}

// Whatever lies under something else takes no touch: a finger that is down on it loses its hold, and what has
// just come up under a finger isn't what that finger meant. Nor is what a double tap uncovers by its first
// half; but a finger that has moved on means what it finds there.
bool GameWindow::IsForNobody(QPointerEvent& event) {
    for (const QEventPoint& point : event.points()) {
        auto* held = qobject_cast<QQuickItem*>(event.exclusiveGrabber(point));
        if (held && IsCovered(*held)) TakeFingersFrom(*held);
    }
    const auto pressed = std::ranges::find(event.points(), QEventPoint::Pressed, &QEventPoint::state);
    if (!event.isBeginEvent() || pressed == event.points().end()) return false;
    const QPointF touch = pressed->scenePosition() / SceneScale();
    const bool isOnTheSpot = QLineF(std::exchange(lastTouch_, touch), touch).length() < FingerWidth;
    const double now = RealTime();
    const double pause = now - std::exchange(lastTapAt_, now);
    if (!isOnTheSpot) {
        ModalItem::OnMovedOn();
        seriesEndsAt_ = 0;
    }
    if (ModalItem::HasJustAppeared()) return true;
    if (ModalItem::HasJustGone()) {
        seriesEndsAt_ = now + LongestSeries;
        return true;
    }
    return now < seriesEndsAt_ && pause < PauseInSeries;
}

// The system takes the fingers for a gesture of its own. Qt names none of them then, and tells few items.
void GameWindow::LoseFingers(const QTouchEvent& cancellation) {
    for (const QEventPoint& finger : std::exchange(fingers_, {})) {
        if (finger.state() == QEventPoint::Released) continue;
        auto* held = qobject_cast<QQuickItem*>(cancellation.exclusiveGrabber(finger));
        if (held) TakeFingersFrom(*held);
    }
}

bool GameWindow::IsFocusCovered() const { return activeFocusItem() && IsCovered(*activeFocusItem()); }

// Typing goes there.
QObject* GameWindow::focusObject() const {
    return IsFocusCovered() ? contentItem() : QQuickWindow::focusObject();
}

double GameWindow::SecondsSinceTouch() const { return RealTime() - lastTouchAt_; }

// A hidden game has no drawings to tell by, and plays on.
bool GameWindow::IsAtRest() const {
    constexpr double Stillness = 1;  // seconds
    return isExposed() && RealTime() - std::max(lastDrawingAt_, lastTouchAt_) > Stillness;
}

void GameWindow::WakeUp() {
    const bool wasAtRest = IsAtRest();
    lastTouchAt_ = RealTime();
    if (wasAtRest) MakeFrame();  // what the touch begins must not start with the time that went before
}

static const QQuickItem* AsItem(const QObject* object) { return qobject_cast<const QQuickItem*>(object); }

// The topmost item there that takes touches.
static const QQuickItem* TouchedAt(QPointF inScene, const QQuickItem& item) {
    const bool isThere = item.contains(item.mapFromScene(inScene));
    if (!item.isVisible() || !item.isEnabled() || (item.clip() && !isThere)) return nullptr;
    const bool takesTouches = item.acceptTouchEvents() || item.acceptedMouseButtons();
    const QQuickItem* touched = isThere && takesTouches ? &item : nullptr;
    for (const QQuickItem* child : item.childItems())
        if (const QQuickItem* above = TouchedAt(inScene, *child)) touched = above;
    return touched;
}

// Whether a finger's holder scrolls or swipes something that another finger's tap is no part of.
static bool IsBeside(const QEventPoint& tap, const QQuickItem* tapped, const QObject* holder) {
    if (const QQuickItem* list = AsItem(holder))
        return list->property("interactive").toBool() && tapped && tapped != list &&
               !list->isAncestorOf(tapped);
    // A DragHandler must hear of every press on its page: that ends the swipe.
    const QQuickItem* page = holder ? AsItem(holder->parent()) : nullptr;
    return page &&
           !(tap.state() == QEventPoint::Pressed && page->contains(page->mapFromScene(tap.scenePosition())));
}

// Told of both at once, what one finger scrolls or swipes keeps another's tap to itself, wherever that is.
bool GameWindow::TellOfTapFirst(const QTouchEvent& touch) {
    const auto tap = std::ranges::find_if(touch.points(), [](const QEventPoint& finger) {
        return finger.state() & (QEventPoint::Pressed | QEventPoint::Released);
    });
    if (tap == touch.points().end() || touch.pointCount() == 1) return false;
    const QQuickItem* tapped = tap->state() == QEventPoint::Pressed
                                   ? TouchedAt(tap->scenePosition(), *contentItem())
                                   : AsItem(touch.exclusiveGrabber(*tap));
    QList<QEventPoint> scrolling, others;
    QList<QPointer<QQuickItem>> lists;
    for (const QEventPoint& finger : touch.points()) {
        QObject* holder = touch.exclusiveGrabber(finger);
        const bool isBeside = finger.id() != tap->id() && IsBeside(*tap, tapped, holder);
        (isBeside ? scrolling : others) << finger;
        if (isBeside) lists << qobject_cast<QQuickItem*>(holder);
    }
    if (scrolling.empty()) return false;
    const auto tell = [&](const QList<QEventPoint>& fingers) {
        QTouchEvent event(touch.type(), touch.pointingDevice(), touch.modifiers(), fingers);
        event.setTimestamp(touch.timestamp());
        QQuickWindow::event(&event);
    };
    tell(others);
    for (QQuickItem* list : lists)
        if (list && !list->isVisible()) TakeFingersFrom(*list);  // the tap has turned the page
    tell(scrolling);
    return true;
}

// A wheel's turn looks right when doubled. Qt 6.8 no longer speeds up a turning wheel, so its notches go
// twice as far again; a touchpad's turn is of any parts of one.
static int WheelFactor(QPoint turn) {
    constexpr int Notch = QWheelEvent::DefaultDeltasPerStep;
    const bool isOfNotches = turn.x() % Notch == 0 && turn.y() % Notch == 0;
    return QT_VERSION >= QT_VERSION_CHECK(6, 8, 0) && isOfNotches ? 4 : 2;
}

// Qt asks for a drawing when something has changed in a window that shows.
bool GameWindow::event(QEvent* event) {
    if (event->isPointerEvent() || event->type() == QEvent::KeyPress) WakeUp();
    if (event->type() == QEvent::Expose) lastTouchAt_ = RealTime();  // somebody has come back to it
    if (event->type() == QEvent::TouchCancel) LoseFingers(*static_cast<QTouchEvent*>(event));
    else if (auto* touch = dynamic_cast<QTouchEvent*>(event)) fingers_ = touch->points();
    if (event->isPointerEvent() && IsForNobody(*static_cast<QPointerEvent*>(event))) {
        event->accept();
        return true;
    }
    if (event->type() == QEvent::TouchUpdate && TellOfTapFirst(*static_cast<QTouchEvent*>(event)))
        return true;
    if (event->type() == QEvent::Wheel) {
        // Lists count in units of the design, a touchpad in pixels.
        const auto& turn = *static_cast<QWheelEvent*>(event);
        const QPoint way = (QPointF(turn.pixelDelta()) / SceneScale()).toPoint();
        const QPoint angle = WheelFactor(turn.angleDelta()) * turn.angleDelta();
        QWheelEvent further(turn.position(), turn.globalPosition(), way, angle, turn.buttons(),
                            turn.modifiers(), turn.phase(), turn.inverted(), turn.source(),
                            turn.pointingDevice());
        further.setTimestamp(turn.timestamp());
        const bool isHandled = QQuickWindow::event(&further);
        event->setAccepted(further.isAccepted());
        return isHandled;
    }
    if (event->type() != QEvent::UpdateRequest || !OnFrame) return QQuickWindow::event(event);
    isDrawingWanted_ = true;
    MakeFrame();
    return true;
}

void GameWindow::MakeFrame() {
    if (!OnFrame) return;
    const auto comeBackIn = [this](double seconds) { pace_.start(static_cast<int>(seconds * 1000)); };
    const double now = RealTime();
    const double rest = lastFrameAt_ + ShortestFrame() - now;
    if (IsInHurry()) hurryEndsAt_ = now + PromptReply;
    else if (rest > Tolerance) return comeBackIn(rest);

    FitCutouts();  // a device tells of them when it likes, and a player may turn or unfold it
    OnFrame(std::min(now - std::exchange(lastFrameAt_, now), LongestFrame));
    const bool draws = isDrawingWanted_ && (now >= hurryEndsAt_ || now - lastDrawingAt_ > HurriedDrawingGap);
    if (draws) Draw();
    FinishFrame();
    // While things move, the display's own pace must come first.
    comeBackIn(draws && !IsInHurry() ? 1.5 * ShortestFrame() : IsAtRest() ? RestingFrame : 0);
}

void GameWindow::Draw() {
    isDrawingWanted_ = false;
    QEvent drawing(QEvent::UpdateRequest);
    QQuickWindow::event(&drawing);
}

void GameWindow::keyPressEvent(QKeyEvent* event) {
    const bool isBack = event->key() == Qt::Key_Back || event->key() == Qt::Key_Escape;
    if (isBack && OnBackKey) {
        if (!event->isAutoRepeat()) OnBackKey();
    } else if (!IsFocusCovered()) {
        QQuickWindow::keyPressEvent(event);
    }
}

}

#include "moc_game_window.cpp"
