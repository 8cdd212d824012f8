/*
 * Remembers a committed word if it equals the one composed just before, and swallows its
 * repetition.
 */
#include "platform/keyboard/ibus_echo.h"

#include <QInputMethodEvent>
#include <utility>

#include "runtime/device/real_time.h"

namespace Zedoza::Game {

// Nobody types the same word again so soon, and without composing it.
constexpr double LongestEcho = 0.3;  // seconds

bool IbusEcho::eventFilter(QObject*, QEvent* event) {
    if (event->type() != QEvent::InputMethod) return false;
    const auto& typing = static_cast<const QInputMethodEvent&>(*event);
    const QString composed = std::exchange(composed_, typing.preeditString());
    const QString word = typing.commitString();
    if (word.isEmpty()) return false;
    const bool isEcho = composed.isEmpty() && word == handedOver_ && RealTime() - handedOverAt_ < LongestEcho;
    // Composing and committing "hello" remembers it. The echo comes with nothing composed, so it
    // empties this again and a third "hello" passes.
    handedOver_ = word == composed ? word : QString();
    handedOverAt_ = RealTime();
    return isEcho;
}

}
