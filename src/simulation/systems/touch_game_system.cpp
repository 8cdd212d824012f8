/*
 * Turns the list of current touches into down, drag, up and lost calls for a single finger, by
 * comparing it with the copy kept in tracked_ between steps.
 */
#include "simulation/systems/touch_game_system.h"

#include <algorithm>

namespace Zedoza::Game {

void TouchGameSystem::Initialize(GameLoopState& state) {
    GameSystem::Initialize(state);
    tracked_.reset();
}

void TouchGameSystem::CheckForInput() {
    const auto& touches = Touches().Touches();
    if (!tracked_) {
        if (touches.empty()) return;
        tracked_ = touches.front();
        tracked_->position = tracked_->beganAt;  // it may have moved on since
        OnPointerDown(touches.front());
    }

    // Also runs right after a down, so a finger that has already moved gets its drag in the same
    // step.
    const auto touch = std::ranges::find(touches, tracked_->id, &Touch::id);
    if (touch == touches.end()) {
        const Vector2 last = tracked_->position;
        tracked_.reset();
        OnPointerUp(last);
    } else if (touch->isLost) {
        tracked_.reset();
        OnPointerLost();
    } else if (!AreSame(touch->position, tracked_->position)) {
        tracked_->position = touch->position;
        OnPointerDrag(touch->position);
    }
}

}
