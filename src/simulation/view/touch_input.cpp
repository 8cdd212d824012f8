/*
 * Keeps touches in a list from the press until their lift has been dealt with. Move and Release
 * look up the finger's open touch, and FinishFrame clears out lifted ones.
 */
#include "simulation/view/touch_input.h"

#include <algorithm>

namespace Zedoza::Game {

Touch* TouchInput::FindDown(int fingerId) {
    // An earlier, lifted touch of the same finger may still be listed, so it is passed over.
    const auto touch = std::ranges::find_if(
        touches_, [=](const Touch& t) { return t.fingerId == fingerId && !t.isLifted; });
    return touch == touches_.end() ? nullptr : &*touch;
}

void TouchInput::Press(int fingerId, Vector2 position) {
    Release(fingerId);  // which nobody reported
    // The last field is worked out before the append: front() is the oldest earlier touch, and an
    // empty list gives true.
    touches_.push_back({.id = nextId_++,
                        .fingerId = fingerId,
                        .beganAt = position,
                        .position = position,
                        .cameAfterLift = touches_.empty() || touches_.front().isLifted});
}

void TouchInput::Move(int fingerId, Vector2 position) {
    if (Touch* touch = FindDown(fingerId)) touch->position = position;
}

void TouchInput::Release(int fingerId) {
    if (Touch* touch = FindDown(fingerId)) touch->isLifted = true;
}

void TouchInput::LoseDown() {
    for (Touch& touch : touches_)
        if (!touch.isLifted) touch.isLifted = touch.isLost = true;
}

void TouchInput::LoseAll() {
    for (Touch& touch : touches_) touch.isLifted = touch.isLost = true;
}

void TouchInput::FinishFrame(bool hadStep) {
    std::erase_if(touches_,
                  [=](const Touch& touch) { return touch.isLifted && (hadStep || !touch.wasSeen); });
    for (Touch& touch : touches_) touch.wasSeen |= hadStep;
}

}
