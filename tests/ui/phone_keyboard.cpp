/*
 * Stands in for the platform's keyboard: it takes Qt's input method calls, feeds fields composed
 * words and reports the space it covers.
 */
#include "ui/phone_keyboard.h"

#include <QGuiApplication>
#include <QInputMethodEvent>
#include <private/qinputmethod_p.h>
#include <utility>

#include "core/game_window.h"
#include "ui/screen.h"

namespace Zedoza::Game {

static void Use(QPlatformInputContext* keyboard) {
    // Qt asks this context before the platform's own; null gives way to that again.
    QInputMethodPrivate::get(QGuiApplication::inputMethod())->testContext = keyboard;
}

PhoneKeyboard::PhoneKeyboard(const Screen& screen) : screen_(screen) { Use(this); }
PhoneKeyboard::~PhoneKeyboard() { Use(nullptr); }

void PhoneKeyboard::Compose(QQuickItem& field, const QString& word) {
    field_ = &field;
    word_ = word;
    // Preedit text only: the field shows the word but doesn't hold it until commit.
    QInputMethodEvent event(word, {});
    QCoreApplication::sendEvent(&field, &event);
}

void PhoneKeyboard::commit() {
    // Cleared before sending, so a commit set off by the event finds nothing to repeat.
    QQuickItem* field = std::exchange(field_, nullptr);
    if (!field) return;
    QInputMethodEvent event;
    event.setCommitString(word_);
    QCoreApplication::sendEvent(field, &event);
}

QRectF PhoneKeyboard::keyboardRect() const {
    const QSize window = screen_.Window().size();
    const double height = isUp_ ? 0.45 * window.height() : 0;
    return {0, window.height() - height, 1.0 * window.width(), height};
}

void PhoneKeyboard::SetUp(bool isUp) {
    if (std::exchange(isUp_, isUp) == isUp) return;
    emitKeyboardRectChanged();
    emitInputPanelVisibleChanged();
}

}
