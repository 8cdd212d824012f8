#include "ui/items/modal_item.h"

#include <QCoreApplication>
#include <QPointer>
#include <QVariantAnimation>
#include <algorithm>
#include <utility>

namespace Zedoza::Game {

// Long enough for a double tap, and over before a quick player is held up. It passes with the frames, as all
// that moves does: while one stalls, the player sees nothing new, and what he touches then is heard only
// afterwards. No clock of the touches would do, since each system stamps them by another.
class Moment {
public:
    void Begin() {
        if (!time_) {
            time_ = new QVariantAnimation(qApp);
            time_->setDuration(300);  // ms
        }
        time_->stop();
        time_->start();
    }
    void End() {
        if (time_) time_->stop();
    }
    bool IsOn() const { return time_ && time_->state() == QAbstractAnimation::Running; }

private:
    QPointer<QVariantAnimation> time_;
};

static Moment appearance, departure;

bool ModalItem::HasJustAppeared() { return appearance.IsOn(); }

bool ModalItem::HasJustGone() { return departure.IsOn(); }

void ModalItem::OnMovedOn() { departure.End(); }

void ModalItem::itemChange(ItemChange change, const ItemChangeData& value) {
    ScreenItem::itemChange(change, value);
    if (change != ItemParentHasChanged && change != ItemVisibleHasChanged && change != ItemEnabledHasChanged)
        return;
    const bool covers = window() && isVisible() && isEnabled();
    if (std::exchange(covers_, covers) != covers) (covers ? appearance : departure).Begin();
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
