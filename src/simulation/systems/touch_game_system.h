#pragma once

#include <optional>

#include "simulation/systems/game_system.h"
#include "simulation/view/touch_input.h"

namespace Zedoza::Game {

// A system that follows one finger at a time. Each does so for itself: one touch reaches them all.
class TouchGameSystem : public GameSystem {
public:
    using GameSystem::GameSystem;
    void Initialize(GameLoopState& state) override;

protected:
    void CheckForInput();  // once a step

    virtual void OnPointerDown(const Touch&) {}
    virtual void OnPointerDrag(Vector2) {}
    virtual void OnPointerUp(Vector2) {}
    virtual void OnPointerLost() {}  // instead, when something else has taken the finger

private:
    std::optional<Touch> tracked_;
};

}
