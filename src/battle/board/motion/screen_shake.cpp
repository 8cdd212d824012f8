/*
 * Turns a Shake into an offset over time: each jerk throws the board a random distance, from which
 * it eases back.
 */
#include "battle/board/motion/screen_shake.h"

#include <QRandomGenerator>

#include "battle/board/motion/easing.h"

namespace Zedoza::Game {

void ScreenShake::Start(const Shake& shake) {
    shake_ = shake;
    time_ = -shake.startDelay;
    nextJerk_ = 0;
    jerk_ = {};
}

// With count 3, delay 0.1 and groupDelay 0.45, jerk 3 starts at 0.3 + 0.45 = 0.75.
float ScreenShake::StartOf(std::int32_t jerk) const {
    return static_cast<float>(jerk) * shake_.delay +
           static_cast<float>(jerk / shake_.count) * shake_.groupDelay;
}

Vector2 ScreenShake::Advance(float seconds) {
    time_ += seconds;
    // A long frame may pass several jerks; the last one stays. A count of 0 never enters, so
    // nothing divides by it.
    for (; nextJerk_ < shake_.groups * shake_.count && time_ >= StartOf(nextJerk_); ++nextJerk_) {
        const float strength =
            1 - static_cast<float>(nextJerk_ % shake_.count) / static_cast<float>(shake_.count);
        const auto distance = [&] {
            const auto part = static_cast<float>(QRandomGenerator::global()->generateDouble());
            return (shake_.minDist + (shake_.maxDist - shake_.minDist) * part) * strength;
        };
        jerk_ = {distance(), distance()};
    }
    if (nextJerk_ == 0) return {};
    return jerk_ * (1 - EaseOut((time_ - StartOf(nextJerk_ - 1)) / shake_.toMiddleTime));
}

}
