#pragma once

#include <QtQml/qqmlregistration.h>
#include <set>

#include "ui/items/screen_item.h"

namespace Zedoza::Game {

// Shows one of its pages at a time, turned by swipes, by buttons or by itself. PageCarousel is its look. A
// page is hidden while it is out of sight, so an animation that runs while it is visible starts over with it.
class Carousel : public ScreenItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* stage MEMBER stage_)  // its children are the pages; a Repeater may make them
    Q_PROPERTY(bool shouldLoop MEMBER shouldLoop_ NOTIFY changed)
    Q_PROPERTY(double swipeThreshold MEMBER swipeThreshold_)
    // All times are seconds.
    Q_PROPERTY(bool doAutoRotation MEMBER doAutoRotation_)
    Q_PROPERTY(double autoRotationSpeed MEMBER autoRotationSpeed_)                // between two turns
    Q_PROPERTY(double autoRotationDelay MEMBER autoRotationDelay_)                // after a touch
    Q_PROPERTY(double autoRotationInitialDelay MEMBER autoRotationInitialDelay_)  // after it is displayed
    Q_PROPERTY(double autoAnimationSpeed MEMBER autoAnimationSpeed_)              // of a slide
    Q_PROPERTY(double manualAnimationSpeed MEMBER manualAnimationSpeed_)
    Q_PROPERTY(int count READ Count NOTIFY changed)
    Q_PROPERTY(int activeIndex READ ActiveIndex NOTIFY activeIndexChanged)
    Q_PROPERTY(bool canGoBack READ CanGoBack NOTIFY changed)
    Q_PROPERTY(bool canGoForward READ CanGoForward NOTIFY changed)

public:
    ~Carousel() override { stage_->disconnect(this); }  // its pages go after it

    // Both begin at the first page, as does a change of the pages. After Init it doesn't turn by itself
    // before BeginDisplay or a touch.
    Q_INVOKABLE void Init();
    Q_INVOKABLE void Reset();
    Q_INVOKABLE void BeginDisplay();

    int Count() const { return static_cast<int>(Pages().size()); }
    int ActiveIndex() const { return activeIndex_; }
    [[nodiscard]] bool CanGoBack() const { return Count() > 1 && (shouldLoop_ || activeIndex_ > 0); }
    [[nodiscard]] bool CanGoForward() const {
        return Count() > 1 && (shouldLoop_ || activeIndex_ < Count() - 1);
    }

    Q_INVOKABLE void OnPointerDown() { OnTouch(true); }
    Q_INVOKABLE void OnPointerUp() { OnTouch(false); }
    Q_INVOKABLE void OnSwipeOverlayDrag(double rightOfPress);  // a gesture turns one page at most
    Q_INVOKABLE void OnForwardClicked() { OnClicked(Forward); }
    Q_INVOKABLE void OnBackClicked() { OnClicked(Back); }

signals:
    void activeIndexChanged(int index);
    void allContentViewed();  // with every turn forward, once each page was reached by one

protected:
    void componentComplete() override;

private:
    enum Direction { Back = -1, Forward = 1 };

    QList<QQuickItem*> Pages() const;
    void PlacePages();
    void OnTouch(bool isDown);
    void OnClicked(Direction direction);
    void Turn(Direction direction, double seconds);
    ScreenTask Slide(QQuickItem* leaving, QQuickItem* coming, Direction direction, double seconds);
    ScreenTask KeepRotating();

    static constexpr double Never = std::numeric_limits<double>::infinity();

    QQuickItem* stage_ = this;
    bool shouldLoop_ = true;
    double swipeThreshold_ = 100;
    bool doAutoRotation_ = false;
    double autoRotationSpeed_ = 4;
    double autoRotationDelay_ = 4;
    double autoRotationInitialDelay_ = 4;
    double autoAnimationSpeed_ = 0.8;
    double manualAnimationSpeed_ = 0.4;

    int activeIndex_ = 0;
    std::set<int> viewed_;
    int slides_ = 0;
    bool isSliding_ = false;
    bool hasSwiped_ = false;
    bool isTouched_ = false;
    // Seconds since start.
    double displayedAt_ = Never;
    double touchedAt_ = -Never;
    double rotatedAt_ = -Never;
};

}
