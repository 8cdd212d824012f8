#pragma once

#include <QAbstractAnimation>
#include <functional>
#include <utility>

namespace Zedoza::Game {

// Tells the time that passed with every frame, in step with the animations of layouts.
class FrameClock : public QAbstractAnimation {
public:
    explicit FrameClock(std::function<void(float seconds)> onFrame) : onFrame_(std::move(onFrame)) {
        start();
    }

    int duration() const override { return -1; }

protected:
    void updateCurrentTime(int currentTime) override {
        const int passed = currentTime - std::exchange(lastTime_, currentTime);
        if (passed > 0) onFrame_(static_cast<float>(passed) / 1000);
    }

private:
    std::function<void(float seconds)> onFrame_;
    int lastTime_ = 0;  // ms
};

}
