/*
 * Tells each item that has a Sight whether something drawn later covers or hides it. Changes that
 * may matter call LookAgainSoon, which queues a single look; that look updates every Sight and
 * emits what changed. Breathe works apart from this: it switches the shared isStirring between
 * motion and rest, counting from the last touch or the last item that became clear. The look and
 * Breathe meet in isLively, which needs both a clear item and isStirring.
 */
#include "presentation/qml/sight.h"

#include <QCoreApplication>
#include <QPointer>
#include <algorithm>
#include <cmath>
#include <vector>

#include "presentation/qml/qml_type.h"
#include "runtime/device/real_time.h"

namespace Zedoza::Game {

static const QmlType<Sight> registered;

static std::vector<Sight*> sights;
static double newsCameAt = 0;  // seconds since start

// A screen that hears of it may come or go.
static std::vector<QPointer<Sight>> AllSights() { return {sights.begin(), sights.end()}; }

Sight* Sight::qmlAttachedProperties(QObject* item) {
    // The item becomes the parent and so deletes its Sight. Objects that are not items get none.
    return item->isQuickItemType() ? new Sight(*static_cast<QQuickItem*>(item)) : nullptr;
}

Sight::Sight(QQuickItem& item) : QObject(&item), item_(item) {
    sights.push_back(this);
    connect(&item, &QQuickItem::visibleChanged, this, &Sight::OnPlaceChanged);
    connect(&item, &QQuickItem::parentChanged, this, &Sight::OnPlaceChanged);
    connect(&item, &QQuickItem::windowChanged, this, &Sight::OnPlaceChanged);
    LookAgainSoon();
}

Sight::~Sight() {
    std::erase(sights, this);
    // What this one covered may be clear now.
    if (covers_) LookAgainSoon();
}

void Sight::SetCovers(bool covers) {
    covers_ = covers;
    LookAgainSoon();
}

void Sight::OnPlaceChanged() {
    // At once, since a frame may come before the next look, and would be empty.
    if (hides_)
        for (Sight* sight : sights) sight->SetHidden(false);
    LookAgainSoon();
}

void Sight::SetHidden(bool isHidden) {
    if (std::exchange(isHidden_, isHidden) != isHidden) emit isHiddenChanged();
}

// Once for all that changes together, and when every item has found its place.
void Sight::LookAgainSoon() {
    static bool isDue = false;
    // Without an application there is no event loop to run the look.
    if (!qApp || std::exchange(isDue, true)) return;
    const auto look = [] {
        isDue = false;
        for (const QPointer<Sight>& sight : AllSights()) {
            if (!sight) continue;
            const bool isShown = sight->item_.window() && sight->item_.isVisible();
            const bool isClear = isShown && !sight->LiesUnder(&Sight::covers_);
            // Only what is covered can be hidden, so hides works together with covers.
            sight->SetHidden(isShown && !isClear && sight->LiesUnder(&Sight::hides_));
            if (std::exchange(sight->isClear_, isClear) == isClear) continue;
            if (isClear) newsCameAt = RealTime();
            emit sight->isClearChanged();
            // A handler of the signal before may have deleted this Sight, so the pointer is
            // checked again.
            if (sight && isStirring) emit sight->isLivelyChanged();
        }
    };
    QMetaObject::invokeMethod(qApp, look, Qt::QueuedConnection);
}

void Sight::Breathe(double secondsSinceTouch) {
    const double secondsAlone = std::min(secondsSinceTouch, std::abs(RealTime() - newsCameAt));
    constexpr double Company = 5, Pause = 7, Breath = 0.9;  // seconds
    // Motion for 5 seconds, then rest for 7 and a breath of 0.9, over and over. At 11 seconds the
    // remainder is 6, which is rest; at 12.5 it is 7.5, which is a breath that lasts until 12.9.
    const bool stirs = secondsAlone < Company || std::fmod(secondsAlone - Company, Pause + Breath) >= Pause;
    if (std::exchange(isStirring, stirs) == stirs) return;
    for (const QPointer<Sight>& sight : AllSights())
        if (sight && sight->isClear_) emit sight->isLivelyChanged();
}

// Each ancestor's place among its siblings, from the window down: these compare as the items are drawn.
static std::vector<std::pair<double, qsizetype>> PlaceInDrawing(const QQuickItem* item) {
    std::vector<std::pair<double, qsizetype>> places;
    // Pairs compare by z first and then by index. {0, 1}, {5, 0} lies under {0, 2}, since the
    // first level that differs decides. A parent's places begin those of its child, so the parent
    // counts as drawn earlier.
    for (; item->parentItem(); item = item->parentItem())
        places.emplace(places.begin(), item->z(), item->parentItem()->childItems().indexOf(item));
    return places;
}

// Compares drawing order and window but not geometry, so a cover counts for all that is drawn
// before it. An item's own descendants don't cover it, nor does it cover itself, as its place is
// not less than its own.
bool Sight::LiesUnder(bool Sight::* kind) const {
    return std::ranges::any_of(sights, [place = PlaceInDrawing(&item_), kind, this](const Sight* other) {
        const QQuickItem& cover = other->item_;
        return other->*kind && cover.isVisible() && cover.window() == item_.window() &&
               !item_.isAncestorOf(&cover) && place < PlaceInDrawing(&cover);
    });
}

}

#include "moc_sight.cpp"
