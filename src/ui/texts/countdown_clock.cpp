/*
 * Counts down to a Unix second of game time: SetEnd takes the first reading, and Run, started by
 * the constructor, measures ten times a second and signals only when the whole second has changed.
 */
#include "ui/texts/countdown_clock.h"

#include "presentation/qml/qml_type.h"
#include "runtime/clock/game_time.h"

namespace Zedoza::Game {

using namespace std::chrono_literals;

static const QmlType<CountdownClock> registered;

void CountdownClock::SetEnd(qint64 unixSeconds) {
    endsAt_ = unixSeconds;
    secondsLeft_ = Measure();
    emit ticked();
}

qint64 CountdownClock::Measure() const {
    return endsAt_ > 0 ? std::max<qint64>(0, endsAt_ - GameTime::Now().UnixSeconds()) : 0;
}

ScreenTask CountdownClock::Run() {
    while (true) {
        co_await Delay(100ms);  // often enough for the seconds to pass evenly
        if (secondsLeft_ == 0 || secondsLeft_ == Measure()) continue;
        secondsLeft_ = Measure();
        // Kept before ticked goes out, as a handler may call SetEnd and change secondsLeft_.
        const bool hasEnded = secondsLeft_ == 0;
        emit ticked();
        if (hasEnded) emit ended();
    }
}

}

#include "moc_countdown_clock.cpp"
