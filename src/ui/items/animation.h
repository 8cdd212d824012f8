#pragma once

#include <QCoroTask>
#include <QEasingCurve>
#include <QVariant>
#include <chrono>

class QObject;

namespace Zedoza::Game {

// Moves a property of something on screen to a value, by the game's frames. Ends early when the target goes,
// so ask afterwards whether it still exists.
QCoro::Task<> Animate(QObject* target, const char* property, QVariant to, std::chrono::milliseconds duration,
                      QEasingCurve easing = QEasingCurve::OutQuad);

}
