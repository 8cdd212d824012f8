#include "ui/widgets/game_button.h"

#include "presentation/qml/qml_type.h"
#include "presentation/sound_manager.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/view_event_bus.h"
#include "ui/ui_manager.h"

namespace Zedoza::Game {

static const QmlType<GameButton> registered;

void GameButton::SetPressed(bool isPressed) {
    if (std::exchange(isPressed_, isPressed) != isPressed) emit pressedChanged();
}

void GameButton::mousePressEvent(QMouseEvent*) { SetPressed(true); }

void GameButton::mouseMoveEvent(QMouseEvent* event) { SetPressed(contains(event->position())); }

void GameButton::mouseReleaseEvent(QMouseEvent*) {
    if (!isPressed_) return;
    SetPressed(false);
    Click();
}

void GameButton::Click() {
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
