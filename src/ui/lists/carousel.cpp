/*
 * Treats the children of the stage as pages and moves between them with an animated slide. Swipes,
 * clicks and the rotation loop all go through Turn, which switches the index at once and leaves
 * the movement to Slide, a coroutine that advances frame by frame. A change of the stage's
 * children runs Reset, which returns to the first page and makes a running slide give up.
 */
#include "ui/lists/carousel.h"

#include <QEasingCurve>

#include "presentation/qml/qml_type.h"
#include "runtime/device/real_time.h"

namespace Zedoza::Game {

static const QmlType<Carousel> registered;

void Carousel::componentComplete() {
    ScreenItem::componentComplete();
    connect(stage_, &QQuickItem::childrenChanged, this, &Carousel::Reset);
    connect(stage_, &QQuickItem::widthChanged, this, &Carousel::PlacePages);
    connect(stage_, &QQuickItem::heightChanged, this, &Carousel::PlacePages);
    // Children that were there before the connections were made caused no signal, so the first
    // Reset is called by hand.
    Reset();
    KeepRotating();
}

QList<QQuickItem*> Carousel::Pages() const {
    QList<QQuickItem*> pages = stage_->childItems();
    // A Repeater is itself a child of the stage, beside the items it makes, and would otherwise
    // count as an empty page.
    pages.removeIf([](const QQuickItem* item) { return item->inherits("QQuickRepeater"); });
    return pages;
}

void Carousel::PlacePages() {
    for (int index = 0; QQuickItem * page : Pages()) {
        page->setX(0);
        page->setSize(stage_->size());
        page->setVisible(index++ == activeIndex_);
    }
}

void Carousel::Init() {
    Reset();
    // Must follow Reset, whose BeginDisplay clears the flag. While it is set, KeepRotating passes
    // over every frame.
    isTouched_ = true;
}

void Carousel::Reset() {
    activeIndex_ = 0;
    viewed_ = {0};
    isSliding_ = false;
    PlacePages();
    BeginDisplay();
    emit changed();
    emit activeIndexChanged(0);
}

void Carousel::BeginDisplay() {
    isTouched_ = false;
    displayedAt_ = RealTime();
}

void Carousel::OnTouch(bool isDown) {
    hasSwiped_ = false;
    isTouched_ = isDown;
    touchedAt_ = RealTime();
}

void Carousel::OnSwipeOverlayDrag(double rightOfPress) {
    // The exchange comes last, so a drag that is too short or falls into a slide doesn't use up
    // the gesture. Once it has turned a page, further drags are ignored until the next OnTouch.
    if (std::abs(rightOfPress) <= swipeThreshold_ || isSliding_ || std::exchange(hasSwiped_, true)) return;
    Turn(rightOfPress > 0 ? Back : Forward, manualAnimationSpeed_);
}

void Carousel::OnClicked(Direction direction) {
    touchedAt_ = RealTime();
    Turn(direction, manualAnimationSpeed_);
}

void Carousel::Turn(Direction direction, double seconds) {
    if (isSliding_ || !(direction == Forward ? CanGoForward() : CanGoBack())) return;
    const QList<QQuickItem*> pages = Pages();
    // Adding Count() keeps the remainder from going negative: back from page 0 of 3 gives (0 - 1 +
    // 3) % 3 = 2.
    const int old = std::exchange(activeIndex_, (activeIndex_ + direction + Count()) % Count());
    if (direction == Forward) viewed_.insert(activeIndex_);
    Slide(pages[old], pages[activeIndex_], direction, seconds);
    emit changed();
    emit activeIndexChanged(activeIndex_);
    if (direction == Forward && std::ssize(viewed_) == Count()) emit allContentViewed();
}

// A change of the pages resets the carousel, which ends the slide.
ScreenTask Carousel::Slide(QQuickItem* leaving, QQuickItem* coming, Direction direction, double seconds) {
    // After a Reset, another Turn may set isSliding_ again before this slide wakes. The number
    // tells the two apart, so the older one stops.
    const int slide = ++slides_;
    const double start = RealTime(), side = direction;
    coming->setVisible(true);
    isSliding_ = true;
    while (RealTime() < start + seconds) {
        const double share =
            QEasingCurve(QEasingCurve::OutQuint).valueForProgress((RealTime() - start) / seconds);
        leaving->setX(-side * share * stage_->width());
        coming->setX(leaving->x() + side * stage_->width());
        co_await NextFrame();
        // Checked before the pages are touched again, because a change of the children may have
        // destroyed them during the wait.
        if (!isSliding_ || slide != slides_) co_return;
    }
    isSliding_ = false;
    // The loop can end short of the full way; this puts the new page exactly at 0 and hides the
    // old one.
    PlacePages();
}

ScreenTask Carousel::KeepRotating() {
    while (true) {
        // Waiting at the top makes each continue below give up a frame; otherwise the loop would
        // spin without end.
        co_await NextFrame();
        if (!doAutoRotation_ || isSliding_ || isTouched_ || hasSwiped_) continue;
        // Before the first BeginDisplay, displayedAt_ is infinite and the difference stays below
        // any delay. The other two times start at minus infinity, so they hold nothing up until
        // they are set.
        if (RealTime() - displayedAt_ < autoRotationInitialDelay_ ||
            RealTime() - touchedAt_ <= autoRotationDelay_ || RealTime() - rotatedAt_ <= autoRotationSpeed_)
            continue;
        rotatedAt_ = RealTime();
        Turn(Forward, autoAnimationSpeed_);
    }
}

}

#include "moc_carousel.cpp"
