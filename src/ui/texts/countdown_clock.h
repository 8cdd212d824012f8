#pragma once

#include <QObject>
#include <QtQml/qqmlregistration.h>

#include "runtime/tasks/screen_task.h"

namespace Zedoza::Game {

// The seconds until a moment of game time. Countdown is the label that shows them.
class CountdownClock : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(qint64 endsAt MEMBER endsAt_ WRITE SetEnd NOTIFY ticked)  // Unix seconds
    Q_PROPERTY(qint64 secondsLeft READ SecondsLeft NOTIFY ticked)        // 0 once it has come

public:
    CountdownClock() { Run(); }

    void SetEnd(qint64 unixSeconds);
    qint64 SecondsLeft() const { return secondsLeft_; }

signals:
    void ticked();
    void ended();  // not for a moment that had passed when it was set

private:
    ScreenTask Run();
    qint64 Measure() const;

    qint64 endsAt_ = 0;
    qint64 secondsLeft_ = 0;
};

}
