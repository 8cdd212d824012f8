#pragma once

#include <QAbstractAnimation>

namespace Zedoza::Game {

// Moves the animations of layouts by the game's frames instead of the wall clock, so that a test may run
// them as fast as it likes.
class FrameAnimationDriver : public QAnimationDriver {
public:
    void Advance(double seconds) {
        if (!isRunning()) return;
        elapsedMs_ += seconds * 1000;
        advanceAnimation();
    }

    qint64 elapsed() const override { return static_cast<qint64>(elapsedMs_); }

protected:
    void start() override {
        elapsedMs_ = 0;
        QAnimationDriver::start();
    }

private:
    double elapsedMs_ = 0;
};

}
