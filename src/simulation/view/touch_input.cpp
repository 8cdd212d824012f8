#include "simulation/view/touch_input.h"

#include <algorithm>
#include <utility>

namespace Zedoza::Game {

void TouchInput::Press(int fingerId, Vector2 position) {
    std::erase(releasedFingers_, fingerId);
    std::erase_if(touches_, [=](const Touch& touch) { return touch.fingerId == fingerId; });
    touches_.push_back({fingerId, position, position});
}

void TouchInput::Move(int fingerId, Vector2 position) {
    const auto touch = std::ranges::find(touches_, fingerId, &Touch::fingerId);
    if (touch != touches_.end()) touch->position = position;
}

void TouchInput::Release(int fingerId) { releasedFingers_.push_back(fingerId); }

void TouchInput::FinishFrame() {
    for (const int fingerId : std::exchange(releasedFingers_, {}))
        std::erase_if(touches_, [=](const Touch& touch) { return touch.fingerId == fingerId; });
    for (Touch& touch : touches_) touch.beganFrameAt = touch.position;
}

}
