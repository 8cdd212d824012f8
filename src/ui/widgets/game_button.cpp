/*
 * Turns touches and the left mouse button into clicks through one map of held fingers. The event
 * handlers feed Press, Move and Release, while lost grabs and hiding or disabling the button drop
 * entries without a click. After each of these, ShowPressed derives the pressed state from the
 * map. Click can also be called directly, with no finger involved, and makes its own check of
 * whether the button may be used.
 */
#include "ui/widgets/game_button.h"

#include <algorithm>
#include <utility>

#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "ui/items/modal_item.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const QmlType<GameButton> registered;

constexpr int MouseFinger = -1;  // touches have ids from 0

void GameButton::touchEvent(QTouchEvent* event) {
    // Runs with each touch event; the unique connection keeps ForgetTaken from being called
    // several times per change.
    connect(event->pointingDevice(), &QPointingDevice::grabChanged, this, &GameButton::ForgetTaken,
            Qt::UniqueConnection);
    for (const QEventPoint& point : event->points()) {
        if (point.state() == QEventPoint::Pressed) Press(point.id());
        else if (point.state() == QEventPoint::Released) Release(point.id());
        else Move(point.id(), point.position());
    }
}

void GameButton::touchUngrabEvent() {
    fingers_.clear();
    ShowPressed();
}

void GameButton::mousePressEvent(QMouseEvent*) { Press(MouseFinger); }

void GameButton::mouseMoveEvent(QMouseEvent* event) { Move(MouseFinger, event->position()); }

void GameButton::mouseReleaseEvent(QMouseEvent*) { Release(MouseFinger); }

// Drops the mouse alone, so touches that are still held keep counting. After a normal release the
// entry is already gone and the erase does nothing.
void GameButton::mouseUngrabEvent() {
    fingers_.erase(MouseFinger);
    ShowPressed();
}

// Of several buttons that go while they are held, Qt tells only the last.
void GameButton::itemChange(ItemChange change, const ItemChangeData& value) {
    const bool isAboutUse = change == ItemVisibleHasChanged || change == ItemEnabledHasChanged;
    // With the map emptied, a finger lifted later finds no entry in Release and can't click a
    // button that was hidden or disabled under it.
    if (isAboutUse && !value.boolValue) touchUngrabEvent();
    QQuickItem::itemChange(change, value);
}

void GameButton::Press(int finger) {
    fingers_[finger] = true;
    ShowPressed();
}

void GameButton::Move(int finger, QPointF position) {
    const auto down = fingers_.find(finger);
    // A finger that was dropped stays dropped: moving it must not enter it again.
    if (down == fingers_.end()) return;
    down->second = contains(position);
    ShowPressed();
}

void GameButton::Release(int finger) {
    // Taken out before ShowPressed and Click, so the finger no longer counts as held when handlers
    // run. For one that was dropped before, the result is empty and nothing is clicked.
    const auto lifted = fingers_.extract(finger);
    ShowPressed();
    // Another finger, lifted in the same moment, may have opened something.
    if (lifted && lifted.mapped() && !IsCovered(*this)) Click();
}

// A list may take one finger of several. While another one acts as the mouse, Qt 6.8 calls no
// touchUngrabEvent for that.
void GameButton::ForgetTaken(QObject* from, QPointingDevice::GrabTransition transition, const QPointerEvent*,
                             const QEventPoint& point) {
    // The device reports grab changes of other items, too; only a grab taken from this button
    // matters.
    if (from != this || transition != QPointingDevice::CancelGrabExclusive) return;
    fingers_.erase(point.id());
    ShowPressed();
}

void GameButton::ShowPressed() {
    // With two fingers down and one slid off, the button still shows as pressed.
    const bool isPressed = std::ranges::any_of(fingers_, &std::pair<const int, bool>::second);
    if (std::exchange(isPressed_, isPressed) != isPressed) emit pressedChanged();
}

void GameButton::Click() {
    // Read once, so that the view event carries the id that was checked even if a handler of
    // clicked changes the property.
    const std::string id = eventButtonId_.toStdString();
    // A tutorial may have locked the button.
    if (const auto ui = ServiceLocator::UI; ui && !ui->Elements.IsGameButtonInteractable(id)) return;
    emit clicked();
    if (const auto sound = ServiceLocator::Sound; sound && playClickSound_)
        sound->PlayClip(audioId_.toStdString());
    if (id.empty()) return;
    schema::ViewEvent event;
    event.mutable_button_clicked()->set_button_id(id);
    ViewEventBus::Raise(event);
}

}

#include "moc_game_button.cpp"
