/*
 * Lets the fill jump to the new health and a trail follow in two timed stages. The first change
 * starts a pause, and Advance leads from it through the shrinking back to rest, where both meet.
 * Changes during the pause don't prolong it.
 */
#include "battle/board/swarm/health_bar.h"

#include <algorithm>

#include "battle/board/motion/easing.h"

namespace Zedoza::Game {

void HealthBar::SetHealth(float percentage) {
    if (percentage == healthPercentage_) return;
    if (animState_ == AnimState::None) {
        animState_ = AnimState::Pause;
        animTimer_ = HitDelay;
    } else if (animState_ == AnimState::Decreasing) {
        // Must read the trail before the health changes below, or it would jump instead of
        // shrinking on from where it stands.
        hitPercentage_ = Trail();
        animTimer_ = HitDecreaseSpeed;
    }
    healthPercentage_ = percentage;
}

void HealthBar::Advance(float seconds) {
    if (animState_ == AnimState::None || (animTimer_ -= seconds) > 0) return;
    if (animState_ == AnimState::Pause) {
        animState_ = AnimState::Decreasing;
        animTimer_ = HitDecreaseSpeed;
    } else {
        animState_ = AnimState::None;
        hitPercentage_ = healthPercentage_;
    }
}

float HealthBar::Fill() const { return std::clamp(healthPercentage_, 0.0f, 1.0f); }

float HealthBar::Trail() const {
    const float part = animState_ == AnimState::Decreasing ? EaseOut(1 - animTimer_ / HitDecreaseSpeed) : 0;
    return std::clamp(hitPercentage_ + (healthPercentage_ - hitPercentage_) * part, 0.0f, 1.0f);
}

}
