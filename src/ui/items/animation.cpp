/*
 * Runs a property animation as a task that completes when the animation finishes or is destroyed.
 */
#include "ui/items/animation.h"

#include <QPropertyAnimation>

#include "runtime/tasks/tasks.h"

namespace Zedoza::Game {

QCoro::Task<> Animate(QObject* target, const char* property, QVariant to, std::chrono::milliseconds duration,
                      QEasingCurve easing) {
    const CompletionSource<> ended;
    // The target owns the animation, so destroying the target also ends the wait. Without a start
    // value it begins at the property's current one.
    auto* animation = new QPropertyAnimation(target, property, target);
    animation->setDuration(static_cast<int>(duration.count()));
    animation->setEndValue(to);
    animation->setEasingCurve(easing);
    const auto end = [ended] { ended.SetResult(); };
    QObject::connect(animation, &QAbstractAnimation::finished, end);
    // A normal end comes here too, after finished, so SetResult must bear a second call.
    QObject::connect(animation, &QObject::destroyed, end);
    animation->start(QAbstractAnimation::DeleteWhenStopped);
    return ended.Task();
}

}
