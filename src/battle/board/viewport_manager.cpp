/*
 * Converts between board and screen for a board scaled and moved by the safe area. SetSafeArea
 * reads the screen's height, so SetScreen must come first.
 */
#include "battle/board/viewport_manager.h"

#include <algorithm>

namespace Zedoza::Game {

void ViewportManager::SetSafeArea(float topInset, float bottomInset) {
    // A screen higher than the design has room to give before the board must shrink.
    const float height = std::max(static_cast<float>(screen_.height()), DefaultScreenHeight);
    safeAreaScale_ = std::min(1.0f, (height - topInset - bottomInset) / DefaultScreenHeight);
    // Insets of 100 above and 60 below give -20, which ToScreen turns into 20 units downward.
    safeAreaOffset_ = (bottomInset - topInset) / 2;
}

QPointF ViewportManager::ToScreen(Vector2 onBoard) const {
    return {screen_.width() / 2 + onBoard.x * safeAreaScale_,
            screen_.height() / 2 - onBoard.y * safeAreaScale_ - safeAreaOffset_};
}

Vector2 ViewportManager::GetGameMousePosition(QPointF onScreen) const {
    // Undoes ToScreen: subtract the origin, then divide by the scale.
    const QPointF fromOrigin = onScreen - ToScreen({});
    return {static_cast<float>(fromOrigin.x()) / safeAreaScale_,
            static_cast<float>(-fromOrigin.y()) / safeAreaScale_};
}

}
