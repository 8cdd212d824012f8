/*
 * Helpers for the tree of items: they attach, empty, size and scroll items, and climb the chain of
 * visual parents to name or find ancestors. They keep no state between calls. ScrollToMiddle is
 * the one that spans a frame, so it has to cope with its item being destroyed meanwhile.
 */
#include "ui/items/ui_utils.h"

#include <QPointer>
#include <QQmlProperty>
#include <QQuickItem>
#include <algorithm>

#include "runtime/tasks/tasks.h"

namespace Zedoza::Game::UIUtils {

void SetParent(QQuickItem& item, QQuickItem& parent, bool isStretched) {
    // The QObject parent deletes the item along with itself, while the visual parent places and
    // draws it; setting one doesn't set the other.
    item.setParent(&parent);
    item.setParentItem(&parent);
    item.setPosition({0, 0});
    item.setScale(1);
    if (isStretched) QQmlProperty::write(&item, "anchors.fill", QVariant::fromValue(&parent));
}

void DestroyAllChildren(QQuickItem& parent) {
    // childItems() returns a copy, and deleteLater leaves the tree as it is for now, so the
    // children are still listed after this loop.
    for (QQuickItem* child : parent.childItems()) {
        child->setVisible(false);
        child->deleteLater();
    }
}

void DestroyImmediateAllChildren(QQuickItem* parent) {
    while (parent && !parent->childItems().empty()) delete parent->childItems().constLast();
}

QSizeF SizeToParent(QQuickItem& picture, double padding) {
    const QSizeF natural(picture.implicitWidth(), picture.implicitHeight());
    if (natural.isEmpty()) {
        picture.setSize({0, 0});
    } else if (const QQuickItem* parent = picture.parentItem()) {
        // A quarter turn swaps the sides: at 90, -90 or 270 degrees the remainder is 90, and a 200
        // x 100 parent offers 100 x 200.
        const bool liesOnItsSide = std::abs(std::lrint(picture.rotation())) % 180 == 90;
        const QSizeF room = liesOnItsSide ? parent->size().transposed() : parent->size();
        // With a padding of 0.1, a 200 x 100 parent leaves 180 x 90, so a square picture becomes
        // 90 x 90. A negative padding counts as none.
        picture.setSize(natural.scaled(room * (1 - std::max(0.0, padding)), Qt::KeepAspectRatio));
    }
    return picture.size();
}

std::string GetGameObjectStackString(const QQuickItem& item) {
    const std::string name = item.objectName().toStdString();
    return item.parentItem() ? GetGameObjectStackString(*item.parentItem()) + "/" + name : name;
}

const QQuickItem& GetRootGameObject(const QQuickItem& item) {
    return item.parentItem() ? GetRootGameObject(*item.parentItem()) : item;
}

const QQuickItem& GetPenultimateRootGameObject(const QQuickItem& item) {
    const QQuickItem* parent = item.parentItem();
    // Climbs until the parent has no parent itself: from C in "A/B/C" it returns B. A root comes
    // back as it is.
    return parent && parent->parentItem() ? GetPenultimateRootGameObject(*parent) : item;
}

QCoro::Task<> ScrollToMiddle(QQuickItem* item) {
    const QPointer element(item);
    co_await EndOfFrame();  // a list that was just filled has its place by then
    if (!element) co_return;
    QQuickItem* list = element->parentItem();
    while (list && !list->inherits("QQuickFlickable")) list = list->parentItem();
    if (!list) co_return;

    auto* content = list->property("contentItem").value<QQuickItem*>();
    const double middle = element->mapToItem(content, element->boundingRect().center()).y();
    const double height =
        list->height() - list->property("bottomMargin").toDouble();  // clear of its page's button
    const double furthest = std::max(0.0, list->property("contentHeight").toDouble() - height);
    // With 400 of visible height and 1000 of content, furthest is 600: a middle at 500 scrolls to
    // 300, and one at 100 to 0 instead of -100. Short content makes furthest 0, which keeps the
    // bounds in order.
    list->setProperty("contentY", std::clamp(middle - height / 2, 0.0, furthest));
}

}
