#pragma once

#include <QPointF>
#include <QSizeF>

#include "common/numbers/vector2.h"

namespace Zedoza::Game {

// Where the board lies on the screen. Its origin is the middle of the screen and 2688 board units fill the
// height; a notch or a home bar shrinks the board and moves it away from them.
class ViewportManager {
public:
    static constexpr float DefaultScreenHeight = 2688;

    // All in the units of the design, in which the whole screen is measured.
    void SetScreen(QSizeF size) { screen_ = size; }
    void SetSafeArea(float topInset, float bottomInset);

    float SafeAreaScale() const { return safeAreaScale_; }
    // Waits for a board that keeps clear of a notch.
    float SafeAreaOffset() const { return safeAreaOffset_; }  // upward

    QPointF ToScreen(Vector2 onBoard) const;
    Vector2 GetGameMousePosition(QPointF onScreen) const;

private:
    QSizeF screen_;
    float safeAreaScale_ = 1;
    float safeAreaOffset_ = 0;
};

}
