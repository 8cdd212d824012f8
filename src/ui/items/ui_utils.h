#pragma once

#include <QCoroTask>
#include <QSizeF>
#include <string>

class QQuickItem;

namespace Zedoza::Game::UIUtils {

// Puts an item, at its natural size, into a parent that owns it from then on. Stretched, it fills the parent.
void SetParent(QQuickItem& item, QQuickItem& parent, bool isStretched = true);

void DestroyAllChildren(QQuickItem& parent);           // hidden now, gone at the end of the frame
void DestroyImmediateAllChildren(QQuickItem* parent);  // waits for lists that are filled anew within a frame

// Gives a picture the largest size of its own proportions that fits its parent, less a share as padding.
QSizeF SizeToParent(QQuickItem& picture, double padding = 0);  // waits for pictures from outside

// For log lines: the names from the root down, "A/B/C".
std::string GetGameObjectStackString(const QQuickItem& item);
const QQuickItem& GetRootGameObject(const QQuickItem& item);
const QQuickItem& GetPenultimateRootGameObject(const QQuickItem& item);  // the root's child above it

// Scrolls the list around an item, if there is one, so that the item comes to its middle.
QCoro::Task<> ScrollToMiddle(QQuickItem* item);

}
