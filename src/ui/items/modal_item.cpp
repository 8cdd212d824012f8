#include "ui/items/modal_item.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "runtime/device/real_time.h"

namespace Zedoza::Game {

// In seconds since start.
static double appearedAt = std::numeric_limits<double>::lowest();
static double goneAt = std::numeric_limits<double>::lowest();

static bool IsAGlanceAgo(double time) {
    constexpr double Glance = 0.3;  // seconds: a double tap is over, and a quick player not yet held up
    const double ago = RealTime() - time;
    return ago >= 0 && ago < Glance;
}

bool ModalItem::HasJustAppeared() { return IsAGlanceAgo(appearedAt); }

bool ModalItem::HasJustGone() { return IsAGlanceAgo(goneAt); }

void ModalItem::OnMovedOn() { goneAt = std::numeric_limits<double>::lowest(); }

void ModalItem::itemChange(ItemChange change, const ItemChangeData& value) {
    ScreenItem::itemChange(change, value);
    if (change != ItemParentHasChanged && change != ItemVisibleHasChanged && change != ItemEnabledHasChanged)
        return;
    const bool covers = window() && isVisible() && isEnabled();
    if (std::exchange(covers_, covers) != covers) (covers ? appearedAt : goneAt) = RealTime();
}

static bool CoversScreen(const QQuickItem* item) {
    if (!item->isVisible() || !item->isEnabled()) return false;
    return qobject_cast<const ModalItem*>(item) || std::ranges::any_of(item->childItems(), CoversScreen);
}

bool IsCovered(const QQuickItem& item) {
    for (const QQuickItem* inner = &item; const QQuickItem* outer = inner->parentItem(); inner = outer) {
        const QList<QQuickItem*> siblings = outer->childItems();
        const auto found = std::ranges::find(siblings, inner);
        if (found != siblings.end() && std::any_of(found + 1, siblings.end(), CoversScreen)) return true;
    }
    return false;
}

}

#include "moc_modal_item.cpp"
