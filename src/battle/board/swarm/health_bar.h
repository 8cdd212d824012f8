#pragma once

namespace Zedoza::Game {

// An enemy's health falls at once; a trail shows what it just lost and then follows.
class HealthBar {
public:
    static constexpr float HitDelay = 0.35f;          // seconds until the trail starts to shrink
    static constexpr float HitDecreaseSpeed = 0.45f;  // seconds until it has caught up

    void SetHealth(float percentage);  // from 0 to 1
    void Advance(float seconds);

    bool IsMoving() const { return animState_ != AnimState::None; }
    float Fill() const;  // shares of the bar
    float Trail() const;

private:
    enum class AnimState { None, Pause, Decreasing };

    AnimState animState_ = AnimState::None;
    float animTimer_ = 0;  // seconds left
    float healthPercentage_ = 1;
    float hitPercentage_ = 1;  // from where the trail shrinks
};

}
