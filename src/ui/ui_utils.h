#pragma once

#include <QCoroTask>

class QQuickItem;

namespace Zedoza::Game::UIUtils {

// Puts an item, at its natural size, into a parent that owns it from then on. Stretched, it fills the parent.
void SetParent(QQuickItem& item, QQuickItem& parent, bool isStretched = true);

// Scrolls the list around an item, if there is one, so that the item comes to its middle.
QCoro::Task<> ScrollToMiddle(QQuickItem* item);

}
