/*
 * Places items inside others and scrolls lists, both through Qt's item tree.
 */
#include "ui/ui_utils.h"

#include <QPointer>
#include <QQmlProperty>
#include <QQuickItem>
#include <algorithm>

#include "runtime/tasks.h"

namespace Zedoza::Game::UIUtils {

void SetParent(QQuickItem& item, QQuickItem& parent, bool isStretched) {
    // The QObject parent owns the item; the parent item places it on screen. Neither call implies
    // the other.
    item.setParent(&parent);
    item.setParentItem(&parent);
    item.setPosition({0, 0});
    item.setScale(1);
    if (isStretched) QQmlProperty::write(&item, "anchors.fill", QVariant::fromValue(&parent));
}

QCoro::Task<> ScrollToMiddle(QQuickItem* item) {
    // The item may be destroyed during the wait, so it is looked at again afterwards.
    const QPointer element(item);
    co_await EndOfFrame();  // a list that was just filled has its place by then
    if (!element) co_return;
    QQuickItem* list = element->parentItem();
    while (list && !list->inherits("QQuickFlickable")) list = list->parentItem();
    if (!list) co_return;

    auto* content = list->property("contentItem").value<QQuickItem*>();
    const double middle = element->mapToItem(content, element->boundingRect().center()).y();
    // Never below 0, as content shorter than the list would give clamp a negative upper bound. In
    // a list 400 high with content of 1000, a middle at 900 asks for 700 and gets 600.
    const double furthest = std::max(0.0, list->property("contentHeight").toDouble() - list->height());
    list->setProperty("contentY", std::clamp(middle - list->height() / 2, 0.0, furthest));
}

}
